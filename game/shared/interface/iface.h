// The one road to everything that stands above the scene: inventory, buttons, dialogs, panels. A
// chapter that lacks a widget can call all of it safely.
#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/game.h"
#include "game/shared/interface/turns.h"

namespace game {

class BlackBarText;
class ClickButton;
class ComplexInv;
class Dialog;
class DialogCharacter;
class DialogHint;
class DialogHo;
class DialogStory;
class DialogTask;
class DialogVideo;
class FrameSubroom;
class InfoPlate;
class InputBlocker;
class Inventory;
class ItemPanel;
class LockButton;
class MapButton;
class MapOverlay;
class PanelNotification;
class Popup;
class RechargeButton;
class TaskButton;
class TaskPanel;
class TutorialPanel;
class Widget;
class WindowStack;
struct SceneItem;
struct SceneTask;
struct Speaker;

struct WidgetKeys {  // how a zone moves, for the frame that moves with it
  std::vector<engine::Key> alpha, position, scale;
};

/// A word to the player about how to play, with arrows that point from it.
struct TutorialBubble {
  struct Arrow {
    Point at;  // from the middle of the bubble
    double ang = 0;
    double wide = 0;
  };
  std::string text;
  Point at{512, 384};
  double wide = 0;  // keeps to an edge of a wide screen, as an arrow may: -1 left, 1 right
  std::vector<Arrow> arrows;
  bool lock = false;  // nothing else can be clicked
  bool skip = false;  // a button does away with the rest of them
  /// It stands as long as the condition holds, until the player has read it and plays on. When that
  /// is too soon this is called. Without the two any click past the bubble closes it.
  std::function<bool()> fits = {};
  Callback missed = {};
};

/// Good news, with the count so far and the number of what was found, where there is one.
struct Notice {
  std::string text;
  std::optional<int> count, num;
  std::string type = "achievement";
};

/// A window of the menu or the like, that is to lie above everything.
struct Window {
  std::string object;
  Callback open;   // fills it, each time it is asked for
  Callback close;  // when the player goes back; nothing: it only closes
  Point from{512, 384}, to{512, 384};
  std::string module;  // that brings the object, unless it is there
};

class Iface {
 public:
  explicit Iface(Game& game);

  static constexpr const char* kTop = "int_top";  // a layer above every widget

  Turns turns;

  // --- widgets, named by their root objects, such as "int_button_hint"
  /// What every chapter has.
  void Init();
  /// Adds those that the chapter lists in its widgets.txt, as lines "widget = depth".
  void WidgetsAdd();
  /// Without a depth it gets its number among the widgets, without a path its module is that of its
  /// folder in "assets/interface/". widget_types.cpp offers this by name, with the adders.
  void WidgetAdd(const std::string& widget, std::optional<double> depth = std::nullopt,
                 const std::string& path = "");
  void LockAdd();  // every chapter has it from the start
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
  MapButton* button_map = nullptr;
  MapOverlay* map = nullptr;
  DialogHint* dialog_hint = nullptr;
  FrameSubroom* frame_subroom = nullptr;
  InputBlocker* input_blocker = nullptr;
  Inventory* inventory = nullptr;
  ComplexInv* complex_inv = nullptr;
  TaskPanel* task_panel = nullptr;
  ItemPanel* item_panel = nullptr;
  DialogHo* dialog_ho = nullptr;
  TaskButton* button_task = nullptr;
  DialogTask* dialog_task = nullptr;
  DialogCharacter* dialog_character = nullptr;
  DialogStory* dialog_story = nullptr;
  DialogVideo* dialog_video = nullptr;
  BlackBarText* blackbartext = nullptr;
  Dialog* dialog = nullptr;
  PanelNotification* panel_notification = nullptr;
  Popup* popup = nullptr;
  TutorialPanel* tutorial = nullptr;
  WindowStack* window = nullptr;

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
  /// What lies over the place that the player leaves, and speaks of it, goes with it.
  void LeavePlace();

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
  void UpdateGameMode(int mode, int realmode);

  // --- ways to another room (travel.cpp). No lock is saved: who needs one sets it on every entry.
  void ButtonMapLock();
  void ButtonMapUnLock();
  void MapShow();
  void LockMapRm(const std::string& room, bool lock);
  void DialogHintShow(const std::string& room);
  void DialogHintHide();

