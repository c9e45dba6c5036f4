// The inventory of a chapter with a task header: a lower shelf that comes up under the pointer, and
// takes off its own strip with the padlock while the header's tabs stand there.

#include "game/interface/int_taskheader/header_slide.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/interface/looks.h"

namespace game::int_taskheader {
namespace {

class HeaderInventory : public Inventory {
 public:
  explicit HeaderInventory(Game& game) : Inventory(game) {
    ITEM_SCALE = 0.7;
    ITEM_SCALE_FOCUS = 0.8;
  }

  void Init(double depth) override {
    Inventory::Init(depth);
    for (Object* zone : {&shelf(), &strip(), &Part("obj", "btn_left"), &Part("obj", "btn_right")}) {
      zone->on_enter = [this, own = zone->on_enter](const engine::Pointer& pointer) {
        if (own) own(pointer);
        Open();
      };
      zone->on_leave = [this, own = zone->on_leave](const engine::Pointer& pointer) {
        if (own) own(pointer);
        if (!IsUnder(pointer.at)) Hide(false);
      };
    }
  }

  void ForceShow() override {
    if (for_header_) return;
    skin().StopAnimation("pos_y");
    skin().pos_y = panel_.shown;
    SetStrip(true);
    AnimEnd();
  }

 private:
  Object& shelf() const { return scene["spr_int_inventory"]; }
  Object& strip() const { return Part("spr", "header"); }
  void SetStrip(bool on) { strip().active = strip().visible = strip().input = on; }

  /// A pointer that goes on to an item or to the padlock hasn't left the bar.
  bool IsUnder(Point at) const {
    for (const Object* part : {&shelf(), &strip()}) {
      Point own = at;
      engine::Rect area;
      if (part->ToOwn(own) && part->HitArea(area) && area.Contains(own)) return true;
    }
    return false;
  }

  void ShowAnim(Callback end) override {
    SetStrip(true);  // an item may fly in before the header has gone
    panel_.Slide(skin(), true, std::move(end));
  }
  void HideAnim(Callback end) override { panel_.Slide(skin(), false, std::move(end)); }

  void TaskHeaderShowAnim(Callback end) override {
    Duck(false, {.ease = 2, .a = slide_.top()}, std::move(end));
  }
  void TaskHeaderHideAnim(Callback end) override {
    Duck(true, {.ease = 1, .a = panel_.hidden}, std::move(end));
  }

  /// The strip comes and goes below the screen.
  void Duck(bool with_strip, engine::Key then, Callback end) {
    then.time = MOVE_ANIM_TIME_END - MOVE_ANIM_TIME_BEG;
    const engine::Key below{.time = MOVE_ANIM_TIME_BEG, .ease = 1, .a = slide_.bottom()};
    skin().Animate("pos_y", {{.a = skin().pos_y}, below}, [this, with_strip, then, end] {
      SetStrip(with_strip);
      skin().Animate("pos_y", {{.a = slide_.bottom()}, then}, end);
    });
  }

  void ArrowSetVisible(const std::string& side, bool visible) override {
    Part("obj", "btn_" + side).visible = visible;
  }

  /// A slot that was still growing or shrinking has done so.
  void PlainMove(Object& slot, double size) override {
    slot.StopAnimation("scale_xy");
    slot.StopAnimation("alp");
    slot.alp = slot.scale_x = slot.scale_y = size;
  }

  static constexpr SlidingPanel panel_{
      .shown = 714, .hidden = 803, .seconds = 0.6, .from_end = false};
  static constexpr HeaderSlide slide_{.offset = 37};
};

const Registration kInventory("assets/interface/int_taskheader/int_taskheader_inventory_impl",
                              Make<HeaderInventory>);

}  // namespace
}  // namespace game::int_taskheader
