#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/shared/cheater/tools/tool.h"
#include "game/shared/game.h"

namespace game::cheater::phone {

inline constexpr Colour kGrey{0.5, 0.5, 0.5};

struct Row {
  int entry = 0;  // its position in what is listed, which names its objects
  std::string text;
  Callback action;
  Colour letters;
  std::optional<Colour> back;  // in place of the stripes
};

// Rows in the colours that their texts call for.
Row EntryRow(int entry, const std::string& text, Callback action);
Row RoomRow(int entry, const std::string& room, Callback action);

void SetShown(Object& object, bool shown);  // by alpha, input, activity and visibility

/// The one list of the phone menu, with its scroll bar.
class RowList {
 public:
  /// `chosen` is called after the action of a pressed row.
  RowList(Game& game, const std::string& folder, double& scroll_factor, Callback chosen);

  void Build(const std::string& kind, const std::vector<Row>& rows);  // in place of the old ones
  void Show(bool shown);
  void Close();
  void Drag();

  struct Built {
    std::string text, group;
  };
  const std::vector<Built>& rows() const { return rows_; }
  const std::string& kind() const { return kind_; }

 private:
  Object& Make(const std::string& name, engine::Kind kind, Object& parent) const;
  void AddRow(const Row& row, Object& list);
  void ScrollTo(double thumb_y);

  Game& game_;
  Scene& scene;
  const std::string back_, font_;
  double& scroll_factor_;
  Callback chosen_;
  std::string kind_;
  std::vector<Built> rows_;
};

}  // namespace game::cheater::phone
