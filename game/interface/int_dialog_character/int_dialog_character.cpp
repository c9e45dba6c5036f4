// A dark cloth in a brass rim, on which what is said stands.

#include "game/interface/dialog_look.h"
#include "game/shared/interface/dialog_character.h"

namespace game::int_dialog_character {
namespace {

class CharacterLook : public DialogLook<DialogCharacter> {
 public:
  explicit CharacterLook(Game& game) : DialogLook(game) {
    // The size is fixed, so the cloth stays the same however much is said on it.
    box_ = {.corner = {87, 63}, .middle = {4, 2}, .fixed = {600, 300}};
  }

  void Init(double depth) override {
    DialogLook::Init(depth);
    // A press on this zone carries the conversation on.
    scene["obj_int_dialog_character_input"].on_press = [this](const engine::Pointer&) {
      ContinueClick();
    };
    // Only the lights of the three answers are bound here, each slot with the sprite named after
    // it plus "_focus".
    for (const char* question : {"1", "2", "3"}) {
      const std::string slot = std::string("spr_int_dialog_character_choise_") + question;
      BindButton(game_, {.zone = slot, .lights = {slot + "_focus"}});
    }
  }

 private:
  static constexpr double kChange = 0.4;

  void ShowAnim(Callback end) override {
    // ChangeBeginAnim darkens this object, and a dialogue that ends in the middle of a change
    // leaves it dim. The animation has to stop first, or it would go on writing over the 1 that is
    // set next.
    Object& words = scene["obj_int_dialog_character"];
    words.StopAnimation("alp");  // of a dialogue that was cut short
    words.alp = 1;
    DialogLook::ShowAnim(std::move(end));
  }

  /// The same words once more don't flicker.
  void ChangeBeginAnim(const std::string& text, Callback end) override {
    const engine::Strings& strings = game_.engine.strings;
    // What Find returns for each text is compared, not the names by which the texts are asked for.
    if (strings.Find(scene["txt_int_dialog_character"].text) == strings.Find(text)) {
      // The callback must still come, or the dialogue would wait for a fade that never began. Soon
      // hands it to the timeline instead of calling it from in here.
      return game_.engine.timeline.Soon(std::move(end));
    }
    game_.anim->Light("obj_int_dialog_character", false,
                      {.time = kChange, .end = std::move(end), .ease = 1});
  }

  // The second half of a change: the words come back in 0.4 s, as long as they took to go. After
  // words that stayed the same they are still lit, so nothing is seen to move.
  void ChangeProcAnim(Callback end) override {
    game_.anim->Light("obj_int_dialog_character", true, {.time = kChange, .end = std::move(end)});
  }
};

const Registration kModule("assets/interface/int_dialog_character/int_dialog_character",
                           Make<CharacterLook>);

}  // namespace
}  // namespace game::int_dialog_character
