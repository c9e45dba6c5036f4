#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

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
  void SetWallpaper(const std::string& asset) override;
  void InstallScreensaver() override;

 private:
  void Run(std::vector<std::string> command);

  Engine& engine_;
  std::vector<pid_t> children_;
};

}  // namespace engine
