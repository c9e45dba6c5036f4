/*
 * Does the work of the map, its button and the hint's dialog, and leaves their look to derived
 * classes. Each puts itself into the shared iface in Init, and the Iface functions reach it
 * through that pointer, doing no more than a trace while it is null. Showing and hiding go through
 * Widget, which calls back SetInput and HideEnd.
 */
#include "game/shared/interface/travel.h"

#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"

namespace game {

std::string Miniature(Game& game, const std::string& room) {
  const std::string picture = "assets/levels/" + game.chapter.name + "/" + room + "/miniback" +
                              game.profiles->GetMinibackPostfixForRoom(room, game.chapter.progress);
  return game.engine.assets.FindPicture(picture) ? picture : "assets/interface/resources/mist";
}

// --- the button

MapButton::MapButton(Game& game) : ClickButton(game, "int_button_map") {
  RegisterOperations(*this, {{"Lock", &MapButton::Lock}, {"UnLock", &MapButton::UnLock}});
  game.engine.modules.Alias("int_button_map_impl", {module_name()});
}

void MapButton::Init(double depth) {
  ClickButton::Init(depth);
  game_.iface->button_map = this;
}

void Iface::ButtonMapLock() {
  if (button_map) button_map->Lock();
}

void Iface::ButtonMapUnLock() {
  if (button_map) button_map->UnLock();
}

// --- the map

MapOverlay::MapOverlay(Game& game) : Widget(game, "int_map") {
  RegisterOperations(*this, {{"Show", &Widget::Show}, {"Close", &MapOverlay::Close}});
  game.engine.modules.Alias("int_map_impl", {module_name()});
}

void MapOverlay::Init(double depth) {
  Widget::Init(depth);
  game_.iface->map = this;
  skin().Detach();
}

// Widget::Show calls this with false once the state is kShowing, so the skin hangs under the root
// again before its animation starts. "int_map_input" takes input just while the skin doesn't.
void MapOverlay::SetInput(bool on) {
  if (state() == State::kShowing) {
    skin().AttachTo(root());
    root().input = true;
  }
  skin().input = on;
  scene["int_map_input"].input = !on;
}

// Comes after the hide animation, which still needs the skin in the scene. A Show that overtakes
// the hide keeps this from being called, so the skin stays.
void MapOverlay::HideEnd() {
  root().input = false;
  skin().Detach();
}

void Iface::MapShow() {
  if (map) map->Show();
}

// Leaves a trace both when there is no map and when the map doesn't know the key.
void Iface::LockMapRm(const std::string& room, bool lock) {
  const std::string key = ShortName(room);
  if (!map || !map->SetRoomLock(key, lock)) game_.LogTrace({"!!! Not Lock RM " + key});
}

// --- the hint

DialogHint::DialogHint(Game& game) : Widget(game, "int_dialog_hint") {
  RegisterOperations(*this, {{"Show", &DialogHint::Show},
                             {"Hide", &Widget::Hide},
                             {"MouseDown", &DialogHint::MouseDown}});
}

void DialogHint::Init(double depth) {
  Widget::Init(depth);
  game_.iface->dialog_hint = this;
}

// The look learns the room first, since Widget::Show starts the animation at once.
void DialogHint::Show(const std::string& room) {
  Offer(room);
  Widget::Show();
}

void DialogHint::MouseDown(const std::string& room) {
  game_.navigation->GotoRoom(room);
  game_.sparkle->dialog.clear();
  game_.sounds->SoundSfx("reserved/aud_teleport");
}

void DialogHint::HideEnd() {
  game_.sparkle->dialog.clear();
  game_.sparkle->DeleteHintFx();
}

void Iface::DialogHintShow(const std::string& room) {
  if (dialog_hint) dialog_hint->Show(room);
}

void Iface::DialogHintHide() {
  if (dialog_hint) dialog_hint->Hide();
}

}  // namespace game
