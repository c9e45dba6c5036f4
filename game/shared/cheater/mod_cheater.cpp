/*
 * Wires the console together: the constructor registers its operations, and Init attaches the
 * panel, binds the buttons, makes the tools and subscribes to the panel and key messages. A press
 * ends in a move of the Executor, a call through Tool or a change of the panel itself, while keys
 * go to HotKeys. Init must make the tools before it calls one by name, and Destroy drops what Init
 * subscribed. The three lists share ButtonDown, which leaves at most one of them open.
 */
#include <cstdio>

#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/phone/menu.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/rooms.h"

namespace game::cheater {
namespace {

// Drawn widths of the marker that select a mode. They differ, so one marker can't turn on both
// modes.
constexpr double kSuperCheatWidth = 120, kSoundCheatWidth = 126;
constexpr double kFpsPeriod = 0.2, kSubroomDelay = 0.625;
constexpr double kCompactHeight = 10, kWideHeight = 30, kRestoredVolume = 0.7;
constexpr const char* kSansFont = "assets/fonts/spare_2";

struct PanelList {
  std::string name;
  const char* fill;  // the tool that fills it
};
// The button handlers keep references into this table, so its entries must outlive the panel.
const PanelList kLists[] = {
    {"room", "ShowRooms"}, {"progress", "ShowProgress"}, {"execute", "ShowConsole"}};

// Ties the module's path to its factory while the program's statics are set up. BotInit looks in
// the same register for the bot.
const Registration kModule("assets/shared/cheater/mod_cheater", Make<Cheater>);

}  // namespace

Cheater::Cheater(Game& game)
    : Module(game.engine.modules, "cheater"),
      game_(game),
      scene(game.scene),
      executor_(game, *this),
      hot_keys_(game, *this) {
  // Under names of their own, so that the font tools pass over the console's texts.
  auto& fonts = game.engine.assets.fonts;
  fonts[kLabelFont] = fonts[kListFont] = game.engine.FileOf(kSansFont, ".ttf").string();

  // Other modules reach the console by these names, without knowing its type.
  RegisterOperations(
      *this,
      {{"Init", &Cheater::Init},
       {"Destroy", &Cheater::Destroy},
       {"IsLdCheater", &Cheater::IsLdCheater},
       {"IsSoundCheater", &Cheater::IsSoundCheater},
       {"UpdateRoom", &Cheater::UpdateRoom},
       {"StartUpdateSubroom", &Cheater::StartUpdateSubroom},
       {"Step", [this] { executor_.ProgressStep(); }},
       {"InsertFastExecuterFunc",
        [this](std::string event) { executor_.InsertFastExecuterFunc(event); }},
       {"AddInGameDoneOrder", [this](std::string event) { executor_.AddInGameDoneOrder(event); }},
       {"PhoneMenu",
        [this](std::optional<std::string> form) { phone::Load(game_, form == "older"); }},
       // Fields: each gives its value, and an argument sets it first.
       {"is_progress_executing_now", [this] { return executor_.is_progress_executing_now(); }},
       {"InsertFastExecuter",
        [this](std::optional<bool> on) {
          if (on) executor_.InsertFastExecuter = *on;
          return executor_.InsertFastExecuter;
        }},
       {"target_name",
        [this](std::optional<std::string> object) {
          // Without an argument this only reads, so a name once set can be replaced here but not
          // removed, and hint_target stays true.
          if (object) target_name_ = object;
          return target_name_;
        }},
       {"hint_target", [this] { return target_name_.has_value(); }}});
}

void Cheater::Init() {
  scene["cheater"].AttachTo(scene.application());
  scene["obj_cheater_always"].AttachTo(scene.application());
  InitButtons();
  // Destroy leaves the tools in place, so a second Init doesn't make them again. They have to
  // exist before InitKeyboard, and before HeightChange, which calls QuickListArrange.
  if (tools_.empty()) tools_ = MakeTools(game_, *this);
  Tool("InitKeyboard");
  HeightChange();
  ControlButtons({{"mode", true}, {"skip", true}, {"sound", true}});
  // Fills in the version and starts the frame-rate read-out if its timer isn't playing yet.
  ButDown();
  UpdateRoom(game_.rooms->GetCurrent());

  engine::Messages& messages = game_.engine.messages;
  subscriptions_.push_back(
      messages.Subscribe("Event_Developer_Panel", [this](const Value&) { HandleAltF1(); }));
  subscriptions_.push_back(messages.Subscribe("Event_Developer_Key", [this](const Value& record) {
    // A record without a number under "key" is ignored.
    if (const auto key = engine::AsNumber(engine::Field(record, "key"))) {
      hot_keys_.HotKey(static_cast<int>(*key));
    }
  }));

  Tool("QuickListInit");
  BotInit();
}

void Cheater::Destroy() {
  for (const char* root :
       {"hub_cheater_default", "cheater", "txt_cheater_review_field", "obj_cheater_always"}) {
    scene.Optional(root).Delete();
  }
  // The handlers hold this, so they mustn't outlast the console.
  subscriptions_.clear();
}

Value Cheater::Tool(const std::string& name, const engine::Arguments& arguments) {
  // The call goes by the module's own name and not through tools_, so tools and methods such as
  // Init are found in the same way.
  return CallIfLoaded(game_, module_name(), name, arguments);
}

// --- modes

double Cheater::MarkerWidth() {
  // Measured once and then kept, so a later change of the marker doesn't change the mode.
  if (!marker_width_) marker_width_ = scene.Optional("editor_super_cheater").DrawnSize().w;
  return *marker_width_;
}

bool Cheater::IsLdCheater() {
  // The width has to match exactly. Outside the editor the marker isn't measured here.
  return game_.engine.machine.editor && MarkerWidth() == kSuperCheatWidth;
}

bool Cheater::IsSoundCheater() {
  return MarkerWidth() == kSoundCheatWidth && game_.engine.machine.editor;
}

// --- buttons

void Cheater::HandleAltF1() {
  Object& panel = scene["cheater"];
  // The right-hand side is read first, so all three flags end up as the opposite of the former
  // visible.
  panel.visible = panel.active = panel.input = !panel.visible;
}

void Cheater::InitButtons() {
  scene["spr_cheater_but"].on_press = [this](const engine::Pointer&) { ButDown(); };
  Object& close = scene["cheater_close"];
  // ButtonDown turns this on when a list opens and off when it closes.
  close.input = false;
  close.on_press = [this](const engine::Pointer&) { Close(); };
  for (const PanelList& list : kLists) {
    // list refers to an entry of kLists, not to a copy, so the reference still holds after the
    // loop.
    Button(list.name, "back", [this, &list] { ButtonDown(list.name); });
  }
  Button("progress", "step", [this] { executor_.ProgressStep(); });
  Button("skip", "back", [this] { SkipVideo(); });
  Button("mode", "back", [this] { ChangeMode(); });
  Button("sound", "back", [this] { SoundOnOff(); });

  Button("progress_check", "back", [this] { Tool("ProgressCheckDown"); });
  Button("console", "clear", [this] { Tool("ConsoleClearDown"); });
  Button("console", "keyboard", [this] { Tool("KeyboardButDown"); });
  for (const char* list : {"progress", "room"}) {
    for (const char* side : {"left", "right"}) Arrow(list, side);
  }
  for (const char* field : {"ted_cheater_execute", "ted_cheater_default_review_field_text"}) {
    scene[field].on_return = [this](const engine::Pointer&) { Tool("ReviewTextEditingDone"); };
  }
  scene["obj_cheater_default_review_field"].on_press = [this](const engine::Pointer&) {
    Tool("ReviewMark");
  };
}

void Cheater::Arrow(const std::string& list, const std::string& side) {
  Object& arrow = scene["obj_cheater_" + list + "_arrow_" + side];
  arrow.input = false;  // until its list has more to show
  // side is copied, because the handler runs long after the argument is gone.
  arrow.on_enter = [=, this](const engine::Pointer&) {
    game_.engine.ChooseCursor(side == "left" ? CURSOR_LEFT : CURSOR_RIGHT);
  };
  arrow.on_leave = [this](const engine::Pointer&) { game_.engine.ChooseCursor(CURSOR_DEFAULT); };
}

void Cheater::Button(const std::string& part, const std::string& name, Callback press) {
  Object& sprite = scene["spr_cheater_" + part + "_" + name];
  sprite.on_press = [press = std::move(press)](const engine::Pointer&) { press(); };
  // part and name are copied for the same reason as in Arrow: the handlers outlive this call.
  sprite.on_enter = [=, this](const engine::Pointer&) { ButtonMouseEnter(part, name); };
  sprite.on_leave = [=, this](const engine::Pointer&) { ButtonMouseLeave(part, name); };
}

void Cheater::ButtonMouseEnter(const std::string& part, const std::string& name) {
  game_.engine.ChooseCursor(CURSOR_HAND);
  // Hovering changes red alone, and ButtonDown marks an open list with blue, so neither wipes out
  // the other's tint.
  scene["spr_cheater_" + part + "_" + name].color_r = 0;
}

void Cheater::ButtonMouseLeave(const std::string& part, const std::string& name) {
  game_.engine.ChooseCursor(CURSOR_DEFAULT);
  scene["spr_cheater_" + part + "_" + name].color_r =
      name == "back" || name == "keyboard" ? 0.9 : 1;
}

void Cheater::ButDown() {
  // The engine has no version but that of the game it comes with.
  const std::string version = game_.engine.Version();
  scene["txt_cheater_current_version"].text =
      "ver: " + version + " / " + (version.empty() ? "unknown" : version);
  // Each press switches the read-out: it starts if the timer is at rest and stops if it is
  // playing.
  ShowFPS(!scene["tmr_cheater_fps"].playing());
  for (const char* name : {"cheater_progress", "cheater_room", "spr_cheater_progress_step"}) {
    // Taken from the menu state of this moment; a later change shows after the next ButDown.
    scene[name].visible = scene[name].input = !game_.is_inmenunow;
  }
}

bool Cheater::IsListOpen(const std::string& list) const {
  return scene["cheater_" + list + "_list"].visible;
}

// Goes through the whole table, so that opening one list closes the others. With "room" open, a
// press on "progress" closes the first and opens the second; another press on "progress" finds it
// open and closes it.
void Cheater::ButtonDown(const std::string& list) {
  Tool("QuickListHide");
  for (const PanelList& each : kLists) {
    // Has to be worked out before visible is set below, since IsListOpen reads that flag.
    const bool open = each.name == list && !IsListOpen(list);
    if (each.name == list) scene["cheater_close"].input = open;
    // Executor::ProgressExecute counts on this and sets the mode again after its call.
    if (open && list == "progress") executor_.InsertFastExecuter = false;
    if (open) Tool(each.fill);
    Object& shown = scene["cheater_" + each.name + "_list"];
    shown.visible = shown.active = shown.input = open;  // an active field would keep the keys
    scene["spr_cheater_" + each.name + "_back"].color_b = open ? 0 : 1;
  }
}

void Cheater::Close() {
  Tool("QuickListHide");
  for (const PanelList& list : kLists) {
    // ButtonDown closes a list that is open, and one call is enough because it never leaves two
    // open.
    if (IsListOpen(list.name)) return ButtonDown(list.name);
  }
}

// --- switches

void Cheater::HeightChange() {
  const double height = wide_ ? kWideHeight : kCompactHeight;
  for (const PanelList& list : kLists) {
    scene["spr_cheater_" + list.name + "_back"].scale_y = height;
    scene["cheater_" + list.name + "_back"].pos_y = height;
    // A height of 10 puts the list at 20 and a height of 30 puts it at 40, which keeps a gap of 10
    // to the button.
    scene["cheater_" + list.name + "_list"].pos_y = height + 10;
  }
  for (const std::string tool : {"progress_check", "console_clear", "console_keyboard"}) {
    scene["spr_cheater_" + tool].scale_y = height;
    // These lie on the other side: -20 in the compact form, -40 in the wide one.
    scene["cheater_" + tool].pos_y = -height - 10;
    scene["txt_cheater_" + tool].pos_y = height;
  }
  Object& main_button = scene["spr_cheater_but"];
  main_button.scale_y = main_button.pos_y = height;
  // Gives 0 in the compact form and 20 in the wide one.
  scene["cheater_buttons"].pos_y = height - 10;
  Tool("QuickListArrange");
}

void Cheater::ChangeMode() {
  // Flipped first, because HeightChange reads it.
  wide_ = !wide_;
  HeightChange();
}

void Cheater::SoundOnOff() {
  sound_on_ = !sound_on_;
  for (const char* channel : {"sfx", "env", "soundtrack", "voice"}) {
    // Sound comes back at 0.7 on all four channels, not at the levels they had before.
    game_.engine.audio.SetVolume(channel, sound_on_ ? kRestoredVolume : 0);
  }
}

void Cheater::ControlButtons(const std::map<std::string, bool>& enabled) {
  for (const auto& [name, on] : enabled) {
    Object& sprite = scene["spr_cheater_" + name + "_back"];
    sprite.color_r = sprite.color_g = sprite.color_b = on ? 1 : 0.5;
  }
}

void Cheater::SkipVideo() {
  // A film can be skipped only while its dialog takes input; at other times the call is left out.
  if (scene.Optional("int_dialog_video").input) {
    CallIfLoaded(game_, "int_dialog_video", "SkipClick");
  }
}

// --- read-outs

void Cheater::ShowFPS(bool on) {
  const engine::Machine& machine = game_.engine.machine;
  char text[64];
  std::snprintf(text, sizeof(text), "fps: %.1f; draws: %d;", machine.frame_rate,
                machine.draw_calls);
  scene["txt_cheater_current_fps"].text = text;
  Object& timer = scene["tmr_cheater_fps"];
  if (on) {
    // The callback enters ShowFPS again, which writes the text and restarts the timer, so the
    // read-out renews itself every 0.2 until a call with false stops it. That last call still
    // writes the text once.
    timer.StartTimer(kFpsPeriod, [this] { ShowFPS(true); });
  } else {
    timer.StopTimer();
  }
}

// Until UpdateRoom has been given a name, the current room stands in, so the executor has a room
// to run its queue for.
std::string Cheater::room() const { return room_.empty() ? game_.rooms->GetCurrent() : room_; }

void Cheater::UpdateRoom(const std::optional<std::string>& room) {
  // Without a name the last one stays and is shown again. The zone's text is emptied in either
  // case.
  if (room) room_ = *room;
  scene["txt_cheater_current_room"].text = room_;
  scene["txt_cheater_current_subroom"].text = "";
}

void Cheater::StartUpdateSubroom(const std::string& zone) {
  // The zone is captured by value, since its text is set only when the timer fires.
  scene["tmr_cheater_subroom"].StartTimer(kSubroomDelay, [this, zone] { UpdateSubroom(zone); });
}

void Cheater::UpdateSubroom(const std::string& zone) {
  scene["txt_cheater_current_subroom"].text = zone;
}

// --- the bot

void Cheater::BotInit() {
  constexpr const char* kBot = "assets/shared/cheater/mod_botcontroller";
  // The bot is loaded only if it is registered, and both of its calls go through CallIfLoaded, so
  // the console works without it.
  if (Registration::All().contains(kBot)) game_.LoadModule(kBot);
  CallIfLoaded(game_, "botcontroller", "BotInit");
}

void Cheater::BotTryStartStop() { CallIfLoaded(game_, "botcontroller", "BotTryStartStop"); }

}  // namespace game::cheater
