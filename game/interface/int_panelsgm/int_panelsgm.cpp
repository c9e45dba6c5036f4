// The panel of a chapter that is played against the clock: the time, the quest, a bar of six steps
// and the way back to the secret room.

#include <algorithm>
#include <cstdio>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/chapters.h"
#include "game/shared/end_action.h"
#include "game/shared/interface/widget.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"

namespace game::int_panelsgm {
namespace {

using std::optional, std::string;

constexpr double kPanelX = 215, kPanelSlide = 0.6, kQuestSlide = 0.4;
// 59 minutes and 59 seconds, the last time that fits the clock before the minutes reach 60.
constexpr double kLongest = 3599;  // what the clock can show
constexpr int kLastStep = 6;

// Steps count from 1, and the bar is never quite empty: step 1 gives a width of 1, step 3 gives
// 165 and step 6 gives 411.
double BarWidth(int step) { return 82.0 * (step - 1) + 1; }

class Panel : public Widget {
 public:
  explicit Panel(Game& game) : Widget(game, "int_panelsgm") {
    RegisterOperations(
        *this,
        {{"Enabled", &Panel::Enabled},
         {"SetExtended", [](Value /*type*/, Value /*params*/) {}},
         {"ShowAnim", [this](Value /*id*/) { Slide(true); }},
         {"HideAnim", [this](Value /*id*/) { Slide(false); }},
         {"ButtonMouseEnter", &Panel::ButtonMouseEnter},
         {"ButtonMouseLeave", [this](string button) { Light(button, false); }},
         {"MouseDownClose", &Panel::MouseDownClose},
         {"SetCurQuest", [this](string quest, Value v) { SetCurQuest(quest, engine::ToText(v)); }},
         {"SetCurQuestGray",
          [this](bool on) { FadeTo(Piece("spr", "ico_panel_quest_gray"), on, 0.4); }},
         {"StartTimer", [this](optional<double> time) { StartTimer(time.value_or(0)); }},
         {"SetTimer", &Panel::SetTimer},
         {"GetTime", &Panel::GetTime},
         {"AnimPrgBar", [this](optional<string> end) { AnimPrgBar(EndAction(game_, end)); }},
         {"SetPrgBar", &Panel::SetPrgBar}});
  }

  void Init(double depth) override {
    Widget::Init(depth);
    PauseWithLevel();
    Enabled(false);
    // The check keeps this hook from writing the clock's time while a chapter with another
    // progress is being played.
    game_.navigation->save_clock = [this] {
      if (game_.chapter.progress == "sgm") SavedTime() = Elapsed();  // and it goes on
    };
    RegisterOperations(facade(), {{"Panelsgm_Show", [this] { Slide(true); }},
                                  {"Panelsgm_Hide", [this](Value /*scene*/) { Slide(false); }}});
  }

 private:
  Object& Piece(const string& kind, const string& name) const {
    return scene[kind + "_panelsgm_" + name];
  }
  Object& panel() const { return Piece("int", "root"); }

  void Enabled(bool on) { panel().visible = panel().input = on; }

  // Both ways start from the far end, wherever the panel is now: in runs from -215 to 215, out
  // from 215 to -215. Input is not touched here; that is left to Enabled.
  void Slide(bool in) {
    const double to = in ? kPanelX : -kPanelX;
    panel().pos_x = -to;
    panel().Animate("pos_x", {{.a = -to}, {.time = kPanelSlide, .ease = in ? 2 : 1, .a = to}});
  }

  // Moves the outer pieces further out by the same amount. With Beyond() at 50 the quest goes to
  // -465 and the close button to 508.
  void WideScreenUpdate() override {
    Piece("spr", "ico_panel").pos_x = -415 - Beyond();
    Piece("spr", "timer_back").pos_x = 411 + Beyond();
    Piece("spr", "panel_close").pos_x = 458 + Beyond();
  }

  void ButtonMouseEnter(const string& button) {
    game_.sounds->SoundSfx("reserved/aud_guidance");
    Light(button, true);
  }

  // The cursor changes for any button name, but the glow is optional: a button without a "_focus"
  // object is simply not lit.
  void Light(const string& button, bool on) {
    const string glow = "spr_panelsgm_panel_" + button + "_focus";
    game_.engine.ChooseCursor(on ? CURSOR_HAND : CURSOR_DEFAULT);
    if (scene.Exists(glow)) game_.library->Focus(glow, on);
  }

