// A ticket that slides in from the edge of the screen. On its stub is written where it leads; where
// it leads nowhere, that is torn off.

#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/panel_notification.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::int_panel_notification {
namespace {

const std::string kFolder = "assets/interface/int_panel_notification/";
constexpr const char* kTicket = "spr_int_panel_notification_achievement_back";
constexpr const char* kButton = "btn_int_panel_notification_achievement_goto";
constexpr const char* kLight = "spr_int_panel_notification_achievement_goto_focus";
constexpr const char* kLabel = "txt_int_panel_notification_achievement_goto";
constexpr std::string_view kAchievement = "str_achievement_";  // the rest names the icon

/// What is collected through the whole game.
struct Collection {
  std::string_view text;
  const char *kind, *icon, *tutorial;
  size_t all;
  bool leads_on = true;  // to a screen that shows them
};
// The totals are the sizes of the save's own arrays, so they follow when an array there grows. An
// icon that ends in an underscore gets the number of the find added.
const Collection kCollections[] = {
    {"str_achievement_card", "card", "card", "tutorial_card", Achievements{}.card.size()},
    {"str_achievement_puzzle", "puzzle", "puzzle", "tutorial_puzzle", Achievements{}.puzzle.size()},
    {"str_achievement_morphing", "morphing", "mouse_", "tutorial_morph",
     Achievements{}.miniature.size()},
    {"str_achievement_morphtrash", "achievement", "simple", "tutorial_morph",
     Achievements{}.morphtrash.size(), false},
};

// Gives the notification its ticket: the text, icon and stub of each notice, and the slide in and
// out. What a notice teaches is kept in lesson_ from the moment it is written until the button is
// pressed.
class NotificationLook : public PanelNotification {
 public:
  explicit NotificationLook(Game& game) : PanelNotification(game) { DIRECTION = -1; }

  void Init(double depth) override {
    PanelNotification::Init(depth);
    // Reads lesson_ when pressed, not when bound, so this one binding serves every notice that
    // comes later.
    const auto press = [this] {
      game_.hud->SkipTutorialStep(lesson_);
      MouseDown();
    };
    BindButton(game_, {.zone = kButton, .press = press, .lights = {kLight}});
    // What leads nowhere can be clicked away as well.
    scene[kTicket].on_press = [this](const engine::Pointer&) { PutAway(); };
    game_.library->SetButtonTextColor({{kLabel, {}}}, {.size = 24, .outline = 1});
  }

 private:
  // Fills the ticket for one notice and returns the kind it belongs to. A text listed in
  // kCollections is shown with count and total as parameters; any other gets its count joined to
  // the key, and is of the kind "achievement".
  std::string SetExtended(const Notice& notice, bool offered) override {
    const auto collection =
        std::find_if(std::begin(kCollections), std::end(kCollections),
                     [&](const auto& each) { return each.text == notice.text; });
    const bool collected = collection != std::end(kCollections);
    const std::string count = notice.count ? std::to_string(*notice.count) : "";
    Object& text = scene["txt_int_panel_notification_" + notice.type];
    std::string icon;
    if (collected) {
      text.text = notice.text;
      text.param0 = count;
      text.param1 = std::to_string(collection->all);
      icon = collection->icon;
      // With the number 4, "mouse_" becomes "mouse_4"; without a number it becomes "mouse_1".
      if (icon.ends_with('_')) icon += std::to_string(notice.num.value_or(1));
    } else {
      // For example, "str_achievement_x" with a count of 3 becomes "str_achievement_x_3", and the
      // icon is then "x_3". Without a count nothing is added.
      text.text = notice.text + (count.empty() ? "" : "_" + count);
      if (text.text.starts_with(kAchievement)) icon = text.text.substr(kAchievement.size());
    }
    FitText(text, 20, 76);
    SetIcon(notice.type, icon);
    // The stub stays on only if the notice is offered and its collection has a screen to lead to.
    // Button and picture both follow this, so a torn ticket has no button to press.
    const bool leads_on = offered && (!collected || collection->leads_on);
    scene[kButton].input = scene[kButton].visible = leads_on;
    scene[kTicket].res = kFolder + (leads_on ? "ticket" : "ticket_torn");
    // Set before the tutorial is started, and for every notice, so that a press never skips the
    // step of an earlier one.
    lesson_ = collected ? collection->tutorial : "tutorial_ach";
    if (offered && game_.save.currentprogress == "std") game_.hud->TutorialFirst(lesson_);
    return collected ? collection->kind : "achievement";
  }

  void SetIcon(const std::string& type, const std::string& icon) {
    const std::string own = "assets/interface/int_achievements/img_achiev/std/" + icon;
    // The empty name is tested first, because the path would then be just the folder. Without a
    // picture of its own a notice gets the medal.
    scene["spr_int_panel_notification_" + type + "_icon"].res =
        !icon.empty() && game_.engine.assets.Exists(own) ? own : kFolder + "medal";
  }

  void ShowAnim(Callback end) override {
    game_.sounds->SoundSfx("reserved/aud_achievement_show");
    // The end callback goes along with the animation, here as in hiding, instead of being called
    // at once.
    Slide(kOut, kIn, 2, std::move(end));
  }
  void HideAnim(Callback end) override {
    game_.sounds->SoundSfx("reserved/aud_achievement_hide");
    Slide(kIn, kOut, 1, std::move(end));
  }
  void Slide(double from, double to, int ease, Callback end) {
    // The first key sets the starting place, so the slide begins there wherever the root was left.
    // It covers 477 in 0.6 seconds, from -250 to 227 or back.
    scene["int_panel_notification_impl_root"].Animate(
        "pos_x", {{.ease = ease, .a = from}, {.time = 0.6, .ease = ease, .a = to}}, std::move(end));
  }

  static constexpr double kOut = -250, kIn = 227;
  std::string lesson_;  // says where to click
};

// Constructed at namespace scope, so the look is registered without a call from anywhere in this
// code.
const Registration kModule("assets/interface/int_panel_notification/int_panel_notification",
                           Make<NotificationLook>);

}  // namespace
}  // namespace game::int_panel_notification
