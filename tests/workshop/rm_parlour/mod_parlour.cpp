/*
 * Sets up a place in Init from three groups of rows: one under the second sight, one in the room
 * and one in the drawer's zone. Both Use rows take the elf as their item and wrap their work in
 * Errand, which sends him out and back. The moth and both errands end in Advance, which moves the
 * bar on the panel that a press on the hourglass shows.
 */
#include "game/interface/int_simon/int_simon.h"
#include "game/levels/common/motion/find_effect.h"
#include "game/levels/common/providence/providence.h"
#include "game/levels/common/story/story.h"
#include "game/shared/operations.h"

namespace game {
namespace {

/// An epilogue; F7 leads here. The second sight finds a moth, the elf fetches a casket from the
/// shelf and its key from behind the drawer, and a mouse sleeps in the casket.
class Parlour : public StoryPlace {
 public:
  explicit Parlour(Game& game) : StoryPlace(game, "rm_parlour") {}

  void Init() override {
    CallIfLoaded(game_, "common_impl", "ProvidenceRoom", {module_name(), 1});
    Spot unseen(*this, game_, module_name(), kProvidence, "obj_int_button_providence");
    unseen.Add(Click{.event = "clk_parlour_providence_1",
                     .place = kMoth,
                     .action = {Then([this] { FxFind(game_, kMoth); }), Fade(kMoth, 0, 0.5)},
                     .end = {Disable(kMoth)},
                     .then = [this] { Advance(); }});

    Spot room = Here();
    // Need{} gives a click on the shelf without the elf an answer; the checker reports a Use whose
    // place has none.
    room.Add(Use{.event = "use_elf_shelf",
                 .item = int_simon::kCarried,
                 .place = "gfx_parlour_shelf_zone",
                 .action = Errand(Fade("spr_parlour_high", 0, 0.3)),
                 .end = {Disable("spr_parlour_high")},
                 .logic = {Enable("spr_parlour_casket")},
                 .need = Need{},
                 .then = [this] { Advance(); }});
    room.Add(Take{.event = "get_casket", .draggable = false});

    Spot drawer = DefineZone("zz_drawer");
    drawer.Add(Use{.event = "use_elf_drawer",
                   .item = int_simon::kCarried,
                   .place = "gfx_drawer_gap_zone",
                   .action = Errand(Wait(0.3)),
                   .logic = {Enable("spr_drawer_casketkey")},
                   .need = Need{},
                   .then = [this] { Advance(); }});
    drawer.Add(Take{.event = "get_casketkey"});

    Attract("gfx_parlour_shelf_zone", std::nullopt);
    Attract("gzz_parlour_drawer", "drawer");
    Attract("gfx_drawer_gap_zone", "drawer");
    scene["spr_parlour_hourglass"].on_press = [this](const engine::Pointer&) { StartClock(); };
  }

  void Open() override { CallIfLoaded(game_, "interface", "BtnProvideShow"); }

 private:
  static constexpr const char* kMoth = "obj_parlour_providence_item_1";

  // Looked up afresh on each call. int_simon has to be loaded by then, since the result of Find is
  // dereferenced, and a module of another type makes the cast throw std::bad_cast.
  int_simon::Simon& elf() const {
    return dynamic_cast<int_simon::Simon&>(*game_.engine.modules.Find("int_simon"));
  }

  // The work starts only when SimonJump calls done. SimonReturn gets no callback, so nothing here
  // waits until he is back.
  game::Action Errand(Act work) const {
    return {Until([this](Callback done) { elf().SimonJump(std::move(done)); }), std::move(work),
            Then([this] { elf().SimonReturn(); })};
  }

  /// The elf is told when he is carried over the object.
  void Attract(const std::string& name, const std::optional<std::string>& zone) {
    Object& object = scene[name];
    // The handler that the object already has is copied into own before the new one replaces it,
    // and it runs first. Whatever is assigned to on_enter later would drop the call to the elf.
    object.on_enter = [this, zone, own = object.on_enter](const engine::Pointer& pointer) {
      own(pointer);
      elf().SimonEnterZone(zone);
    };
    object.on_leave = [this, own = object.on_leave](const engine::Pointer& pointer) {
      own(pointer);
      elf().SimonLeaveZone();
    };
  }

  void StartClock() {
    CallIfLoaded(game_, "int_panelsgm", "Enabled", {true});
    CallIfLoaded(game_, "interface", "Panelsgm_Show");
    CallIfLoaded(game_, "int_panelsgm", "StartTimer");
    CallIfLoaded(game_, "int_panelsgm", "SetCurQuest", {"search", 3});
  }

  void Advance() { CallIfLoaded(game_, "int_panelsgm", "AnimPrgBar"); }
};

const Registration kModule("assets/levels/workshop/rm_parlour/mod_parlour", Make<Parlour>);

}  // namespace
}  // namespace game
