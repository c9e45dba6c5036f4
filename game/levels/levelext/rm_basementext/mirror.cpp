// The mirror. Powder clears it; of all that floats in it, six things still have their reflections.
// When those are brought together it becomes a door.

#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/levelext/rm_basementext/basement.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"

namespace game::basementext {
namespace {

constexpr const char* kWin = "win_mirrorext";
constexpr const char* kWinZone = "gfx_mirrorext_win_mirrorext_zone";
constexpr const char* kReflections = "obj_mirrorext_ho_root";
constexpr const char* kTasks[] = {"aaa", "bbb", "ccc", "ddd", "eee", "fff"};

// Names divide at the underscores: spr_mirrorext_aaa_1 gives spr, mirrorext, aaa and 1, and index
// 2 is the task. Names of halves must keep it in that position.
std::string TaskOf(const std::string& half) { return StringDivide(half).at(2); }
std::vector<std::string> Halves(const std::string& task) {
  return {"spr_mirrorext_" + task + "_1", "spr_mirrorext_" + task + "_2"};
}

}  // namespace

void Basement::Mirror(Spot mirror) {
  mirror.Add(
      Take{.event = "get_claspsnakeext",
           .end = {Remove("spr_mirrorext_sh_claspsnakeext", "spr_basementext_claspsnakeext")}});

  // The powder opens the search by enabling the reflections and giving the win zone input. They
  // are stirred in before, so that they already move as the glass clears.
  Use dust =
      Fit("magicpowderext", "anm_mirrorext_anm", "use_magicpowderext", "idle_magicpowderext",
          {Show("spr_basementext_zz_mirrorext_clear")}, {Enable(kReflections), Input(kWinZone)});
  dust.before = [this] { StirReflections(); };
  mirror.Add(std::move(dust));
  // Opening the zone later has to stir them too, as the powder is not used again. If they already
  // move, load_anim_ makes the call do nothing.
  mirror.hooks().PreOpen = [this] {
    if (mini_ho) StirReflections();
  };
  Pairs(mirror);
  Portal();
}

void Basement::Pairs(Spot mirror) {
  Search search{.after = "use_magicpowderext",
                .pictures = true,
                .end = {Remove(kReflections, "gzz_basementext_mirrorext"),
                        Enable("gfx_basementext_clk_mirrowshow_zone")}};
  for (const char* task : kTasks) search.things.push_back({.name = task, .objects = Halves(task)});
  mirror.Add(std::move(search));

  // The record for kWin is copied, given a new customhint and set again, so its other fields stay.
  // A held half points to its pair; with none held, the item panel shows a hint instead.
  HintRecord record = *game_.hints->Find(kWin);
  record.customhint = [this] {
    if (!HintHeldPair()) game_.iface->ItemPanelHoHintShow();
  };
  game_.hints->Set(kWin, std::move(record));

  // A save names only the first half of a pair.
  const auto remove_found = [this] {
    if (game_.flags->Done(kWin)) return;
    for (const char* task : kTasks) {
      // ClickHalf hands only halves[0] to HoItemFind, so for a pair with none left the second half
      // is deleted here.
      if (game_.finds->scenes.at("mirrorext")->Left(task) == 0) scene[Halves(task)[1]].Delete();
    }
  };
  game_.events->AddSubscriber(kWin, remove_found, module_name());
}

/// Each sways in its own time.
void Basement::StirReflections() {
  // exchange sets the flag and returns its old value, so only the first call starts the 26
  // animations, numbered 3 to 28.
  if (std::exchange(load_anim_, true)) return;
  for (int n = 3; n <= 28; ++n) {
    Object& reflection = scene["anm_mirrorext_" + std::to_string(n)];
    reflection.Play("drift");
    reflection.frame = game_.engine.random.Whole(1, 300);
  }
}

// The first click holds a half and lights it. After that the same half lets go, a half of another
// task changes nothing, and the partner completes the pair. With aaa_1 held, a click on bbb_2 is
// ignored and aaa_1 stays lit, while aaa_2 finds aaa.
void Basement::ClickHalf(const std::string& half) {
  if (!mini_ho) return;
  if (cur_pair_.empty()) return Light(cur_pair_ = half, true);
  // exchange empties cur_pair_ but passes on its old name, which Light still needs.
  if (half == cur_pair_) return Light(std::exchange(cur_pair_, ""), false);
  const std::string task = TaskOf(half);
  if (task != TaskOf(cur_pair_)) return;
  cur_pair_.clear();
  const auto halves = Halves(task);
  // Whichever half was clicked last, the first is reported as the find and the second gets the
  // effect.
  game_.finds->HoItemFind(halves[0], "itm_mirrorext_" + task);
  game_.puzzles->FxAnmObj(halves[1]);
}

void Basement::Light(const std::string& half, bool on) {
  // The lock lasts as long as the fade, 0.4 seconds, and is released by its callback.
  game_.locks->Lock(true);
  Perform(game_, {Fade(half + "_light", on ? 1 : 0, 0.4)}, [this] { game_.locks->Lock(false); });
}

bool Basement::HintHeldPair() {
  // With false the kWin hint knows that nothing was shown and turns to the item panel.
  if (!mini_ho || cur_pair_.empty()) return false;
  game_.iface->ShowHoHint(Halves(TaskOf(cur_pair_)));
  return true;
}

/// No dialog and no reward: the glass just empties.
bool Basement::DialogHo_Show_Custom() {
  // Subscribed before the fade starts, since the Do(kWin) at its end is what sets the event off.
  game_.events->AddSubscriber(kWin, [this] { game_.iface->CheckInvPlus(); });
  game_.locks->Lock(true);
  game_.sounds->SoundHoTheme(false);
  game_.iface->ItemPanelHide();
  Perform(game_, {Fade(kReflections, 0, 0.5)}, [this] { Do(kWin); });
  return true;
}

void Basement::Portal() {
  const std::string film = "vid_basementext_vid_mirror", door = "spr_basementext_mirror";
  const std::string sound = "aud_mirrorportal_basementext";
  // The door is made visible before the film fades over it, so there is no gap between the two.
  // end sets the door again and removes the film, and logic opens the gate to the teacher's
  // office.
  Here().Add(Click{.event = "clk_mirrowshow",
                   .action = {Alpha(film, 1), Then([=, this] { game_.sounds->SoundVid(sound); }),
                              Film(film), Alpha(door, 1), Fade(film, 0, 0.3)},
                   .end = {Alpha(door, 1), Remove(film)},
                   .logic = {OpenGate("grm_basementext_teacherofficeext")},
                   .after_text = true,
                   .follows = kWin});
}

}  // namespace game::basementext
