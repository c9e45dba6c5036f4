/*
 * Builds the screen objects that the console's tools are made of, and creates the tools
 * themselves. Plate, Label and Copy get their object from Provide, which finds it by name or
 * creates it, so asking twice for one name gives the same object, set up again. Spread moves a
 * grid between the screen and the storage, and MakeTools calls the maker of each tool in turn.
 */
#include "game/shared/cheater/tools/tool.h"

#include "game/shared/navigation.h"

namespace game::cheater {

void Paint(Object& object, Colour colour) {
  object.color_r = colour.r;
  object.color_g = colour.g;
  object.color_b = colour.b;
}

void PaintLetters(Object& text, Colour colour) {
  text.fontcolor_r = colour.r;
  text.fontcolor_g = colour.g;
  text.fontcolor_b = colour.b;
}

Colour ColourOfPlace(const std::string& place) {
  // The first prefix that fits decides. A name with none of them gets the default Colour of 1, 1,
  // 1, which is white.
  if (place.starts_with("rm_")) return {1, 0.5, 0.5};
  if (place.starts_with("ho_")) return {1, 1, 0.6};
  if (place.starts_with("mg_")) return {1, 0.75, 1};
  return {};
}

Object& ConsoleTool::Provide(const std::string& name, engine::Kind kind, Object& parent) const {
  // An object found by its name keeps its own kind: the one given here counts only when it is
  // created.
  Object& object = scene.Exists(name) ? scene[name] : scene.Create(name, kind);
  object.AttachTo(parent);
  return object;
}

Object& ConsoleTool::Copy(const Object& source, const std::string& name, Object& parent) const {
  Object& copy = Provide(name, source.kind(), parent);
  copy.CopyFrom(source);
  return copy;
}

Object& ConsoleTool::Plate(const std::string& name, Object& parent, Colour colour) const {
  Object& plate = Provide(name, engine::Kind::kSprite, parent);
  plate.res = kPlate;
  plate.input = false;
  Paint(plate, colour);
  return plate;
}

Object& ConsoleTool::Label(const std::string& name, Object& parent, double size) const {
  Object& label = Provide(name, engine::Kind::kText, parent);
  label.font = kLabelFont;
  label.fontsize = size;
  label.align = 0;
  label.disprawtext = true;
  label.input = false;
  return label;
}

void ConsoleTool::Spread(Object& grid, bool on) const {
  grid.AttachTo(on ? scene.screen() : scene.storage());
  // Read after the move above, so that the grid just attached or stored counts. The read-out shows
  // while neither grid is in the live tree.
  scene["cheater_current"].visible = !scene["cheater_fasttravel_content"].InLiveTree() &&
                                     !scene["cheater_inventory_content"].InLiveTree();
}

void ConsoleTool::OnPress(Object& object, Callback press) {
  object.on_press = [press = std::move(press)](const engine::Pointer&) { press(); };
}

void ConsoleTool::OnHover(Object& object, std::function<void(bool over)> hover) const {
  const auto handler = [&](bool over) {
    // The inner function outlives this call, so it holds copies of hover and over, and only the
    // engine by reference.
    return [&engine = game_.engine, hover, over](const engine::Pointer&) {
      engine.ChooseCursor(over ? CURSOR_HAND : CURSOR_DEFAULT);
      // hover may be empty; the cursor changes all the same.
      if (hover) hover(over);
    };
  };
  object.on_enter = handler(true);
  object.on_leave = handler(false);
}

std::vector<ToolPtr> MakeTools(Game& game, Cheater& console) {
  std::vector<ToolPtr> tools;
  for (const auto make :
       {MakeProgressList, MakeRoomList, MakeTypedConsole, MakeKeyboard, MakeReview, MakeFastTravel,
        MakeInventoryGrid, MakeQuickList, MakeQuickTools, MakeSoundHelper, MakeFontTools}) {
    tools.push_back(make(game, console));
  }
  return tools;
}

}  // namespace game::cheater
