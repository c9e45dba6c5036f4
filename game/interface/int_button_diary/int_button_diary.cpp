/*
 * Draws the diary button, which hangs in a holder of the menu button. A press on its zone plays
 * the click sound and then calls DiaryShow on the "interface" module by name, so this code holds
 * no diary state and needs none of the diary's types.
 */
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"
#include "game/shared/operations.h"

namespace game::int_button_diary {
namespace {

class DiaryButton : public Widget {
 public:
  explicit DiaryButton(Game& game) : Widget(game, "int_button_diary") {
    holder_ = "obj_int_button_menu_button_diary";
  }

  void Init(double depth) override {
    Widget::Init(depth);
    BindButton(game_, {.zone = "obj_int_button_diary",
                       .press = [this] { MouseDown(); },
                       .sound = "reserved/aud_guidance"});
  }

 private:
  void MouseDown() {
    game_.sounds->SoundSfx("reserved/aud_click_menu");
    CallIfLoaded(game_, "interface", "DiaryShow");
  }
};

const Registration kModule("assets/interface/int_button_diary/int_button_diary", Make<DiaryButton>);

}  // namespace
}  // namespace game::int_button_diary
