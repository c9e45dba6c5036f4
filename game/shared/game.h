// What the parts of the game reach each other through. A Game lives as long as a level: every
// chapter switch builds a new one, so nothing of the old chapter can stay behind. What outlives it
// is in Run.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/engine.h"

namespace game {

using engine::Callback;
using engine::Object;
using engine::Point;
using engine::Scene;
using engine::Value;

struct Notice;
struct SaveTable;
class Anim;
class Awards;
class Chapters;
class Collectibles;
class Dialogs;
class Dialogue;
class EngineMessages;
class Events;
class Finds;
class Flashback;
class Flags;
class Game;
class HintButton;
class Hints;
class Hud;
class Iface;
class Items;
class Library;
class Locks;
class Minigames;
class Narration;
class Navigation;
class Notes;
class PlaceModule;
class Places;
class PlusMarkers;
class Pools;
class Port;
class Profiles;
class PuzzleZoom;
class Rooms;
class RoomTransitions;
class SmartHint;
class Sounds;
class Sparkle;
class StaticVideos;
class Story;
class TimedText;
class Timers;
class Zones;
class ZoneTransitions;

/// What a run of the program keeps across chapters.
struct Run {
  explicit Run(engine::Engine& engine);
  ~Run();

  engine::Engine& engine;
  std::unique_ptr<SaveTable> save;
  std::unique_ptr<EngineMessages> messages;  // subscribed once, at the launch
  bool is_sounddevicechecked = false;
  enum class Saving { kWorks, kFails, kFailsAndTold } saving = Saving::kWorks;
  bool leaves = false;          // he has closed the window, and is asked as soon as he can answer
  std::vector<Notice> notices;  // to be told; those of a story's end are told in the menu
  std::unique_ptr<Game> game;   // of the present level; absent between two
};

/// The chapter that is being played, as its module describes it.
struct Chapter {
  std::string name;      // "menu", "level", ...
  std::string progress;  // the type of its progress: "std", "ext", "scr"; none in the menu
  std::vector<std::string> room_names;      // modules, in the order they are loaded
  std::vector<std::string> progress_names;  // events, in the order they are replayed
  struct Relation {
    std::string exitroom;  // where a hidden-object scene or a minigame leads when it is over
  };
  std::map<std::string, Relation, std::less<>> relations;

  /// In the secret room, which leaves the records of the stories alone.
  bool Replays() const { return progress == "scr"; }
};

class Game {
 public:
  explicit Game(Run& run);
  ~Game();
  Game(const Game&) = delete;

  Run& run;
  engine::Engine& engine;
  Scene& scene;
  SaveTable& save;
  Chapter chapter;
  bool is_inmenunow = false;
  bool is_enabled_show_window = true;  // notices about the screen may be shown

  // --- the framework
  std::unique_ptr<Events> events;  // handlers of progress events and their queue
  std::unique_ptr<Rooms> rooms;    // the place that fills the screen
  std::unique_ptr<RoomTransitions> room_transitions;
  std::unique_ptr<Zones> zones;  // close-ups of parts of a room
  std::unique_ptr<ZoneTransitions> zone_transitions;
  std::unique_ptr<Navigation> navigation;  // the way to go anywhere
  std::unique_ptr<Chapters> chapters;      // start, load and switch
  std::unique_ptr<Profiles> profiles;
  std::unique_ptr<Iface> iface;  // widgets

  // --- the library
  std::unique_ptr<Flags> flags;  // what is started and done
  std::unique_ptr<Locks> locks;  // input blocked while a step runs
  std::unique_ptr<Timers> timers;
  std::unique_ptr<Pools> pools;
  std::unique_ptr<Anim> anim;
  std::unique_ptr<Port> port;
  std::unique_ptr<Library> library;  // cursors and the look of buttons
  std::unique_ptr<Sounds> sounds;
  std::unique_ptr<Narration> narration;         // the black bar
  std::unique_ptr<Dialogue> dialogue;           // what people say
  std::unique_ptr<Flashback> flashback;         // what they remember
  std::unique_ptr<TimedText> timed_text;        // subtitles, texts that write themselves
  std::unique_ptr<StaticVideos> static_videos;  // creatures that idle
  std::unique_ptr<Hints> hints;                 // where and how each action is done
  std::unique_ptr<Story> story;                 // what the rows of all places say together
  std::unique_ptr<Places> places;         // how places hang together, and when a zone is complete
  std::unique_ptr<Items> items;           // drops and gates
  std::unique_ptr<SmartHint> smart_hint;  // the nearest action
  std::unique_ptr<Sparkle> sparkle;
  std::unique_ptr<HintButton> hint_button;
  std::unique_ptr<PlusMarkers> plus_markers;
  std::unique_ptr<Notes> notes;
  std::unique_ptr<PuzzleZoom> puzzles;  // small puzzles inside zones
  std::unique_ptr<Minigames> minigames;
  std::unique_ptr<Awards> awards;
  std::unique_ptr<Collectibles> collectibles;
  std::unique_ptr<Finds> finds;      // hidden objects
  std::unique_ptr<Hud> hud;          // the buttons around the scene
  std::unique_ptr<Dialogs> dialogs;  // windows that ask the player something

  /// Loads a module by its asset path: builds what is registered there and reads the scene file
  /// beside it. Loading again replaces it. Nothing, with a log line, for an unknown path.
  engine::Module* LoadModule(const std::string& path);
  /// The room, scene or minigame of that name, when it is loaded.
  PlaceModule* Place(std::string_view name) const;

  /// Joins the values as log lines do: one text as it stands, several each followed by "; ".
  void LogTrace(const std::vector<Value>& values) { log_trace(values); }
  std::function<void(const std::vector<Value>&)> log_trace;  // replaced by the test bot

 private:
  void ReadScene(const std::string& path);

  std::vector<std::unique_ptr<engine::Module>> modules_;    // of one name the last one counts
  std::map<std::string, std::vector<std::string>> scenes_;  // by path: the objects at their top
};

/// Puts a module under an asset path; written once beside the module it names.
struct Registration {
  using Factory = std::unique_ptr<engine::Module> (*)(Game&);
  Registration(const char* path, Factory factory);

  static const std::map<std::string, Factory>& All();
};

template <typename T>
std::unique_ptr<engine::Module> Make(Game& game) {
  return std::make_unique<T>(game);
}

/// Ties the game to an engine and starts it, with the menu or with the chapter asked for.
void Launch(Run& run, std::optional<engine::StartRequest> first = std::nullopt);

}  // namespace game
