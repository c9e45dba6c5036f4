// Each kind of Linux desktop has its own way to be told which picture to show.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class Backdrop : uint8_t { kDesktop, kLockedScreen };

using Command = std::vector<std::string>;  // a program and its arguments

/// For the desktop as XDG_CURRENT_DESKTOP names it; none where no way is known. Its versions
/// differ in which of the commands they understand, and one is enough.
std::vector<Command> BackdropCommands(std::string_view desktop, Backdrop where,
                                      const std::filesystem::path& picture);

}  // namespace engine
