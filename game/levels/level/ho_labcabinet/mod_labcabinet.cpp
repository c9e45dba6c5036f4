// The cabinet of the laboratory. Among all that was put there by order, somebody keeps an eye on
// whoever searches it.

#include "game/levels/common/locks.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/rooms.h"

namespace game::labcabinet {
namespace {

// Sets up a search and lets an eye in the cabinet look towards the pointer. PreOpen moves the eye
// once, and from then on MoveEye calls itself through a timer. Nothing stops the chain from
// outside: it ends when a step finds another room current or win_labcabinet done, and the next
// PreOpen starts it again.
class LabCabinet : public StoryPlace {
 public:
  explicit LabCabinet(Game& game) : StoryPlace(game, "ho_labcabinet") {}

  void Init() override {
    EnteredFrom("rm_class")
        .Add(Search{.things = {{"aaa", 2},
                               {"bbb"},
                               {"ccc"},
                               {"ddd"},
                               {"eee"},
                               {"fff"},
                               {"ggg"},
                               {"hhh"},
                               {"iii"},
                               {"jjj", 2},
                               {"kkk"},
                               {"lll"}},
                    .unlocks = {{.thing = "eee",
                                 .parts = 1,
                                 .action = {Play("anm_labcabinet_unmark_eee", "use_butterfly",
                                                 "aud_butterfly_ho_labcabinet")},
                                 .end = {Remove("anm_labcabinet_unmark_eee")}}},
                    .reward = "inv_wisp1",
                    .ambience = "aud_class_env",
                    .tutorial = "tutorial_ho"});
  }

  void PreOpen() override { MoveEye(); }

 private:
  /// The pupil follows the pointer, as long as there is something to find.
  void MoveEye() {
    constexpr double kReach = 15, kTime = 0.25;
    const Object& cabinet = scene[module_name()];
    // Taken in the cabinet's own coordinates, into which the pointer is brought as well, so that
    // one can be subtracted from the other.
    const Point eye = scene["spr_labcabinet_eye"].PositionIn(cabinet);
    Point cursor = game_.engine.input.cursor();
    cabinet.ToOwn(cursor);  // two fingers may have zoomed it
    // The pupil moves by a small share of the distance: a pointer 683 to the right of the eye
    // gives 15 * 683 / 1366 = 7.5. Left and up give negative values.
    const Point to{kReach * (cursor.x - eye.x) / 1366, kReach * (cursor.y - eye.y) / 768};
    Object& pupil = scene["spr_labcabinet_eye_move"];
    // The first key is where the pupil is now, so a new target takes over in the middle of a
    // movement without a jump.
    pupil.Animate("pos_xy", {{.a = pupil.pos_x, .b = pupil.pos_y},
                             {.time = kTime, .ease = 2, .a = to.x, .b = to.y}});
    // The test comes after the movement, so even a cabinet that is already done turns its eye once
    // on opening.
    if (game_.rooms->GetCurrent() != module_name() || game_.flags->Done("win_labcabinet")) return;
    // A direct call would recurse without end; the timer returns to the game loop between two
    // steps.
    game_.timers->StartTimer(0, [this] { MoveEye(); });
  }
};

const Registration kModule("assets/levels/level/ho_labcabinet/mod_labcabinet", Make<LabCabinet>);

}  // namespace
}  // namespace game::labcabinet
