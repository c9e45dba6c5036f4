/*
 * Lays out the frame around a subroom, round or rectangular, and binds the ways to leave it. Init
 * binds the button and the fields around the frame once, and ShowExtended then fits the same
 * objects to the size and shape of each frame. The button closes directly, while a click beside
 * the frame first puts away what lies on top.
 */
#include <numbers>

#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/story/notes.h"
#include "game/shared/interface/frame_subroom.h"

namespace game::int_frame_subroom {
namespace {

class FrameLook : public FrameSubroom {
 public:
  explicit FrameLook(Game& game) : FrameSubroom(game) {
    box_ = {.corner = {112, 112}, .border = {32, 28}};
  }

  void Init(double depth) override {
    FrameSubroom::Init(depth);
    const auto close = [this] { game_.iface->FrameButtonCloseClick(); };
    BindButton(game_, {.zone = kButton, .press = close});
    // A click beside puts away one thing at a time. The note is tried first, then the puzzle, and
    // the frame closes only when neither call reports that it did something.
    const auto beside = [this, close] {
      if (!game_.notes->NoteHide() && !game_.puzzles->PutAway()) close();
    };
    for (Object* field : Fields()) BindWayOut(game_, *field, beside);
  }

 private:
  static constexpr const char* kButton = "obj_int_frame_subroom_button";

  /// Around the zone, and in the corners that a round one leaves free.
  std::vector<Object*> Fields() const {
    auto fields = scene["obj_int_frame_subroom_corners"].Children();
    for (const char* side : {"top", "bot", "left", "right"}) {
      fields.push_back(&scene["obj_int_frame_subroom_" + std::string(side)]);
    }
    return fields;
  }

  void ShowExtended(engine::Size frame, bool round) override {
    Object& circle = scene["spr_int_frame_subroom_round"];
    circle.visible = round;
    circle.width = frame.w;
    circle.height = frame.h;
    scene["grd_int_frame_subroom"].visible = !round;

    // The button sits on the edge, below the narrator's bar.
    const double reach = round ? std::numbers::sqrt2 / 4 : 0.5;
    Object& button = scene[kButton];
    // On a circle this is the point at 45 degrees: the radius is half the width, and half of that
    // times the root of 2 is 0.354 of the width. A round frame of 800 by 800 puts the button at
    // 283, -283, a rectangular one of 800 by 600 at 400, -230.
    button.pos_x = frame.w * reach;
    button.pos_y = -frame.h * reach + (round ? 0 : 70);

    Object& corners = scene["obj_int_frame_subroom_corners"];
    corners.input = round;
    // What remains between that point and the edge: 0.146 of the side, or 117 of 800. For a
    // rectangle it is zero, and the corners take no input either.
    const double w = frame.w * (0.5 - reach), h = frame.h * (0.5 - reach);
    int number = 0;
    for (Object* corner : corners.Children()) {
      // The children must come in the order top left, top right, bottom left, bottom right. The
      // number goes up only after both flags have read it.
      const bool right = number % 2, low = number++ / 2;
      corner->SetInputRect(
          {right ? frame.w / 2 - w : -frame.w / 2, low ? frame.h / 2 - h : -frame.h / 2, w, h});
    }
  }
};

const Registration kModule("assets/interface/int_frame_subroom/int_frame_subroom", Make<FrameLook>);

}  // namespace
}  // namespace game::int_frame_subroom
