/*
 * Plays the last scene of the second story as a chain of events on one spot. The talk with Harold
 * opens the feather and the spell's zone, the spell leads to the room mg_oblivionext, and the win
 * there comes back as an event that closes its gate. The flag of that win also makes DueFilm name
 * the outro, whose end leads to the credits. Progress lives in the flags, so the class has no
 * fields of its own.
 */
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/cutscenes.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/menu_commands.h"
#include "game/shared/navigation.h"

namespace game::nearschoolext {
namespace {

constexpr const char* kHarold = "anm_nearschoolext_static_harold";
constexpr const char* kOutro = "vid_nearschoolext_vid_outro";

/// The garden behind the old wing, where Harold waits for midnight and the second story ends.
class NearSchool : public StoryPlace {
 public:
  explicit NearSchool(Game& game) : StoryPlace(game, "rm_nearschoolext") {}

  void Init() override {
    Spot garden = Here();
    const std::string hand = "anm_nearschoolext_use_hand", sky = "gmg_nearschoolext_oblivionext";

    garden.Add(Arrival{});

    // The feather gets its input and the spell's zone is enabled by this talk's logic, so the two
    // rows below depend on it.
    garden.Add(Talk{.event = "dlg_nearschoolext_haroldext2",
                    .anchor = kHarold,
                    .beg = {Loop("anm_nearschoolext_haroldext2", "talk")},
                    .end = {Input("obj_nearschoolext_harold_bbt")},
                    .logic = {Input("spr_nearschoolext_featherphoenixext"),
                              Enable("gfx_nearschoolext_oblivionspellext_zone")}});

    garden.Add(
        Take{.event = "get_featherphoenixext",
             .end = {Remove("spr_nearschoolext_shad_phenix", "obj_nearschoolext_feather_bbt")}});

    // The gate named by sky is enabled here and disabled by the win below, so both rows must keep
    // using the same name.
    garden.Add(Use{.event = "use_oblivionspellext",
                   .action = {Play(hand, "use_hand", "aud_use_oblivionspellext_nearschoolext")},
                   .end = {Remove(hand), Show("spr_nearschoolext_spell")},
                   .logic = {Enable(sky)},
                   .need = Need{.sound = "aud_xx_oblivionspellext_nearschoolext"},
                   .then = [this] { game_.navigation->GotoRoom("mg_oblivionext"); }});

    garden.Add(React{.event = "win_oblivionext", .end = {Disable(sky)}});

    garden.Add(Click{.event = "clk_outroext",
                     .action = {Watch({.video = kOutro,
                                       .sound = "aud_clk_outroext_nearschoolext",
                                       .voice = "aud_outroext_voc",
                                       .subtitles = {{"str_outroext_1", "", 0.6},
                                                     {"str_outroext_2", "", 6},
                                                     {"str_outroext_3", "", 12},
                                                     {"str_outroext_4", "", 17.5, 24.5}}})},
                     .then = [this] {
                       // Film and voice are stopped by hand first, so that neither goes on under
                       // the credits.
                       scene[kOutro].PauseVideo();
                       game_.sounds->SoundVoiceStop();
                       game_.places->SetWidgetsVisible("DialogVideoShow", false, true);
                       MenuCredits(game_);
                     }});
  }

  void PreOpen() override { Change(game_, {Loop(kHarold, "static_harold")}); }

 private:
  // Due from the win until the outro has been seen. Before the win, and once clk_outroext is done,
  // the name is empty.
  std::string DueFilm() const override {
    const Flags& flags = *game_.flags;
    return flags.Done("win_oblivionext") && !flags.Done("clk_outroext") ? "clk_outroext" : "";
  }
  void Wake(bool) override { game_.sounds->SoundEnv("aud_nearschoolext_env"); }
};

const Registration kModule("assets/levels/levelext/rm_nearschoolext/mod_nearschoolext",
                           Make<NearSchool>);

}  // namespace
}  // namespace game::nearschoolext
