// A look at the next story in three slides, and the question how this one was liked.

#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/menu_commands.h"
#include "game/shared/pages.h"
#include "game/shared/place.h"

namespace game::sequel {
namespace {

// Where a slide lies while it is small, or, as kCentre, while it is enlarged.
struct Home {
  double x = 0, y = 0, depth = 0, ang = 0;
};

constexpr int kSlides = 3;
// Both tables are indexed by the slide's number less one. The depths 1 to 3 lie below that of
// kCentre, so an enlarged slide covers the small ones.
constexpr std::array<Home, kSlides> kHomes{{{230, 640, 3}, {230, 400, 2}, {230, 160, 1}}};
constexpr std::array<double, kSlides> kDots{-48, 0, 47};
constexpr Home kCentre{512, 384, 11};
constexpr double kThumbnail = 0.3, kBackdrop = 0.6, kFlight = 1100;
constexpr int kSoft = 3;

// Always 0.3 seconds, also in ArrowDown, where the slide is in the middle long before it has grown
// to full size.
void Move(Object& slide, const Home& from, const Home& to) {
  slide.Animate("pos_xy", {{0, 0, from.x, from.y}, {0.3, kSoft, to.x, to.y}});
}

void Turn(Object& slide, const Home& from, const Home& to, double seconds) {
  slide.Animate("ang", {{0, 0, from.ang}, {seconds, kSoft, to.ang}});
}

void Grow(Object& slide, double from, double to, double seconds, Callback end = {}) {
  slide.Animate("scale_xy", {{0, 0, from, from}, {seconds, kSoft, to, to}}, std::move(end));
}

class Sequel : public PlaceModule {
 public:
  explicit Sequel(Game& game) : PlaceModule(game, "rm_sequel") {
    RegisterOperations(*this,
                       {{"ScreenDown", &Sequel::ScreenDown},
                        {"ArrowDown", &Sequel::ArrowDown},
                        {"BackDown", [this] { LeaveFor("rm_menu"); }},
                        {"SequelDown", [this] { LeaveFor("rm_menu", "page_rating"); }},
                        {"SequelFeedbackDown", [this] { LeaveFor("rm_menu", "page_feedback"); }},
                        {"MoreGamesDown", [this] { LeaveFor("rm_moregames"); }},
                        {"Hover", &Sequel::Hover},
                        {"screen_curr", [this] { return screen_curr_; }}});
  }

  void Init() override {
    const engine::Strings& strings = game_.engine.strings;
    scene["txt_sequel_text"].text =
        strings.Find("str_sequel_text_1") + '"' + strings.Find("window_title_ce") + "\"?";
    scene["txt_sequel_sneakpeak"].alp = 0;
    for (const std::string button : {"rate", "feedback", "moregames", "back"}) {
      game_.library->SetButtonTextColor({{"txt_sequel_" + button, std::nullopt}}, {.outline = 1});
    }
  }

 private:
  Object& Slide(int number) { return scene["spr_sequel_screen_" + std::to_string(number)]; }

  // Whoever calls this must start something that clears busy_ at its end: the fade in ShowViewer,
  // or the growth in ArrowDown. Otherwise no further press on a slide or an arrow counts.
  void Begin(double seconds) {
    game_.dialogs->button_click_sound();
    game_.port->TapDown(seconds);
    busy_ = true;
  }

  // The same press enlarges a slide and shrinks it again. Without a number the current slide is
  // meant; before the first enlargement that is 0, which the range check turns away. While one
  // slide is enlarged, the others don't respond.
  void ScreenDown(std::optional<int> slide) {
    const int number = slide.value_or(screen_curr_);
    if (busy_ || number < 1 || number > kSlides) return;
    if (enlarged_ && number != screen_curr_) return;
    Begin(0.7);
    if (enlarged_) {
      Shrink(Slide(number));
    } else {
      Enlarge(number);
    }
  }

  void Enlarge(int number) {
    Object& slide = Slide(number);
    screen_curr_ = number;
    // Read before the animations change these values, so that Shrink can bring the slide back to
    // just this place.
    home_ = {slide.pos_x, slide.pos_y, slide.pos_z, slide.ang};
    Travel(slide, home_, kCentre);
    Grow(slide, kThumbnail, 1, 0.3);
    ShowViewer(true);
    // ShowViewer has just made the buttons visible; their alp stays at 0 for the first 0.1 seconds
    // and is full at 0.4.
    scene["obj_sequel_btn_screen_hub"].Animate("alp", {{0, 0, 0}, {0.1, 0, 0}, {0.4, 0, 1}});
    scene["spr_sequel_circle"].pos_x = kDots[number - 1];
  }

