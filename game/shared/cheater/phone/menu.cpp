/*
 * Puts a cheat panel into the scene and answers its buttons through operations that are registered
 * by name. Load picks one form and runs Init, which leaves the panel closed; after that
 * CheIOS_Cheater chooses an action by the word it is given. Progress actions work on positions in
 * the chapter's list of events, and the progress list offers the same work row by row. The record
 * holds state that the row list and the log refer to directly. Whether the panel is open is read
 * from its alp.
 */
#include "game/shared/cheater/phone/menu.h"

#include <algorithm>

#include "game/levels/common/port/port.h"
#include "game/shared/cheater/executor.h"
#include "game/shared/cheater/tools/travel.h"
#include "game/shared/events.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/phone.h"
#include "platform/scene_file.h"

namespace game::cheater::phone {
namespace {

constexpr const char* kWindow = "wnd_dialog_cheater";
constexpr const char* kPanel = "wnd_dialog_cheater_button";
constexpr const char* kFpsTimer = "tmr_dialog_cheater_fps";
constexpr const char* kFpsCaption = "txt_dialog_cheater_fps";
constexpr double kTapBlock = 0.1, kFpsPeriod = 0.1;
constexpr int kHighlightKey = 9, kF1 = 112, kQueued = 2;
constexpr std::string_view kJumps[] = {"level1", "level2",   "level3",
                                       "level4", "levelscr", "levelalt"};

}  // namespace

void Load(Game& game, bool older) {
  if (game.engine.modules.Find(kModuleName)) return;
  game.LoadModule(older ? kOlderMenu : kNewerMenu);
  CallIfLoaded(game, kModuleName, "Init");
}

// The record is declared before the list and the log, which bind to its value and log_text. So it
// is built before them and outlives them, and that order of members must stay.
Menu::Menu(Game& game, const std::string& folder)
    : Module(game.engine.modules, kModuleName),
      record{.currentroom = game.navigation->GetCurrentRoom()},
      game_(game),
      scene(game.scene),
      list_(game, folder + "cheater_ios/", record.value, [this] { CheIOS_clk(); }),
      search_(game, list_, folder + "keyboard/aud_enter_name"),
      log_(game, record.log_text) {
  AddOperations();
  // Both forms have the same scene, which therefore lies beside neither.
  scene.Optional(kWindow).Delete();
  engine::LoadSceneFile(game.engine.FileOf("assets/shared/cheater/phone/menu", ".xml").string(),
                        game.engine);
}

void Menu::AddOperations() {
  // The strings are the interface: a method may be renamed here, but not its string. The empty
  // operations keep their names callable although there is nothing to do.
  RegisterOperations(*this,
                     {{"Init", &Menu::Init},
                      {"CheIOS_Cheater", &Menu::CheIOS_Cheater},
                      {"CheIOS_fps", &Menu::CheIOS_fps},
                      {"CheIOS_checkFps", &Menu::CheIOS_checkFps},
                      {"CheIOS_fpsChange", &Menu::CheIOS_fpsChange},
                      {"hightlight", &Menu::hightlight},
                      {"hightlightUpdateState", &Menu::hightlightUpdateState},
                      {"example_function", &Menu::example_function},
                      {"CheIOS_ProgressFind", &Menu::CheIOS_ProgressFind},
                      {"CheIOS_ProgressExecute", &Menu::CheIOS_ProgressExecute},
                      {"CheIOS_progress_update", &Menu::CheIOS_progress_update},
                      {"CheIOS_room_update", &Menu::CheIOS_room_update},
                      {"CheIOS_clk", &Menu::CheIOS_clk},
                      {"CheIOS_drag", [this] { list_.Drag(); }},
                      {"CheIOS_dragdrop", [] {}},
                      {"CheIOS_ButtonTap", [this](std::string key) { search_.ButtonTap(key); }},
                      {"CheIOS_BackspaceTap", [this] { search_.BackspaceTap(); }},
                      {"CheIOS_ButtonFadeOn", [this] { search_.ButtonFadeOn(); }},
                      {"CheIOS_ButtonFadeOff", [] {}},
                      {"init_log_switch", [this] { log_.Divert(); }},
                      {"CheIOS_LogShow", [this] { log_.Show(); }},
                      {"CheIOS_LogHide", [this] { log_.Hide(); }},
                      {"CheIOS_LogScrollDrag", [this] { log_.ScrollDrag(); }},
                      {"CheIOS_LogScrollDragDrop", [this] { log_.ScrollDragDrop(); }}});
}

void Menu::Init() {
  Object& window = scene[kWindow];
  window.AttachTo(scene.interface_hub());
  window.input = true;
  window.alp = 1;
  window.pos_x = window.pos_y = 0;
  // Closed to begin with: TogglePanel takes any alp other than 1 as closed, so its first call
  // opens the panel.
  scene[kPanel].alp = 0;
  scene[kPanel].input = false;
  list_.Show(false);
  // The call is virtual and made at press time, so the derived menu's example_function runs.
  scene["wnd_dialog_cheater_button_example"].on_press = [this](const engine::Pointer&) {
    example_function();
  };
  scene["wnd_dialog_cheater_button_highlight"].on_press = [this](const engine::Pointer&) {
    hightlight();
  };
}

// --- buttons

void Menu::CheIOS_Cheater(const std::string& dir) {
  const auto press = [this](const std::string& button) {
    scene[button].Animate("alp", {{0, 0, 1}, {0.2, 0, 0.5}, {0.4, 0, 1}});
  };
  game_.port->TapDown(kTapBlock);
  if (const auto jump = std::ranges::find(kJumps, dir); jump != std::end(kJumps)) {
    // The place in kJumps gives both the button and the key: "level3" has index 2, which animates
    // wnd_dialog_cheater_f3 and sends kF1 + 2. Reordering the table would change what each word
    // sends.
    const int index = static_cast<int>(jump - std::begin(kJumps));
    press("wnd_dialog_cheater_f" + std::to_string(index + 1));
    Jump(kF1 + index);
  } else if (dir == "visible") {
    press("spr_dialog_cheater_visible");
    TogglePanel();
  } else if (dir == "hint") {
    press("wnd_dialog_cheater_hint");
    game_.iface->ButtonHintReload(0);  // which also gives it the look of a charged one
  } else if (dir == "next") {
    press("wnd_dialog_cheater_next");
    // A range of one event. When everything is done FirstPending gives the last position, which
    // CheIOS_ProgressExecute then skips as not pending.
    CheIOS_ProgressExecute(FirstPending(), FirstPending());
  } else if (dir == "rooms" || dir == "progress") {
    press("wnd_dialog_cheater_" + dir);
    if (game_.is_inmenunow) return;
    dir == "rooms" ? CheIOS_room_update() : CheIOS_progress_update();
    OpenList(dir == "progress");
  } else if (dir == "finish") {
    press("wnd_dialog_cheater_finish");
    for (const char* type : {"std", "ext"}) game_.save.progress[type].common.gamewin = true;
  } else if (dir == "drag1" || dir == "drag0") {
    game_.engine.phone->own_drag = dir == "drag1";
  }
}

void Menu::TogglePanel() {
  // This runs on opening and on closing and also starts the timer, which a closing panel stops
  // again below unless the frame rate is to stay.
  CheIOS_fps();
  log_.Hide();
  hightlightUpdateState();
  Object& panel = scene[kPanel];
  const bool open = panel.alp != 1;
  panel.alp = open ? 1 : 0;
  panel.input = open;
  // The closed panel has alp 0, so a counter that should stay on screen moves out to the window
  // and returns when the panel opens.
  if (record.show_fps) PinFps(!open);
  if (open) {
    scene[kFpsCaption].text = "Hide";
    GreyStoryButtons();
  } else {
    if (!record.show_fps) StopFps();
    CheIOS_clk();
  }
}

void Menu::GreyStoryButtons() {
  const std::string room = RoomOnScreen();
  const bool grey =
      room == "rm_menu" || room == "rm_sequel" || room == "rm_extra" || room == "rm_intro";
  for (const std::string name : {"hint", "next", "rooms", "progress"}) {
    Object& button = scene["wnd_dialog_cheater_" + name];
    button.input = !grey;
    Paint(button, grey ? kGrey : Colour{});
  }
}

void Menu::Jump(int key) {
  engine::Profiles& store = game_.engine.profiles;
  // Without a profile, one is added and selected ahead of the key, taking the last of the names as
  // the new one. If Add fails the key is sent all the same.
  if (store.state() == engine::Profiles::State::kNone && store.Add("Cheater")) {
    game_.profiles->ProfileSet(store.names().back(), true);
  }
  game_.engine.Tell("Event_Developer_Key", {{"key", key}});
}

// The lines of these two begin with a Cyrillic letter.
void Menu::example_function() { game_.LogTrace({"\u0441heater_ios.example_function"}); }

void Menu::hightlight() {
  game_.LogTrace({"\u0441heater_ios.hightlight"});
  game_.engine.Tell("Event_Developer_Key", {{"key", kHighlightKey}});
  record.hightlight = !record.hightlight;
  hightlightUpdateState();
}

void Menu::hightlightUpdateState() {
  scene["txt_dialog_cheater_button_highlight"].text = record.hightlight ? "h on" : "h off";
}

// --- read-outs

std::string Menu::RoomOnScreen() const {
  return game_.navigation->GetCurrentRoom().value_or(game_.rooms->GetCurrent());
}

void Menu::CheIOS_fps() {
  const auto write = [this](const std::string& name, const std::string& text) {
    Object& line = scene["txt_dialog_cheater_" + name];
    line.text = text;
    line.visible = true;
  };
  write("room", RoomOnScreen());
  const ComplexInv* close_up = game_.iface->complex_inv;
  write("sub",
        game_.navigation->GetCurrentSubRoom().value_or(close_up ? close_up->GetCurrentName() : ""));
  // Zero means a chapter without events. With all events done the position is the last one, and
  // the pending check leaves info_prog as it was.
  if (FirstPending() > 0) {
    const std::string& next = game_.chapter.progress_names[static_cast<size_t>(FirstPending() - 1)];
    if (IsPending(next)) write("info_prog", next);
    const std::string& chapter = game_.save.Current().chapter;
    write("info_level", chapter);
    // The write above has made the line visible, so an empty chapter name has to hide it
    // afterwards.
    scene["txt_dialog_cheater_info_level"].visible = !chapter.empty();
  }
  CheIOS_checkFps();
}

void Menu::CheIOS_checkFps() {
  scene["txt_dialog_cheater_fps_check"].text =
      std::to_string(static_cast<int>(game_.engine.machine.frame_rate));
  // Each run starts the timer for the next one, so the read-out goes on until StopFps breaks the
  // chain.
  scene[kFpsTimer].StartTimer(kFpsPeriod, [this] { CheIOS_checkFps(); });
}

void Menu::CheIOS_fpsChange() {
  record.show_fps = !record.show_fps;
  // With the panel open only the flag changes; TogglePanel acts on it when the panel closes.
  if (record.show_fps || scene[kPanel].alp == 1) return;
  StopFps();
  PinFps(false);
}

void Menu::StopFps() {
  scene[kFpsTimer].StopTimer();
  scene[kFpsCaption].text = "Show";
}

void Menu::PinFps(bool pinned) {
  scene["obj_cheater_fps_object"].AttachTo(pinned ? kWindow : kPanel);
  for (const char* part : {"spr_dialog_cheater_back_check_fps", "txt_dialog_cheater_fps_check"}) {
    scene[part].pos_y = pinned ? 30 : 275;
  }
}

// --- progress

bool Menu::IsPending(const std::string& event) const {
  // An event without an entry in the current progress counts as not pending, so FirstPending and
  // the lists pass over it.
  const Progress* progress = game_.save.Event(game_.save.currentprogress, event);
  return progress && !progress->done;
}

int Menu::FirstPending() const {
  // Three events with the first done and the second pending give 2; with all done the loop runs
  // out and gives 3; an empty list gives 0. So a result above 0 still needs IsPending to tell
  // whether anything is left.
  int position = 0;
  for (const std::string& event : game_.chapter.progress_names) {
    ++position;
    if (IsPending(event)) break;
  }
  return position;
}

Value Menu::CheIOS_ProgressFind(std::optional<bool> is_need_get_number) const {
  const int position = FirstPending();
  // The number is returned only on request, and it can be 0. Otherwise the answer is the event's
  // name, or null for an empty list.
  if (is_need_get_number.value_or(false)) return position;
  if (position == 0) return nullptr;
  return game_.chapter.progress_names[static_cast<size_t>(position - 1)];
}

/// Unlike the console it only sets the flag: tasks, music and analytics don't follow.
void Menu::CheIOS_ProgressExecute(std::optional<int> firstevent_number, int lastevent_number) {
  record.executing = true;
  int position = 0;
  for (const std::string& event : game_.chapter.progress_names) {
    // No first number means that nothing is done. With 2 and 4, position 1 is skipped, the pending
    // ones from 2 to 4 are set, and 5 ends the loop.
    if (!firstevent_number || ++position > lastevent_number) break;
    if (position < *firstevent_number || !IsPending(event)) continue;
    Interrupt(game_, event);
    game_.save.Event(game_.save.currentprogress, event)->done = true;
    game_.events->AddSubscribersToQueue(event);
    record.id = kQueued;
  }
  if (record.id == kQueued) {
    // Called once, after the loop has queued the subscribers of the whole range.
    game_.events->CallRoomEventHandlers(game_.navigation->GetCurrentRoom().value_or(""));
  }
  record.executing = false;
}

// --- lists

void Menu::CheIOS_progress_update() { ListEvents(game_.chapter.progress_names); }

void Menu::ListEvents(const std::vector<std::string>& events) {
  std::vector<Row> rows;
  int position = 0;
  for (const std::string& event : events) {
    // Counted before the filter, so rows keep their numbers from the list. When 1 and 3 of the
    // chapter's events are done, the rows are 2 and 4, and choosing 4 executes 2 to 4.
    // FirstPending is asked at the press, not now.
    ++position;
    if (!IsPending(event)) continue;
    rows.push_back(
        EntryRow(position, event, [=, this] { CheIOS_ProgressExecute(FirstPending(), position); }));
  }
  list_.Build("progress", rows);
}

void Menu::CheIOS_room_update() {
  std::vector<Row> rows;
  for (const std::string& room : game_.chapter.room_names) {
    const int position = static_cast<int>(rows.size()) + 1;
    rows.push_back(RoomRow(position, room, [this, room] { TravelTo(game_, room); }));
  }
  list_.Build("room", rows);
}

void Menu::OpenList(bool with_keyboard) {
  list_.Show(true);
  search_.Show(with_keyboard);
}

void Menu::CheIOS_clk() {
  // The row list calls this too once a row has been chosen, so such a press closes both.
  search_.Close();
  list_.Close();
}

}  // namespace game::cheater::phone
