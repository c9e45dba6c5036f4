/*
 * Joins the parts of the platform and drives them for the host. The constructor loads
 * configuration, assets and settings, Launch takes the game's callbacks and starts the first
 * level, and Update then moves everything on by one step. A reload asked for during a step waits
 * in reload_ until its end. Messages for the game go through Tell, which guards against faults in
 * receivers.
 */
#include "platform/engine.h"

#include <algorithm>

#include "platform/phone.h"
#include "platform/scene_file.h"

namespace engine {

// Members are built in the order of the class, so log and writer must stay declared above profiles
// and settings, which take them.
Engine::Engine(Options given)
    : options(std::move(given)),
      profiles(options.saves / "profiles", writer, log),
      settings(options.saves / "settings.json", writer) {
  machine.developer = options.developer;
  phone = std::make_unique<Phone>(*this);
  config.Load((options.assets / "config.txt").string(), log);
  assets.LoadAll(options.assets, log);
  // Reads the configuration, so it must stay below config.Load.
  strings.language = !options.language.empty()          ? options.language
                     : !config.Text("language").empty() ? config.Text("language")
                                                        : "en";
  scene.measure_text = [this](const Object& text) { return typesetter.LayoutOf(text).size; };
  timeline.on_fault = [this](const std::string& what) {
    messages.Send("Event_Logic_Error", {{"error", {{"text", what}}}});
  };
  // Answers 1 from the beginning of Reload until the game's start callback has returned.
  is_loading_ = messages.Subscribe(
      "Request_Level_IsLoading", [this](Value& record) { record["loading"] = loading_ ? 1 : 0; },
      Lifetime::kRun);
  loaded_ = messages.Subscribe(
      "Command_Level_Loaded", [this](Value&) { loading_screen = false; }, Lifetime::kRun);
  for (const char* channel : {"sfx", "env", "soundtrack", "voice"}) {
    audio.SetVolume(channel, settings.Number(std::string("volume_") + channel, 1));
  }
}

// Defined here because the header only declares Phone, and unique_ptr needs the whole type to
// delete it.
Engine::~Engine() = default;

void Engine::Update(double dt) {
  scene.Sweep();
  timeline.Advance(dt * time_factor);
  transporter.Update();
  input.Refresh();
  if (after_step) timeline.Guard(after_step);
  if (const auto saved = writer.Settled(); saved && on_saved) on_saved(*saved);
  if (reload_) {
    // Emptied before the reload, so that a request made while the level is torn down or started is
    // kept for the next update.
    const auto request = std::exchange(reload_, std::nullopt);
    Reload(request);
  }
}

void Engine::Launch(Game game) {
  game_ = std::move(game);
  Reload(std::nullopt);
}

void Engine::RequestReload(StartRequest request) { reload_ = std::move(request); }

void Engine::Reload(const std::optional<StartRequest>& request) {
  loading_ = true;
  messages.DropLevel();
  transporter.Forget();
  input.Forget();
  if (game_.tear_down) timeline.Guard(game_.tear_down);
  // Only now: what is torn down may still have started something.
  audio.StopAll(0.5);
  scene.Clear();
  timeline.CancelAll([](const Run&) { return true; });
  cursors_.clear();
  // The second cursor that the level loads; until there are two, cursor() falls back to the arrow.
  cursor_ = 1;
  level_paused_ = false;
  phone->own_drag = true;
  if (game_.start) timeline.Guard([&] { game_.start(request); });
  // Cleared before the message, so that a receiver who asks is told that loading is over.
  loading_ = false;
  Tell("Command_Interface_UpdateTextures");
}

void Engine::Tell(std::string_view message, Value record) {
  timeline.Guard([&] { messages.Send(message, record); });
}

void Engine::PauseLevel(bool paused) {
  level_paused_ = paused;
  scene.level().active = !paused;
  Tell("Command_Level_Pause", {{"pause", paused ? 1 : 0}});
}

// The values tell whether a change took place, not the new state: leaving full screen with success
// sends "togglefullscreen" as true. A mode that wasn't touched is left out, while a refusal sends
// false for both.
void Engine::ReportScreen(std::optional<bool> full, std::optional<bool> wide) {
  Value record = Value::object();
  if (full) record["togglefullscreen"] = *full;
  if (wide) record["togglewidescreen"] = *wide;
  Tell("Event_Screen_Mode", record);
}

bool Engine::SetFullScreen(bool on) {
  const bool done = !change_screen || change_screen(on, machine.wide_screen);
  if (done) machine.full_screen = on;
  ReportScreen(done, done ? std::nullopt : std::optional(false));  // refused: neither changed
  return done;
}

bool Engine::SetWideScreen(bool on) {
  const bool done = !change_screen || change_screen(machine.full_screen, on);
  // Mode and width are set before the messages go out, so that receivers find the new ones.
  if (done) {
    machine.wide_screen = on;
    scene.SetWidth(on ? 1366 : 1024);
    Tell("Command_Interface_UpdateTextures");
  }
  ReportScreen(done ? std::nullopt : std::optional(false), done);
  return done;
}

bool Engine::SaveAll() {
  profiles.Save();
  settings.Save();
  // Must come last: it waits for what the two saves above gave to the writer.
  return writer.Finish();
}

bool Engine::Close() {
  if (closed_) return *closed_;
  // Set before the message, so that a receiver who calls Close again gets false at once instead of
  // sending the message anew. Later calls repeat the first result without saving.
  closed_ = false;
  Tell("Event_Application_Closing");
  closed_ = SaveAll();
  return *closed_;
}

int Engine::LoadCursor(std::string image, int system) {
  cursors_.push_back({std::move(image), system});
  return static_cast<int>(cursors_.size()) - 1;
}

Cursor Engine::cursor() const {
  if (input.free_hand()) return {.system = 0};  // the thing in it is the pointer
  return cursor_ >= 0 && cursor_ < static_cast<int>(cursors_.size()) ? cursors_[size_t(cursor_)]
                                                                     : Cursor{};
}

void Engine::Key(int code) {
  constexpr int kPause = 19, kF12 = 123;  // they type nothing, and end a developer's review
  if (code != kPause && code != kF12 && input.EditKey(code)) return;
  if (machine.developer) Tell("Event_Developer_Key", {{"key", code}});
}

// "assets/levels/yard" with ".xml" becomes "levels/yard.xml" below the asset folder; the root may
// also be left out of the name. The ending is added, not exchanged, so dots in a name survive.
// Folders and unreadable paths give an empty path.
std::filesystem::path Engine::FileOf(std::string_view asset, std::string_view ending) const {
  constexpr std::string_view kRoot = "assets/";
  if (asset.starts_with(kRoot)) asset.remove_prefix(kRoot.size());
  auto file = options.assets / std::string(asset).append(ending);
  std::error_code ignored;
  return std::filesystem::is_regular_file(file, ignored) ? file : std::filesystem::path();
}

}  // namespace engine
