// The captain's cabin on the ghost ship. The only living member of the crew is a mouse.

#include <array>
#include <optional>

#include "game/levels/common/search/search.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/rooms.h"

namespace game::onship {
namespace {

// Sets up a search and lets a mouse squeak when its animation reaches certain frames. PreOpen sees
// that the animation runs, and Open starts a listener that reads the frame every 0.075 seconds for
// as long as the room is current. The member listening_ keeps a second listener from starting
// beside the first.
constexpr const char* kMouse = "anm_onship_anm";

struct Frames {
  double from, to;
};
// Both ends belong to a range. The ranges must not overlap: in a shared frame each would take the
// other for the last one, and the mouse would squeak at every step.
constexpr std::array<Frames, 2> kSqueaks{{{0, 15}, {585, 609}}};  // as the mouse looks out

class OnShip : public StoryPlace {
 public:
  explicit OnShip(Game& game) : StoryPlace(game, "ho_onship") {}

  void Init() override {
    const std::string crossbow = "anm_onship_anm_unmark_ccc";
    EnteredFrom("rm_behindpicture")
        .Add(Search{
            .things = {{"aaa"},
                       {"bbb", 2},
                       {"ccc"},
                       {"ddd"},
                       {"eee"},
                       {"fff"},
                       {"ggg"},
                       {"hhh"},
                       {"iii"},
                       {"jjj"},
                       {"kkk"},
                       {"lll"}},
            .unlocks = {{.thing = "ccc",
                         .parts = 1,
                         .action = {Play(crossbow, "click_arrow", "aud_use_arrow_crossbow_onship")},
                         .end = {LastFrame(crossbow, "click_arrow")}}},
            .reward = "inv_pick",
            .ambience = "aud_behindpicture_env"});
  }

  void PreOpen() override {
    // A running animation goes on from where it is; only one that has stopped is started.
    if (Object& mouse = scene[kMouse]; !mouse.playing()) mouse.Play("static");
  }

  void Open() override {
    if (!listening_) ListenToMouse();
  }

 private:
  void ListenToMouse() {
    const double frame = scene[kMouse].frame;
    for (size_t i = 0; i < kSqueaks.size(); ++i) {
      // A range squeaks once as it is entered: frame 3 sounds, frame 8 is skipped because range 0
      // was the last. It can sound again only after the other range has had its turn.
      if (frame < kSqueaks[i].from || frame > kSqueaks[i].to || last_squeak_ == i) continue;
      last_squeak_ = i;
      game_.sounds->SoundSfxGame("aud_mouse_onship", 0.04, std::pair{1, 5});
    }
    listening_ = game_.rooms->GetCurrent() == module_name();
    if (listening_) game_.timers->StartTimer(0.075, [this] { ListenToMouse(); });
  }

  bool listening_ = false;
  // Empty until the first squeak, and so unequal to either index; a plain 0 would silence the
  // first range at the start.
  std::optional<size_t> last_squeak_;
};

const Registration kModule("assets/levels/level/ho_onship/mod_onship", Make<OnShip>);

}  // namespace
}  // namespace game::onship
