#include "platform/host/desktop.h"

#include <SDL_video.h>
#include <spawn.h>
#include <sys/wait.h>

#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "platform/engine.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

fs::path FindFile(const Engine& engine, const std::string& asset) {
  for (const char* ending : {"", ".png", ".jpg", ".ogg", ".mp3", ".wav"}) {
    fs::path file = engine.FileOf(asset, ending);
    if (!file.empty()) return file;
  }
  return {};
}

/// The user may have moved or renamed the folder, so the desktop is asked first.
fs::path DocumentsFolder() {
  const char* home = std::getenv("HOME");
  std::string folder;
  if (FILE* answer = popen("xdg-user-dir DOCUMENTS 2>/dev/null", "r")) {
    char text[4096];
    if (std::fgets(text, sizeof text, answer)) folder.assign(text, std::strcspn(text, "\n"));
    pclose(answer);
  }
  if (!folder.empty() && (!home || folder != home)) return folder;
  return home ? fs::path(home) / "Documents" : fs::path();
}

std::string FileAddress(const fs::path& file) {
  std::string address = "file://";
  for (const unsigned char c : fs::absolute(file).string()) {
    char text[4];
    const bool plain = std::isalnum(c) || std::strchr("/-._~", c);
    std::snprintf(text, sizeof text, plain ? "%c" : "%%%02X", c);
    address += text;
  }
  return address;
}

}  // namespace

/// Starts a program without a shell and doesn't wait for it.
void Desktop::Run(std::vector<std::string> command) {
  std::erase_if(children_, [](pid_t child) { return waitpid(child, nullptr, WNOHANG) != 0; });
  std::vector<char*> arguments;
  for (std::string& argument : command) arguments.push_back(argument.data());
  arguments.push_back(nullptr);
  posix_spawnattr_t apart;  // a browser outlives the game and the terminal it was started from
  posix_spawnattr_init(&apart);
  posix_spawnattr_setflags(&apart, POSIX_SPAWN_SETSID);
  pid_t child = 0;
  const int error = posix_spawnp(&child, arguments[0], nullptr, &apart, arguments.data(), environ);
  posix_spawnattr_destroy(&apart);
  if (error == 0) {
    children_.push_back(child);
  } else {
    engine_.log.Write("ERROR: " + command[0] + " can't be started: " + std::strerror(error));
  }
}

void Desktop::OpenPage(const std::string& address) {
  if (address.empty()) return;
  if (IsWebAddress(address)) {
    Run({"xdg-open", address});
  } else {
    engine_.log.Write("ERROR: no web address: " + address);
  }
}

void Desktop::KeepAwake(bool on) {
  if (on) {
    SDL_DisableScreenSaver();
  } else {
    SDL_EnableScreenSaver();
  }
}

bool Desktop::CopyToDocuments(const std::string& asset) {
  const fs::path file = FindFile(engine_, asset), folder = DocumentsFolder();
  std::error_code error = std::make_error_code(std::errc::no_such_file_or_directory);
  if (!file.empty() && !folder.empty()) {
    fs::create_directories(folder, error);
    fs::path copy = folder / file.filename();
    for (int number = 2; fs::exists(fs::symlink_status(copy, error)); ++number) {
      const std::string name = file.stem().string() + " (" + std::to_string(number) + ")";
      copy = folder / (name + file.extension().string());
    }
    if (fs::copy_file(file, copy, error)) return true;
    std::error_code ignored;
    if (error != std::errc::file_exists) fs::remove(copy, ignored);  // the part that had room
  }
  engine_.log.Write("ERROR: " + asset + " could not be copied: " + error.message());
  return false;
}

void Desktop::SetWallpaper(const std::string& asset) {
  const fs::path file = FindFile(engine_, asset);
  const char* desktop = std::getenv("XDG_CURRENT_DESKTOP");
  if (file.empty() || !desktop || !std::strstr(desktop, "GNOME")) {
    engine_.log.Write("WARNING: no wallpaper set: " + asset);
    return;
  }
  for (const char* key : {"picture-uri", "picture-uri-dark"}) {
    Run({"gsettings", "set", "org.gnome.desktop.background", key, FileAddress(file)});
  }
}

void Desktop::InstallScreensaver() {
  engine_.log.Write("WARNING: this desktop has no screensavers to install");
}

}  // namespace engine
