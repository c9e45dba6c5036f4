// A companion who sits beside the buttons and is carried to places that the player can't reach. A
// step of his is a use whose item is `kCarried` and whose name holds "use_elf" or "use_mouse"; its
// action begins with his jump and ends with his return.
//
// All he does is a video. One that is "shown" hangs below the root, a "parked" one out of sight.
#pragma once

#include <initializer_list>
#include <optional>
#include <string>

#include "game/shared/interface/widget.h"
#include "game/shared/navigation.h"

namespace game::int_simon {

inline constexpr const char* kCarried = "obj_simon_cursor_drag";

/// His own cursors, and their looks in the main and in the bonus chapter.
enum CompanionCursor {
  CURSOR_SIMON_USE = CURSOR_TALK + 1,
  CURSOR_SIMON_HOWER,
  CURSOR_SIMON_DRAG,
  CURSOR_HELPER2,
  CURSOR_HELPER2_HOWER,
  CURSOR_HELPER2_DRAG,
  CURSOR_HELPER3,
  CURSOR_HELPER3_HOWER,
  CURSOR_HELPER3_DRAG
};

class Simon : public Widget {
 public:
  explicit Simon(Game& game);
  void Init(double depth) override;

  void SimonGet();
  void SimonFirstVid();
  void SimonStaticStart();  // he idles: the base video and one of three others, in turns
  void SimonVidStart();     // he asks for attention ...
  void SimonVidEnd();       // ... until this
  void SimonSetVisible(bool here);
  void SimonVoc(const std::string& video);
  void SimonVocStop();
  void LoadAnotherPrg(
      const std::optional<std::string>& person);  // elf or mouse, as the story has it

  // --- carrying (carrying.cpp)
  void SimonActiveCursor();
  void SimonDrag(const std::string& dragged);
  void SimonDeActiveCursor();
  void SimonEnterZone(const std::optional<std::string>& zone);  // without its "zz_"
  void SimonLeaveZone();
  void SimonJump(Callback end = {});
  void SimonReturn();

 private:
  using Videos = std::initializer_list<const char*>;
  Object& Video(const std::string& name) const { return scene["vid_simon_" + name]; }
  Object& carried_look() const { return scene["anm_simon_cursor_state"]; }
  void Play(const std::string& video, Callback end = {});  // shown, from its start
  void Park(Videos videos);
  void PutAway(Videos videos);  // parked and stopped
  void PlayThenIdle(const char* video);
  void SimonStaticStop();
  void SetHere(bool here);
  void Grow(bool up, const std::string& id);
  void EventAnimEnd(const std::string& id);
  void WideScreenUpdate() override { root().pos_x = POSITION - Beyond(); }

  bool IsMouse() const;  // one stretch of the main chapter
  int Dress(int cursor) const;

  void BindCarrying();
  void OverZone(bool over);
  void SitDown();

  static constexpr const char* kParked = "obj_simon_vid_root";

  bool drag_simon = false;  // from the pick-up until a cancel or the return
  bool attention = false;
  std::string voice_;
};

}  // namespace game::int_simon
