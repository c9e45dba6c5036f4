#include "platform/host/desktop.h"

#include <SDL_video.h>
#include <spawn.h>
#include <sys/wait.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>

#include "platform/engine.h"
#include "platform/host/speaker.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

/// In whatever form the build has made it.
fs::path FindFile(const Engine& engine, const std::string& asset) {
  const std::string path = fs::path(asset).replace_extension().string();
  for (const char* ending : {".png", ".jpg"}) {
    fs::path file = engine.FileOf(path, ending);
    if (!file.empty()) return file;
  }
  return SoundFile(engine, path);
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

}  // namespace

/// Starts a program without a shell and doesn't wait for it.
std::optional<pid_t> Desktop::Run(Command command) {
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
  if (error == 0) return children_.emplace_back(child);
  engine_.log.Write("ERROR: " + command[0] + " can't be started: " + std::strerror(error));
  return std::nullopt;
}

/// The game stands still meanwhile, so a program that hangs is given up after three seconds.
bool Desktop::Succeeds(const Command& command) {
  const std::optional<pid_t> child = Run(command);
  for (int tries = 0; child && tries < 300; ++tries) {
    int status = 0;
    if (const pid_t ended = waitpid(*child, &status, WNOHANG)) {
      std::erase(children_, *child);
      return ended == *child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  return false;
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
    // Not the name of its cue, and the ending that more players of music know.
    const std::string stem = fs::path(asset).stem().string();
    const std::string ending = file.extension() == ".oga" ? ".ogg" : file.extension().string();
    fs::path copy = folder / (stem + ending);
    for (int number = 2; fs::exists(fs::symlink_status(copy, error)); ++number) {
      copy = folder / (stem + " (" + std::to_string(number) + ")" + ending);
    }
    if (fs::copy_file(file, copy, error)) return true;
    std::error_code ignored;
    if (error != std::errc::file_exists) fs::remove(copy, ignored);  // the part that had room
  }
  engine_.log.Write("ERROR: " + asset + " could not be copied: " + error.message());
  return false;
}

bool Desktop::SetWallpaper(const std::string& asset) { return Hang(asset, Backdrop::kDesktop); }

bool Desktop::InstallScreensaver(const std::string& asset) {
  return Hang(asset, Backdrop::kLockedScreen);
}

/// A desktop remembers only the path, so it gets a copy that stays when the game is moved.
bool Desktop::Hang(const std::string& asset, Backdrop where) {
  const auto fail = [&](const std::string& why) {
    engine_.log.Write("ERROR: the desktop can't show " + asset + ": " + why);
    return false;
  };
  const fs::path file = FindFile(engine_, asset);
  if (file.empty()) return fail("there is no such picture");

  std::error_code error;
  const fs::path copy = fs::absolute(engine_.options.saves / "desktop" / file.filename(), error);
  const char* desktop = std::getenv("XDG_CURRENT_DESKTOP");
  const std::vector<Command> commands = BackdropCommands(desktop ? desktop : "", where, copy);
  if (commands.empty()) return fail("it has no known setting for it");

  fs::create_directories(copy.parent_path(), error);
  if (!error) fs::copy_file(file, copy, fs::copy_options::overwrite_existing, error);
  if (error) return fail(error.message());

  bool taken = false;
  for (const Command& command : commands) taken |= Succeeds(command);
  return taken || fail(commands.front().front() + " has failed");
}

}  // namespace engine
