// Play scripts: a player's session as text, played without a display and as fast as the machine
// can.
//
//   profile "Player" 1              fresh save folder, this player, game mode 0 to 3
//   start CHAPTER [PARAMETER]
//   wait SECONDS
//   click OBJECT                    where it is on top; fails when no point of it can be hit
//   click X Y                       also: press, move, release, each with an object or a point
//   drag OBJECT TARGET
//   drop ITEM TARGET                the item dragged from the bar onto the target
//   key CODE
//   type "text"
//   do STATEMENT                    calls an operation
//   reload                          closed the normal way, started again, the chapter continued
//   kill                            ended without closing, started again, the chapter continued
//   replay                          saves, and fails unless a fresh load shows the same room
//   picture FILE.png                what a player would see now
//   show VALUE                      prints it
//   expect VALUE = LITERAL          also != < <= > >= and ~ (contains); alone: is it true?
//   until VALUE ... within SECONDS  steps the clock until it holds
//
// Values: done E, started E, exists OBJECT, object OBJECT.property, room, recorded room, zone,
// has ITEM, saved path.to.field, log "text" (lines that hold it), sound "name" (times started),
// call STATEMENT. A # begins a comment.
#pragma once

#include <deque>
#include <filesystem>
#include <iosfwd>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/shared/game.h"
#include "platform/host/headless.h"
#include "tests/unit/temp_folder.h"

namespace tools {

/// One player's machine: the game on its own save folder, started, closed, killed, started again.
class Session {
 public:
  explicit Session(std::filesystem::path assets);

  void NewPlayer(const std::string& name, int game_mode);  // on a fresh save folder
  void StartChapter(const std::string& chapter, const std::optional<std::string>& parameter = {});
  void StartAgain(bool closed);  // the program ends, closed or not, and continues the chapter

  /// Saves and loads that on another machine; then gives what the room, its zones and the inventory
  /// show differently there. Five seconds pass, so that what moves has arrived.
  std::vector<std::string> ReplayDifferences();

  engine::Headless& hand();  // clicks, drags and lets time pass

  game::Game& game() const;
  engine::Engine& engine() const;

  /// The last lines that the game logged, of the last second only.
  std::string RecentLog() const;

 private:
  void Boot();

  const std::filesystem::path assets_;
  const TempFolder saves_;
  std::deque<std::pair<double, std::string>> recent_;  // what the engine logged, and when
  std::unique_ptr<engine::Engine> engine_;
  std::optional<engine::Headless> hand_;
  std::unique_ptr<game::Run> run_;
  std::string chapter_;
};

/// Plays one file. False at the first fault, which is written out as "FILE:LINE: expected ...,
/// was".
bool PlayScript(const std::string& file, const std::filesystem::path& assets, std::ostream& out);

}  // namespace tools
