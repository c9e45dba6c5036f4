// The posters of our other games on a carousel: one in front, its neighbours dimmed at the sides.

#include <algorithm>
#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/menu_commands.h"
#include "game/shared/pages.h"
#include "game/shared/place.h"

namespace game::moregames {
namespace {

// The front title stands at x 512 and its neighbours at 112 and 912, at six tenths of its size.
constexpr double kMiddle = 512, kSide = 400, kSideScale = 0.6, kTurn = 0.3;
constexpr Library::Colour kDimmed{0.4, 0.4, 0.4}, kWaiting{0.4, 0.4, 0.6};

void Stand(Object& title, double scale, double depth) {
  title.scale_x = title.scale_y = scale;
  title.pos_z = depth;
}

// The x is left alone: a waiting title keeps the one it had last, and Next puts it at a side
// before it is needed there.
void StandBack(Object& title, const Library::Colour& colour, double depth) {
  Stand(title, kSideScale, depth);
  title.color_r = colour[0];
  title.color_g = colour[1];
  title.color_b = colour[2];
}

/// -1 is left, 1 right.
void StandAside(Object& title, int side, double depth) {
  title.pos_x = kMiddle + side * kSide;
  StandBack(title, kDimmed, depth);
}

/// From one side, or 0 for the middle, to another.
void Swing(Object& title, int from, int to, Callback end = {}) {
  // One of from and to is 0, so their sum is the side that takes part. Swing(title, 0, 1) runs x
  // from 512 to 912, scale from 1 to 0.6 and colour from 1 to 0.4; Swing(title, -1, 0) runs x from
  // 112 to 512 and the other two back up.
  const auto keys = [&](double in_front, double aside) {
    const double a = from ? aside : in_front, b = to ? aside : in_front;
    return std::vector<engine::Key>{{0, 0, a, a, a}, {kTurn, 3, b, b, b}};
  };
  // Above the side titles, which rest at depth 2, until LayOut gives the title its depth again.
  title.pos_z = 3;
  title.Animate("color_rgb", keys(1, kDimmed[0]));
  title.Animate("scale_xy", keys(1, kSideScale));
  // The callback hangs on one of the three animations, so that it runs once for a swing.
  title.Animate("pos_x", keys(kMiddle, kMiddle + (from + to) * kSide), std::move(end));
}

class MoreGames : public PlaceModule {
 public:
  explicit MoreGames(Game& game) : PlaceModule(game, "rm_moregames") {
    RegisterOperations(*this, {{"Next", &MoreGames::Next}});
  }

  void Init() override {
    Bind("btn", "play", [this] { OpenStorePage(); });
    Bind("spr", "main_menu", [this] {
      game_.dialogs->button_click_sound();
      GotoMenuScreen(game_, "rm_menu");
    });
    Bind("spr", "arrow_left", [this] { Next(-1); });
    Bind("spr", "arrow_right", [this] { Next(1); });
  }

  void PreOpen() override {
    LayOut();
    scene["spr_moregames_logo_ce"].visible = true;
    for (size_t place = 0; place < order_.size(); ++place) {
      scene[Title(place).name() + "_ce"].visible = true;
    }
    game_.library->SetButtonTextColor({{"txt_moregames_button_play", std::nullopt},
                                       {"txt_moregames_button_main_menu", std::nullopt}},
                                      {.size = 18, .outline = 1});
  }

 private:
  static constexpr size_t kFront = 0, kRight = 1, kLeft = 6;  // places in the order

  Object& Title(size_t place) {
    return scene["spr_moregames_game_" + std::to_string(order_[place])];
  }

  // Derives the resting state from order_ alone. The colour of the front title isn't set here:
  // Swing has already brought it back to 1.
  void LayOut() {
    Title(kFront).pos_x = kMiddle;
    Stand(Title(kFront), 1, 1);
    StandAside(Title(kLeft), -1, 2);
    StandAside(Title(kRight), 1, 2);
    for (size_t place = kRight + 1; place < kLeft; ++place) StandBack(Title(place), kWaiting, 0);
  }

  /// The whole row slides to that side.
  void Next(int direction) {
    if (std::abs(direction) != 1) return;
    const size_t incoming = direction == 1 ? kLeft : kRight;
    scene["rm_moregames"].input = false;
    // The titles next in line wait at the sides at depth 0, behind the present neighbours, so that
    // one is already there when a neighbour leaves for the middle.
    StandAside(Title(kLeft - 1), -1, 0);
    StandAside(Title(kRight + 1), 1, 0);
    Swing(Title(kFront), 0, direction, [this] {
      LayOut();
      scene["rm_moregames"].input = true;
    });
    Swing(Title(incoming), -direction, 0);
    game_.dialogs->button_click_sound();
    // Title() looks in order_, so this comes after the swings have picked their objects, and the
    // LayOut at their end finds the new order. Direction 1 turns 1 2 3 4 5 6 7 into 7 1 2 3 4 5 6:
    // 7 is in front, 1 at the right, 6 at the left.
    std::ranges::rotate(order_, order_.begin() + incoming);
  }

  void OpenStorePage() {
    game_.dialogs->button_click_sound();
    // Title 3 gives "moregames.3.mac_ce" on a mac and "moregames.3.win_ce" on every other
    // platform.
    const char* store = game_.engine.machine.platform == "mac" ? ".mac_ce" : ".win_ce";
    const std::string key = "moregames." + std::to_string(order_[kFront]) + store;
    OpenPageOrTell(game_, key);
  }

  // The handlers outlive this call, so they hold copies of the name and of the callback.
  void Bind(const std::string& prefix, const std::string& name, const Callback& press) {
    const std::string button = "moregames_button_" + name;
    Object& zone = scene[prefix + "_" + button];
    zone.on_press = [press](const engine::Pointer&) { press(); };
    zone.on_enter = [this, button](const engine::Pointer&) { Enter(button); };
    zone.on_leave = [this, button](const engine::Pointer&) {
      game_.library->Hover(button, false, Library::ButtonTextColorLeave());
    };
  }

  /// From rest the caption is white at once, long before the glow is there.
  void Enter(const std::string& button) {
    const std::string glow = "spr_" + button + "_focus";
    // The time follows the glow that is still there: with an alp of 0.5 the caption takes half of
    // animtime, with 0 it changes at once.
    const double seconds = Library::animtime * scene[glow].alp;
    game_.sounds->SoundSfx("reserved/aud_guidance");
    game_.library->Focus(glow, true);
    Object& text = scene.Optional("txt_" + button);
    text.Animate("color_rgb",
                 {{0, 0, text.color_r, text.color_g, text.color_b}, {seconds, 0, 1, 1, 1}});
  }

  std::array<int, 7> order_{1, 2, 3, 4, 5, 6, 7};
};

const Registration kModule("assets/levels/menu/rm_moregames/mod_moregames", Make<MoreGames>);

}  // namespace
}  // namespace game::moregames
