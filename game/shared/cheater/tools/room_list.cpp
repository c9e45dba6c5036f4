// The rooms, scenes and minigames of the chapter, in super-cheat mode with their zones. A click
// goes there.
#include "game/levels/common/hint/smart_hint.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/record_list.h"
#include "game/shared/cheater/tools/travel.h"
#include "game/shared/rooms.h"

namespace game::cheater {
namespace {

class RoomList : public RecordList {
 public:
  // The shift is the console's own `column.room`, so paging is recorded there and not in this
  // tool.
  RoomList(Game& game, Cheater& console) : RecordList(game, console, "room", console.column.room) {
    RegisterOperations(console, {{"ShowRooms", [this](std::optional<int> shift) { Show(shift); }},
                                 {"GetRoomNames", [this] { return game_.chapter.room_names; }}});
  }

 private:
  // An empty `zone` marks the row of the room itself.
  struct Row {
    std::string room, zone;
  };

  // Built anew for each `Fill`, so a change of mode shows the next time. A room "rm_a" with two
  // zones gives three rows in super-cheat mode and one otherwise.
  std::vector<Row> Rows() const {
    std::vector<Row> rows;
    for (const std::string& room : game_.chapter.room_names) {
      rows.push_back({room, ""});
      // Zones are asked for only in places whose names start with "rm"; others keep their single
      // row.
      if (!console_.IsLdCheater() || !room.starts_with("rm")) continue;
      for (const std::string& zone : game_.smart_hint->GetZzListInRoom(room)) {
        rows.push_back({room, zone});
      }
    }
    return rows;
  }

  bool Fill(int shift) override {
    const std::vector<Row> rows = Rows();
    const int count = static_cast<int>(rows.size());
    // If a column held 30 lines and the window 5 columns, a shift of 1 would show records 31 to
    // 180. `count > last` then tells whether anything follows.
    const int last = Cheater::LINE_MAX_COUNT * (shift + Cheater::COLUMN_MAX_COUNT);
    for (int number = Cheater::LINE_MAX_COUNT * shift + 1; number <= std::min(count, last);
         ++number) {
      const Row& row = rows[static_cast<size_t>(number - 1)];
      const std::string& place = row.zone.empty() ? row.room : row.zone;
      // Designated initializers have to follow the order in which `Record` declares its fields.
      // `press` captures a copy of the row, because `rows` is gone when the click comes.
      CreateRecord({.obj_num = number,
                    .text = row.zone.empty() ? place : "   " + place,
                    .colour = ColourOfPlace(place),
                    .place = place,
                    .press = [this, row] { GoTo(row); },
                    .hover = [this, number](bool over) { RecordBack(number).color_r = !over; }});
    }
    return count > last;
  }

  /// From another room a zone's row leads to its room only.
  void GoTo(const Row& row) {
    // A zone in another room thus takes two presses: the first goes to the room, and the second,
    // once that room is current, to the zone.
    if (!row.zone.empty() && game_.rooms->GetCurrent() == row.room) {
      TravelToZone(game_, row.room, row.zone);
    } else {
      TravelTo(game_, row.room);
    }
    console_.ButtonDown("room");
  }
};

}  // namespace

ToolPtr MakeRoomList(Game& game, Cheater& console) {
  return std::make_unique<RoomList>(game, console);
}

}  // namespace game::cheater
