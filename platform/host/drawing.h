// The painter's hands, one for each kind of thing that is drawn.
#pragma once

#include <string>

#include "platform/engine.h"
#include "platform/host/canvas.h"
#include "platform/host/textures.h"

namespace engine {

struct Tools {
  Engine& engine;
  Canvas& canvas;
  Textures& textures;
};

/// What an object has from those above it and from itself.
struct Pose {
  Transform place;
  Tint tint;
  Canvas::Blend blend = Canvas::Blend::kNormal;
  bool bare = false;  // the place around it has no picture to show doors and hiding-places
};

/// How much larger than its own units something is drawn, in pixels.
double PixelsPerUnit(const Tools& tools, const Transform& place);

/// The asset's picture file, or a plate in the colour that the asset table gives it. False when
/// there is neither.
bool DrawPicture(Tools& tools, std::string_view asset, const Rect& area, const Pose& pose);

/// Three by three parts of the picture: the corners keep their size, the rest is stretched between
/// the control points. Grids of two rows or columns stretch in one direction only.
void DrawGrid(Tools& tools, const Object& object, const Pose& pose);

void DrawAnimation(Tools& tools, const Object& object, const Rect& area, const Pose& pose);
void DrawVideo(Tools& tools, const Object& object, const Rect& area, const Pose& pose);
void DrawParticles(Tools& tools, const Object& emitter, const Pose& pose);

void DrawText(Tools& tools, const Object& object, const Pose& pose);
/// One short line around a point, made smaller when it is wider than there is room.
void DrawLabel(Tools& tools, const std::string& text, Point centre, double size, double room,
               const Pose& pose);

/// A calm drawing for what has no picture yet, chosen by sort, kind and name so that a person can
/// play by it. Things that the picture of a place would show are drawn only in bare places.
void DrawStandIn(Tools& tools, const Object& object, const Pose& pose);
/// The same for a place that is known by name only.
void DrawBackdrop(Tools& tools, std::string_view name, const Rect& area, const Pose& pose);
/// A frame to be stretched.
Image PanelPicture(Tools& tools, int side);

/// Whether the object is a room, a scene or a board that fills the field, or a close-up.
bool IsPlace(const Object& object);

/// Always the same for the same name.
unsigned SeedOf(std::string_view name);

}  // namespace engine
