/*
 * Turns a desktop's name, a place for the picture and the picture's path into the command lines
 * that show it there. BackdropCommands goes by the first known name it finds in the desktop's text
 * and builds each command from the plain path or from its file address, whichever that setting
 * takes. Nothing is run here, and an unknown desktop gives an empty list.
 */
#include "platform/host/backdrops.h"

#include <cctype>
#include <cstdio>
#include <cstring>

namespace engine {
namespace {

std::string FileAddress(const std::filesystem::path& file) {
  std::string address = "file://";
  for (const unsigned char c : file.string()) {
    char text[4];
    const bool plain = std::isalnum(c) || std::strchr("/-._~", c);
    std::snprintf(text, sizeof text, plain ? "%c" : "%%%02X", c);
    address += text;
  }
  return address;
}

Command Setting(const char* schema, const char* key, const std::string& value) {
  return {"gsettings", "set", schema, key, value};
}

Command KdeLocker(const char* writer, const std::string& address) {
  Command command{writer, "--file", "kscreenlockerrc"};
  for (const char* group : {"Greeter", "Wallpaper", "org.kde.image", "General"}) {
    command.insert(command.end(), {"--group", group});
  }
  command.insert(command.end(), {"--key", "Image", address});
  return command;
}

}  // namespace

std::vector<Command> BackdropCommands(std::string_view desktop, Backdrop where,
                                      const std::filesystem::path& picture) {
  // A part of the text is enough, so "ubuntu:GNOME" counts as GNOME.
  const auto is = [&](std::string_view name) { return desktop.find(name) != desktop.npos; };
  const std::string file = picture.string(), address = FileAddress(picture);
  if (where == Backdrop::kLockedScreen) {
    if (is("GNOME")) return {Setting("org.gnome.desktop.screensaver", "picture-uri", address)};
    if (is("MATE")) return {Setting("org.mate.screensaver", "picture-filename", file)};
    if (is("KDE"))
      return {KdeLocker("kwriteconfig6", address), KdeLocker("kwriteconfig5", address)};
    return {};
  }
  if (is("GNOME")) {
    return {Setting("org.gnome.desktop.background", "picture-uri", address),
            Setting("org.gnome.desktop.background", "picture-uri-dark", address)};
  }
  if (is("Cinnamon")) return {Setting("org.cinnamon.desktop.background", "picture-uri", address)};
  if (is("MATE")) return {Setting("org.mate.background", "picture-filename", file)};
  if (is("KDE")) return {Command{"plasma-apply-wallpaperimage", file}};
  if (is("LXQt")) return {Command{"pcmanfm-qt", "--set-wallpaper", file}};
  if (is("LXDE")) return {Command{"pcmanfm", "--set-wallpaper", file}};
  return {};
}

}  // namespace engine
