// The niche: a stone door that opens to four of its nine runes, and some thirsty mushrooms.

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_castlecorridor/castlecorridor.h"
#include "game/shared/navigation.h"

namespace game::castlecorridor {
namespace {

constexpr const char* kDoor = "anm_niche_lever";
constexpr const char* kLeverZone = "gfx_niche_clk_niche_zone";
constexpr const char* kSleepingRunes = "gfx_niche_runes";
constexpr const char* kOtherRunes = "obj_niche_parts";  // those that the code doesn't show

std::string RuneName(int rune) { return "spr_niche_part_" + std::to_string(rune); }
std::string SeenFromRoom(const std::string& what) { return "spr_castlecorridor_zz_niche_" + what; }

// The door's refusal before the lever is in; LeverJams is the one for after. Both play on kDoor,
// so the choice must match what the door shows by then.
Act DoorShudders() { return Play(kDoor, "idle_cap", "aud_xx_stone_door_w_runes"); }
Act LeverJams() { return Play(kDoor, "idle_lever", "aud_xx_stonedoor_w_runes_n_lever"); }

/// Whichever of code and lever comes second wakes the runes. Until then they tell what is missing.
Use WakingRunes(Use row) {
  // Both rows carry the same conditional effects, so either order works. With the lever in first
  // nothing wakes; the code then completes the pair, the sleeping cover goes, and the runes and
  // the lever zone start to answer.
  const std::vector<std::string> both{"use_writtencode", "use_metallever"};
  row.end.push_back(Remove(kSleepingRunes).When(both));
  row.end.push_back(Input(kOtherRunes).When(both));
  for (int rune = 1; rune <= Runes::kInCode; ++rune) {
    row.end.push_back(Input(RuneName(rune)).When(both));
  }
  row.logic.push_back(Enable(kLeverZone).When(both));
  return row;
}

}  // namespace

void Corridor::Niche() {
  Spot niche = DefineZone("zz_niche");
  // Each opening of the niche starts the runes afresh, so a half-entered code is not kept.
  niche.hooks().PreOpen = [this] { DarkenRunes(); };

  const std::string frame = "anm_niche_use_code";
  niche.Add(WakingRunes(
      {.event = "use_writtencode",
       .action = {Play(frame, "use_code", "aud_use_writtencode_castlecorridor")},
       .end = {LastFrame(frame, "use_code"), Alpha(SeenFromRoom("code"), 1)},
       .need = Need{.action = {If({"use_metallever"}, {LeverJams()}, {DoorShudders()})}}}));
  niche.Add(Nearly{
      .items = {"inv_nameplate"}, .place = "gfx_niche_writtencode_zone", .text = "niche_plate"});
  niche.Add(
      Nearly{.items = {"inv_writtencode"}, .place = kSleepingRunes, .text = "need_writtencode"});
  niche.Add(WakingRunes({.event = "use_metallever",
                         .action = {Play(kDoor, "use_lever", "aud_use_metallever_castlecorridor")},
                         .end = {Frame(kDoor, "idle_lever"), Alpha(SeenFromRoom("screw"), 1)},
                         .need = Need{.action = {DoorShudders()}}}));
  ShowsCursor(kSleepingRunes, CURSOR_HAND);
  // This zone is removed once code and lever are both in, so one question is enough: with the code
  // done it must be the lever that is missing, and otherwise the code is asked for first.
  scene[kSleepingRunes].on_press = [this](const engine::Pointer&) {
    Do(game_.flags->Done("use_writtencode") ? "need_metallever" : "need_writtencode");
  };
  RuneDoor(niche);
  for (const std::string thing : {"boneamulet", "mosaicpart2"}) {
    niche.Add(Take{.event = "get_" + thing,
                   .end = {Hide("spr_niche_shad_" + thing), Remove(SeenFromRoom(thing))}});
  }
  Mushrooms(niche);
}

void Corridor::Mushrooms(Spot& niche) {
  const std::string bed = "anm_niche_mashroom", tallest = "spr_niche_mushroom";
  // The mushroom fades in while the row runs, and the logic sets the same final alpha of 1 for
  // when the fade has not run.
  niche.Add(Use{.event = "use_waterjug",
                .action = {Play(bed, "use_mashroom", "aud_use_waterjug_castlecorridor"),
                           Show(tallest), Fade(tallest, 1, 0.3)},
                .end = {LastFrame(bed, "use_mashroom"), Alpha(SeenFromRoom("mushroom"), 1),
                        Remove(SeenFromRoom("bad_mushroom"))},
                .logic = {Enable(tallest), Alpha(tallest, 1)},
                .need = Need{bed, "idle_mashroom", "aud_xx_mushrooms_zz_niche"}});
  niche.Add(Nearly{
      .items = {"inv_emptyjug"}, .place = "gfx_niche_waterjug_zone", .text = "niche_empty_jug"});
  niche.Add(Take{.event = "get_mushroom", .end = {Remove(SeenFromRoom("tallest"))}});
}

// --- the runes

void Corridor::RuneDoor(Spot& niche) {
  Click pull{
      .event = "clk_niche",
      .action = {Play(kDoor, "use_cap", "aud_win_mmb_zz_niche")},
      .end = {LastFrame(kDoor, "use_cap"), Remove(kOtherRunes), Alpha(SeenFromRoom("screw_1"), 1),
              Remove(SeenFromRoom("screw"), SeenFromRoom("door"))},
      .logic = {Enable("spr_niche_boneamulet", "spr_niche_mosaicpart2")},
      .customhint = [this] { HintRunes(); }};
  // The runes of the code stay on the door, so they only lose their input. The others go with
  // kOtherRunes.
  for (int rune = 1; rune <= Runes::kInCode; ++rune) {
    pull.end.push_back(Input(RuneName(rune), false));
  }
  niche.Add(std::move(pull));

  // The row's action only runs for the right runes, or for who skips them.
  const auto open = FindOperation("clk_niche")->call;
  RegisterOperations(*this, {{"clk_niche", [this, open](Value skip) {
                                // A skip opens the door whatever the runes show. Otherwise a wrong
                                // code leaves the row undone, and the lever jams under a lock that
                                // is released when the clip ends.
                                if (skip == Value(true) || runes_.IsWon()) return void(open({}));
                                game_.locks->Lock(true);
                                Perform(game_, {LeverJams()}, [this] { game_.locks->Lock(false); });
                              }}});

  for (int rune = 1; rune <= Runes::kCount; ++rune) ShowsCursor(RuneName(rune), CURSOR_HAND);
}

void Corridor::DarkenRunes() {
  // The set and the sprites are cleared together. If only one were, a dark rune could count as
  // pressed, and the next press would do the opposite of what the player sees.
  runes_ = {};
  for (int rune = 1; rune <= Runes::kCount; ++rune) scene[RuneName(rune)].alp = 0;
}

void Corridor::PressRune(std::string object) {
  for (int rune = 1; rune <= Runes::kCount; ++rune) {
    // Only an exact rune name counts, and any other object is ignored without a sound.
    if (object != RuneName(rune)) continue;
    game_.sounds->SoundSfxGame("aud_clk_rune_mmg_zz_niche");
    game_.locks->Lock(true);
    // Toggle returns whether the rune is now lit, which picks the fade's target. Input stays
    // locked for the 0.2 seconds, so a second press can't start a fade against this one.
    Perform(game_, {Fade(object, runes_.Toggle(rune) ? 1 : 0, 0.2)},
            [this] { game_.locks->Lock(false); });
  }
}

void Corridor::HintRunes() {
  // Shuffling first makes the hint point at a random one of the wrong runes. With none wrong, it
  // points at the lever, the only step left.
  std::vector<int> wrong = runes_.Wrong();
  game_.engine.random.Shuffle(wrong);
  game_.sparkle->HintShowAnm(wrong.empty() ? kLeverZone : RuneName(wrong.front()));
}

}  // namespace game::castlecorridor
