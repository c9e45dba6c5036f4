// The store behind the stage: pictures and tunes to take home, and the doors to all that is earned.

#include <array>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/menu/rm_extra/captions.h"
#include "game/levels/menu/rm_extra/music_player.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/menu_commands.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/save.h"

namespace game::extra {
namespace {

// The order is part of the bindings: they name a tab by its place, counted from 1, so 2 is
// "music".
constexpr std::array kTabs{"art", "music", "wallpaper", "playextra"};
constexpr double kPanelFade = 0.5, kPictureFade = 0.3;

/// Pictures that are shown one at a time.
struct Strip {
  // The middle part of the scene's names: "art" leads to spr_extra_art_3, obj_extra_art_arrows and
  // txt_extra_art_counter.
  std::string name;
  int max;
  // Counted from 1 like the pictures, and kept within 1 to max by Extras::Next().
  int current = 1;
};

// The scene's bindings come in through the operations registered in the constructor. Panels and
// strips share one habit: input is switched off before a fade and given back by the callback at
// its end, so a second click can't start another fade over the first.
class Extras : public PlaceModule {
 public:
  explicit Extras(Game& game) : PlaceModule(game, "rm_extra"), player_(game) {
    const auto leave_for = [this](const char* screen) {
      return [this, screen] {
        Click();
        GotoMenuScreen(game_, screen);
      };
    };
    const auto ask = [this](const char* row) { return [this, row] { ClickAndAsk(row); }; };
    // Refers to the member itself and not to a copy, so the arrows move the same number that the
    // questions in AddMessages() read.
    const auto leaf = [this](Strip& strip) {
      return [this, &strip](const Value& step) { Next(strip, step); };
    };
    RegisterOperations(*this, {{"UpdateExtraScr", &Extras::UpdateExtraScr},
                               {"CloseExtraScr", &Extras::CloseExtraScr},
                               {"ActivateExtraScr", &Extras::ActivateExtraScr},
                               {"ArtNext", leaf(art_)},
                               {"WallpaperNext", leaf(wallpaper_)},
                               {"ScreensaverNext", leaf(screensaver_)},
                               {"PlayExtraTrack", &Extras::PlayExtraTrack},
                               {"PauseExtraTrack", &Extras::PauseExtraTrack},
                               {"Saveart", ask("save_conceptart")},
                               {"Setwallpaper", ask("set_wallpaper")},
                               {"Savemusic", ask("save_music")},
                               {"PlayExtra", &Extras::PlayExtra},
                               {"AchDown", leave_for("rm_achievements")},
                               {"ButtonAchievments", leave_for("rm_achievements")},
                               {"ButtonCard", leave_for("rm_cards")},
                               {"ScreenSaverDown", leave_for("rm_screensaver")},
                               {"ButtonScreensaver", leave_for("rm_screensaver")},
                               {"ButtonSecretroom", &Extras::Click},
                               {"Exit", leave_for("rm_menu")},
                               {"ButtonDownExit", leave_for("rm_menu")},
                               {"ButtonMouseEnter", &Extras::ButtonMouseEnter},
                               {"ButtonMouseLeave", &Extras::ButtonMouseLeave}});
    AddMessages();
  }

  void Init() override {
    for (const std::string tab : kTabs) {
      const Object& panel = scene["grd_extra_" + tab];
      FrameBox{.corner = {60, 60}}.FrameGridSet(scene, "extra_" + tab, {panel.width, panel.height});
    }
    scene["fx_extra_dust"].StartEmitter();
  }

  void PreOpen() override {
    // Goes by the same record that PlayExtra() asks before it starts "scr".
    scene["spr_extra_tr"].alp = Record("ext").gamewin ? 0 : 1;
    game_.sounds->SoundEnv("reserved/aud_bonus_content_env");
    Object& cat = scene["anm_extra_anim"];
    cat.Play("sleeps");
    cat.frame = 1;
    StyleCaptions(game_);
  }

