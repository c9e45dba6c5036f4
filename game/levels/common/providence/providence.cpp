/*
 * Keeps a second view of a room: turning it on hides the usual groups and shows numbered objects
 * whose events are not done yet. The library's operations share one object, which holds the counts
 * by room, the mark that the view is on, and the room where it was started. Start and Stop both go
 * through Look, which switches the objects and gives the button its opposite meaning. A room has
 * to state its counts before its view is started, or nothing of it is revealed.
 */
#include "game/levels/common/providence/providence.h"

#include "game/levels/common/story/flags.h"
#include "game/shared/events.h"
#include "game/shared/names.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

class Providence {
 public:
  explicit Providence(Game& game) : game_(game) {}

  struct Counts {
    int items, places;
  };
  std::map<std::string, Counts> rooms;  // by short name; any other room has nothing to show
  bool start_providence = false;

  void Start() {
    // The view may still be on in another room. That one is put back first, while room_ still
    // names it.
    if (start_providence) Look(false);
    game_.events->CallEventHandler("tutorial_page_13");
    game_.events->CallEventHandler("tutorial_page_15");
    room_ = ShortName(game_.rooms->GetCurrent());
    Look(true);
  }

  /// In the room where it began, wherever the player is by now.
  void Stop() {
    Look(false);
    game_.events->CallEventHandler("tutorial_page_17");
  }

 private:
  void Look(bool on) {
    start_providence = on;
    // The button is given a new handler at each switch, so one press turns the view on and the
    // next one off.
    game_.scene.Optional("obj_int_button_providence").on_press =
        [this, on](const engine::Pointer&) { on ? Stop() : Start(); };
    const std::string prefix = "obj_" + room_;
    Switch(game_.scene.Optional(prefix + "_gates"), !on);
    Switch(game_.scene.Optional(prefix + "_use"), !on);

    const auto row = rooms.find(room_);
    // The groups above have been switched by now, even for a room without counts.
    if (row == rooms.end()) return;
    const auto reveal = [&](const std::string& object, const std::string& event, int count) {
      for (int i = 1; i <= count; ++i) {
        const std::string n = std::to_string(i);
        // With 4 items and the second one done, 1, 3 and 4 appear. With the view off all are
        // hidden, done or not.
        Switch(game_.scene[object + n], on && !game_.flags->Done(event + n));
      }
    };
    reveal(prefix + "_providence_item_", "clk_" + room_ + "_providence_", row->second.items);
    reveal(prefix + "_use_providence_invitem_", "use_" + room_ + "_providence_invitem_",
           row->second.places);
  }

  static void Switch(Object& object, bool on) {
    object.visible = object.active = object.input = on;
  }

  Game& game_;
  std::string room_;
};

}  // namespace

void AddProvidenceOperations(Game& game, engine::Module& library) {
  // The operations hold it together, so it lives as long as any of them. The button's handler has
  // a plain pointer and doesn't keep it alive.
  const auto mode = std::make_shared<Providence>(game);
  RegisterOperations(
      library, {{"StartProvidence", [mode] { mode->Start(); }},
                {"StopProvidence", [mode] { mode->Stop(); }},
                {"start_providence", [mode] { return mode->start_providence; }},
                {"ProvidenceRoom",
                 [mode](std::string room, std::optional<int> items, std::optional<int> places) {
                   // A room that names no counts gets 4 items and no places. A second call for the
                   // same room replaces the first.
                   mode->rooms[ShortName(room)] = {items.value_or(4), places.value_or(0)};
                 }}});
}

bool IsProvidenceOn(const Game& game) {
  return engine::IsSet(CallIfLoaded(game, "common_impl", "start_providence"));
}

}  // namespace game
