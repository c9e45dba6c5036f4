#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/levels/common/hint/hints.h"

namespace game {

/// What should the player do next, and where.
class HintButton {
 public:
  explicit HintButton(Game& game) : game_(game) {}
  void Click(bool charged);
  bool Answers() const;                    // else a click is lost on it
  bool ShowFor(const std::string& event);  // its next step; false when it has none

  /// The hint of hidden-object scenes whose panel is neither a list of tasks nor of items.
  std::map<std::string, Callback> panel_hints;

 private:
  void InScene();
  std::optional<HintRecord> Find(const std::string& event) const;
  HintRecord FirstStep(const HintRecord& record) const;
  void PointAt(const std::string& event, const HintRecord& record);
  void OnAction(const HintRecord& record, bool close_up_layer);
  bool OnNote(bool close_up_layer);
  void Travel(const std::string& event, const std::string& room);
  void Spend();

  Game& game_;
  bool clicked_ = false;
};

}  // namespace game
