#include "game/levels/common/anim.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/narration.h"
#include "game/levels/common/scenes.h"
#include "game/shared/navigation.h"
#include "game/shared/zones.h"
#include "tests/workshop/workshop.h"

namespace workshop {
namespace {

class Yard : public Place {
 public:
  explicit Yard(game::Game& game) : Place(game, "rm_yard") {
    RegisterOperations(*this, {{"clk_bruno", &Yard::TalkToBruno},
                               {"get_scissors", &Yard::TakeScissors},
                               {"use_scissors_shed", &Yard::CutRope},
                               {"need_scissors_shed", &Yard::NeedScissors},
                               {"clk_note", &Yard::ReadNote},
                               {"clk_door", &Yard::TryDoor}});
  }

  void Init() override {
    Stories();
    game_.zones->Define("zz_shed");
    game_.zones->Define("zz_cupboard", {.owner = "zz_shed"});

    AtOnce("get_scissors", [this] { Give("inv_scissors", "spr_yard_scissors"); });
    AtOnce("use_scissors_shed", [this] {
      TakeAway("inv_scissors");
      Give("inv_box", "spr_shed_box");
      scene["gfx_shed_scissors_zone"].Delete();
      scene["spr_shed_rope"].visible = scene["spr_shed_rope"].input = false;
    });
    AtOnce("win_stones", [this] {
      if (!Done("win_stones")) return;
      scene["gmg_yard_stones"].Delete();
      scene["spr_yard_door"].alp = 1;
    });
    AtOnce("use_box_lamp", [this] {
      scene["spr_yard_light"].alp = 1;
      Object& boat = scene["spr_yard_boat"];
      boat.pos_x = 830;
      boat.pos_y = 394;
      boat.scale_x = boat.scale_y = 4;
    });
    After("use_box_lamp", [this] { SailHome(); });
  }

  void Open() override {
    if (!std::exchange(told_, true) && !Done("dlg_yard_bruno")) Say({"ws_story"});
  }

 private:
  /// A dialogue, a memory and a film.
  void Stories() {
    game::Spot yard(*this, game_, "rm_yard", "", "");
    yard.Add(game::Talk{.event = "dlg_yard_bruno",
                        .phrases = 4,
                        .anchor = "anm_yard_bruno",
                        .hands_over = {{.phrase = 3, .take = {.event = "get_horn"}}}});

    yard.Add(game::Click{
        .event = "clk_bench",
        .action = {game::Remember(
            {.root = "obj_yard_memory", .video = "vid_yard_memory_", .text = "str_yard_memory_"},
            2)}});

    yard.Add(
        game::React{.event = "use_box_lamp", .end = {game::Enable("gfx_yard_horn_boat_zone")}});
    yard.Add(
        game::Use{.event = "use_horn_boat",
                  .item = "inv_horn",
                  .action = {game::Watch({.video = "vid_yard_homecoming",
                                          .sound = "aud_yard_homecoming",
                                          .subtitles = {{"str_yard_homecoming_1", "", 0.5, 4},
                                                        {"str_yard_homecoming_2", "", 5, 9.5}}})},
                  .need = game::Need{}});
  }

  void TalkToBruno() {
    if (Done("use_box_lamp")) {
      Say({"dlg_yard_bruno_thanks"}, [this] { Finish("dlg_yard_thanks"); });
    } else {
      Say({"dlg_yard_bruno_wait"});
    }
  }

  void TakeScissors() { Finish("get_scissors"); }

  void NeedScissors() { game_.narration->ShowBbt("need_shed_scissors"); }

  /// The box falls, and the player catches it.
  void CutRope() {
    if (!game_.locks->Lock(true)) return;
    game_.anim->Light("spr_shed_rope", false);
    Object& box = scene["spr_shed_box"];
    box.Animate("pos_y", {{.a = box.pos_y}, {.time = 0.6, .ease = 1, .a = 190}}, [this] {
      Finish("use_scissors_shed");
      game_.locks->Lock(false);
    });
  }

  void ReadNote() {
    Say({"note_cupboard"}, [this] { Finish("clk_note"); });
  }

  void TryDoor() {
    if (Done("win_stones")) return game_.navigation->GotoRoom("rm_attic");
    game_.narration->ShowBbt("yard_door");
  }

  /// Mila comes nearer until somebody has greeted her.
  void SailHome() {
    if (Done("dlg_yard_thanks")) return;
    Object& boat = scene["spr_yard_boat"];
    boat.Animate("pos_xy", {{.a = 968, .b = 346}, {.time = 8, .ease = 3, .a = 830, .b = 394}});
    boat.Animate("scale_xy", {{.a = 1, .b = 1}, {.time = 8, .ease = 3, .a = 4, .b = 4}});
  }

  bool told_ = false;  // what this is about
};

const game::Registration kModule("assets/levels/workshop/rm_yard/mod_yard", game::Make<Yard>);

}  // namespace
}  // namespace workshop
