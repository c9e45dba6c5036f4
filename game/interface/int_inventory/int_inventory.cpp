// A shelf on a brass rail. Two moths draw it up and let it down.

#include "game/shared/interface/inventory.h"
#include "game/shared/interface/looks.h"

namespace game::int_inventory {
namespace {

class InventoryLook : public Inventory {
 public:
  explicit InventoryLook(Game& game) : Inventory(game) { DONT_DELETE_ITEMS = true; }

  void Init(double depth) override {
    Inventory::Init(depth);
    skin().pos_y = panel_.hidden;
    // Held open, only the shelf itself can be clicked, and no longer what peeps out when it's down.
    On("Event_Inventory_Lock_Change", [this](const Value& record) {
      scene["spr_int_inventory"].inputrect_on = !engine::IsSet(engine::Field(record, "changeto"));
    });
  }

  void ForceShow() override {
    skin().StopAnimation("pos_y");
    skin().pos_y = panel_.shown;
    sliding_ = false;
    AnimEnd();
  }

 private:
  void ShowAnim(Callback end) override { Slide(true, std::move(end)); }
  void HideAnim(Callback end) override { Slide(false, std::move(end)); }

  void Slide(bool up, Callback end) {
    sliding_ = true;
    if (!moths().active) Flutter();
    panel_.Slide(skin(), up, [this, end = std::move(end)] {
      sliding_ = false;
      end();
    });
  }

  /// As long as the shelf moves, and then to the end of the stroke.
  void Flutter() {
    moths().active = moths().visible = sliding_;
    if (!sliding_) return;
    scene["anm_int_inventory_fairy_right"].Play("DoAnim");
    scene["anm_int_inventory_fairy_left"].Play("DoAnim", [this] { Flutter(); });
  }

  Object& moths() const { return scene["obj_int_inventory_fairy"]; }

  static constexpr SlidingPanel panel_{.hidden = 784, .seconds = 0.4, .from_end = false};
  bool sliding_ = false;
};

const Registration kModule("assets/interface/int_inventory/int_inventory", Make<InventoryLook>);

}  // namespace
}  // namespace game::int_inventory
