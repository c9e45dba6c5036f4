// Pictures that fill the stage, and the words on the edge of the stage below them.

#include "game/interface/dialog_look.h"
#include "game/shared/interface/dialog_story.h"

namespace game::int_dialog_story {
namespace {

// A change of the words has two halves: ChangeBeginAnim puts the old ones out and reports through
// its callback, and ChangeProcAnim lights the new ones with nobody waiting for it.
class StoryLook : public DialogLook<DialogStory> {
 public:
  explicit StoryLook(Game& game) : DialogLook(game) { at_edge_ = {"skip", "continue"}; }

  void Init(double depth) override {
    DialogLook::Init(depth);
    // A click on the large field and one on the continue button do the same.
    for (const char* zone : {"obj_int_dialog_story_input", "obj_int_dialog_story_continue"}) {
      scene[zone].on_press = [this](const engine::Pointer&) { ContinueClick(); };
    }
  }

 private:
  static constexpr double kChange = 0.15;

  void ChangeBeginAnim(Callback end) override {
    game_.anim->Light("txt_int_dialog_story", false,
                      {.time = kChange, .end = std::move(end), .ease = 1});
  }
  void ChangeProcAnim() override {
    game_.anim->Light("txt_int_dialog_story", true, {.time = kChange});
  }

  /// The portrait stays until another one comes.
  void LoadCharacter(const std::string& name) override {
    const auto portrait = [](const std::string& who) {
      return "spr_int_dialog_story_character_" + who;
    };
    // The same name again keeps the picture as it is. An empty name before the first portrait also
    // ends here, since character_ starts empty.
    if (name == character_) return;
    // The old portrait is found by the name in character_, so it must go before that is
    // overwritten.
    scene[portrait(character_)].Delete();
    character_ = name;
    Object& picture = scene.Create(portrait(name), engine::Kind::kSprite);
    picture.res = "assets/interface/resources/story_characters/" + name;
    picture.AttachTo("obj_int_dialog_story_character");
  }

  std::string character_;
};

const Registration kModule("assets/interface/int_dialog_story/int_dialog_story", Make<StoryLook>);

}  // namespace
}  // namespace game::int_dialog_story
