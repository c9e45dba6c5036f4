/*
 * Loads a dialog's window from its scene file, completes its buttons and gives the dialogs of
 * phones their shared steps. A touch on a furnished button goes to the game's dialogs with the
 * names of dialog and button; ButtonMouseDown then drops the focus and hands the button to the
 * subclass's Press. Part builds the names by which subclasses reach their objects.
 */
#include "game/levels/common/port/dialog/port_window.h"

#include "game/levels/common/port/common/layout.h"
#include "platform/scene_file.h"

namespace game::port {
namespace {

/// The touch area holds all that is seen, so that a button goes out of sight with it.
void FurnishButton(Game& game, Object& button, const std::string& dialog) {
  Scene& scene = game.scene;
  const std::string& name = button.name();
  Object& zone = scene.Create("but_" + name, engine::Kind::kGroup);
  Object& frame = scene.Create("grd_" + name, engine::Kind::kGrid);
  Object& caption = scene.Create("txt_" + name, engine::Kind::kText);
  // The icons move before the zone is attached to the button, or the zone would be moved along
  // with them.
  for (Object* icon : button.Children()) icon->AttachTo(frame);
  caption.AttachTo(frame);
  frame.AttachTo(zone);
  zone.AttachTo(button);

  // Touches are left to the zone around the frame.
  frame.input = false;
  frame.res = std::exchange(button.res, {});
  caption.text = std::exchange(button.text, "");
  caption.pos_y = -1;
  // A handler that the button already has is kept. Otherwise the part after the last underscore is
  // the button's name: "dialog_myaccount_button_male" sends "male".
  zone.on_press = std::exchange(button.on_press, {});
  if (!zone.on_press) {
    zone.on_press = [&game, dialog, id = name.substr(name.rfind('_') + 1)](const engine::Pointer&) {
      game.dialogs->ButtonMouseDown(dialog, id);
    };
  }
  if (const ButtonColor* color = ColorOfFrame(frame.res)) {
    SetButtonColor(scene, name, *color);
    SetButtonWidth(scene, name);
  } else {  // white
    caption.fontcolor_r = 0.23;
    caption.fontcolor_g = 0.14;
    caption.fontcolor_b = 0.12;
  }
}

}  // namespace

Object& LoadWindow(Game& game, const std::string& name) {
  Scene& scene = game.scene;
  // The old window goes before the file is read, so that the lookup by name below finds the new
  // one.
  scene.Optional("wnd_dialog_" + name).Delete();
  const auto file = game.engine.FileOf("assets/levels/common/port/dialog/" + name, ".xml");
  engine::LoadSceneFile(file.string(), game.engine);

  Object& window = scene["wnd_dialog_" + name];
  for (Object* part : window.Children()) {
    // The picture's path marks a button, and only direct children of the window are tried.
    if (part->res.find("/grd_button_") != std::string::npos) FurnishButton(game, *part, name);
  }
  const Object& frame = scene["grd_dialog_" + name];
  SetDialogBackSize(scene, "dialog_" + name, {frame.width, frame.height});
  return window;
}

void PortWindow::ButtonMouseDown(const std::string& button, const std::string&) {
  game_.engine.input.SetFocus(nullptr);  // no key goes to a field below another window
  Press(button);
}

Object& PortWindow::Part(const std::string& kind, const std::string& part) const {
  return scene[kind + "_" + stem() + "_" + part];
}

void PortWindow::HideWithoutBackdrop() {
  Part("spr", "back").alp = 0;
  Hide();
}

// Goes straight to the dialogs and so past PortDialog::Show and its queue.
void PortWindow::ShowAbove(const std::string& dialog, const std::string& parameter) {
  game_.dialogs->DialogWindowShow(dialog, parameter);
}

void PortWindow::Request(const std::string& dialog) {
  game_.engine.services->PortEntry("dialog", "show", dialog);
}

void PortWindow::Log(const std::string& line) { game_.LogTrace({"port_dialog -> " + line}); }

}  // namespace game::port
