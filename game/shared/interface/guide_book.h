// What the guide has to say: its contents and its pages, as game/guide/strategy_guide.xml has them.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

struct GuideBook {
  static constexpr size_t kImages = 6;  // on a page, at most

  struct Entry {
    std::string text;
    int page = 0;  // the first of its chapter; 0: there is no such chapter
  };
  struct Page {
    std::optional<std::string> header;
    std::string text;  // each line begins with a dash
    std::vector<std::string> images;
  };

  /// Reads PATH_LANGUAGE.xml, or else PATH.xml. What is missing is logged and left out.
  static GuideBook Load(Game& game, const std::string& path);

  std::optional<std::string> toc_header;
  std::vector<Entry> toc_data;
  std::vector<Page> pages_data;  // page 1 comes first
};

}  // namespace game
