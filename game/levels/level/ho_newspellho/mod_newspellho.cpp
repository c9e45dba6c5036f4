// The spell that closes the picture. Its signs rise from the canvas and sink again, each in its own
// time. One that is up can be held until its partner comes.

#include <cmath>

#include "game/levels/common/locks.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::newspellho {
namespace {

constexpr int kPairs = 12;
// The loop of a sign, in frames. Between kSinks and kRises it takes no click.
constexpr double kSinks = 36, kRises = 204, kLastFrame = 241;
constexpr double kLoopRate = 60, kRestRate = 180;  // frames a second
constexpr double kPhase = 12.5;                    // from one sign to the next
constexpr double kLightTime = 0.4, kLeaveTime = 0.5;

constexpr const char* kWin = "win_newspellho";
constexpr const char* kExitRoom = "rm_mysteryroom";
constexpr const char* kSigns = "obj_newspellho_tasks";
constexpr const char* kClick = "aud_clk_element_homysteryroom";

/// "aaa" to "lll".
std::string Task(int pair) { return std::string(3, static_cast<char>('a' + pair - 1)); }
std::string TaskOf(const std::string& sign) { return StringDivide(sign).at(2); }
std::string Sign(const std::string& task, int number) {
  return "spr_newspellho_" + task + "_" + std::to_string(number);
}
std::vector<std::string> Pair(const std::string& task) { return {Sign(task, 1), Sign(task, 2)}; }

class NewSpell : public StoryPlace {
 public:
  explicit NewSpell(Game& game) : StoryPlace(game, "ho_newspellho") {
    DefineAction("Clk_Pair", [this](const std::string& sign) { Clk_Pair(sign); });
  }

  void Init() override {
    Search search{.end = {Enable("gfx_mysteryroom_clk_outro3_zone")},
                  .ambience = "aud_mysteryroom_env",
                  .tutorial = "tutorial_newho4"};
    for (int pair = 1; pair <= kPairs; ++pair) {
      const std::string task = Task(pair);
      search.things.push_back({.name = task, .objects = Pair(task), .hint = {Pair(task)}});
      game_.story->Text(kWin, Iface::TaskPanelGetTaskId("newspellho", task));
    }
    game_.story->Note(kWin, Hear(kClick));
    EnteredFrom(kExitRoom).Add(std::move(search));
  }

  /// The signs shine through the dark before the picture does.
  void PreOpen() override {
    const SearchedScene& searched = *game_.finds->scenes.at("newspellho");
    for (int pair = 1; pair <= kPairs; ++pair) {
      for (const int number : {1, 2}) {
        const std::string sign = Sign(Task(pair), number);
        if (searched.Left(Task(pair)) == 0) {
          scene[sign].Delete();
        } else {
          LoopFrom(sign, std::fmod(kPhase * pair * number, kLastFrame));
        }
      }
    }
    scene[kSigns].AttachTo(Iface::kTop);
    scene[kSigns].input = false;  // no lock reaches up there
  }

  void Open() override {
    scene[kSigns].AttachTo(module_name());
    scene[kSigns].input = true;
  }

  void Close() override {
    if (!cur_pair_.empty()) Light(std::exchange(cur_pair_, "")).alp = 0;
  }

  bool clk_hint() override {
    if (cur_pair_.empty()) return false;
    game_.iface->ShowHoHint(Pair(TaskOf(cur_pair_)));
    return true;
  }

  /// No dialog and no reward: the story's last film is waiting.
  bool DialogHo_Show_Custom() override {
    game_.locks->Lock(true);
    game_.iface->TaskPanelHide();
    game_.iface->StopHoAchievements();
    for (const char* event : {kWin, "win_newspellho_end"}) {
      game_.events->AddSubscriber(event, [this] { game_.iface->CheckInvPlus(); });
    }
    game_.save.Current().currentroom = kExitRoom;
    game_.flags->SetEventDone(kWin);
    game_.events->CallEventHandler(kWin);
    game_.timers->StartTimer(kLeaveTime, [this] {
      game_.navigation->GotoRoom(kExitRoom);
      game_.iface->ShowHoAchievements();
      game_.locks->Lock(false);
    });
    return true;
  }

 private:
  Object& Anim(const std::string& sign) const { return scene["anm_" + ShortName(sign)]; }
  Object& Light(const std::string& sign) const { return scene[sign + "_light"]; }

  /// By keys, which those of a held sign replace.
  void LoopFrom(const std::string& sign, double frame) {
    const double wraps = (kLastFrame - frame) / kLoopRate;
    Anim(sign).Animate("frame",
                       {{.a = frame},
                        {.time = wraps, .a = kLastFrame},
                        {.time = wraps, .a = 0},
                        {.time = kLastFrame / kLoopRate, .a = frame}},
                       {}, true);
  }

  void Clk_Pair(const std::string& sign) {
    const Object& anim = Anim(sign);
    if (!anim || (anim.frame >= kSinks && anim.frame <= kRises)) return;
    if (cur_pair_.empty()) return Hold(sign);
    if (sign == cur_pair_) return LetGo();
    if (TaskOf(sign) != TaskOf(cur_pair_)) return;
    game_.finds->HoTaskFind(std::exchange(cur_pair_, ""), TaskOf(sign));
    game_.puzzles->FxAnmObj(sign);
  }

  /// It hurries to the nearer end of its loop and lights up there.
  void Hold(const std::string& sign) {
    cur_pair_ = sign;
    Object& anim = Anim(sign);
    const double rest = anim.frame > kRises ? kLastFrame : 0;
    const double time = std::abs(rest - anim.frame) / kRestRate;
    anim.Animate("frame", {{.a = anim.frame}, {.time = time, .a = rest}});
    Switch(Light(sign), {{.a = 0}, {.time = time, .a = 0}, {.time = time + kLightTime, .a = 1}});
  }

  void LetGo() {
    const std::string sign = std::exchange(cur_pair_, "");
    LoopFrom(sign, Anim(sign).frame);
    Switch(Light(sign), {{.a = 1}, {.time = kLightTime, .a = 0}});
  }

  void Switch(Object& light, std::vector<engine::Key> alpha) {
    game_.sounds->SoundSfx(kClick);
    game_.locks->Lock(true);
    light.Animate("alp", std::move(alpha), [this] { game_.locks->Lock(false); });
  }

  std::string cur_pair_;  // the sign that is held; not saved
};

const Registration kModule("assets/levels/level/ho_newspellho/mod_newspellho", Make<NewSpell>);

}  // namespace
}  // namespace game::newspellho
