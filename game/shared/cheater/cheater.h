// The developers' console: a panel behind Alt+F1, hot keys (hot_keys.h), and the means to move
// through the story without playing it (executor.h). A player's program holds none of it.
//
// Lists and tools (tools/tool.h) are operations of this module and are reached by name, through
// Tool.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/cheater/executor.h"
#include "game/shared/cheater/hot_keys.h"
#include "game/shared/cheater/tools/tool.h"
#include "game/shared/game.h"

namespace game::cheater {

class Cheater : public engine::Module {
 public:
  // A list shows so many columns of so many records.
  static constexpr int LINE_MAX_COUNT = 35, COLUMN_MAX_COUNT = 5, RECORD_WIDTH = 160;

  struct Paging {
    int room = 0, progress = 0;  // columns that are paged away
    int done_amount = 0;         // events left out because they are done
  };

  explicit Cheater(Game& game);

  void Init();
  void Destroy();

  bool IsLdCheater();  // super-cheat mode
  bool IsSoundCheater();

  void UpdateRoom(const std::optional<std::string>& room);
  void StartUpdateSubroom(const std::string& zone);
  /// The room that the player is in, or on his way to.
  std::string room() const;

  /// Opens or closes the list "room", "progress" or "execute", and closes the others.
  void ButtonDown(const std::string& list);
  void Close();
  bool IsListOpen(const std::string& list) const;

  void SkipVideo();
  void BotTryStartStop();
  Value Tool(const std::string& name, const engine::Arguments& arguments = {});

  Executor& executor() { return executor_; }

  Paging column;
  bool is_show_done = false;

 private:
  double MarkerWidth();
  void InitButtons();
  void Button(const std::string& part, const std::string& name, Callback press);
  void ButtonMouseEnter(const std::string& part, const std::string& name);
  void ButtonMouseLeave(const std::string& part, const std::string& name);
  void Arrow(const std::string& list, const std::string& side);
  void HeightChange();
  void ChangeMode();
  void SoundOnOff();
  void ControlButtons(const std::map<std::string, bool>& enabled);  // only tints them
  void ButDown();
  void UpdateSubroom(const std::string& zone);
  void ShowFPS(bool on);
  void HandleAltF1();
  void BotInit();

  Game& game_;
  Scene& scene;
  Executor executor_;
  HotKeys hot_keys_;
  std::vector<ToolPtr> tools_;
  std::vector<engine::Subscription> subscriptions_;
  std::optional<double> marker_width_;
  std::string room_;
  bool wide_ = false;  // buttons for a finger
  bool sound_on_ = true;
  std::optional<std::string> target_name_;  // what the latest hint points at
};

}  // namespace game::cheater
