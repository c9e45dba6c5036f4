#include "game/shared/interface/popup.h"

#include "game/levels/common/port/port.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

constexpr const char* kPopupTimer = "tmr_int_popup_show";
constexpr double SHOW_TIME = 0.35;

}  // namespace

Popup::Popup(Game& game) : Widget(game, "int_popup") {}

void Popup::Init(double depth) {
  Widget::Init(depth);
  scene[kPopupTimer].AttachTo(Iface::kTop);  // runs while there is none
  game_.iface->popup = this;
}

void Popup::Show(const std::string& text, const std::array<std::string, 5>& parameters) {
  if (game_.port->active_popup) game_.port->ShowPopUp();  // the end of the last isn't that of this
  scene[kPopupTimer].StartTimer(SHOW_TIME, [this, text, parameters] { Open(text, parameters); });
}

void Popup::Hide() {
  scene[kPopupTimer].StopTimer();
  if (IsOpen()) Widget::Hide();
}

void Popup::Open(const std::string& key, const std::array<std::string, 5>& parameters) {
  Object& text = scene["txt_int_popup"];
  text.text = key;
  text.param0 = parameters[0];
  text.param1 = parameters[1];
  text.param2 = parameters[2];
  text.param3 = parameters[3];
  text.param4 = parameters[4];
  FitText(text, 22, 52);

  from_ = game_.engine.input.cursor();
  const bool of_game = key.find("inv_") != key.npos || key.find("pop_") != key.npos;
  if (of_game && game_.port->isPortable()) {  // a finger would cover it
    from_ = {512, 645};
    game_.port->ShowPopUp();
  }
  const engine::Size size = box_.GetParamsForGrid(text.DrawnSize());
  to_ = Fit(size);
  box_.FrameGridSet(scene, module_name(), size);
  Widget::Show();
}

/// Above the pointer and inside the screen; below it, and then beside it, where there is no room.
Point Popup::Fit(engine::Size size) const {
  constexpr double kPointer = 32;  // its width
  const double left = -Beyond() + size.w / 2, right = 1024 + Beyond() - size.w / 2;
  Point to{from_.x, from_.y - size.h / 2 - offset_.y};
  if (from_.x < left) to.x = left + offset_.x;
  if (from_.x > right) to.x = right - offset_.x;
  if (from_.y >= size.h) return to;
  to.y = from_.y + size.h / 2 + offset_.y;
  to.x = from_.x < -Beyond() + size.w ? from_.x + size.w / 2 + offset_.x + kPointer
                                      : from_.x - size.w / 2 - offset_.x;
  return to;
}

}  // namespace game
