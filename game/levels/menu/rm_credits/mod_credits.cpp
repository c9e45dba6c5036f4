// The curtain call: screen after screen, for as long as each takes to read. After the last film of
// a story it is here that the story counts as won.

#include <algorithm>

#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"

namespace game::credits {
namespace {

constexpr int kSecondTitle = 7;  // the screen that it begins with
// Seconds on the clock of one screen, counted from the Next() that starts it. kShown is when it
// has reached full opacity, so the reading time includes the fade in.
constexpr double kPerLine = 1, kLeast = 4, kShown = 1.5;

// Starts from the given value whatever the object's alp is at that moment, so a caller that may
// interrupt another fade has to pass the present alp, as Exit() does.
void Fade(Object& object, double from, double to, double seconds, Callback end = {}) {
  object.Animate("alp", {{.a = from}, {.time = seconds, .a = to}}, std::move(end));
}

class Credits : public PlaceModule {
 public:
  explicit Credits(Game& game) : PlaceModule(game, "rm_credits") {
    RegisterOperations(
        *this, {{"SaveGameWinState", &Credits::SaveGameWinState}, {"Exit", &Credits::Exit}});
  }

  void Init() override {
    // The children are reached by number, so their names have to run from obj_credits_screen_1 up
    // to this count without a gap.
    screens_ = static_cast<int>(scene["obj_credits_screens"].Children().size());
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    Library& library = *game_.library;
    QuitButton().on_press = [this](const engine::Pointer&) { Exit(); };
    QuitButton().on_enter = [this, &library](const engine::Pointer&) {
      game_.sounds->SoundSfx("reserved/aud_guidance");
      library.Hover("credits_btn_quit", true, Library::ButtonTextColorEnter());
    };
    QuitButton().on_leave = [&library](const engine::Pointer&) {
      library.Hover("credits_btn_quit", false, Library::ButtonTextColorLeave());
    };
    library.SetButtonTextColor({{"txt_credits_btn_quit", 18}}, {.outline = 1});
  }

  void PreOpen() override {
    scene.Optional("spr_bottom_background_ui").visible = false;
    game_.sounds->SoundEnvStop();
    Room().alp = 1;
    game_.iface->InterfaceSetVisible(false, false);
    game_.iface->InterfaceSetInput(false);
    scene["spr_credits_colectorsedition"].visible = true;
    // Unseen and deaf until the fade that Open() starts has ended.
    QuitButton().alp = QuitButton().input = false;
    ClearScreens();
    Title(1).alp = Title(2).alp = 0;
    game_.sounds->SoundTheme("reserved/aud_maintheme_mus", true);
    // Next() counts up before it shows, so 0 makes the first screen number 1. Both flags have to
    // be cleared here, or Exit() and Leave() would do nothing on a second visit.
    screen_ = 0;
    quitting_ = left_ = false;
  }

  void Open() override {
    back_ = game_.navigation->GetCurrentRoom().value_or("rm_menu");
    // PreOpen() has cleared the flag, so it is set here only if Exit() came in between. Leave() is
    // then on its way already and no screen needs to start.
    if (!quitting_) {
      Next();
      QuitButton().Animate("alp", {{.a = 0}, {.time = 2, .a = 0}, {.time = 3, .a = 1}},
                           [this] { QuitButton().input = true; });
    }
    game_.sounds->tracks.StopAllMus("common/audio/mus/aud_credits_mus");
    // Recorded on arrival, so a player who quits after the first screen has still won.
    SaveGameWinState();
  }

  void PreClose() override {
    scene.Optional("spr_bottom_background_ui").visible = true;
    game_.sounds->SoundThemeStop();
  }

  void Close() override {
    game_.iface->InterfaceSetVisible(true, false);
    game_.iface->InterfaceSetInput(true);
    // The animations of the room and of the button can end in Leave(), which must not happen once
    // the room is closed.
    for (Object* fading : {&Room(), &QuitButton(), &Title(1), &Title(2)})
      fading->StopAnimation("alp");
    ClearScreens();
  }

  bool Back() override {
    Exit();
    return true;
  }