  void Shrink(Object& slide) {
    // The place is handed over and home_ is emptied in one step, as no slide is enlarged from here
    // on.
    Travel(slide, kCentre, std::exchange(home_, {}));
    Grow(slide, 1, kThumbnail, 0.3);
    ShowViewer(false);
  }

  static void Travel(Object& slide, const Home& from, const Home& to) {
    Move(slide, from, to);
    // The depth changes in the first 0.1 seconds, so a growing slide is above the others for most
    // of its way, and a shrinking one drops among them early.
    slide.Animate("pos_z", {{0, 0, from.depth}, {0.1, 0, to.depth}});
    Turn(slide, from, to, 0.3);
  }

  /// All that stands around an enlarged slide.
  void ShowViewer(bool on) {
    enlarged_ = on;
    Object& backdrop = scene["spr_sequel_screen_black"];
    backdrop.input = on;
    FadeTo(backdrop, on ? kBackdrop : 0, 0.2);
    Object& buttons = scene["obj_sequel_btn_screen_hub"];
    buttons.visible = buttons.active = buttons.input = on;
    // This fade lasts 0.3 seconds like the flight of the slide, so its end frees the input for
    // both directions.
    FadeTo(scene["spr_sequel_circles"], on ? 1 : 0, 0.3, 0, [this] { busy_ = false; });
  }

  void ArrowDown(int direction) {
    if (busy_ || !enlarged_ || std::abs(direction) != 1) return;
    Begin(1.3);
    FlyOff(Slide(screen_curr_), direction);
    // Wraps at both ends: from 3 a step of 1 gives (2 + 1 + 3) % 3 + 1 = 1, and from 1 a step of
    // -1 gives 3. FlyOff comes before this, since it still needs the old number and the old home_.
    screen_curr_ = (screen_curr_ - 1 + direction + kSlides) % kSlides + 1;
    home_ = kHomes[screen_curr_ - 1];

    Object& dot = scene["spr_sequel_circle"];
    dot.Animate("alp", {{0, 0, 1}, {0.3, kSoft, 0}, {1, kSoft, 1}});
    // Moves nothing and serves as a clock: after 0.3 seconds, when the dot has faded out, it jumps
    // to its new place and then fades in there.
    dot.Animate("pos_x", {{0, 0, dot.pos_x}, {0.3, 0, dot.pos_x}},
                [this, &dot] { dot.pos_x = kDots[screen_curr_ - 1]; });
    scene["obj_sequel_btn_screen_hub"].Animate("alp",
                                               {{0, 0, 1}, {0.3, 0, 0}, {1, 0, 0}, {1.3, 0, 1}});

    Object& slide = Slide(screen_curr_);
    slide.pos_z = kCentre.depth;
    slide.ang = 0;
    Move(slide, home_, kCentre);
    // The longest of the animations here, so its end clears busy_. It matches the 1.3 seconds
    // given to Begin and the return of the buttons.
    Grow(slide, 0.4, 1, 1.3, [this] { busy_ = false; });
  }

  // The old slide leaves to x 1612 for direction 1 and to -588 for -1, shrinking on the way. Once
  // out there it is put back at its small place.
  void FlyOff(Object& slide, int direction) {
    const double away = kCentre.x + kFlight * direction;
    slide.Animate("pos_xy", {{0, 0, kCentre.x, kCentre.y}, {1, kSoft, away, kCentre.y}},
                  [&slide, home = home_] {
                    Put(slide, {home.x, home.y});
                  });
    // Stays on the upper depth until 0.8 seconds, so that it doesn't sink behind the backdrop's
    // neighbours while it is still flying out.
    slide.Animate("pos_z", {{0, 0, kCentre.depth}, {0.8, 0, kCentre.depth}, {0.9, 0, home_.depth}});
    Turn(slide, kCentre, home_, 1);
    Grow(slide, 1, kThumbnail, 1);
  }

  /// A page is named by its key in the configuration.
  void LeaveFor(const std::string& screen, const char* page = nullptr) {
    game_.dialogs->button_click_sound();
    if (page) OpenPageOrTell(game_, page);
    GotoMenuScreen(game_, screen);
  }

  void Hover(const std::string& button, bool on) {
    if (on) game_.sounds->SoundSfx("reserved/aud_guidance");
    game_.library->Hover("sequel_" + button, on,
                         on ? Library::ButtonTextColorEnter() : Library::ButtonTextColorLeave());
  }

  int screen_curr_ = 0;  // until a slide is first enlarged
  bool enlarged_ = false, busy_ = false;
  Home home_;  // of the enlarged slide
};

const Registration kModule("assets/levels/menu/rm_sequel/mod_sequel", Make<Sequel>);

}  // namespace
}  // namespace game::sequel
