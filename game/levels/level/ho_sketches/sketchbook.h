#pragma once

#include <array>
#include <set>
#include <string>

#include "platform/value.h"

namespace game::sketches {

constexpr int kPages = 4, kGroups = 3;

/// A thing to find. Each group on the panel has one from every page.
struct Sketch {
  std::string task;
  int page, group;
};
extern const std::array<Sketch, kPages * kGroups> kSketches;  // in the order of the hints

/// How far the player has got. All counts follow from what is found, so they can't disagree.
struct Sketchbook {
  /// Page and leaf; what a save doesn't tell properly is as in the beginning.
  void Load(const engine::Value& saved);
  engine::Value Save() const;

  int Missing() const;
  int MissingOnPage(int number) const;
  int MissingInGroup(int group) const;

  /// "leaf", a task, "left" or "right".
  std::string Hint() const;

  int page = 1;
  bool leaf_lifted = false;
  std::set<std::string> found;
};

}  // namespace game::sketches
