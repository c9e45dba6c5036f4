// The console's lists, grids and tools. Each is a class of its own file, which adds its operations
// to the module "cheater"; buttons, keys and typed commands reach it by their names.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game::cheater {

class Cheater;

inline constexpr const char* kPlate = "assets/shared/cheater/editor_back";  // white, 2 by 2
inline constexpr const char* kLabelFont = "assets/shared/cheater/arial";
inline constexpr const char* kListFont = "assets/shared/cheater/courier_new";

struct Colour {
  double r = 1, g = 1, b = 1;
};
void Paint(Object& object, Colour colour);
void PaintLetters(Object& text, Colour colour);
Colour ColourOfPlace(const std::string& place);  // by its kind

class ConsoleTool {
 public:
  ConsoleTool(Game& game, Cheater& console) : game_(game), scene(game.scene), console_(console) {}
  virtual ~ConsoleTool() = default;
  ConsoleTool(const ConsoleTool&) = delete;

 protected:
  // The object of that name, made when it is first needed, attached to the parent.
  Object& Provide(const std::string& name, engine::Kind kind, Object& parent) const;
  Object& Copy(const Object& source, const std::string& name, Object& parent) const;
  Object& Plate(const std::string& name, Object& parent, Colour colour) const;  // takes no input
  Object& Label(const std::string& name, Object& parent, double size) const;    // raw, to the left

  /// On the whole screen. The panel's read-outs give way, or they would cover its right edge.
  void Spread(Object& grid, bool on) const;

  static void OnPress(Object& object, Callback press);
  void OnHover(Object& object, std::function<void(bool over)> hover) const;  // with the hand cursor

  Game& game_;
  Scene& scene;
  Cheater& console_;
};

using ToolPtr = std::unique_ptr<ConsoleTool>;

ToolPtr MakeProgressList(Game& game, Cheater& console);
ToolPtr MakeRoomList(Game& game, Cheater& console);
ToolPtr MakeTypedConsole(Game& game, Cheater& console);
ToolPtr MakeKeyboard(Game& game, Cheater& console);
ToolPtr MakeReview(Game& game, Cheater& console);
ToolPtr MakeFastTravel(Game& game, Cheater& console);
ToolPtr MakeInventoryGrid(Game& game, Cheater& console);
ToolPtr MakeQuickList(Game& game, Cheater& console);
ToolPtr MakeQuickTools(Game& game, Cheater& console);
ToolPtr MakeSoundHelper(Game& game, Cheater& console);
ToolPtr MakeFontTools(Game& game, Cheater& console);

std::vector<ToolPtr> MakeTools(Game& game, Cheater& console);  // all of them

}  // namespace game::cheater
