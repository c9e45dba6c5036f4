/*
 * Fits the frame and its four click fields to a zone and moves it along with the zone. Construct
 * sets the measures; Show and Hide store the keys that Move then plays.
 */
#include "game/shared/interface/frame_subroom.h"

namespace game {

void FrameSubroom::Init(double depth) {
  Widget::Init(depth);
  PauseWithLevel();
  game_.iface->frame_subroom = this;
}

void FrameSubroom::Construct(engine::Size zone, bool round) {
  const double x = zone.w / 2, y = zone.h / 2;
  const auto field = [this](const char* side) -> Object& {
    return scene["obj_int_frame_subroom_" + std::string(side)];
  };
  // For a zone of 600 by 400 both fields run from -300 to 300 and lie at -200 and 200.
  for (Object* along : {&field("top"), &field("bot")}) {
    along->inputrect_x = -x;
    along->inputrect_w = zone.w;
  }
  field("top").pos_y = -y;
  field("bot").pos_y = y;
  field("left").pos_x = -x;
  field("right").pos_x = x;

  const engine::Size frame = box_.GetParamsForGrid(zone);
  box_.FrameGridSet(scene, module_name(), frame);
  ShowExtended(frame, round);
}

void FrameSubroom::Show(const WidgetKeys& keys) {
  keys_ = keys;
  Widget::Show();
}

void FrameSubroom::Hide(const WidgetKeys& keys) {
  keys_ = keys;
  Widget::Hide();
}

void FrameSubroom::Move(Callback end) {
  root().Animate("pos_xy", keys_.position);
  root().Animate("scale_xy", keys_.scale);
  // The fade alone reports the end, so its keys decide when the move counts as finished.
  root().Animate("alp", keys_.alpha, std::move(end));
}

}  // namespace game
