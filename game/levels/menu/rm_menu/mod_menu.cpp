// The main menu: a paper theatre by lamplight, with the school on its hill.

#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/story.h"
#include "game/levels/common/timers.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/menu_commands.h"
#include "game/shared/pages.h"
#include "game/shared/place.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game::menu {
namespace {

// BindButtons() gives each button its handlers once, and the other ways in, such as the back key
// and the gear operations, press those same buttons. What is shown once per player is remembered
// in the save, what is started once per run in lively_.
class MainMenu : public PlaceModule {
 public:
  explicit MainMenu(Game& game) : PlaceModule(game, "rm_menu") {
    RegisterOperations(*this, {{"ClkGirl", &MainMenu::ClkGirl},
                               {"gearOverAngle", &MainMenu::gearOverAngle},
                               // For phones, whose back key closes what the gear opened.
                               {"sub_menu_active", [this] { return sub_menu_active_; }},
                               {"openGearSubMenu", [this] { Push("menu_but_gear"); }},
                               {"closeGearSubMenu", [this] { Push("spr_menu_but_back_button"); }},
                               // It keeps no data, shows no name, and fits every screen.
                               {"GDPRDeleteData", [] {}},
                               {"SetProfileText", [](std::string) {}},
                               {"ButtonSetPos", [] {}}});
  }

  void Init() override {
    BindButtons();
    FrameBox{.corner = {60, 60}}.FrameGridSet(scene, "menu_sub_menu", {640, 560});
    // The dialogs hand over what should follow, and this room decides whether a film comes first.
    game_.dialogs->DynamicStart = [this](const Callback& then) { DynamicStart(then); };

    const std::string title = game_.engine.strings.Find("window_title_ce");
    scene["txt_menu_but_sequel"].param0 = scene["txt_menu_sub_menu_info_txt"].param0 = title;
    scene["txt_menu_sub_menu_version_txt"].param0 = game_.engine.Version();
  }

  void PreOpen() override {
    // The idle animations, the dust and the mist are started on the first visit alone and not
    // stopped in PreClose(), so they must not be started again.
    if (!std::exchange(lively_, true)) Enliven();
    game_.sounds->SoundEnv("reserved/aud_menu_env");
    game_.sounds->SoundTheme("reserved/aud_maintheme_mus", true);
    ShowSubMenu(false);
    // PreClose() stopped the gear, so each visit has to set it going again.
    gearOverAngle();
    const std::string& platform = game_.engine.machine.platform;
    if (platform == "android") game_.engine.settings.Set("perfmode", 1);
    if (platform == "ios") {
      game_.timers->StartTimer("tmr_menu_performance", 0.5,
                               [this] { game_.engine.Tell("Command_Performance_Warning"); });
    }
  }

  void Open() override { TellOfSecondStory(); }

  // The turning starts itself anew from its own callback and would otherwise go on after the room
  // is left.
  void PreClose() override { scene["spr_menu_but_gear"].StopAnimation("ang"); }

  bool Back() override {
    if (sub_menu_active_) {
      // Goes through the button's own handler, with its click and its half second of giving way,
      // so sub_menu_active_ changes only after that.
      Push("spr_menu_but_back_button");
    } else {
      MenuQuit(game_);
    }
    return true;
  }

 private:
  // One row of the table in BindButtons(). The name is that of the object in the scene, and from
  // it Bind() also derives the label for hover and caption.
  struct MenuButton {
    std::string name;
    Callback action;
    bool pressed = false;  // it can be seen that it gives way, and then acts
    // No click is played by the press handler.
    bool silent = false;
  };

