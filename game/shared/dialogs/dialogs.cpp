/*
 * Owns the game's dialogs by name and puts them on the screen as windows of the interface.
 * DialogWindowShow hands over callbacks that find the dialog again by its name when the window
 * opens or goes back, and clicks reach it through ButtonMouseDown. While windows are shown, a
 * running film is held together with sound and level. The checks of a launch form a chain in which
 * either the function calls the next one or the answer to a dialog does. Leaving, failed saves and
 * the start of a story are also steered from here.
 */
#include "game/shared/dialogs/dialogs.h"

#include <cmath>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/port/dialog/viewer.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/options.h"
#include "game/shared/dialogs/parts.h"
#include "game/shared/dialogs/windows.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/navigation.h"
#include "game/shared/pages.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"
#include "platform/scene_file.h"

namespace game {

// --- one window

DialogWindow::DialogWindow(Game& game, const std::string& name)
    : game_(game), scene(game.scene), name_(name) {
  const auto file = game.engine.FileOf("assets/interface/dialogs/" + name, ".xml");
  // Without a file, or with the window already in the scene, nothing is loaded or furnished. A
  // second dialog of the same name therefore works on the objects that are there.
  if (file.empty() || scene.Exists("wnd_dialog_" + name)) return;
  engine::LoadSceneFile(file.string(), game.engine);
  FurnishDialog(game, name);
}

void DialogWindow::Hide() { game_.dialogs->DialogWindowHide(name_); }

Object& DialogWindow::Button(const std::string& button) const {
  return scene["dialog_" + name_ + "_button_" + button];
}

void DialogWindow::ButtonsSet(std::string_view sides) {
  for (const char* side : {"left", "center", "right"}) {
    Object& button = Button(side);
    // A search within the text: "left right" turns on those two, and "center" goes off. All three
    // flags change together, so a hidden button can't be pressed.
    button.active = button.visible = button.input = sides.find(side) != sides.npos;
  }
}

// --- all of them

Dialogs::Dialogs(Game& game) : game_(game) {
  // Without a page of its own a document is read in the game.
  const auto document = [this](const char* page, const char* type) {
    return [this, page, type] {
      button_click_sound();
      if (!OpenConfiguredPage(game_, page)) port::ShowDocument(game_, type);
    };
  };
  TermsDown = document("page_terms", "terms");
  PolicyDown = document("page_privacy", "policy");
  SupportDown = [this] {
    button_click_sound();
    OpenPageOrTell(game_, "page_support");
  };
  // Until a screen puts its film in here, the story goes on at once.
  DynamicStart = [](const Callback& then) { then(); };

  for (DialogMaker* make :
       {MakeMessageDialog, MakeToggleScreen, MakeLeaveDialog, MakeConsent, MakeProfileList,
        MakeAddProfile, MakePlayChoice, MakeGameMode, MakeCustomMode}) {
    // This constructor is still running, so the makers are handed the Dialogs itself as an
    // argument.
    Add(make(game, *this));
  }
  auto options = std::make_unique<OptionsDialog>(game);
  // Taken before the move, which leaves options empty. The map owns the dialog from then on.
  options_ = options.get();
  Add(std::move(options));

  game.profiles->notice = [this](const std::string& what) {
    // Any word but "new" has to be a row in messages, because the message dialog looks its text
    // and buttons up there.
    if (what == "new") {
      DialogWindowShow("addprofile", "new");
    } else {
      DialogWindowShow("common", what);
    }
  };
}

Dialogs::~Dialogs() = default;

void Dialogs::Add(std::unique_ptr<DialogWindow> dialog) {
  // A dialog of the same name is replaced here, and the old one destroyed with the assignment.
  auto& place = dialogs_[dialog->name()];
  place = std::move(dialog);
}

DialogWindow* Dialogs::Find(const std::string& dialog) const {
  const auto found = dialogs_.find(dialog);
  return found == dialogs_.end() ? nullptr : found->second.get();
}

void Dialogs::DialogWindowShow(const std::string& dialog, const std::string& parameter,
                               bool from_cursor) {
  if (!Find(dialog)) return game_.LogTrace({"ERROR: there is no dialog " + dialog});
  // Which of that name there is counts when it is needed.
  Window window{.object = "wnd_dialog_" + dialog,
                .open = [this, dialog, parameter] { Find(dialog)->Open(parameter); },
                .close = [this, dialog] { Find(dialog)->Back(); }};
  window.to = Find(dialog)->Place();
  window.from = from_cursor ? game_.engine.input.cursor() : window.to;
  // A window opened over another finds the film held already and leaves it so.
  if (!film_) HoldFilm(true);
  game_.iface->WindowShow(window);
}

void Dialogs::DialogWindowHide(const std::string& dialog) {
  game_.iface->WindowHide("wnd_dialog_" + dialog);
  // Closing the upper of two windows keeps the film held. It goes on when none is shown any more.
  if (film_ && !game_.iface->window->IsAnyShown()) HoldFilm(false);
}

/// With its sounds, and the level, whose clocks bring its subtitles.
void Dialogs::HoldFilm(bool on) {
  // The name found now is kept until the release, so that the same object is woken again. If no
  // film is active, film_ stays empty and neither sound nor level is paused.
  if (on) film_ = game_.iface->GetDialogVideoActive();
  if (!film_) return;
  game_.scene[*film_].active = !on;  // with all that it may consist of
  game_.engine.audio.PauseAll(on);
  game_.engine.PauseLevel(on);
  if (!on) film_.reset();
}

void Dialogs::ButtonMouseDown(const std::string& dialog, const std::string& button,
                              const std::string& parameter) {
  game_.library->DialogButtonMouseDown();
  if (DialogWindow* window = Find(dialog)) window->ButtonMouseDown(button, parameter);
}

void Dialogs::button_click_sound() { game_.sounds->SoundSfx("reserved/aud_click_menu", 0); }

// --- the checks of a launch

void Dialogs::CheckForceFullScreen() {
  game_.LogTrace({"[ 2 ] Проверка на автоматическую смену фуллскрина."});
  // When the window is shown, the chain stops here, and the dialog's Back goes on with
  // SoundDeviceCheck.
  if (game_.engine.machine.forced_full_screen && !is_fromgame) {
    DialogWindowShow("togglescreen", "full");
  } else {
    SoundDeviceCheck();
  }
}

void Dialogs::SoundDeviceCheck() {
  const bool present = game_.engine.audio.present();
  game_.LogTrace({std::string("[ 2 ] Проверка аудиоустройства.: ") + (present ? "true" : "false")});
  game_.run.is_sounddevicechecked = true;
  if (present || is_fromgame) {
    CheckProfile();
  } else {
    // The "ok" of this message sets it back to true and calls CheckProfile. Until then
    // ScreenModeChanged opens no window.
    game_.is_enabled_show_window = false;
    DialogWindowShow("common", "noaudio");
  }
}

void Dialogs::CheckProfile() {
  game_.profiles->ProfileSet(game_.engine.profiles.current().value_or(""), false);
}

void Dialogs::TellOfFailedSave() {
  constexpr double kPause = 0.5;  // in which a room has opened, or a window has gone
  game_.timers->StartTimer("tmr_common_notsaved", kPause, [this] {
    // Asked when the pause is over: if the state has changed by then, for instance to
    // kFailsAndTold, the waiting ends. Otherwise the function below starts the same timer again
    // for as long as a step or another message is in the way.
    if (game_.run.saving != Run::Saving::kFails) return;
    // It doesn't break into a step.
    if (game_.locks->IsBlocked() || game_.scene["wnd_dialog_common"].InLiveTree())
      return TellOfFailedSave();
    DialogWindowShow("common", "notsaved");
  });
}

void Dialogs::Leave(Callback leave) {
  constexpr double kReading = 3, kDim = 0.5;
  const Object& question = game_.scene["wnd_dialog_leave"];
  Object& yes = game_.scene["dialog_leave_button_left"];
  const bool stands = question.InLiveTree() && question.input;  // it neither comes nor goes
  // Once "yes" can be pressed, a second wish to leave counts as that answer, and no further save
  // is tried. Before that, saving is tried each time, and success leaves without a question.
  if ((stands && yes.input) || game_.engine.SaveAll()) return leave();
  leave_unsaved = std::move(leave);
  game_.run.saving = Run::Saving::kFailsAndTold;
  // The question is up but "yes" is still dim: the newest callback has been stored above, and the
  // running animation keeps its time instead of starting anew.
  if (stands) return;
  DialogWindowShow("leave", "", true);
  // Its "yes" comes to lie where he has just pressed another.
  yes.input = false;
  // The button is dimmed to half its colour while the player reads, and takes input again only in
  // the callback at the end of the animation.
  yes.Animate("color_rgb",
              {{.a = kDim, .b = kDim, .c = kDim},
               {.time = kReading, .a = kDim, .b = kDim, .c = kDim},
               {.time = kReading, .a = 1, .b = 1, .c = 1}},
              [&yes] { yes.input = true; });
}

void Dialogs::ScreenModeChanged(bool refused) {
  // A refused change is told only while windows are allowed. In the other cases the options just
  // bring their check boxes in line with the screen.
  if (refused && game_.is_enabled_show_window) {
    DialogWindowShow("togglescreen", is_changed == "widescreen" ? "wide" : "full");
  } else {
    options_->CheckSet();
    if (game_.is_enabled_show_window) FrameRateCheck();
  }
}

void Dialogs::FrameRateCheck() {
  game_.scene.Optional("tmr_common_fps").Delete();
  game_.LogTrace({"[ - ] fps = " + engine::ToText(std::round(game_.engine.machine.frame_rate))});
}

// --- into a story

void Dialogs::Reset(const std::string& progress) {
  SaveTable& save = game_.save;
  // Stored before the question is asked, because the "gamemode" dialog starts whatever story is
  // current when it is answered.
  save.currentprogress = progress;
  game_.profiles->ProgressReset(progress, &save.progress[progress].common);
  game_.profiles->Save();
  DialogWindowShow("gamemode", "newgame");
}

void Dialogs::StartChapter(const std::string& progress) {
  SaveTable& save = game_.save;
  save.currentprogress = progress;
  save.Current().gamestart = true;
  game_.engine.ChooseCursor(CURSOR_DEFAULT);
  game_.is_inmenunow = false;
  game_.chapters->LevelSwitch(game_.chapters->SavedChapter(progress));
}

}  // namespace game
