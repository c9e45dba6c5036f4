#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/shared/game.h"

namespace game {

enum class Step { kPreOpen, kOpen, kPreClose, kClose };
enum class When { kBefore, kAfter };

/// Extra handlers around the steps of rooms, zones and close-ups: notes, ambience, ambient videos.
class StepHandlers {
 public:
  void ZRMeventAdd(When when, Step step, std::string_view place, Callback handler);
  void ZRMeventRun(When when, Step step, std::string_view place) const;

 private:
  std::map<std::pair<std::pair<When, Step>, std::string>, std::vector<Callback>> handlers_;
};

/// Shows one place at a time and switches through black: 0.5 s down, 0.5 s up. Into a zoomable room
/// and out of it the camera moves instead, for 0.5 s.
class Rooms {
 public:
  explicit Rooms(Game& game);

  static constexpr const char* kHub = "room_hub";  // where rooms wait that aren't shown

  /// Only Navigation calls this.
  void Switch(const std::string& room);
  /// The room on screen, "" before the first.
  const std::string& GetCurrent() const { return current_; }
  const std::string& GetPrevious() const { return previous_; }  // that was on screen before it
  PlaceModule* Current() const;

  void SetAutosave(bool on) { is_autosave_ = on; }
  bool autosave() const { return is_autosave_; }
  void SetCurrentRoomActive(bool active);
  void SetCurrentRoomInput(bool input);
  bool switching() const { return switching_; }
  /// On the way out: nothing opens in this room any more.
  bool leaving() const { return switching_ && !target_.empty(); }

  StepHandlers steps;
  /// The hook of a place between the extra handlers of this step.
  void RunStep(Step step, const std::string& place, const Callback& hook);

 private:
  void Execute(const std::string& room, Step step);
  void CloseAllThatIsOpen();
  bool IsZoomable(const std::string& room) const;
  void UnderBlack();
  void ZoomOver();
  void Leave(const std::string& room);
  void Enter();
  void Shown();

  Game& game_;
  std::string current_, previous_, target_;
  bool is_autosave_ = false, switching_ = false;
};

}  // namespace game
