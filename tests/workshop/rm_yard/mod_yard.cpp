/*
 * Init lays out the whole story of the place as rows, and events link them. The scissors free the
 * box in the cupboard, use_box lights the yard and sends the boat on its way, and then the horn
 * and the thanks can follow. The flags tell Open and SailHome how far the player has come, so that
 * neither repeats what is past.
 */
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"

namespace game {
namespace {

/// The harbour by night. Bruno waits for a boat that can't find home without the lamp.
class Yard : public StoryPlace {
 public:
  explicit Yard(Game& game) : StoryPlace(game, "rm_yard") {}

  void Init() override {
    Evening();
    Shed();
    Homecoming();
  }

  void Open() override {
    // The exchange marks the opening words as told even if the talk is already done. told_ lives
    // only as long as this object, so a newly made Yard tells them again until dlg_yard_bruno is
    // done.
    if (!std::exchange(told_, true) && !game_.flags->Done("dlg_yard_bruno")) {
      game_.narration->ShowBbtOpn(module_name());
    }
  }

 private:
  void Evening() {
    Spot yard = Here();
    yard.Add(Talk{.event = "dlg_yard_bruno",
                  .phrases = 4,
                  .anchor = "anm_yard_bruno",
                  .hands_over = {{.phrase = 3, .take = {.event = "get_horn"}}}});

    yard.Add(Click{
        .event = "clk_bench",
        .action = {Remember(
            {.root = "obj_yard_memory", .video = "vid_yard_memory_", .text = "str_yard_memory_"},
            2)}});

    yard.Add(Take{.event = "get_scissors"});

    yard.Add(React{
        .event = "win_stones",
        .end = {Remove("gmg_yard_stones"), Alpha("spr_yard_door", 1), OpenGate("grm_yard_attic")}});
  }

  /// The matches hang in the cupboard, and how the lamp opens is pinned to the wall.
  void Shed() {
    DefineZone("zz_shed").Add(Read{.note = "spr_shed_note", .text = "shed_note"});

    Spot cupboard = DefineZone("zz_cupboard", {.owner = "zz_shed"});
    // The box falls from the height it has when the step runs, not from a fixed one, to -36 in 0.3
    // seconds. Animate is handed lies, so the action goes on only once the box has landed.
    cupboard.Add(Use{
        .event = "use_scissors",
        .action =
            {Fade("spr_cupboard_rope", 0, 0.3), Until([this](const Callback& lies) {
               Object& box = scene["spr_cupboard_box"];
               box.Animate("pos_y", {{.a = box.pos_y}, {.time = 0.3, .ease = 1, .a = -36}}, lies);
             })},
        .end = {Hide("spr_cupboard_rope")},
        .logic = {Input("spr_cupboard_box")},
        .need = Need{},
        .next = {"get_box"}});
    cupboard.Add(Take{.event = "get_box"});
  }

  void Homecoming() {
    Spot yard = Here();
    // Both zones are enabled with the light, not at the end of the voyage: SailHome gives Animate
    // no callback, so nothing waits for the boat.
    yard.Add(React{.event = "use_box",
                   .end = {Alpha("spr_yard_light", 1), Enable("gfx_yard_horn_zone"),
                           Enable("gfx_yard_dlg_yard_thanks_zone")},
                   .then = [this] { SailHome(); }});

    yard.Add(Use{.event = "use_horn",
                 .action = {Watch({.video = "vid_yard_homecoming",
                                   .sound = "aud_yard_homecoming",
                                   .subtitles = {{"str_yard_homecoming_1", "", 0.5, 4},
                                                 {"str_yard_homecoming_2", "", 5, 9.5}}})},
                 .need = Need{}});

    yard.Add(Talk{.event = "dlg_yard_thanks", .anchor = "anm_yard_bruno"});
  }

  /// Mila comes nearer, until somebody has greeted her.
  void SailHome() {
    // Both tracks share this time, so place and size arrive together: in 8 seconds she goes from
    // (968, 346) to (830, 394) and grows from 1 to 4. Once the thanks are done it is 0, and she is
    // there without a voyage.
    const double seconds = game_.flags->Done("dlg_yard_thanks") ? 0 : 8;
    Object& boat = scene["spr_yard_boat"];
    boat.Animate("pos_xy",
                 {{.a = 968, .b = 346}, {.time = seconds, .ease = 3, .a = 830, .b = 394}});
    boat.Animate("scale_xy", {{.a = 1, .b = 1}, {.time = seconds, .ease = 3, .a = 4, .b = 4}});
  }

  bool told_ = false;  // what this is about
};

const Registration kModule("assets/levels/workshop/rm_yard/mod_yard", Make<Yard>);

}  // namespace
}  // namespace game
