#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

class SearchedScene;
struct Find;

/// The library's side of hidden-object scenes, whether they fill the screen or lie in a zone.
class Finds {
 public:
  explicit Finds(Game& game) : game_(game) {}

  void HoTaskFind(const std::string& object, const std::string& task = "",
                  bool no_animation = false, double depth = 1);
  void HoItemFind(const std::string& object, const std::string& panel_item = "");
  void ProcessHoStart(const std::string& scene);  // what was found already is gone

  void DialogHo_Show();
  void DialogHo_Hide();
  void HoHint_NoObjects();
  Callback DialogHo_Show_Custom, DialogHo_Hide_Custom;  // each takes the place of all that, once

  /// The scene being played: that of a close-up or of a zone, else the room itself.
  struct Played {
    std::string name;  // without its prefix
    PlaceModule* module = nullptr;
    bool inside = false;  // of a zone or close-up
  };
  Played Scene() const;
  bool IsComplete() const { return IsComplete(Scene()); }

  std::map<std::string, SearchedScene*, std::less<>> scenes;  // of the chapter
  /// One that is replaced lives on: its handlers may still be called.
  std::vector<std::shared_ptr<SearchedScene>> all_scenes;

 private:
  SearchedScene* Searched(const Played& scene) const;
  bool IsComplete(const Played& scene) const;
  void SetWon(const Played& scene);
  bool Keep(const std::string& scene, const Find& find);
  void Count(const Played& scene);

  Game& game_;
  std::optional<Played> won_;  // while its dialog is open
};

}  // namespace game
