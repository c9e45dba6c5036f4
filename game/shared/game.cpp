/*
 * Builds and tears down the Game of one level, loads its modules with their scenes, and ties all
 * this to the engine. Launch hands the engine two callbacks: one drops the old Game, the other
 * runs Start, which builds the next one inside the lasting Run and lets its chapter begin. Modules
 * come from a table by asset path that Registration objects fill. The engine and its scene outlive
 * a Game, so the destructors clear hooks that would lead back into what is gone.
 */
#include "game/shared/game.h"

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hint/plus_markers.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/pools.h"
#include "game/levels/common/motion/static_videos.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/port/entry.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/dialogue.h"
#include "game/levels/common/speech/flashback.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/speech/timed_text.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/engine_messages.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"
#include "platform/scene_file.h"

namespace game {

Run::Run(engine::Engine& engine) : engine(engine), save(std::make_unique<SaveTable>()) {
  KeepSaveTable(*this);
  // The game is looked up at each call, so one hook serves one level after another. Requests are
  // dropped while run.game is empty, as it is from the tear-down until Start has assigned the new
  // Game; its constructor can't be reached this way.
  engine.services->port_layer = [this](const auto&... request) {
    if (game) port::Enter(*game, request...);
  };
}

// The engine is only referenced here and lives on, so it must not keep calls into this Run. The
// hooks go first: members are destroyed after this body, and game, declared last, before the
// messages and the save table.
Run::~Run() {
  engine.profiles.before_save = nullptr;
  engine.on_saved = nullptr;
  engine.on_leave = nullptr;
  engine.after_step = nullptr;
  engine.services->port_layer = nullptr;
}

// The scene of the common level comes before the parts that hang their objects into it, and the
// operations before the scene, whose bindings are checked as it is read.
Game::Game(Run& run) : run(run), engine(run.engine), scene(run.engine.scene), save(*run.save) {
  // Set before anything else can log: LogTrace calls this function directly, and an empty
  // std::function throws.
  log_trace = [this](const std::vector<Value>& values) { engine.log.Write(ArgsToString(values)); };
  if (engine.machine.developer) {
    scene.on_unknown = [this](std::string_view name) {
      engine.log.WriteOnce("ERROR: there is no object " + std::string(name));
    };
  }
  modules_ = NamedOperations(*this);
  ReadScene("assets/levels/common/mod_common_impl");

  // Each part receives the Game while the parts below it are still null, so a constructor may use
  // only what stands above its own line. Keep that in mind when moving one.
  events = std::make_unique<Events>(*this);
  rooms = std::make_unique<Rooms>(*this);
  room_transitions = std::make_unique<RoomTransitions>(*this);
  zones = std::make_unique<Zones>(*this);
  zone_transitions = std::make_unique<ZoneTransitions>(*this);
  navigation = std::make_unique<Navigation>(*this);
  chapters = std::make_unique<Chapters>(*this);
  profiles = std::make_unique<Profiles>(*this);
  iface = std::make_unique<Iface>(*this);
  // Runs before flags, sounds, port and the rest of the library exist; a widget's Init can't reach
  // them yet.
  iface->Init();

  flags = std::make_unique<Flags>(*this);
  locks = std::make_unique<Locks>(*this);
  timers = std::make_unique<Timers>(*this);
  pools = std::make_unique<Pools>(*this);
  anim = std::make_unique<Anim>(*this);
  port = std::make_unique<Port>(*this);
  library = std::make_unique<Library>(*this);
  sounds = std::make_unique<Sounds>(*this);
  narration = std::make_unique<Narration>(*this);
  dialogue = std::make_unique<Dialogue>(*this);
  flashback = std::make_unique<Flashback>(*this);
  timed_text = std::make_unique<TimedText>(*this);
  static_videos = std::make_unique<StaticVideos>(*this);
  hints = std::make_unique<Hints>();
  story = std::make_unique<Story>(*this);
  places = std::make_unique<Places>(*this);
  items = std::make_unique<Items>(*this);
  smart_hint = std::make_unique<SmartHint>(*this);
  sparkle = std::make_unique<Sparkle>(*this);
  hint_button = std::make_unique<HintButton>(*this);
  plus_markers = std::make_unique<PlusMarkers>(*this);
  notes = std::make_unique<Notes>(*this);
  puzzles = std::make_unique<PuzzleZoom>(*this);
  minigames = std::make_unique<Minigames>(*this);
  awards = std::make_unique<Awards>(*this);
  collectibles = std::make_unique<Collectibles>(*this);
  finds = std::make_unique<Finds>(*this);
  hud = std::make_unique<Hud>(*this);
  dialogs = std::make_unique<Dialogs>(*this);
}

// These hooks sit in the engine, which the next Game shares. The body runs while the members are
// still whole; after it modules_, declared behind the parts, is destroyed before them, so a module
// can still use the parts as it goes.
Game::~Game() {
  scene.on_unknown = nullptr;
  engine.input.interrupted = nullptr;
  engine.input.watcher = nullptr;
}

// Reading a path again first deletes the top objects that its last reading made, so the new ones
// don't meet them. Without a file the old objects still go and the list stays empty.
void Game::ReadScene(const std::string& path) {
  auto& objects = scenes_[path];
  for (const std::string& object : objects) scene[object].Delete();
  objects.clear();
  const auto file = engine.FileOf(path, ".xml");
  if (!file.empty()) objects = engine::LoadSceneFile(file.string(), engine);
  if (items) items->Bind(objects);  // absent while the common scene is read, which has no gates
  if (collectibles) collectibles->Bind();
}

engine::Module* Game::LoadModule(const std::string& path) {
  const auto found = Registration::All().find(path);
  if (found == Registration::All().end()) {
    LogTrace({"ERROR: there is no module " + path});
    return nullptr;
  }
  // A module that is replaced lives on: its handlers may still be called.
  modules_.push_back(found->second(*this));
  // Points to the module itself and not to the vector's slot, so it stays good when modules_
  // grows.
  engine::Module* module = modules_.back().get();
  ReadScene(path);
  // Only a place is expected to bring a scene; other modules may do without one silently. The
  // warning doesn't stop the load, and the module is returned all the same.
  if (dynamic_cast<PlaceModule*>(module) && engine.FileOf(path, ".xml").empty()) {
    LogTrace({"WARNING: no scene file for " + path});
  }
  return module;
}

// Null both when nothing has that name and when the module found is no place, so callers must
// check.
PlaceModule* Game::Place(std::string_view name) const {
  return dynamic_cast<PlaceModule*>(engine.modules.Find(name));
}

namespace {

// Built on first use, so a Registration made during static initialization finds the map ready, in
// whatever order the sources are initialized.
std::map<std::string, Registration::Factory>& Registered() {
  static std::map<std::string, Registration::Factory> registered;
  return registered;
}

}  // namespace

// A second registration under the same path replaces the first.
Registration::Registration(const char* path, Factory factory) { Registered()[path] = factory; }

const std::map<std::string, Registration::Factory>& Registration::All() { return Registered(); }

namespace {

/// Some phones load most of the game's files after its installation, and only then can it start:
/// the host launches it again when they are there.
bool FilesAreThere(engine::Engine& engine) {
  if (engine.machine.platform != "android") return true;
  const std::string state = engine.services->expansion_file;
  engine.log.Write("public.Start need_download_obb = " + (state.empty() ? "nil" : state));
  // Only these two states hold the game back. An empty one is logged as "nil" and counts as ready;
  // "error" shows the picture but sends no message.
  if (state != "download" && state != "error") return true;
  if (state == "download") engine.Tell("Command_Level_Zoom", {{"zoom", false}});
  Object& picture = engine.scene.Create("spr_common_loading", engine::Kind::kSprite);
  picture.res = "assets/levels/common/loading";
  picture.pos_x = 512;
  picture.pos_y = 384;
  picture.AttachTo(engine.scene.level());
  return false;
}

void LogScreen(engine::Engine& engine) {
  const engine::Size size = engine.ScreenSize();
  std::vector<std::string> lines{engine.machine.platform};
  for (const char* what : {"private.screenSize", "interfaceSize"}) {  // both reach to the edges
    lines.push_back(std::string(what) + ".w = " + engine::ToText(size.w));
    lines.push_back(std::string(what) + ".h = " + engine::ToText(size.h));
  }
  for (const std::string& line : lines) engine.log.Write("[SetScreenSize] " + line);
}

void Start(Run& run, const std::optional<engine::StartRequest>& request) {
  engine::Engine& engine = run.engine;
  // The first start is known by run.messages being empty. It is filled only after the check of the
  // files, so a start that stops there leaves the next one a launch too.
  const bool launch = !run.messages;
  if (launch) {
    for (const char* table : {"strings", "strings_ce"}) {
      engine.strings.Load(engine.options.assets / table, engine.log);
    }
  }
  if (!FilesAreThere(engine)) return;
  if (launch) run.messages = std::make_unique<EngineMessages>(run);

  // Whoever was speaking when the last level ended can't give the other sounds back their volume.
  for (const char* channel : {"sfx", "env", "soundtrack", "voice"}) engine.audio.Duck(channel, 1);
  run.game = std::make_unique<Game>(run);
  run.game->library->Init();
  engine.services->PortEntry("init");
  LogScreen(engine);
  // Skipped at a chapter switch, where the save table in Run carries over from one Game to the
  // next.
  if (launch) run.game->profiles->ProfileInit();  // what is played until a profile is loaded
  run.game->chapters->Start(request);
  // Cleared last, once the chapter's start has returned; the early return above leaves it as it
  // was.
  engine.loading_screen = false;
}

}  // namespace

void Launch(Run& run, std::optional<engine::StartRequest> first) {
  // The old Game has to go before the next is built: both use the same hooks in scene and input,
  // and a later ~Game would clear those of the new one. The callbacks hold run by reference, so it
  // must outlive their use.
  run.engine.Launch({.tear_down = [&run] { run.game.reset(); },
                     .start =
                         [&run, first](const std::optional<engine::StartRequest>& request) {
                           // A request from the engine wins over first; if both are empty, the
                           // chapters get an empty one.
                           Start(run, request ? request : first);
                         }});
}

}  // namespace game
