#pragma once

#include <sys/types.h>

#include <optional>
#include <string>
#include <vector>

#include "platform/host/backdrops.h"
#include "platform/services.h"

namespace engine {

class Engine;

/// The outside services as far as a desktop has them. What it lacks is logged.
class Desktop : public Services {
 public:
  explicit Desktop(Engine& engine) : engine_(engine) {}

  void OpenPage(const std::string& address) override;
  void KeepAwake(bool on) override;
  bool CopyToDocuments(const std::string& asset) override;
  bool SetWallpaper(const std::string& asset) override;
  /// Its picture becomes that of the locked screen.
  bool InstallScreensaver(const std::string& asset) override;

 private:
  std::optional<pid_t> Run(Command command);
  bool Succeeds(const Command& command);
  bool Hang(const std::string& asset, Backdrop where);

  Engine& engine_;
  std::vector<pid_t> children_;
};

}  // namespace engine
