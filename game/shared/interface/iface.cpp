/*
 * Gives the rest of the game one place to reach the widgets of the interface. Init makes the top
 * group and the input lock, and WidgetsAdd loads what the chapter lists. Widgets such as the
 * dialogs enter their own pointer here in their Init, and the calls below are passed on if that
 * pointer is set, so a chapter can do without a widget. Destroy saves the inventory's setting and
 * then takes the added widgets down.
 */
#include "game/shared/interface/iface.h"

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/hint/plus_markers.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/speech/timed_text.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/black_bar_text.h"
#include "game/shared/interface/click_button.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/dialog.h"
#include "game/shared/interface/dialog_character.h"
#include "game/shared/interface/dialog_story.h"
#include "game/shared/interface/dialog_video.h"
#include "game/shared/interface/frame_subroom.h"
#include "game/shared/interface/input_blocker.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/interface/level_task.h"
#include "game/shared/interface/panel_notification.h"
#include "game/shared/interface/popup.h"
#include "game/shared/interface/recharge_button.h"
#include "game/shared/interface/strategy_guide.h"
#include "game/shared/interface/travel.h"
#include "game/shared/interface/tutorial_panel.h"
#include "game/shared/interface/window.h"
#include "game/shared/names.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/phone.h"

namespace game {
namespace {

// The folder and the module share a name: "int_map" gives "assets/interface/int_map/int_map".
std::string ModulePath(const std::string& widget) {
  return "assets/interface/" + widget + "/" + widget;
}

}  // namespace

Iface::Iface(Game& game) : turns(game), game_(game) {
  inventory_item_add = [this](const std::string& item, const std::string& from, Callback end) {
    // Being picked twice in a row is a fault only if the thing has gone from the scene or is
    // already flying to the inventory. One that lies there again under the same name may be taken
    // again.
    const bool lies_there = game_.scene.Exists(from) && !(inventory && inventory->IsFlying(from));
    if (!from.empty() && from == picked_ && !lies_there) {
      game_.LogTrace({"Error! Кто то дважды подобрал объект ", from});
      // The second call is dropped altogether, so its end callback doesn't run.
      return;
    }
    // Just the latest source is kept, so the check above works for two calls in a row and not
    // after another item in between.
    picked_ = from;
    if (!from.empty() && engine::IsSet(AskConsole(game_, "is_progress_executing_now"))) {
      game_.scene[from].Delete();  // no flight while the developer's console plays by itself
    }
    // Without an inventory nothing is added, and end isn't called either.
    if (!inventory) return;
    inventory->AddObject(item, from, std::move(end));
    game_.sparkle->DeleteHintFx();
  };
}

// --- widgets

void Iface::Init() {
  Object& top = game_.scene.Create(kTop, engine::Kind::kGroup);
  top.pos_z = 665;
  top.AttachTo(game_.scene.interface_hub());
  // The lock is the first widget in added_, so it already counts when a later widget gets its
  // depth from the number of widgets.
  LockAdd();
  // A finger leaves a thing lying where it was taken: there its size tells that it is in the hand.
  // And it never comes down twice on the same point, for which there is room on the shelf.
  if (game_.engine.phone->present()) {
    game_.engine.input.in_hand = 1.2;
    game_.engine.input.carrier_slip = 30;
  }
  // The state is looked up whenever the input asks, so the windows and locks needn't report their
  // changes here.
  game_.engine.input.interrupted = [this] {
    return game_.locks->IsBlocked() || turns.IsCovered() || turns.IsOpen("int_map") ||
           turns.IsOpen("int_pause") || (window && window->IsAnyShown());
  };
}

void Iface::WidgetsAdd() {
  const auto list = game_.engine.options.assets / "levels" / game_.chapter.name / "widgets.txt";
  engine::ReadPairs(list.string(), game_.engine.log,
                    [this](const std::string& widget, const std::string& depth) {
                      // A depth is handed over for each pair, so WidgetAdd's own choice of depth
                      // doesn't come into play; what can't be read as a number becomes 0.
                      WidgetAdd(widget, engine::AsNumber(depth).value_or(0));
                    });
}

void Iface::WidgetAdd(const std::string& widget, std::optional<double> depth,
                      const std::string& path) {
  // The task header brings its own looks for the two panels that it shares the screen's foot with.
  const std::string variant = ModulePath("int_taskheader") + "_" + ShortName(widget) + "_impl";
  // "int_inventory" would look for "int_taskheader_inventory_impl" in the header's folder. The
  // header is recognised by its object in the scene, so it has to be loaded before the panels that
  // it changes, or they get their usual look. A path given by the caller overrides both.
  const bool varies = HasTaskHeader() && Registration::All().contains(variant);
  const std::string usual = varies ? variant : ModulePath(widget);
  auto* added = dynamic_cast<Widget*>(game_.LoadModule(path.empty() ? usual : path));
  // What can't be loaded or is no Widget is left out of added_ and gets no Init.
  if (!added) return;
  added_.push_back(added);
  // The widget is in added_ already, so it counts itself: the first one added after the lock
  // without a depth gets 2. The window goes to 1444, short of the lock's 1490.
  added->Init(depth.value_or(widget == "int_window" ? 1444 : static_cast<double>(added_.size())));
}

void Iface::LockAdd() { WidgetAdd("int_lock", 1490); }

bool Iface::HasTaskHeader() const { return game_.scene.Exists("int_taskheader"); }

void Iface::WidgetRemove(const std::string& widget) {
  for (Widget* added : added_) {
    if (added->module_name() == widget) added->Destroy();
  }
  game_.scene[widget].Delete();
}

void Iface::WidgetSetInput(const std::string& widget, bool on) {
  game_.scene.Optional(widget).input = on;
}

void Iface::SetVisible(Object& root, bool visible, double fade_time) {
  // Callers pass what Optional gives them, which may stand for no object.
  if (!root) return;
  // An earlier fade must not go on changing alp after the new value is set.
  root.StopAnimation("alp");
  if (fade_time == 0) {
    root.visible = visible;
    root.alp = visible;
    return;
  }
  // A root that fades out has to stay visible until the fade is over; the callback then sets the
  // final value. The fade starts from the present alp, so one that is reversed at 0.4 goes on from
  // 0.4 without a jump.
  root.visible = true;
  root.Animate("alp", {{.a = root.alp}, {.time = fade_time, .a = visible ? 1.0 : 0.0}},
               [&root, visible] { root.visible = visible; });
}

void Iface::WidgetSetVisible(const std::string& widget, bool visible, bool fade) {
  // The widget's own animation is brought to its end first, so that it doesn't work against the
  // change made here.
  if (auto* module = dynamic_cast<Widget*>(game_.engine.modules.Find(widget))) module->Finish();
  SetVisible(game_.scene.Optional(widget), visible, fade ? 0.5 : 0);
}

void Iface::InterfaceSetVisible(bool visible, bool fade) {
  SetVisible(game_.scene.interface_hub(), visible, fade ? 0.6 : 0);
}

void Iface::InterfaceSetInput(bool on) {
  Scene& scene = game_.scene;
  scene.interface_hub().input = on;
  // The hub's input covers what hangs in it, so the pause button moves out to the application
  // while the hub is off, and can still be clicked. It moves back when the hub is on again.
  scene["int_pause"].AttachTo(on ? scene.interface_hub() : scene.application());
}

void Iface::Destroy() {
  // The setting is asked from the inventory itself, so it has to be saved before the widgets go.
  InventoryAutoHideSave();
  for (Widget* widget : added_) widget->Destroy();
}

// --- inventory

void Iface::InventoryItemRemove(const std::string& item) {
  if (inventory) inventory->DeleteObject(item);
}
bool Iface::InventoryHas(const std::string& item) const {
  return inventory && inventory->Has(item);
}
std::vector<std::string> Iface::InventoryItems() const {
  return inventory ? inventory->Items() : std::vector<std::string>();
}
void Iface::InventoryShowObject(const std::string& item) {
  if (inventory) inventory->ShowObject(item);
}
void Iface::InventoryOpen() {
  if (inventory) inventory->Open();
}
void Iface::InventoryClose() {
  if (inventory) inventory->Hide(false);
}

void Iface::InventoryAutoHideSet(bool on, bool force) {
  // The inventory and the lock button have to show the same setting, so both are changed here;
  // either may be absent.
  if (inventory) inventory->SetAutohide(on, force);
  if (button_lock) button_lock->SetLock(on);
}
// Without an inventory this answers true, which is why InventoryAutoHideSave checks the pointer
// itself and leaves the saved setting as it was.
bool Iface::InventoryAutoHideGet() const { return !inventory || inventory->GetAutohide(); }
void Iface::InventoryAutoHideLoad() { InventoryAutoHideSet(game_.save.inventory_autohide, true); }
void Iface::InventoryAutoHideSave() {
  if (inventory) game_.save.inventory_autohide = inventory->GetAutohide();
}

void Iface::InventorySetInput(bool on) { WidgetSetInput("int_inventory", on); }
void Iface::InventorySetVisible(bool visible, bool fade) {
  WidgetSetVisible("int_inventory", visible, fade);
}

std::string Iface::GetCurrentComplexInv() const {
  // The name is given while the close-up is fully shown. During its growing and shrinking the
  // answer is "", as when there is none.
  return complex_inv && complex_inv->IsOnScreen() ? complex_inv->GetCurrentName() : "";
}
void Iface::ComplexInvShow(const std::string& close_up) {
  if (complex_inv) complex_inv->Show(close_up);
}
void Iface::ComplexInvHide() {
  if (complex_inv) complex_inv->Hide();
}

void Iface::LeavePlace() {
  // Leave rather than Hide, because Hide would ignore a close-up that is still growing and it
  // would stay on in the next place.
  if (complex_inv) complex_inv->Leave();
  if (dialog) dialog->Hide();
  if (dialog_hint && dialog_hint->IsOpen()) dialog_hint->Hide();
}

// --- buttons

void Iface::ButtonHintShow() {
  if (button_hint) button_hint->Show();
}
void Iface::ButtonHintHide() {
  if (button_hint) button_hint->Hide();
}
void Iface::ButtonHintReload(double fraction) {
  if (button_hint) button_hint->Reload(fraction);
}
void Iface::ButtonHintSpend() {
  if (button_hint) button_hint->StartAnimReloadBegin();
}
double Iface::ButtonHintGetTime() const { return button_hint ? button_hint->GetTime() : 0; }

void Iface::ButtonSkipShow() {
  if (button_skip) button_skip->Show();
}
void Iface::ButtonSkipHide() {
  if (button_skip) button_skip->Hide();
}
void Iface::ButtonSkipReload(double fraction, double multiplier) {
  // The button gets the product: a fraction of 0.5 with a multiplier of 0.5 arrives as 0.25.
  if (button_skip) button_skip->Reload(fraction * multiplier);
}
double Iface::ButtonSkipGetTime() const { return button_skip ? button_skip->GetTime() : 0; }

void Iface::ButtonInfoShow(const std::string& minigame) {
  if (button_info) button_info->Show(minigame);
}
void Iface::ButtonInfoHide() {
  // The text box closes along with the button, and also when the chapter has no such button.
  DialogHide();
  if (button_info) button_info->Hide();
}
void Iface::ButtonInfoUpdate() {
  if (button_info) button_info->UpdateInfoAnim();
}
std::string Iface::ButtonInfoFor() const { return button_info ? button_info->ShowForGame : ""; }

void Iface::ButtonResetShow() {
  if (button_reset) button_reset->Show();
}
void Iface::ButtonResetHide() {
  if (button_reset) button_reset->Hide();
}

void Iface::UpdateGameMode(int mode, int realmode) {
  // Both buttons follow the same mode, and either pointer may be null.
  for (RechargeButton* button : {button_hint, button_skip}) {
    if (button) button->UpdateGameMode(mode, realmode);
  }
}

void Iface::BBTShow(const std::string& text_key) { BBTShow(text_key, {}); }
void Iface::BBTShow(const std::string& text_key, const Speaker& speaker) {
  if (blackbartext) blackbartext->Show(text_key, speaker);
}
void Iface::BBTHide() {
  if (blackbartext) blackbartext->Hide();
}
void Iface::BBTHideRefusal() {
  if (blackbartext) blackbartext->HideRefusal();
}
void Iface::HideLipSink(const std::string& zone) {
  if (blackbartext) blackbartext->HideLipSink(zone);
}
void Iface::DialogShow(const std::string& text_key, Point at) {
  if (dialog) dialog->Show(text_key, at);
}
void Iface::DialogHide() {
  if (dialog) dialog->Hide();
}

void Iface::PopupShow(const std::string& text_key, const std::array<std::string, 5>& parameters) {
  if (popup) popup->Show(text_key, parameters);
}
void Iface::PopupHide() {
  if (popup) popup->Hide();
}

void Iface::TutorialShow(TutorialBubble bubble, bool force) {
  if (!tutorial) return;
  // A bubble that is still there is sent away first, and the new one tries again after 0.1 until
  // the old one is no longer active. The timer keeps its own copy of the bubble. With force the
  // new one is shown at once.
  if (tutorial->IsActive() && !force) {
    tutorial->Hide();
    game_.scene["tmr_int_tutorial"].StartTimer(0.1, [this, bubble] { TutorialShow(bubble); });
    return;
  }
  // The arrows set for this text are taken out of the map, so they serve a single showing. This
  // comes after the wait above, so repeated tries don't use them up. Arrows that the bubble brings
  // itself take precedence.
  const auto preset = tutorial_arrows_show.extract(bubble.text);
  if (preset && bubble.arrows.empty()) bubble.arrows = preset.mapped();
  tutorial->Show(bubble);
  // The bubble stands complete at once instead of being animated in.
  if (force) tutorial->ForceShowEnd();
}
void Iface::TutorialHide(bool force) {
  if (!tutorial) return;
  tutorial->Hide();
  if (force) tutorial->ForceHideEnd();
}

void Iface::PanelNotificationShow(const Notice& notice) {
  if (panel_notification) panel_notification->Show(notice);
}
void Iface::PanelNotificationHide() {
  if (panel_notification) panel_notification->Hide();
}

void Iface::WindowShow(const Window& shown) {
  if (window) window->Show(shown);
}
void Iface::WindowHide(const std::string& object) {
  if (window) window->Hide(object);
}

void Iface::StrategyGuideShow(std::optional<int> page) {
  // The page asked for comes first, then the one saved, then the contents: with no page given and
  // 12 saved, the guide opens on 12.
  CallIfLoaded(game_, "int_strategy_guide", "Show",
               {page.value_or(game_.save.strategy_guide_page.value_or(StrategyGuide::kContents))});
}

void Iface::OptionsShow() { game_.dialogs->DialogWindowShow("options", "game", true); }

void Iface::DialogCharacterHide() {
  if (dialog_character) dialog_character->Hide();
}

void Iface::DialogStoryShow(const std::string& object, const std::string& text_key, Callback click,
                            Callback skip, double skip_delay, const std::string& character) {
  // The inventory is switched off even if there is no story dialog, and DialogStoryHide switches
  // it on in the same way. It is a plain switch and not a count, so one hide is enough after
  // several pages.
  InventorySetInput(false);
  if (!dialog_story) return;
  dialog_story->Show(text_key, object, std::move(click), std::move(skip), skip_delay, character);
}
void Iface::DialogStoryHide() {
  InventorySetInput(true);
  if (dialog_story) dialog_story->Hide();
}

void Iface::DialogVideoShow(const std::string& object, bool block_input, Callback skip,
                            double skip_delay) {
  // DialogVideo ignores a second film while one is open, but the inventory is off in either case
  // until DialogVideoHide.
  InventorySetInput(false);
  if (dialog_video) dialog_video->Show(object, block_input, skip, skip_delay);
}
void Iface::DialogVideoHide() {
  InventorySetInput(true);
  // The subtitle and its voice are stopped before the dialog closes, so neither is left running
  // without the film.
  DialogVideoSubtitleHide();
  game_.timed_text->VideoSubtitleVocStop();
  if (dialog_video) dialog_video->Hide();
}
std::optional<std::string> Iface::GetDialogVideoActive() const {
  return dialog_video ? dialog_video->GetDialogVideoActive() : std::nullopt;
}
void Iface::DialogVideoSubtitleShow(const std::string& text_key) {
  if (dialog_video) dialog_video->ShowSubtitle(text_key);
}
void Iface::DialogVideoSubtitleHide() {
  if (dialog_video) dialog_video->HideSubtitle();
}

void Iface::TaskUpdate(const std::string& event) {
  if (button_task) button_task->Update_FromSetEventDone(event);
}
void Iface::KeyUpdate() {
  if (button_task) button_task->KeyUpdate();
}
void Iface::DialogTaskHide() {
  if (dialog_task) dialog_task->DialogTaskHide();
}

void Iface::ConstructFrameSubroom(double width, double height, bool round) {
  if (frame_subroom) frame_subroom->Construct({width, height}, round);
}
void Iface::ShowFrameSubroom(const WidgetKeys& keys) {
  if (frame_subroom) frame_subroom->Show(keys);
}
void Iface::HideFrameSubroom(const WidgetKeys& keys) {
  if (frame_subroom) frame_subroom->Hide(keys);
}
void Iface::FrameButtonCloseClick() {
  // A blocked frame swallows the click. Without a frame widget nothing can block, and the message
  // is sent.
  if (frame_subroom && frame_subroom->block) return;
  game_.engine.messages.Send("Event_FrameSubroom_Click");
}
void Iface::BlockSubroomClose(bool block) {
  if (frame_subroom) frame_subroom->block = block;
}

void Iface::LockShow(const std::string& layer) {
  // The layer's name goes along both ways, so who raises a layer has to drop it under the same
  // name.
  if (input_blocker) input_blocker->Raise(layer);
}
void Iface::LockHide(const std::string& layer) {
  if (input_blocker) input_blocker->Drop(layer);
}

void Iface::CheckInvPlus() { game_.plus_markers->CheckInvPlus(); }

// --- achievements

void Iface::SaveAchievementsTimers(const std::string& room) {
  // An empty name stands for the current room. Unlike the widgets, the awards are used without a
  // check, here and in the calls below, so they have to exist before the first of them.
  game_.awards->SaveAchievementsTimers(room.empty() ? game_.rooms->GetCurrent() : room);
}
void Iface::StartMgAchievements(const std::string& minigame) {
  game_.awards->StartMgAchievements(minigame);
}
void Iface::ShowMgAchievements() { game_.awards->ShowMgAchievements(); }
void Iface::CountSkipMgAchievement() { game_.awards->CountSkipMgAchievement(); }
void Iface::StartHoAchievements(const std::string& scene) {
  game_.awards->StartHoAchievements(scene);
}
void Iface::CountTaskHoAchievement() { game_.awards->CountTaskHoAchievement(); }
void Iface::CountHintHoAchievement() { game_.awards->CountHintHoAchievement(); }
void Iface::TaskHoWithoutHintFailed() { game_.awards->TaskHoWithoutHintFailed(); }
void Iface::StopHoAchievements() { game_.awards->StopHoAchievements(); }
void Iface::ShowHoAchievements() { game_.awards->ShowHoAchievements(); }

}  // namespace game
