// What the entries of the quick list do, and the screenshot key.
#include <algorithm>

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/timers.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/object_walk.h"
#include "game/shared/cheater/tools/screenshot.h"
#include "game/shared/cheater/tools/tool.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game::cheater {
namespace {

constexpr double kWarpSpeed = 2.5;
// One round of `SlowDown` counts this far, so the constant sets how much time each round burns.
constexpr int kBusyRounds = 4'999'999;

// Each operation is registered under the name by which the console calls it. The two speed tools
// are switches whose state is kept here, the award tools write into the saved achievements, and
// the others hide objects, open screens, trace, or take a picture.
class QuickTools : public ConsoleTool {
 public:
  QuickTools(Game& game, Cheater& console) : ConsoleTool(game, console) {
    // The lambdas hold `this`, so the tool has to live as long as the console may call them.
    RegisterOperations(
        console,
        {{"FPS_lower", [this] { FPS_lower(); }},
         {"TimeWarp", [this] { TimeWarp(); }},
         {"DisableFX_ALL", [this] { DisableFX(true); }},
         {"DisableFX_GFX_ONLY", [this] { DisableFX(false); }},
         {"Show_count_ho_without_hint",
          [this] { ShowCount("ho wh", "ho_without_hint", &Streaks::ho_without_hint); }},
         {"Show_count_mg_without_skip",
          [this] { ShowCount("mg ws", "mg_without_skip", &Streaks::mg_without_skip); }},
         {"Show_Global_Vars", [this] { game_.LogTrace({Value(game_.engine.modules.Names())}); }},
         {"Show_SmartHint", [this] { Show_SmartHint(); }},
         {"Get_all_puzzles", [this] { Saved().puzzle.fill(true); }},
         {"Reset_all_puzzles", [this] { Saved().puzzle.fill(false); }},
         {"Get_all_cards", [this] { Saved().card.fill(true); }},
         {"Reset_all_cards", [this] { Saved().card.fill(false); }},
         // As the notifications do it: a story never saves these screens as its room.
         {"GoToPuzzleRoom", [this] { game_.hud->PanelNotification_Click("puzzle"); }},
         {"GoToCollectiblesRoom", [this] { game_.hud->PanelNotification_Click("card"); }},
         {"GoToAchivementRoom", [this] { game_.hud->PanelNotification_Click("achievement"); }},
         {"ShowCollecttiblesListInRoom", [this] { ShowCollecttiblesListInRoom(); }},
         {"SmartScreenShot", [this] { SmartScreenShot(); }}});
  }

 private:
  // Hands out the saved state itself, so `fill` in the puzzle and card operations changes it
  // directly.
  Achievements& Saved() const { return game_.awards->Saved(); }

  void FPS_lower() {
    // Switching off only clears the flag: a timer that is still pending fires once more, and
    // `SlowDown` then returns without starting another.
    slowed_ = !slowed_;
    SlowDown();
  }

  void SlowDown() {
    constexpr const char* kTimer = "tmr_FPS_lower";
    // A pending timer means that the chain is already running. Without this test, switching off
    // and on again before it fires would start a second chain.
    if (!slowed_ || scene.Exists(kTimer)) return;
    volatile unsigned sum = 0;  // or the compiler would leave the work out
    // The sum of 1 to 4,999,999 is about 12.5 million million, which does not fit in 32 bits.
    // Unsigned arithmetic wraps there, while a signed overflow would be undefined.
    for (int i = 0; i < kBusyRounds; ++i) sum = sum + static_cast<unsigned>(i) + 1;
    // The next round comes from a timer without delay instead of a loop, so the engine gets
    // control back in between.
    game_.timers->StartTimer(kTimer, 0, [this] { SlowDown(); });
  }

  void TimeWarp() {
    warped_ = !warped_;
    // Switching off sets 1, whatever factor was in force before.
    game_.engine.time_factor = warped_ ? kWarpSpeed : 1;
  }

  /// Hides click zones and gates.
  void DisableFX(bool effects_too) {
    game_.LogTrace({">>>> DisableFX_ALL"});
    WalkObjects(game_, scene.level().name(), [effects_too](Object& object) {
      const auto is = [kind = GetObjectPrefix(object.name())](const char* k) { return kind == k; };
      // These five prefixes are hidden in both modes, and `effects_too` adds "fx" and "pfx". The
      // walk only hides, so calling it again does not bring anything back.
      const bool zone = is("gfx") || is("grm") || is("gmg") || is("gho") || is("gzz");
      if (zone || (effects_too && (is("fx") || is("pfx")))) object.visible = false;
    });
    game_.LogTrace({"<<<< DisableFX_ALL"});
  }

