// The one road to everything that stands above the scene: inventory, buttons, dialogs, panels. A
// chapter that lacks a widget can call all of it safely.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

class ClickButton;
class ComplexInv;
class FrameSubroom;
class InfoPlate;
class InputBlocker;
class Inventory;
class LockButton;
class RechargeButton;
class Widget;

struct WidgetKeys {  // how a zone moves, for the frame that moves with it
  std::vector<engine::Key> alpha, position, scale;
};

class Iface {
 public:
  explicit Iface(Game& game);

  static constexpr const char* kTop = "int_top";  // a layer above every widget

  // --- widgets, named by their root objects, such as "int_button_hint"
  /// What every chapter has.
  void Init();
  /// Adds those that the chapter lists in its widgets.txt, as lines "widget = depth".
  void WidgetsAdd();
  void WidgetAdd(const std::string& widget, double depth);
  void WidgetRemove(const std::string& widget);
  void WidgetSetInput(const std::string& widget, bool on);
  void WidgetSetVisible(const std::string& widget, bool visible, bool fade);
  void InterfaceSetVisible(bool visible, bool fade);
  void InterfaceSetInput(bool on);  // the pause overlay keeps its own

  // Those that this chapter has; each enters itself.
  RechargeButton *button_hint = nullptr, *button_skip = nullptr;
  ClickButton* button_reset = nullptr;
  InfoPlate* button_info = nullptr;
  LockButton* button_lock = nullptr;
  FrameSubroom* frame_subroom = nullptr;
  InputBlocker* input_blocker = nullptr;
  Inventory* inventory = nullptr;
  ComplexInv* complex_inv = nullptr;

  // --- inventory. The add flies the item from the scene object and then runs the callback.
  std::function<void(const std::string& item, const std::string& from, Callback end)>
      inventory_item_add;
  void InventoryItemAdd(const std::string& item, const std::string& from = "", Callback end = {}) {
    inventory_item_add(item, from, std::move(end));
  }
  void InventoryItemRemove(const std::string& item);
  bool InventoryHas(const std::string& item) const;
  std::vector<std::string> InventoryItems() const;
  void InventoryShowObject(const std::string& item);
  void InventoryOpen();
  void InventoryClose();
  void InventoryAutoHideSet(bool on, bool force = false);
  bool InventoryAutoHideGet() const;
  void InventoryAutoHideLoad();
  void InventoryAutoHideSave();
  void InventorySetInput(bool on);
  void InventorySetVisible(bool visible, bool fade);

  // --- close-ups of complex items; the name only while it is fully shown
  std::string GetCurrentComplexInv() const;
  void ComplexInvShow(const std::string& close_up);
  void ComplexInvHide();

  // --- buttons. Fractions are the share of a full recharge that is still to run.
  void ButtonHintShow();
  void ButtonHintHide();
  void ButtonHintReload(double fraction);
  void ButtonHintSpend();  // the skin's discharge
  double ButtonHintGetTime() const;
  void ButtonSkipShow();
  void ButtonSkipHide();
  void ButtonSkipReload(double fraction, double multiplier = 1);
  double ButtonSkipGetTime() const;
  void ButtonInfoShow(const std::string& minigame);  // shown already: only the name changes
  void ButtonInfoHide();
  void ButtonInfoUpdate();
  std::string ButtonInfoFor() const;  // the minigame whose rules it shows, or ""
  void ButtonResetShow();
  void ButtonResetHide();
  void MapShow();
  void UpdateGameMode(int mode, int realmode);

  // --- texts and dialogs
  void BBTShow(const std::string& text_key, const Value& extended = Value::object());
  void BBTHide();
  void HideLipSink(const std::string& place);
  void DialogShow(const std::string& text_key, Point at = {512, 384});
  void DialogHoShow(const std::string& scene = "");
  void DialogHintShow(const std::string& room);
  void PopupShow(const std::string& text_key);
  void PopupHide();
  void TutorialHide(bool force = false);
  void StrategyGuideShow(std::optional<int> page = std::nullopt);
  void OptionsShow();  // of the running game, growing from the cursor

  // --- the frame around zoom zones
  void ConstructFrameSubroom(double width, double height, bool round);
  void ShowFrameSubroom(const WidgetKeys& keys);
  void HideFrameSubroom(const WidgetKeys& keys);
  void FrameButtonCloseClick();  // as if the player had clicked the frame's close button

  // --- hidden-object scenes
  void TaskPanelHide();
  void TaskPanelHoHintShow();
  void TaskPanelTaskComplete(const std::string& scene, const std::string& task,
                             const std::string& object, bool no_animation);
  void TaskPanelTaskUnmark(const std::string& scene, const std::string& task);
  void ItemPanelHide();
  void ItemPanelHoHintShow();
  void ItemPanelItemRemove(const std::string& item);

  // --- input blockers, full-screen; none counts
  void LockShow(const std::string& layer);  // "", "room", "task" or a name of its own
  void LockHide(const std::string& layer);

  // --- what follows an event that was marked done
  void TaskUpdate(const std::string& event);
  void CheckInvPlus();

  // --- achievements
  void AchievementsTimersSave();
  void StartMgAchievements(const std::string& minigame);
  void CountSkipMgAchievement();
  void CountTaskHoAchievement();
  void CountHintHoAchievement();
  void TaskHoWithoutHintFailed();
  void StopHoAchievements();
  void ShowHoAchievements();

  /// Before a chapter switch: widgets let go of what they hold.
  void Destroy();

 private:
  void SetVisible(Object& root, bool visible, double fade_time);

  Game& game_;
  std::vector<Widget*> added_;
  std::string picked_;  // the scene object of the last item
};

}  // namespace game
