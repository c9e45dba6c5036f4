#include "game/shared/interface/panel_notification.h"

namespace game {
namespace {

/// The tutorial holds it while it speaks of the notice.
constexpr const char* kTimer = "tmr_int_panel_notification";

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
  if (state() == State::kHidden) {
    Begin(notice);
  } else {
    queue_.push_back(notice);
  }
}

void PanelNotification::Begin(const Notice& notice) {
  content_ = "obj_int_panel_notification_" + notice.type;
  scene[content_].AttachTo("int_panel_notification_impl_root");
  type_nfction_ = SetExtended(notice);
  Widget::Show();
}

void PanelNotification::ShowEnd() {
  if (!scene[kTimer].playing()) scene[kTimer].StartTimer(DELAY_TIME, [this] { Hide(); });
}

void PanelNotification::Hide() {
  if (state() == State::kShown) Widget::Hide();
}

void PanelNotification::HideEnd() {
  scene[content_].AttachTo("int_panel_notification_storage");
  if (queue_.empty()) return;
  const Notice next = queue_.front();
  queue_.pop_front();
  Begin(next);
}

void PanelNotification::MouseDown() {
  if (state() != State::kShown) return;
  scene[kTimer].StopTimer();
  Hide();
  game_.engine.messages.Send("Event_PanelNotification_Click",
                             {{"notification_type", type_nfction_}});
}

}  // namespace game
