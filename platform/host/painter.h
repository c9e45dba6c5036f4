// Draws everything that an engine's scene shows, for the window and for pictures without a display.
#pragma once

#include <SDL.h>

#include <string>

#include "platform/host/drawing.h"

namespace engine {

class Painter {
 public:
  Painter(SDL_Renderer* renderer, Engine& engine);

  /// The scene as it is now, into an area of the renderer's target. Only what has changed is drawn;
  /// false when that is nothing.
  bool Draw(const SDL_Rect& area, double brightness = 1);
  void Forget() { canvas_.Forget(); }  // the target has lost its picture

  bool software() const { return textures_.software(); }

 private:
  void Draw(const Object& object, const Pose& outer);
  void DrawOwn(const Object& object, Pose& pose);
  void Prepare(const Object& place);

  Canvas canvas_;
  Textures textures_;
  Tools tools_;
  Subscription prepare_;  // "Command_Place_Prepare" names an `object` that will soon be seen
};

/// What a player would see now; nothing when it can't be drawn. Needs no display.
Surface Photograph(Engine& engine);
/// The same as a PNG file.
bool SavePicture(Engine& engine, const std::string& png_file);

/// Draws the pictures that the game has asked for, and tells it.
void SaveScreenshots(Engine& engine);

/// Whether the object has something to show and no picture for it.
bool NeedsStandIn(const Object& object);

}  // namespace engine
