// The part of the interface that hidden-object scenes use.

#include "game/levels/common/port/port.h"
#include "game/shared/interface/dialog_ho.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/interface/item_panel.h"
#include "game/shared/interface/task_panel.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"

namespace game {

/// A scene's list lies where the inventory is, and the picture may be looked at closely.
void Iface::InventoryGivesWay(bool to_scene) {
  // With a task header the inventory stays visible and only its input changes. TaskPanelShow and
  // TaskPanelHide then call the inventory's own ShowForTaskHeader and HideForTaskHeader.
  InventorySetInput(!to_scene);
  if (!HasTaskHeader()) InventorySetVisible(!to_scene, true);
  EnableZoom(to_scene);
}

void Iface::EnableZoom(bool on) {
  // On a device that is not a tablet this does nothing, so TaskPanelActive and the scale keep
  // their values there.
  if (game_.port->inDevices() && !game_.port->isTablet()) return;
  game_.port->TaskPanelActive = on;
  game_.port->Scale(on ? game_.rooms->GetCurrent() : "");
}

// Only a device changes the object itself. Elsewhere the call has an effect only with
// `only_object`, and then it just sends the message with zoom off.
void Iface::EnableHoZoom(const std::string& object, bool on, bool only_object) {
  const bool device = game_.port->inDevices();
  if (!device && !only_object) return;
  // The level may zoom as a whole only on a device that is no tablet, and only while the object's
  // own zoom is off. With `on` set the message carries false, without it true.
  const bool level = device && !game_.port->isTablet() && !on;
  game_.engine.messages.Send("Command_Level_Zoom", {{"zoom", level}});
  Object& thing = game_.scene.Optional(object);
  if (device) thing.candrag = thing.canzoom = on;
}

// --- a list of words

void Iface::TaskPanelShow(const std::string& scene, std::vector<SceneTask> tasks) {
  InventoryGivesWay(true);
  if (HasTaskHeader()) {
    CallIfLoaded(game_, "int_taskheader", "Show");
    if (inventory) inventory->ShowForTaskHeader();
    if (task_panel) task_panel->ShowForTaskHeader(scene, std::move(tasks));
  } else if (task_panel) {
    task_panel->Show(scene, std::move(tasks));
  }
}
void Iface::TaskPanelHide() {
  InventoryGivesWay(false);
  if (HasTaskHeader()) {
    CallIfLoaded(game_, "int_taskheader", "Hide");
    if (inventory) inventory->HideForTaskHeader();
    if (task_panel) task_panel->HideForTaskHeader();
  } else if (task_panel) {
    task_panel->Hide();
  }
}
std::string Iface::TaskPanelGetTaskId(const std::string& scene, const std::string& task) {
  // Scene "attic" and task "key" give "tsk_attic_key". The panel compares this with
  // SceneTask::name, so the tasks handed to TaskPanelShow must already bear names of this form, or
  // finds and marks will match nothing.
  return "tsk_" + scene + "_" + task;
}
void Iface::TaskPanelTaskComplete(const std::string& scene, const std::string& task,
                                  const std::string& object, bool no_animation) {
  // Without a panel the find is dropped silently, as in the other calls that are passed on here.
  if (task_panel) task_panel->CompleteTask(TaskPanelGetTaskId(scene, task), object, no_animation);
}
void Iface::TaskPanelTaskMark(const std::string& scene, const std::string& task) {
  if (task_panel) task_panel->SetTaskMark(TaskPanelGetTaskId(scene, task), true);
}
void Iface::TaskPanelTaskUnmark(const std::string& scene, const std::string& task) {
  if (task_panel) task_panel->SetTaskMark(TaskPanelGetTaskId(scene, task), false);
}
void Iface::TaskPanelHoHintShow() {
  if (task_panel) task_panel->ShowHoHint();
}

// --- a row of pictures

void Iface::ItemPanelShow(const std::string& scene, std::vector<SceneItem> items) {
  InventoryGivesWay(true);
  if (item_panel) item_panel->Show(scene, std::move(items));
}
void Iface::ItemPanelHide() {
  InventoryGivesWay(false);
  if (item_panel) item_panel->Hide();
}
void Iface::ItemPanelItemRemove(const std::string& item) {
  if (item_panel) item_panel->DeleteObject(item);
}
void Iface::ItemPanelHoHintShow() {
  if (item_panel) item_panel->ShowHoHint();
}
void Iface::ItemPanelTryToComplete() {
  if (item_panel) item_panel->TryCompleteHo();
}
void Iface::ItemShowObject(const std::string& item) {
  if (item_panel) item_panel->ShowObject(item);
}

// --- hint and end

void Iface::ShowHoHint(const std::vector<std::string>& objects, const std::string& panel_item) {
  // Each target carries the position its object has at this moment, so an object that moves later
  // is not followed. The array is moved into the message at the end, so all targets must be added
  // before that.
  Value targets = Value::array();
  const auto add = [&](const std::string& object, bool in_panel) {
    const Point at = game_.scene[object].ScenePosition();
    Value target{{"obj_name", object}, {"pos_x", at.x}, {"pos_y", at.y}};
    if (in_panel) target["itempanel"] = true;
    targets.push_back(std::move(target));
  };
  // The item of the panel comes first and alone bears the "itempanel" mark. The scene's objects
  // follow in the order given.
  if (!panel_item.empty()) add(panel_item, true);
  for (const std::string& object : objects) add(object, false);
  game_.engine.messages.Send("Command_Effect_ShowHoHint", {{"hint", std::move(targets)}});
}

void Iface::DialogHoShow(const std::string& scene) {
  // Scene "attic" asks for the picture "spr_attic_win".
  if (dialog_ho) dialog_ho->Show("spr_" + scene + "_win");
}

}  // namespace game
