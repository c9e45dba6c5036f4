// The slate of the task panel, with pictures on it.

#include "game/levels/common/locks.h"
#include "game/shared/interface/item_panel.h"
#include "game/shared/interface/looks.h"

namespace game::int_itempanel {
namespace {

class ItemPanelLook : public ItemPanel {
 public:
  using ItemPanel::ItemPanel;

  void Init(double depth) override {
    ItemPanel::Init(depth);
    // The panel starts out of sight, so that the first slide up has its full way to go.
    skin().pos_y = panel_.hidden;
  }

 private:
  void ShowAnim(Callback end) override { panel_.Slide(skin(), true, std::move(end)); }
  void HideAnim(Callback end) override {
    // The lock is released only once the panel is down and the caller's callback has run, so
    // anything waiting on it doesn't meet a panel that is still moving.
    panel_.Slide(skin(), false, [this, end = std::move(end)] {
      end();
      game_.locks->LockCustom("ItemPanelTaskComplete", false);
    });
  }

  static constexpr SlidingPanel panel_{.ease_in = 3, .ease_out = 3};
};

const Registration kModule("assets/interface/int_itempanel/int_itempanel", Make<ItemPanelLook>);

}  // namespace
}  // namespace game::int_itempanel
