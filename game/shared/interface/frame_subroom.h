// The frame around an open zoom zone. It moves as the zone moves, and a click on it or beside it
// closes the zone.
#pragma once

#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"

namespace game {

class FrameSubroom : public Widget {
 public:
  explicit FrameSubroom(Game& game) : Widget(game, "int_frame_subroom") {}
  void Init(double depth) override;

  void Construct(engine::Size zone, bool round);
  void Show(const WidgetKeys& keys);
  void Hide(const WidgetKeys& keys);

  bool block = false;  // no click closes a zone

 protected:
  void ShowAnim(Callback end) override { Move(std::move(end)); }
  void HideAnim(Callback end) override { Move(std::move(end)); }

  virtual void ShowExtended(engine::Size frame, bool round) = 0;  // which of the two is seen
  FrameBox box_;                                                  // its measures

 private:
  void Move(Callback end);

  WidgetKeys keys_;
};

}  // namespace game
