#include "game/shared/interface/panel_notification.h"

#include "game/shared/interface/window.h"

namespace game {
namespace {

constexpr const char* kTimer = "tmr_int_panel_notification";
constexpr const char* kNoticed = "tmr_int_panel_notification_noticed";
constexpr double kNoticeTime = 1;  // seconds

}  // namespace

PanelNotification::PanelNotification(Game& game) : Widget(game, "int_panel_notification") {
  RegisterOperations(*this, {{"MouseDown", &PanelNotification::MouseDown}});
}

void PanelNotification::Init(double depth) {
  Widget::Init(depth);
  PauseWithLevel();
  game_.iface->panel_notification = this;
  Next();  // those that the chapter before had no time for
}

void PanelNotification::Show(const Notice& notice) {
  game_.run.notices.push_back(notice);
  Next();
}

void PanelNotification::Next() {
  if (state() != State::kHidden || game_.run.notices.empty()) return;
  Turns& turns = game_.iface->turns;
  turns.When(
      "notice", [this, &turns] { return !IsHidden() && !turns.IsDark() && !turns.IsTaught(); },
      [this] {
        std::vector<Notice>& waiting = game_.run.notices;
        if (waiting.empty()) return;  // they were another player's
        notice_ = waiting.front();
        waiting.erase(waiting.begin());
        Begin();
      });
}

void PanelNotification::Begin() {
  game_.iface->turns.Forget(Turns::kWidgetLesson);  // of the notice before
  content_ = "obj_int_panel_notification_" + notice_.type;
  scene[content_].AttachTo("int_panel_notification_impl_root");
  Widget::Show();  // first: a lesson about it, and whatever waits until it has gone, look for it
  answers_ = !game_.iface->turns.IsSearching();
  type_nfction_ = SetExtended(notice_, answers_);
}

/// It comes in below a hand that is busy: the next click still goes to what lies there.
void PanelNotification::SetInput(bool on) {
  scene[kNoticed].StopTimer();
  if (!on || !answers_) return Widget::SetInput(false);
  scene[kNoticed].StartTimer(kNoticeTime, [this] { Widget::SetInput(true); });
}

void PanelNotification::ShowEnd() {
  if (!scene[kTimer].playing()) scene[kTimer].StartTimer(DELAY_TIME, [this] { Hide(); });
  Hold(false);
}

bool PanelNotification::MustGo() const {
  return IsHidden() || (answers_ && game_.iface->turns.IsSearching());
}

bool PanelNotification::IsHidden() const {
  const Turns& turns = game_.iface->turns;
  const WindowStack* windows = game_.iface->window;
  // Below the options it stands still with the rest of the game.
  const bool asked = windows && windows->IsAnyShown() && !game_.engine.level_paused();
  return asked || turns.IsCovered() || turns.IsAway() || turns.IsThere("int_dialog_task") ||
         turns.IsOpen("int_map");
}

/// Its time stands still while its own lesson explains it. From behind something else, from in
/// front of who speaks, or when it would be in the way, it leaves and comes again.
void PanelNotification::Hold(bool hold) {
  Turns& turns = game_.iface->turns;
  turns.When(
      "notice", [=, this, &turns] { return MustGo() || hold != turns.IsOpen("int_tutorial"); },
      [=, this] {
        if (MustGo()) {
          game_.run.notices.insert(game_.run.notices.begin(), notice_);
          return PutAway();
        }
        scene[kTimer].PauseTimer(!hold);
        Hold(!hold);
      });
}

void PanelNotification::Hide() {
  if (state() != State::kShown) return;
  game_.iface->turns.Forget("notice");
  Widget::Hide();
}

void PanelNotification::HideEnd() {
  scene[content_].AttachTo("int_panel_notification_storage");
  Next();
}

void PanelNotification::PutAway() {
  scene[kTimer].StopTimer();
  Hide();
}

void PanelNotification::MouseDown() {
  if (state() != State::kShown) return;
  PutAway();
  Value click{{"notification_type", type_nfction_}};
  if (notice_.num) click["num"] = *notice_.num;
  game_.engine.messages.Send("Event_PanelNotification_Click", click);
}

}  // namespace game
