// How much help the player gets: one of three ready modes, or one of his own making.
#include <array>
#include <cmath>

#include "game/levels/common/port/port.h"
#include "game/shared/dialogs/parts.h"
#include "game/shared/dialogs/windows.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game {
namespace {

// The position in this list is the number kept in the save table, so a changed order would give
// saved games another mode.
constexpr std::array gamemode_types = {"casual", "advanced", "hardcore", "custom"};

// Keeps the choice in lit_ while the window is open. The save table changes in Apply, so that
// "right" can leave it as it was.
class GameModeDialog : public DialogWindow {
 public:
  explicit GameModeDialog(Game& game) : DialogWindow(game, "gamemode") {}

  void Open(const std::string& sender) override {
    ButtonsSet(sender == "newgame" ? "center" : "left right");
    // Starts from the saved mode, which also sets lit_ back after an earlier choice that was given
    // up.
    CheckDown(gamemode_types[static_cast<size_t>(game_.save.gamemode)]);
  }

  void ButtonMouseDown(const std::string& button, const std::string& mode) override {
    if (button == "check") {
      CheckDown(mode);
      // Opens on top while this window stays. The mode itself is still only marked, and is applied
      // when this window is answered.
      if (mode == "custom") game_.dialogs->DialogWindowShow("gamemode_custom", "", true);
      return;
    }
    Hide();
    if (button == "right") return;
    Apply();
    if (button == "left") {
      // Called directly and not through DialogWindowShow: the options are filled anew, but no
      // window is put on the screen.
      game_.dialogs->Find("options")->Open("gamemode");
    } else {
      StartStory();
    }
  }

  // Keeps the marked mode as "left" does, but neither fills the options nor starts a story.
  void Back() override {
    Hide();
    Apply();
  }

 private:
  void CheckDown(const std::string& mode) {
    for (size_t i = 0; i < gamemode_types.size(); ++i) {
      const std::string type = gamemode_types[i];
      // A name that isn't in the list turns every light off, while lit_ keeps its last position
      // and so stays a valid index for Apply.
      if (type == mode) lit_ = static_cast<int>(i);
      scene["spr_dialog_gamemode_" + type + "_check_light"].alp = type == mode;
    }
  }

  void Apply() {
    game_.save.gamemode = lit_;
    game_.navigation->UpdateGameMode(lit_);
    if (!game_.port->inDevices()) return;
    game_.engine.services->Analytics(7, gamemode_types[static_cast<size_t>(lit_)]);
  }

  void StartStory() {
    game_.dialogs->DialogWindowHide("playchoice");
    game_.engine.input.Refresh();  // the button that the pointer leaves would bring the arrow back
    game_.engine.ChooseCursor(CURSOR_NULL);
    // The film, if a screen has put one in, comes first. The cursor stays hidden until
    // StartChapter chooses the default one.
    game_.dialogs->DynamicStart(
        [this] { game_.dialogs->StartChapter(game_.save.currentprogress); });
  }

  int lit_ = kCasual;
};

/// Changes the settings of the save table directly, each as it is clicked or dragged.
class CustomModeDialog : public DialogWindow {
 public:
  // The base class is constructed first, so the scene file has been loaded by the time the sliders
  // are made. Each slider reports its position to ScrollSet, with the member that it changes.
  explicit CustomModeDialog(Game& game)
      : DialogWindow(game, "gamemode_custom"),
        hint_(game, "gamemode_custom_hint", slider_width,
              [this](double x) { ScrollSet("hint", &CustomMode::hint_value, x); }),
        skip_(game, "gamemode_custom_skip", slider_width,
              [this](double x) { ScrollSet("skip", &CustomMode::skip_value, x); }) {}

  void Open(const std::string&) override {
    for (const auto& [name, flag] : kFlags) ShowLight(name, custom().*flag);
    for (auto& [slider, name, value] : {std::tuple{&hint_, "hint", &CustomMode::hint_value},
                                        std::tuple{&skip_, "skip", &CustomMode::skip_value}}) {
      // The reverse of ScrollSet: 45 seconds lie at (45 - 15) * 172 / 75 = 68.8 pixels. The ends,
      // 0 and 172, stand for 15 and 90 seconds.
      slider->Put((custom().*value - kLeast) * slider_width / kRange);
      ShowSeconds(name, custom().*value);
    }
  }

  void ButtonMouseDown(const std::string& button, const std::string& check) override {
    // Any button but a check box closes the window. There is nothing to take back, as each change
    // is in the save table already.
    if (button != "check") return Back();
    for (const auto& [name, flag] : kFlags) {
      if (check != name) continue;
      custom().*flag = !(custom().*flag);
      ShowLight(name, custom().*flag);
    }
  }

  void Back() override {
    Hide();
    // The saved mode is handed over once more after the settings may have changed. The mode marked
    // in the window below isn't used, as it may not have been applied yet.
    game_.navigation->UpdateGameMode(game_.save.gamemode);
  }

 private:
  static constexpr double slider_width = 172, kLeast = 15, kRange = 75;  // pixels, seconds
  using Flag = std::pair<const char*, bool CustomMode::*>;
  // Each name serves twice: as the parameter of a clicked check box and as part of the name of its
  // light. "hint" and "skip" also name a slider, whose seconds are a separate member.
  static constexpr Flag kFlags[] = {{"hint", &CustomMode::hint},
                                    {"skip", &CustomMode::skip},
                                    {"cursor", &CustomMode::cursor},
                                    {"plus_inv", &CustomMode::plus_inv},
                                    {"sparkle_area", &CustomMode::sparkle_area},
                                    {"tutorial", &CustomMode::tutorial},
                                    {"tasks", &CustomMode::tasks},
                                    {"text", &CustomMode::text}};

  CustomMode& custom() const { return game_.save.gamemode_custom; }

  void ShowLight(const std::string& flag, bool on) {
    scene["spr_dialog_gamemode_custom_" + flag + "_check_light"].visible = on;
  }
  void ShowSeconds(const std::string& slider, double seconds) {
    scene["txt_dialog_gamemode_custom_" + slider + "_scroll"].param0 = engine::ToText(seconds);
  }

  void ScrollSet(const std::string& slider, double CustomMode::*value, double x) {
    constexpr double kRounding = 1e-9;  // of a knob that was put to a whole second
    // Gives whole seconds. A knob put at 68.8 should yield 30 before kLeast is added, but the
    // division may end a hair below, and floor would make it 29. The tiny addition prevents that,
    // so 45 stays 45.
    custom().*value = std::floor(kRange * x / slider_width + kRounding) + kLeast;
    ShowSeconds(slider, custom().*value);
  }

  Slider hint_, skip_;
};

}  // namespace

std::unique_ptr<DialogWindow> MakeGameMode(Game& game, Dialogs&) {
  return std::make_unique<GameModeDialog>(game);
}
std::unique_ptr<DialogWindow> MakeCustomMode(Game& game, Dialogs&) {
  return std::make_unique<CustomModeDialog>(game);
}

}  // namespace game