  // `name` and `streak` have to mean the same streak: the member pointer picks it from the three
  // counters, while the name finds it in `data`. The line reads "ho wh:all A.B,std C,ext D", with
  // A from `counter` and B from `data`.
  void ShowCount(const std::string& title, const char* name, double Streaks::*streak) {
    using engine::Field, engine::ToText;
    const Achievements& saved = Saved();
    Object& line = scene["txt_cheater_text_for_copy"];
    line.visible = true;
    line.text = title + ":all " + ToText(saved.counter.*streak) + "." +
                ToText(Field(Field(saved.data, name), "counter")) + ",std " +
                ToText(saved.counter_std.*streak) + ",ext " + ToText(saved.counter_ext.*streak);
    // The line fades in until 0.2, stays until 3 and has faded out at 4. It remains `visible`,
    // with an `alp` of 0.
    line.Animate("alp", {{0, 0, 0}, {0.2, 1, 1}, {3, 0, 1}, {4, 0, 0}});
  }

  void Show_SmartHint() {
    const SmartHint& index = *game_.smart_hint;
    game_.LogTrace({"common_impl.smart_hint", index.smart_hint});
    game_.LogTrace({"common_impl.smart_hint_connections",
                    {{"full", index.full}, {"owner", index.owner}, {"linked", index.linked}}});
  }

  void ShowCollecttiblesListInRoom() {
    const std::string& room = game_.rooms->GetCurrent();
    std::string text = "\nShowCollecttiblesListInRoom >>\n\n";
    int count = 0;
    const auto add = [&](const std::string& zone, const std::string& name) {
      text += std::to_string(++count) + " >> " + room + " >> " + zone + " >> " + name + " \n";
    };
    // Lists what is not yet collected of one kind in one zone, where an empty zone stands for the
    // room itself. Names count from 1, so index 2 belongs to "card3".
    const auto add_pending = [&](const std::string& zone, const char* kind, const auto& collected) {
      for (size_t i = 0; i < collected.size(); ++i) {
        const std::string name = kind + std::to_string(i + 1);
        const HintRecord* record = game_.hints->Find(name);
        // The first number without a record ends the search, so names must be numbered without a
        // gap. The array may be longer than the list of names that have records.
        if (!record) return;
        if (record->room == room && record->zz == zone && !collected[i]) add(zone, name);
      }
    };
    const auto add_place = [&](const std::string& zone) {
      add_pending(zone, "card", Saved().card);
      add_pending(zone, "puzzle", Saved().puzzle);
    };
    add_place("");
    // No collected flag is looked up for these: they are listed for as long as they are children
    // of the room.
    for (const Object* child : scene[room].Children()) {
      if (child->name().starts_with("anm_simplemorphcollect_")) add("", child->name());
    }
    for (const std::string& zone : game_.smart_hint->GetZzListInRoom(room)) add_place(zone);
    game_.LogTrace({text});
  }

  void SmartScreenShot() {
    if (!console_.IsLdCheater()) return;
    std::string place = game_.iface->GetCurrentComplexInv();
    const Navigation& navigation = *game_.navigation;
    if (place.empty()) {
      // Falls back from the sub-room to the room, and to an empty name if there is neither.
      place = navigation.GetCurrentSubRoom().value_or(navigation.GetCurrentRoom().value_or(""));
    }
    if (PlaceModule* module = game_.Place(place)) module->SmartScreenShotStep();
    const ZoneHooks* zone = game_.zones->Hooks(place);
    // A place may have a module, hooks, both or neither, and the hook itself may be unset. Both
    // steps run before the picture is asked for.
    if (zone && zone->SmartScreenShotStep) zone->SmartScreenShotStep();
    RequestScreenshot(game_.engine, "shot");
  }

  bool slowed_ = false, warped_ = false;
};

}  // namespace

ToolPtr MakeQuickTools(Game& game, Cheater& console) {
  return std::make_unique<QuickTools>(game, console);
}

}  // namespace game::cheater