  void Open() override {
    game_.sounds->SoundThemeStop();
    game_.sounds->SoundSfxStop("aud_gorvane_loop");
    // Takes up the track that was chosen last, or track 1 on the first visit. Without a sound
    // device nothing happens, and here the player isn't told.
    player_.Play(player_.current());
  }

  // Stopping keeps the number of the track, so the next Open() can start it again.
  void PreClose() override { player_.Stop(); }
  void Close() override { game_.sounds->SoundEnvStop(); }

 private:
  void Click() { game_.dialogs->button_click_sound(); }
  const CommonRecord& Record(const std::string& type) { return game_.save.progress[type].common; }

  /// A binding may give its number as a text.
  std::optional<int> Between(int least, int most, const Value& argument) {
    // Both 3 and "3" are taken as 3, but "03" is not. Anything that matches no number in the range
    // is logged, and the caller gets nullopt.
    for (int number = least; number <= most; ++number) {
      if (argument == number || argument == std::to_string(number)) return number;
    }
    game_.LogTrace({"ERROR: rm_extra has nothing of this number", argument});
    return std::nullopt;
  }

  // --- panels

  Object* Panel(const Value& tab) {
    // Null for a number outside the tabs; the callers then return before the click is heard.
    const auto number = Between(1, kTabs.size(), tab);
    return number ? &scene[std::string("obj_extra_") + kTabs[*number - 1]] : nullptr;
  }

  void UpdateExtraScr(const Value& tab) {
    Object* panel = Panel(tab);
    if (!panel) return;
    Click();
    // The panel, the main buttons and the room stay deaf until GiveInputBack() runs at the end of
    // the fade.
    ActivateExtraScr(false, "rm_extra");
    panel->visible = true;
    panel->AttachTo("rm_extra");
    Fade(*panel, {0, 1, kPanelFade, 0}, [this, panel] { GiveInputBack(panel->name()); });
  }

  void CloseExtraScr(const Value& tab) {
    Object* panel = Panel(tab);
    if (!panel) return;
    Click();
    scene["rm_extra"].input = false;
    // The panel has to stay attached to the room while it can still be seen, so it moves back to
    // its hub only when the fade is over.
    FadeTo(*panel, 0, kPanelFade, 0, [this, panel] {
      panel->visible = panel->input = false;
      panel->AttachTo("hub_extra");
      scene["rm_extra"].input = true;
    });
  }

  // Switches the main buttons and, if one is named, one more object. Without a name the buttons
  // alone change.
  void ActivateExtraScr(bool input, const std::optional<std::string>& object) {
    scene["obj_extra_buttons"].input = input;
    if (object) scene[*object].input = input;
  }

  void GiveInputBack(const std::string& object) {
    ActivateExtraScr(true, object);
    scene["rm_extra"].input = true;
  }

  void Next(Strip& strip, const Value& direction) {
    // Between() lets 0 through as part of the range, but it would fade a picture in and out at
    // once, so it is dropped here.
    const auto step = Between(-1, 1, direction);
    if (!step || *step == 0) return;
    // Goes round at both ends. With 12 pictures, a step of 1 from 12 gives (11 + 1 + 12) % 12 + 1
    // = 1, and a step of -1 from 1 gives (0 - 1 + 12) % 12 + 1 = 12. Adding max keeps the left
    // side from being negative, for which % would give a negative rest.
    const int next = (strip.current - 1 + *step + strip.max) % strip.max + 1;
    const std::string arrows = "obj_extra_" + strip.name + "_arrows";
    const std::string pictures = "spr_extra_" + strip.name + "_";
    scene["rm_extra"].input = false;
    ActivateExtraScr(false, arrows);
    Fade(scene[pictures + std::to_string(next)], {0, 1, kPictureFade, 0});
    // Both fades take equally long, so input comes back when the pictures have changed places.
    Fade(scene[pictures + std::to_string(strip.current)], {1, 0, kPictureFade, 0},
         [this, arrows] { GiveInputBack(arrows); });
    scene["txt_extra_" + strip.name + "_counter"].text =
        std::to_string(next) + "/" + std::to_string(strip.max);
    // Must come after the fades, which need the old number for the picture that goes.
    strip.current = next;
    Click();
  }

