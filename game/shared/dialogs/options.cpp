/*
 * Moves the player's settings between the controls of a window and the engine. Opening copies the
 * engine's values to the sliders and lights, except on the way back from the game mode dialog; a
 * drag or a click then changes the engine at once. A slider's name is turned into a sound channel
 * both for reading and for writing, so the two directions have to agree. The buttons that leave
 * end in one closing routine, which saves, hides the window, and then goes to the menu or lets the
 * level run on.
 */
#include "game/shared/dialogs/options.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/port/port.h"
#include "game/shared/chapters.h"
#include "game/shared/engine_messages.h"
#include "game/shared/interface/iface.h"
#include "game/shared/menu_commands.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"

namespace game {
namespace {

/// The sound channel that a slider sets, or "gamma" for the brightness of the screen.
std::string GetSlideType(const std::string& slider) {
  if (slider == "mus") return "soundtrack";
  return slider == "voc" ? "voice" : slider;
}

}  // namespace

OptionsDialog::OptionsDialog(Game& game) : DialogWindow(game, "options") {
  for (const char* slider : {"sfx", "env", "mus", "voc", "gamma"}) AddSlider(slider);
}

void OptionsDialog::AddSlider(const std::string& name) {
  // The slider's handlers hold its address, so it is built in place, in a map node that doesn't
  // move when more are added.
  Slider& slider = sliders_
                       .try_emplace(name, game_, "options_" + name, slider_width,
                                    [this, name](double x) { ScrollSet(name, x); })
                       .first->second;
  const std::string channel = GetSlideType(name);
  // Brightness has nothing to hear; its callbacks stay empty, and Slider tests them before a call.
  if (channel == "gamma") return;
  // While it is dragged the player hears how loud it is.
  const std::string sample = "assets/levels/common/audio/reserved/aud_temp_" + name;
  engine::Audio& audio = game_.engine.audio;
  slider.dragged = [&audio, sample, channel] {
    if (!audio.Playing(sample)) audio.Play({.path = sample, .channel = channel});
  };
  slider.dropped = [&audio, sample] { audio.Stop(sample); };
}

void OptionsDialog::Open(const std::string& sender) {
  engine::Engine& engine = game_.engine;
  scene["txt_dialog_options_info"].text =
      engine.Version() + (game_.port->inDevices() ? " " + engine.machine.system : "");
  if (game_.port->inDevices()) scene["txt_dialog_options_info"].visible = true;
  if (sender != "gamemode") {
    ButtonsSet(sender == "menu" ? "center" : "left right");
    // Put doesn't report back, so filling the sliders writes no setting. A volume of 0.5 puts the
    // knob at 79.
    for (auto& [name, slider] : sliders_) slider.Put(Setting(name) * slider_width);
    CheckSet();
    if (sender == "game") engine.PauseLevel(true);
  }
  game_.port->Scale("");

  Object& credits = Button("credits");
  credits.active = credits.visible = credits.input = !game_.dialogs->HoldsFilm();
}

void OptionsDialog::ButtonMouseDown(const std::string& button, const std::string& check) {
  if (button == "check") {
    CheckDown(check);
  } else if (button == "gamemode") {
    game_.dialogs->DialogWindowShow("gamemode", "options", true);
  } else if (button == "credits") {
    if (!game_.locks->IsBlocked()) MenuCredits(game_);  // else a step would stay behind unfinished
    Close("right");
  } else if (button == "left") {
    game_.dialogs->Leave([this] { Close("left"); });
  } else {
    Close(button);
  }
}

void OptionsDialog::Close(const std::string& button) {
  const bool to_menu = button == "left";
  // What the running game holds is stored first, or the save below would miss it.
  if (to_menu) ApplicationClose(game_);
  game_.profiles->Save();
  game_.engine.settings.Save();
  Hide();
  if (to_menu) {
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    game_.chapters->LevelSwitch("menu", "game");
  } else if (button == "right") {
    game_.engine.PauseLevel(false);
  }
  game_.port->Scale(game_.navigation->GetCurrentRoom().value_or("rm_intro"));
}

// --- check boxes

void OptionsDialog::CheckSet() {
  const engine::Machine& machine = game_.engine.machine;
  const engine::Settings& settings = game_.engine.settings;
  // The last two lights show the opposite of the stored flag: with "systemcursor" false or unset,
  // the cursor box is lit.
  for (const auto& [check, lit] :
       {std::pair{"fullscreen", machine.full_screen}, std::pair{"widescreen", machine.wide_screen},
        std::pair{"cursor", !settings.Flag("systemcursor", false)},
        std::pair{"perfmode", !settings.Flag("perfmode", false)}}) {
    scene[std::string("spr_dialog_options_") + check + "_check_light"].alp = lit;
  }
}

void OptionsDialog::CheckDown(const std::string& check) {
  engine::Engine& engine = game_.engine;
  const auto toggle = [&engine](const char* setting) {
    engine.settings.Set(setting, !engine.settings.Flag(setting, false));
  };
  // Set just while the change runs, so that code called from it can tell which box was clicked.
  game_.dialogs->is_changed = check;
  if (check == "fullscreen") {
    engine.SetFullScreen(!engine.machine.full_screen);
  } else if (check == "widescreen") {
    engine.SetWideScreen(!engine.machine.wide_screen);
  } else if (check == "cursor") {
    toggle("systemcursor");
  } else {
    toggle("perfmode");
    game_.dialogs->FrameRateCheck();
  }
  game_.dialogs->is_changed.clear();
  // The lights are read back from the engine instead of flipped, so a screen mode that it didn't
  // take isn't shown as on.
  CheckSet();
}

// --- sliders

double OptionsDialog::Setting(const std::string& slider) const {
  const std::string channel = GetSlideType(slider);
  // The slider's 0 to 1 stands for a gamma of 0.5 to 1.5, so the default of 1 lands in the middle,
  // at 0.5.
  return channel == "gamma" ? game_.engine.settings.Number("gamma", 1) - 0.5
                            : game_.engine.audio.Volume(channel);
}

void OptionsDialog::ScrollSet(const std::string& slider, double x) {
  const double share = x / slider_width;
  const std::string channel = GetSlideType(slider);
  if (channel == "gamma") return game_.engine.settings.Set("gamma", share + 0.5);
  game_.engine.audio.SetVolume(channel, share);
  // The line above is heard at once; this copy is what Close saves. "mus" at 39.5 gives 0.25 under
  // "volume_soundtrack".
  game_.engine.settings.Set("volume_" + channel, share);
}

}  // namespace game