  // --- texts and dialogs
  void BBTShow(const std::string& text_key);
  void BBTShow(const std::string& text_key, const Speaker& speaker);
  void BBTHide();
  void BBTHideRefusal();                      // the next thing has worked
  void HideLipSink(const std::string& zone);  // that is closing
  void DialogShow(const std::string& text_key, Point at = {512, 384});
  void DialogHide();
  void PopupShow(const std::string& text_key, const std::array<std::string, 5>& parameters = {});
  void PopupHide();
  /// In place of one that is shown. With `force` the fade counts as over at once, and a bubble that
  /// finds its place taken doesn't wait for it.
  void TutorialShow(TutorialBubble bubble, bool force = false);
  void TutorialHide(bool force = false);
  /// By text, for the next bubble that brings no arrows of its own.
  std::map<std::string, std::vector<TutorialBubble::Arrow>> tutorial_arrows_show;
  void PanelNotificationShow(const Notice& notice);
  void PanelNotificationHide();
  void WindowShow(const Window& window);
  void WindowHide(const std::string& object);
  void StrategyGuideShow(std::optional<int> page = std::nullopt);
  void OptionsShow();  // of the running game, growing from the cursor

  // --- dialogs that tell the story. The inventory rests while a film or a memory is shown.
  void DialogCharacterHide();
  void DialogStoryShow(const std::string& object, const std::string& text_key, Callback click,
                       Callback skip, double skip_delay = 0, const std::string& character = "");
  void DialogStoryHide();
  void DialogVideoShow(const std::string& object, bool block_input = false, Callback skip = {},
                       double skip_delay = 0);
  void DialogVideoHide();
  std::optional<std::string> GetDialogVideoActive() const;  // the film that is shown
  void DialogVideoSubtitleShow(const std::string& text_key);
  void DialogVideoSubtitleHide();

  // --- what the player is to do next
  void TaskUpdate(const std::string& event);  // was done
  void KeyUpdate();                           // the button shows the stored task
  void DialogTaskHide();

  // --- the frame around zoom zones
  void ConstructFrameSubroom(double width, double height, bool round);
  void ShowFrameSubroom(const WidgetKeys& keys);
  void HideFrameSubroom(const WidgetKeys& keys);
  void FrameButtonCloseClick();        // as if the player had clicked the frame's close button
  void BlockSubroomClose(bool block);  // such clicks don't count

  // --- hidden-object scenes (scene_panels.cpp): the list at the foot of the screen ...
  void TaskPanelShow(const std::string& scene, std::vector<SceneTask> tasks);
  void TaskPanelHide();
  static std::string TaskPanelGetTaskId(const std::string& scene, const std::string& task);
  void TaskPanelTaskComplete(const std::string& scene, const std::string& task,
                             const std::string& object, bool no_animation);
  void TaskPanelTaskMark(const std::string& scene, const std::string& task);
  void TaskPanelTaskUnmark(const std::string& scene, const std::string& task);
  void TaskPanelHoHintShow();
  void ItemPanelShow(const std::string& scene, std::vector<SceneItem> items);
  void ItemPanelHide();
  void ItemPanelItemRemove(const std::string& item);
  void ItemPanelHoHintShow();
  void ItemPanelTryToComplete();
  void ItemShowObject(const std::string& item);
  // ... a sparkle on what helps, the dialog at the end, and a closer look
  void ShowHoHint(const std::vector<std::string>& objects, const std::string& panel_item = "");
  void DialogHoShow(const std::string& scene);
  void EnableZoom(bool on);
  void EnableHoZoom(const std::string& object, bool on, bool only_object);  // not the whole level

  // --- input blockers, full-screen; none counts
  void LockShow(const std::string& layer);  // "", "room", "task" or a name of its own
  void LockHide(const std::string& layer);

  void CheckInvPlus();  // what can be done inside the complex items

  // --- achievements
  void SaveAchievementsTimers(const std::string& room = "");  // else the current one
  void StartMgAchievements(const std::string& minigame);
  void CountSkipMgAchievement();
  void ShowMgAchievements();
  void CountTaskHoAchievement();
  void CountHintHoAchievement();
  void TaskHoWithoutHintFailed();
  void StartHoAchievements(const std::string& scene);
  void StopHoAchievements();
  void ShowHoAchievements();

  /// Before a chapter switch: widgets let go of what they hold.
  void Destroy();

 private:
  void SetVisible(Object& root, bool visible, double fade_time);
  void InventoryGivesWay(bool to_scene);
  bool HasTaskHeader() const;

  Game& game_;
  std::vector<Widget*> added_;
  std::string picked_;  // the scene object of the last item
};

}  // namespace game
