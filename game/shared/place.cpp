/*
 * Makes the hooks of a place callable by name and keeps its actions in the same table of
 * operations. The constructor registers the hooks and leads the four steps through TakeStep, so
 * that a call by name also runs what the kind of place does first. DefineAction adds to that
 * table, and Do looks there for the action it is asked for.
 */
#include "game/shared/place.h"

#include "game/shared/rooms.h"

namespace game {

PlaceModule::PlaceModule(Game& game, std::string name)
    : Module(game.engine.modules, std::move(name)), game_(game), scene(game.scene) {
  using std::optional, std::string;
  // Pointers to virtual methods are resolved at the call, so what is registered here still reaches
  // the overrides of the concrete place.
  RegisterOperations(
      *this,
      {{"Init", &PlaceModule::Init},
       {"Load", &PlaceModule::Load},
       {"IsZoomable", &PlaceModule::IsZoomable},
       {"PreOpen", [this] { TakeStep(Step::kPreOpen); }},
       {"Open", [this] { TakeStep(Step::kOpen); }},
       {"PreClose", [this] { TakeStep(Step::kPreClose); }},
       {"Close", [this] { TakeStep(Step::kClose); }},
       {"Reset", &PlaceModule::Reset},
       {"Skip", &PlaceModule::Skip},
       {"GetInfoId", &PlaceModule::GetInfoId},
       {"GetInfoLongId", &PlaceModule::GetInfoLongId},
       {"SmartScreenShotStep", &PlaceModule::SmartScreenShotStep},
       {"SwitchFrase", [this](string dialogue, int n) { SwitchFrase(dialogue, n); }},
       {"ItemFound",
        [this](string name, optional<string> object) { ItemFound(name, object.value_or("")); }},
       {"HoComplete", &PlaceModule::HoComplete},
       {"CustomHint", &PlaceModule::CustomHint},
       {"clk_hint", &PlaceModule::clk_hint},
       {"DialogHo_Show_Custom", &PlaceModule::DialogHo_Show_Custom},
       {"DialogHo_Hide_Custom", &PlaceModule::DialogHo_Hide_Custom}});
}

void PlaceModule::TakeStep(Step step) {
  // Indexed by the value of Step, so both must keep the same order: kPreClose is 2 and takes the
  // third hook.
  static constexpr void (PlaceModule::*kHooks[])() = {&PlaceModule::PreOpen, &PlaceModule::Open,
                                                      &PlaceModule::PreClose, &PlaceModule::Close};
  BeforeHook(step);
  (this->*kHooks[static_cast<int>(step)])();
}

void PlaceModule::DefineAction(std::string_view name, Action action) {
  AddOperation(engine::MakeOperation(
      std::string(name),
      std::function([action = std::move(action)](std::optional<std::string> object) {
        // Called without an object, the action gets an empty string.
        action(object.value_or(""));
      })));
}

void PlaceModule::Do(std::string_view name, const std::string& object) {
  const engine::Operation* action = FindOperation(name);
  if (!action) {
    game_.LogTrace({"ERROR: " + module_name() + " has no action " + std::string(name)});
    return;
  }
  const auto call = action->call;  // a copy: the action may define itself anew
  call({object});
}

}  // namespace game