  void BindButtons() {
    // Turns a menu command, a plain function that takes the game, into an action without
    // arguments.
    const auto command = [this](void (*command)(Game&)) {
      return [this, command] { command(game_); };
    };
    for (const MenuButton& button : std::initializer_list<MenuButton>{
             {"menu_but_play", command(MenuPlay), true},
             {"menu_but_options", command(MenuOptions)},
             {"menu_but_profile", command(MenuProfile)},
             {"menu_but_extra", command(MenuExtra), true},
             {"menu_but_sequel", command(MenuSneakPeak)},
             {"menu_but_quit", command(MenuQuit)},
             {"menu_but_strguide", [this] { game_.iface->StrategyGuideShow(); }},
             {"menu_but_gear", [this] { ShowSubMenu(true); }, true},

             {"menu_but_credits", command(MenuCredits), false, true},
             {"menu_but_moregames",
              [this] { game_.port->TapDownTimer(kPress, [this] { OpenMoreGames(); }); }},
             {"menu_but_promogame", [this] { OpenPage("crosspromo_links.playmenu"); }},
             {"menu_but_forum", [this] { OpenPage("page_forum"); }},
             {"menu_but_support", [this] { game_.dialogs->SupportDown(); }, false, true},
             {"menu_but_terms", [this] { game_.dialogs->TermsDown(); }, false, true},
             {"menu_but_privacy", [this] { game_.dialogs->PolicyDown(); }, false, true},
             {"menu_but_personaldata",
              [this] { game_.dialogs->DialogWindowShow("common", "personaldata", true); }},
             {"spr_menu_but_back_button", [this] { ShowSubMenu(false); }, true}}) {
      Bind(button);
    }
  }

  void Bind(const MenuButton& button) {
    Object& zone = scene[button.name];
    // Keeps a copy of the button, because the list in BindButtons() is gone by the time anyone
    // presses.
    zone.on_press = [this, button](const engine::Pointer&) {
      if (!button.silent) game_.dialogs->button_click_sound();
      if (button.pressed) {
        Press(button.name, button.action);
      } else {
        button.action();
      }
    };
    // Cuts off what stands before "menu_but_": "spr_menu_but_back_button" becomes
    // "menu_but_back_button", and "menu_but_play" stays as it is. A name without that part would
    // make substr throw, so every button in the table needs it.
    const std::string label = button.name.substr(button.name.find("menu_but_"));
    zone.on_enter = [this, label](const engine::Pointer&) {
      game_.sounds->SoundSfx("reserved/aud_guidance");
      game_.library->Hover(label, true, Library::ButtonTextColorEnter());
    };
    zone.on_leave = [this, label](const engine::Pointer&) {
      game_.library->Hover(label, false, Library::ButtonTextColorLeave());
    };
    // Some buttons are pictures without a caption, and there is nothing to colour for them.
    if (!scene.Exists("txt_" + label)) return;
    game_.library->SetButtonTextColor({{"txt_" + label, std::nullopt}}, {.outline = 1});
  }

  // Grows the button by a tenth for kPress seconds, then sets it back to its size before the
  // action runs, since the action may leave the room.
  void Press(const std::string& name, const Callback& action) {
    Object& button = scene[name];
    button.scale_x = button.scale_y = 1.1;
    game_.port->TapDownTimer(kPress, [&button, action] {
      button.scale_x = button.scale_y = 1;
      action();
    });
  }

  // --- the settings behind the gear

  /// The gear turns by a tooth, rests and turns on.
  void gearOverAngle() {
    Object& gear = scene["spr_menu_but_gear"];
    // 45 degrees in radians, about 0.785, added to the present angle, so the gear goes on from
    // where it was stopped.
    const double next = gear.ang + 45 * 3.14 / 180;
    // One second of turning, then half a second in which the angle stays the same.
    gear.Animate("ang", {{.a = gear.ang}, {.time = 1, .a = next}, {.time = 1.5, .a = next}},
                 [this] { gearOverAngle(); });
  }

  void ShowSubMenu(bool on) {
    sub_menu_active_ = on;
    Object& menu = scene["menu_port_hub_sub_menu"];
    // Hidden, it must be deaf as well, or its buttons could be pressed unseen.
    menu.active = menu.visible = menu.input = on;
    menu.alp = on;
  }

