// Two tabs by which the inventory and a scene's list share the foot of the screen. A chapter that
// wants them adds this widget before those two, which then get the looks that lie in this folder.

#include "game/interface/int_taskheader/header_slide.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"

namespace game::int_taskheader {
namespace {

class TaskHeader : public Widget {
 public:
  explicit TaskHeader(Game& game) : Widget(game, "int_taskheader") {
    RegisterOperations(*this, {{"Show", &TaskHeader::Show},
                               {"Hide", &TaskHeader::Hide},
                               {"MouseDown", &TaskHeader::MouseDown}});
  }

  void Init(double depth) override {
    Widget::Init(depth);
    for (const char* tab : {"inventory", "taskpanel"}) {
      Object& zone = Part("obj", tab);
      zone.on_press = [this, tab](const engine::Pointer&) { MouseDown(tab); };
      zone.on_enter = [this, tab](const engine::Pointer&) { HoverTab(tab, true); };
      zone.on_leave = [this, tab](const engine::Pointer&) { HoverTab(tab, false); };
    }
  }

  void Show() {
    if (IsOpen()) return;
    BringForward(true);
    Widget::Show();
  }

  void Hide() {
    if (state() == State::kHiding) return;
    BringForward(true);
    root().active = true;  // or a header that is gone already would never give the input back
    Widget::Hide();
  }

  void MouseDown(const std::string& tab) {
    if (!IsOpen()) return;
    if (tab == "inventory") {
      BringForward(false);
      InventoryActivateAnim();
    } else if (tab == "taskpanel") {
      BringForward(true);
      TaskPanelActivateAnim();
    }
  }

 private:
  void HideEnd() override { game_.iface->InventorySetInput(true); }

  /// The list, or else the inventory, which takes input only there.
  void BringForward(bool tasks) {
    if (std::exchange(tasks_in_front_, tasks) != tasks) {
      auto& messages = game_.engine.messages;
      messages.Send(tasks ? "Command_TaskPanel_IncreaseZ" : "Command_TaskPanel_DecreaseZ");
      messages.Send(tasks ? "Command_Inventory_DecreaseZ" : "Command_Inventory_IncreaseZ");
    }
    game_.iface->InventorySetInput(!tasks);
  }

  // --- the look

  void ShowAnim(Callback end) override {
    TaskPanelActivateAnim();
    HeaderSlide().Rise(skin(), std::move(end));
  }
  void HideAnim(Callback end) override { HeaderSlide().Fall(skin(), std::move(end)); }

  void InventoryActivateAnim() { Activate("inventory", "taskpanel"); }
  void TaskPanelActivateAnim() { Activate("taskpanel", "inventory"); }

  void Activate(const std::string& tab, const std::string& other) {
    Light(tab).StopAnimation("alp");
    Light(tab).alp = 1;
    active_tab_ = tab;
    HoverTab(other, false);
  }

  void HoverTab(const std::string& tab, bool on) {
    if (tab != active_tab_) Hover(game_, {Light(tab).name()}, on);
  }

  Object& Light(const std::string& tab) const { return Part("spr", tab + "_focus"); }

  bool tasks_in_front_ = true;
  std::string active_tab_;
};

const Registration kModule("assets/interface/int_taskheader/int_taskheader", Make<TaskHeader>);

}  // namespace
}  // namespace game::int_taskheader
