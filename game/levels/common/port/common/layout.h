// How the screens of phones measure, size and colour their parts. A button NAME is the frame
// "grd_NAME" with its caption "txt_NAME" in it, and the touch area "but_NAME".
#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game::port {

/// Also of what is not on the screen.
engine::Size GetObjectDrawSize(const Object& object);
engine::Size GetObjectDrawSizeWithScale(const Object& object);

/// In a row around x = 0.
void SetObjectsCentered(Scene& scene, const std::vector<std::string>& objects, double gap = 15);

// --- buttons, as wide as what they hold
void SetButtonWidth(Scene& scene, const std::string& button, double least = 0);
void SetButtonWhiteWidth(Scene& scene, const std::string& button, double least = 0);

struct ButtonColor {
  const char* frame;
  std::array<double, 3> shadow, outline;  // of the caption
};
namespace colors {
inline constexpr ButtonColor RED{"assets/levels/common/port/common/grd_button_red",
                                 {0.41568, 0.12156, 0.12156},
                                 {0.6, 0.05882, 0.05882}};
inline constexpr ButtonColor GREEN{"assets/levels/common/port/common/grd_button_green",
                                   {0.0745, 0.2941, 0.0706},
                                   {0.0706, 0.4039, 0.0392}};
inline constexpr ButtonColor GRAY{"assets/levels/common/port/common/grd_button_gray",
                                  {0.12549, 0.18039, 0.3294},
                                  {0.2392, 0.25098, 0.5492}};
inline constexpr ButtonColor BLUE{"assets/levels/common/port/common/grd_button_blue",
                                  {0.1176, 0.2, 0.4156},
                                  {0.047, 0.25882, 0.45882}};
}  // namespace colors
const ButtonColor* ColorOfFrame(const std::string& picture);  // nothing for any other picture
void SetButtonColor(Scene& scene, const std::string& button, const ButtonColor& color);

// --- frames "grd_DIALOG" of windows
void SetDialogBackSize(Scene& scene, const std::string& dialog, engine::Size size,
                       bool notcheck = false);  // which lets it be smaller than 500 by 300
void SetDecoratedDialogBackSize(Scene& scene, const std::string& dialog, engine::Size size);

// --- the device
engine::Size GetAppSize(const engine::Engine& engine);  // wider than high
struct Rescale {
  double scale_x, scale_y;
};
Rescale GetRescaleParam(const engine::Engine& engine);
/// The content is fitted to the screen, and the backdrop covers it.
void FitToDevice(const engine::Engine& engine, Object& wrapper, Object& backdrop);

}  // namespace game::port