  // GetTime is called for its side effect: it pauses the clock, so that no time is counted while
  // the chapter is being left. Its result is dropped.
  void MouseDownClose() {
    GetTime();
    game_.sounds->SoundSfx("reserved/aud_click_menu");
    game_.navigation->SaveInterfaceTimers();
    // Before the save: the next chapter knows only what is stored.
    game_.save.more["is_sgm"] = true;
    game_.save.more["MOD_MASTERSCR_GOTO_ROOM"] = false;
    game_.profiles->Save();
    game_.engine.settings.Save();
    game_.chapters->LevelSwitch("levelscr");
  }

  // --- the clock. Its timer runs down to the longest time, and so stops there by itself.

  Object& clock() const { return Piece("tmr", "timer_state"); }
  Value& SavedTime() const { return game_.save.progress["sgm"].common.more["time"]; }
  // The timer counts down, so the time played is what is gone from it: with 3509 remaining, 90
  // seconds have passed. Before StartTimer there is nothing to read, and the answer is 0.
  double Elapsed() const { return started_ ? kLongest - clock().Remaining() : 0; }

  // Goes on from a time already played: 90 sets the timer to 3509, and Elapsed gives 90 again. The
  // clamp turns a negative time into 0 and keeps the timer from getting a negative length. The
  // flag must be set before SetTimer, which would otherwise store and show 0.
  void StartTimer(double time) {
    started_ = true;
    clock().StartTimer(kLongest - std::clamp(time, 0.0, kLongest));
    SetTimer();
  }

  // Stores the time, draws it and arms itself again for the next second, so one call keeps the
  // display running.
  void SetTimer() {
    SavedTime() = Elapsed();
    // At 59.9999999 the cast alone would give 59; with the small addition it gives 60, shown as
    // "01:00".
    const int seconds = static_cast<int>(Elapsed() + 1e-6);  // a sum of frames may fall just short
    char text[24];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    Piece("txt", "timer").text = text;
    Piece("tmr", "timer_check").StartTimer(1, [this] { SetTimer(); });
  }

  // Not a plain read: the clock is paused first. Code that only wants to look at the time has to
  // use Elapsed.
  double GetTime() {
    clock().PauseTimer(true);
    return Elapsed();
  }

  // --- the quest

  void SetCurQuest(const string& quest, const string& value) {
    // Three cases: the same quest only gets its new value drawn, the first quest slides in, and
    // another one waits until the old has slid out. The members change at once, but the pieces are
    // redrawn only in QuestIn, so the old icon stays on during its way out.
    const string shown = std::exchange(quest_, quest);
    value_ = value;
    if (shown == quest) return DrawQuest();
    if (shown.empty()) return QuestIn();
    QuestOut([this] { QuestIn(); });
  }

  void DrawQuest() {
    const string icon = "assets/interface/resources/int_panelsgm/ico_task_" + quest_;
    Piece("spr", "ico_panel_quest").res = icon;
    Piece("spr", "ico_panel_quest_gray").res = icon + "_gray";
    Piece("txt", "ico_panel").text = value_;
  }

  void QuestIn() {
    Object& group = Piece("spr", "ico_panel_anm");
    DrawQuest();
    // Measured after DrawQuest, so that the new icon and text count, and the group starts just its
    // own width to the left.
    group.pos_x = -group.DrawnSize().w;
    group.Animate("pos_x", {{.a = group.pos_x}, {.time = kQuestSlide, .ease = 2, .a = 0}});
  }

  // Starts from where the group is now, so a slide that was still coming in turns back without a
  // jump.
  void QuestOut(Callback end) {
    Object& group = Piece("spr", "ico_panel_anm");
    group.Animate("pos_x",
                  {{.a = group.pos_x}, {.time = kQuestSlide, .ease = 2, .a = -group.DrawnSize().w}},
                  std::move(end));
  }

  // --- the bar

  void SetPrgBar(int step) {
    // Sets the bar without animation. The step is kept because AnimPrgBar counts on from it.
    step_ = step;
    Piece("spr", "progress_bar").croprect_w = BarWidth(step);
  }

  /// The end has to release the lock.
  void AnimPrgBar(Callback end) {
    game_.sounds->SoundSfx("aud_progress");
    // Locked only if there is an end, since without one nothing would release the lock.
    if (end) game_.locks->Lock(true);
    // Going from step 5 to 6, the bar grows from 329 to its full 411 while the quest slides away
    // for good measure of the finished bar.
    if (++step_ == kLastStep) QuestOut({});
    Piece("spr", "progress_bar")
        .Animate("croprect_w", {{.a = BarWidth(step_ - 1)}, {.time = 0.5, .a = BarWidth(step_)}},
                 std::move(end));
  }

  bool started_ = false;
  string quest_, value_;
  int step_ = 1;
};

const Registration kModule("assets/interface/int_panelsgm/int_panelsgm", Make<Panel>);

}  // namespace
}  // namespace game::int_panelsgm