  /// As if the player had done it.
  void Push(const std::string& button) { scene[button].on_press({}); }

  // --- pages outside

  void OpenMoreGames() {
    // A desktop gets one of the three store pages, drawn at random. On other platforms the request
    // goes out as a command.
    if (game_.engine.machine.platform == "pc") {
      constexpr std::array kStores{"appstore", "google_play", "amazon"};
      const int store = game_.engine.random.Whole(0, static_cast<int>(kStores.size()) - 1);
      OpenPage(std::string("moregames_url.premium.default.") + kStores[static_cast<size_t>(store)]);
    }
    game_.engine.Tell("Command_MoreGames_Pressed");
  }

  void OpenPage(const std::string& key) { OpenPageOrTell(game_, key); }

  // --- the stage

  /// Mist drifts, lamps flicker, the raven looks around.
  void Enliven() {
    // Object and animation share a name: anm_menu_raven plays "raven".
    for (const char* thing : {"raven", "girl", "window", "lights"}) {
      scene[std::string("anm_menu_") + thing].Play(thing);
    }
    scene["fx_menu_dust"].StartEmitter();
    const Swings drift{{"pos_x", {.t_min = 14, .t_max = 22, .delta_min = 60, .delta_max = 120}}};
    for (const char* mist : {"spr_menu_mist_1", "spr_menu_mist_2", "spr_menu_mist_3"}) {
      game_.anim->ObjLevitationStart(mist, drift);
    }
  }

  void ClkGirl() {
    Object& girl = scene["anm_menu_girl"];
    // Deaf while she reacts, so more clicks can't start the reaction again. turn_back gives the
    // input back and returns her to the idle animation.
    girl.input = false;
    const Callback turn_back = [&girl] {
      girl.input = true;
      girl.Play("girl");
    };
    game_.anim->AnimPlay("anm_menu_girl", "girlcklick", turn_back, "aud_menu_touch_girl");
  }

  /// What each player sees once, before his first story. On another screen of the menu the film
  /// would stand still, and the lock would stay.
  void DynamicStart(const Callback& then) {
    // Whichever way is taken, then() has to be called, or the story that the player asked for
    // wouldn't start.
    if (game_.save.dynamicPlayed || game_.rooms->GetCurrent() != "rm_menu") return then();
    game_.locks->Lock(true);
    game_.sounds->SoundEnvHide(true);
    const std::string film = "vid_menu_open";
    Perform(game_, {Together({Fade(film, 1, 0.5), Film(film, "aud_vid_open")})}, [this, then] {
      // The lock goes before then() runs, so what follows isn't held up by it. The mark is set
      // before it too, and not until the film is over.
      game_.locks->Lock(false);
      game_.save.dynamicPlayed = true;
      then();
    });
  }

  /// Once, after the first story. It waits for another visit when something more urgent is told.
  void TellOfSecondStory() {
    SaveTable& save = game_.save;
    const CommonRecord& story = save.progress["std"].common;
    // Told when the first story is won, no new run of it is under way, and the message hasn't been
    // shown yet.
    if (story.gamestart || !story.gamewin || save.bonusunlock) return;
    // Another message is up. Returning before bonusunlock is set is what leaves this one for the
    // next Open().
    if (scene["wnd_dialog_common"].InLiveTree()) return;
    game_.dialogs->DialogWindowShow("common", "complete_std");
    // Saved at once, so the message doesn't come back after a restart.
    save.bonusunlock = true;
    game_.profiles->Save();
  }

  static constexpr double kPress = 0.5;  // seconds
  bool sub_menu_active_ = false, lively_ = false;
};

const Registration kModule("assets/levels/menu/rm_menu/mod_menu", Make<MainMenu>);

}  // namespace
}  // namespace game::menu
