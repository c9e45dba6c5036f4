// The platform under the game: everything a host drives and the game calls.
#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/assets.h"
#include "platform/audio.h"
#include "platform/config.h"
#include "platform/input.h"
#include "platform/log.h"
#include "platform/messages.h"
#include "platform/modules.h"
#include "platform/random.h"
#include "platform/scene.h"
#include "platform/services.h"
#include "platform/store.h"
#include "platform/strings.h"
#include "platform/text.h"
#include "platform/timeline.h"
#include "platform/transporter.h"

namespace engine {

class Phone;

struct Options {
  std::filesystem::path assets = "assets";  // folder that stands for "assets/" in asset paths
  std::filesystem::path saves = "saves";
  std::string language;  // empty: from the configuration, else "en"
  bool developer = false;
};

/// Which chapter is to start, and with what.
struct StartRequest {
  std::string chapter;
  std::optional<std::string> parameter;
};

/// What the game may ask about the machine. Tests set it as they like.
struct Machine {
  std::string platform = "pc";  // "pc", "mac", "ios" or "android"
  std::string model, system;
  bool tablet = false;
  bool developer = false, editor = false;
  bool full_screen = false, forced_full_screen = false, wide_screen = false;
  double frame_rate = 60;
  int draw_calls = 0;
};

struct Cursor {
  std::string image;
  int system = 2;  // 0 none, 2 arrow, 4 hand, 10 four-way
};

class Engine {
 public:
  explicit Engine(Options options);
  ~Engine();

  /// One step of the game: time, end callbacks, hover, a requested reload. The host gives the input
  /// that came since the last one before it, and draws after it.
  void Update(double dt);

  // --- start and reload. The game says how a level is built and torn down.
  struct Game {
    std::function<void()> tear_down;  // its modules, after all that could call them
    std::function<void(const std::optional<StartRequest>&)> start;  // nothing: the launch
  };
  void Launch(Game game);
  /// Takes effect at the end of the update; a second request replaces the first.
  void RequestReload(StartRequest request);
  bool loading() const { return loading_; }

  // --- requests to the host
  void PauseLevel(bool paused);  // rooms and their timers stand still, widgets go on
  bool level_paused() const { return level_paused_; }
  void Quit() { quit_ = true; }
  bool quitting() const { return quit_; }
  void Screenshot(std::string file) { screenshots.push_back(std::move(file)); }
  std::vector<std::string> screenshots;  // the host draws them and sends "Event_Screenshot_Saved"
  bool SetFullScreen(bool on);           // false: refused; either way the screen message follows
  bool SetWideScreen(bool on);
  std::function<bool(bool full, bool wide)> change_screen;  // the host's; absent: always granted
  /// Waits until everything is on the disk. False when it isn't.
  bool SaveAll();
  /// The closing message, then everything is saved; once. False when something wasn't.
  bool Close();

  // --- cursors, numbered in the order they are loaded since the level began
  int LoadCursor(std::string image, int system);
  void ChooseCursor(int number) { cursor_ = number; }
  int cursor_number() const { return cursor_; }
  Cursor cursor() const;  // none over a full hand; a number never loaded shows the arrow

  /// Sends a message for the host: a fault in a receiver is reported, and play goes on.
  void Tell(std::string_view message, Value record = Value::object());

  /// A developer key goes to the game in developer builds only, and not while a text is edited.
  void Key(int code);

  /// The file behind an asset path without ending, or an empty path.
  std::filesystem::path FileOf(std::string_view asset, std::string_view ending) const;

  Size ScreenSize() const { return {scene.width(), 768}; }
  std::string Version() const { return config.Text("version"); }

  Options options;
  Machine machine;
  Log log;
  Random random;
  Config config;
  Assets assets;
  Strings strings;
  Typesetter typesetter{strings, assets, log};
  Timeline timeline{log};
  Scene scene{log, timeline, assets};
  Input input{scene};
  Transporter transporter{scene, input};
  Messages messages;
  Audio audio{timeline, assets};
  Modules modules;
  Writer writer{log};
  std::function<void(bool saved)> on_saved;  // after files were written
  Callback on_leave;                         // the player closes the window; the game ends it
  Callback after_step;  // nothing of it is left to happen but a requested reload
  Profiles profiles;
  Settings settings;
  std::unique_ptr<Services> services = std::make_unique<Services>();
  std::unique_ptr<Phone> phone;  // never absent; it asks the machine whether it is one
  double time_factor = 1;        // test mode: the game's clock runs faster or slower
  bool loading_screen = false;

 private:
  void Reload(const std::optional<StartRequest>& request);
  void ReportScreen(std::optional<bool> full, std::optional<bool> wide);

  Game game_;
  std::optional<StartRequest> reload_;
  bool loading_ = false, level_paused_ = false, quit_ = false;
  std::optional<bool> closed_;  // and whether all was saved
  Subscription is_loading_, loaded_;
  std::vector<Cursor> cursors_;
  int cursor_ = 1;
};

}  // namespace engine
