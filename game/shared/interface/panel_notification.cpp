#include "game/shared/interface/panel_notification.h"

namespace game {
namespace {

constexpr const char* kTimer = "tmr_int_panel_notification";
constexpr const char* kNoticed = "tmr_int_panel_notification_noticed";
constexpr double kNoticeTime = 1;  // seconds

bool IsHidden(const Turns& turns) {
  return turns.IsCovered() || turns.IsThere("int_dialog_task") || turns.IsOpen("int_map");
}

}  // namespace

PanelNotification::PanelNotification(Game& game) : Widget(game, "int_panel_notification") {
  RegisterOperations(*this, {{"MouseDown", &PanelNotification::MouseDown}});
}

void PanelNotification::Init(double depth) {
  Widget::Init(depth);
  PauseWithLevel();
  game_.iface->panel_notification = this;
}

void PanelNotification::Show(const Notice& notice) {
  queue_.push_back(notice);
  Next();
}

void PanelNotification::Next() {
  if (state() != State::kHidden || queue_.empty()) return;
  Turns& turns = game_.iface->turns;
  turns.When(
      "notice", [&turns] { return !IsHidden(turns) && !turns.IsTaught(); },
      [this] {
        notice_ = queue_.front();
        queue_.pop_front();
        Begin();
      });
}

void PanelNotification::Begin() {
  content_ = "obj_int_panel_notification_" + notice_.type;
  scene[content_].AttachTo("int_panel_notification_impl_root");
  Widget::Show();  // first: a lesson about it, and whatever waits until it has gone, look for it
  type_nfction_ = SetExtended(notice_);
}

/// It comes in below a hand that is busy: the next click still goes to what lies there.
void PanelNotification::SetInput(bool on) {
  scene[kNoticed].StopTimer();
  if (!on) return Widget::SetInput(false);
  scene[kNoticed].StartTimer(kNoticeTime, [this] { Widget::SetInput(true); });
}

void PanelNotification::ShowEnd() {
  if (!scene[kTimer].playing()) scene[kTimer].StartTimer(DELAY_TIME, [this] { Hide(); });
  Hold(false);
}

/// Its time stands still while its own lesson explains it. From behind something else, or from in
/// front of who speaks, it leaves and comes again.
void PanelNotification::Hold(bool hold) {
  Turns& turns = game_.iface->turns;
  turns.When(
      "notice", [&turns, hold] { return IsHidden(turns) || hold != turns.IsOpen("int_tutorial"); },
      [this, &turns, hold] {
        if (IsHidden(turns)) {
          queue_.push_front(notice_);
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
  game_.engine.messages.Send("Event_PanelNotification_Click",
                             {{"notification_type", type_nfction_}});
}

}  // namespace game