  // --- music

  void PlayExtraTrack(const Value& track, std::optional<bool> by_button) {
    const auto number = Between(1, MusicPlayer::kTracks, track);
    // Without a sound device Play() returns false. The player is told only if a button asked for
    // the track; a binding that leaves the second argument out stays quiet.
    if (number && !player_.Play(*number) && by_button.value_or(false)) {
      game_.dialogs->DialogWindowShow("common", "noaudio");
    }
  }

  void PauseExtraTrack(const Value& track) {
    // The number is checked but not used further: what pauses is the current track.
    if (!Between(1, MusicPlayer::kTracks, track)) return;
    Click();
    player_.Pause();
  }

  // --- questions

  void AddMessages() {
    const auto question = [](Callback yes) {
      return Message{.left = {"yes", std::move(yes)}, .right = {"no"}};
    };
    auto& rows = game_.dialogs->messages;
    // The number is read when "yes" is pressed, not when the row is made, so the copy is of the
    // picture shown then.
    rows["save_conceptart"] = question([this] { Copy("art_", art_.current); });
    rows["set_wallpaper"] = question([this] { Copy("wallpaper_", wallpaper_.current); });
    rows["save_music"] = question([this] { Copy("soundtrack_", player_.current()); });
    rows["finishext"] = question([this] { game_.dialogs->Reset("ext"); });
    // These three only inform, so one button without an action is enough.
    rows["unlockextra"] = rows["unlockscr"] = rows["notcopied"] = {.center = {"ok"}};
  }

  void ClickAndAsk(const std::string& row) {
    Click();
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    game_.dialogs->DialogWindowShow("common", row, true);
  }

  /// Silence means that it is there, so a failure has to be told.
  void Copy(const std::string& kind, int number) {
    // For the fifth picture of the art strip the name ends in "art_5".
    const std::string asset =
        "assets/levels/menu/rm_extra/content/" + kind + std::to_string(number);
    if (!game_.engine.services->CopyToDocuments(asset)) {
      game_.dialogs->DialogWindowShow("common", "notcopied");
    }
  }

  // The chapters open one after another: "ext" needs "std" to be won, and "scr" needs "ext". If
  // that is missing, a message is shown in place of the start.
  void PlayExtra(const std::string& type) {
    const bool story = type == "ext";
    if (!story && type != "scr") return game_.LogTrace({"ERROR: rm_extra can't start " + type});
    if (!Record(story ? "std" : "ext").gamewin) {
      return ClickAndAsk(story ? "unlockextra" : "unlockscr");
    }
    // Won and not begun again: starting over means a reset of "ext", so the player is asked first.
    // One that is under way goes on without a question.
    if (story && Record(type).gamewin && !Record(type).gamestart) return ClickAndAsk("finishext");
    Click();
    game_.dialogs->StartChapter(type);
  }

  // --- under the pointer

  void ButtonMouseEnter(const std::string& button) {
    game_.sounds->SoundSfx("reserved/aud_guidance");
    HoverButton(game_, button, true);
    // After HoverButton(), which sets a cursor of its own that this one has to replace.
    if (button == "menu") game_.engine.ChooseCursor(CURSOR_DOWN);
  }

  void ButtonMouseLeave(const std::string& button) { HoverButton(game_, button, false); }

  // The first two can be copied out by way of the questions; the screensavers are just leafed
  // through here.
  Strip art_{"art", 12}, wallpaper_{"wallpaper", 12}, screensaver_{"screensaver", 3};
  MusicPlayer player_;
};

const Registration kModule("assets/levels/menu/rm_extra/mod_extra", Make<Extras>);

}  // namespace
}  // namespace game::extra
