// The root of all screens that only phones have, and what a phone asks the game.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game::port {

class PortCommon : public engine::Module {
 public:
  explicit PortCommon(Game& game);

  void Init();
  void Destroy();
  /// The phone makes its checks, and then the game goes on with this.
  void CheckConnections(Callback continuation);
  std::string GetLastTriggerNotDone() const;

  /// Each adds its entries to a list of notifications.
  using Handler = std::function<void(Value& entries)>;
  std::vector<Handler> handlers;
  void Handler_AbsenceGame(Value& entries) const;
  static void Handler_Test(Value& entries);  // for a developer who wants to see some soon

 private:
  Object& root() const { return game_.scene.Optional(module_name()); }
  void SetVisible(bool on);
  void InstallGetters();
  void AddLayoutOperations();
  void OnSendNotifications() const;
  void OnLoadingComplete();

  Game& game_;
  engine::Subscription notifications_, loading_;
  Callback continuation_;
  bool started_ = false;
};

/// Hangs the root of a module into that of all of them.
void AttachToRoot(Game& game, const std::string& module, double depth);

}  // namespace game::port