 private:
  Object& Room() const { return scene["rm_credits"]; }
  Object& QuitButton() const { return scene["obj_credits_btn_quit"]; }
  Object& Title(int n) const { return scene["txt_credits_title_" + std::to_string(n)]; }
  // Also asked for numbers outside 1 to screens_: Next() passes 0 at the start, and Exit() passes
  // screens_ + 1 while the room fades after the last screen.
  Object& Screen(int n) const { return scene.Optional("obj_credits_screen_" + std::to_string(n)); }

  void ClearScreens() {
    for (int n = 1; n <= screens_; ++n) {
      Screen(n).StopAnimation("alp");
      Screen(n).alp = 0;
    }
  }

  // The text object holds a key, and the lines are counted in the string found for it: 5 line
  // breaks make 6 lines and 6 seconds. Only the text ending in _1 counts, so it should be the
  // longest of its screen.
  double ReadingTime(int n) const {
    const std::string& key = scene["txt_credits_" + std::to_string(n) + "_1"].text;
    return kPerLine * double(std::ranges::count(game_.engine.strings.Find(key), '\n') + 1);
  }

  void Next() {
    // Exit() switches this off and Close() leaves it so; the next visit gets it back here.
    Room().input = true;
    Fade(Screen(screen_), 1, 0, 1);
    if (++screen_ > screens_) return Fade(Room(), 1, 0, 2, [this] { Leave(); });
    const bool first = screen_ == 1;
    // Six lines give 6 seconds, two lines are raised to 4. The first screen has nothing to wait
    // for and appears at once; the others stay dark for the second in which the one before fades,
    // and are full at 1.5.
    const double seconds = std::max(ReadingTime(screen_), first ? kShown : kLeast);
    Screen(screen_).Animate("alp",
                            {{.a = 0},
                             {.time = 1, .a = first ? 1.0 : 0.0},
                             {.time = kShown, .a = 1},
                             {.time = seconds, .a = 1}},
                            [this] { Next(); });
    // The first title stands over screens 1 to 6, the second from 7 on, and the last screen has
    // none. Just one branch is taken, so this counts on more than kSecondTitle screens.
    if (first) {
      Fade(Title(1), 0, 1, 1);
    } else if (screen_ == kSecondTitle) {
      Fade(Title(1), 1, 0, 0.5);
      Fade(Title(2), 0, 1, 1);
    } else if (screen_ == screens_) {
      Fade(Title(2), 1, 0, 0.5);
    }
  }

  void Exit() {
    if (std::exchange(quitting_, true)) return;
    Room().input = false;
    // Two screens may be crossing at this moment, so both go, each from the opacity it has now,
    // without a jump.
    for (const int n : {screen_ - 1, screen_}) Fade(Screen(n), Screen(n).alp, 0, 0.5);
    QuitButton().Animate("alp", {{.a = 1}, {.time = 0.5, .a = 1}, {.time = 0.8, .a = 0}},
                         [this] { Leave(); });
    game_.sounds->SoundSfx("reserved/aud_click_menu");
  }

  // Reached from the end of the room's fade in Next() and from the button's fade in Exit(). Both
  // may be running, and left_ lets just the first through.
  void Leave() {
    if (std::exchange(left_, true)) return;
    game_.sounds->tracks.StopAllMus();
    if (!StoryHasEnded()) return game_.navigation->GotoRoom(back_);
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    game_.chapters->LevelSwitch("menu", "game");
  }

  bool StoryHasEnded() const {
    const std::string& type = game_.chapter.progress;
    if (type != "std" && type != "ext") return false;
    // An event without a record gives null, which counts as not ended.
    const Progress* outro = game_.save.Event(type, type == "std" ? "clk_outro3" : "clk_outroext");
    return outro && outro->done;
  }

  void SaveGameWinState() {
    if (!StoryHasEnded()) return;
    game_.save.Current().gamewin = true;
    game_.save.Current().gamestart = false;
    game_.profiles->Save();
    game_.engine.settings.Save();
  }

  int screens_ = 0, screen_ = 0;
  std::string back_;
  bool quitting_ = false, left_ = false;
};

const Registration kModule("assets/levels/menu/rm_credits/mod_credits", Make<Credits>);

}  // namespace
}  // namespace game::credits
