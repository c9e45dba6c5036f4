// Draws everything that an engine's scene shows, for the window and for pictures without a display.
#pragma once

#include <SDL.h>

#include <string>

#include "platform/host/drawing.h"

namespace engine {

class Painter {
 public:
  Painter(SDL_Renderer* renderer, Engine& engine);

  /// The scene as it is now, into an area of the renderer's target.
  void Draw(const SDL_Rect& area, double brightness = 1);

 private:
  void Draw(const Object& object, const Pose& outer);
  void DrawOwn(const Object& object, Pose& pose);

  Canvas canvas_;
  Textures textures_;
  Tools tools_;
};

/// What a player would see now, as a PNG file. Needs no display.
bool SavePicture(Engine& engine, const std::string& png_file);

/// Draws the pictures that the game has asked for, and tells it.
void SaveScreenshots(Engine& engine);

/// Whether the object has something to show and no picture for it.
bool NeedsStandIn(const Object& object);

}  // namespace engine
