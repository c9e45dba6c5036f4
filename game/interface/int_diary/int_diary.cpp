// An open book with the player's name on its first page.

#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"
#include "game/shared/operations.h"

namespace game::int_diary {
namespace {

constexpr double kFade = 0.5;
constexpr double kNameWidth = 114, kLargest = 28, kSmallest = 8;

// The widget's own operations show and hide without condition. Those on the facade look at the
// show flag first, which changes only when a fade has ended.
class Diary : public Widget {
 public:
  explicit Diary(Game& game) : Widget(game, "int_diary") {}

  void Init(double depth) override {
    Widget::Init(depth);
    RegisterOperations(*this, {{"Show", &Diary::Show}, {"Hide", &Diary::Hide}});
    // DiaryShow works as a switch: it closes a book that is fully open. DiaryHide does nothing
    // while the book is still fading in, because show is false until ShowEnd.
    RegisterOperations(facade(),
                       {{"DiaryShow", [this] { show ? Hide() : Show(); }}, {"DiaryHide", [this] {
                                                                              if (show) Hide();
                                                                            }}});
    BindButton(game_, {.zone = "spr_int_diary_btn_close",
                       .press = [this] { Hide(); },
                       .lights = {"spr_int_diary_btn_close_light"},
                       .sound = "reserved/aud_guidance"});
  }

 private:
  void ShowAnim(Callback end) override {
    // The root takes input from the start of the fade in until HideEnd, so the book is there for
    // the pointer during both fades.
    root().input = true;
    Fade(root(), {0, 1, kFade}, std::move(end));
    Object& name = Part("txt", "name");
    name.text = game_.engine.profiles.current().value_or("");
    // The size is set back to the largest first, since a longer name may have shrunk it earlier.
    // It then falls by one until the name fits into 114: too wide at 28 and 27 but not at 26, it
    // stays at 26. At 8 it stops, even if the name is still too wide.
    name.fontsize = kLargest;
    while (name.DrawnSize().w > kNameWidth && name.fontsize > kSmallest) --name.fontsize;
  }

  void HideAnim(Callback end) override {
    game_.sounds->SoundSfx("reserved/aud_click_menu");
    Fade(root(), {1, 0, kFade}, std::move(end));
  }

  // Only the close button is switched here; the input of the root follows the opening and closing
  // of the book.
  void SetInput(bool on) override { Part("spr", "btn_close").input = on; }

  void ShowEnd() override {
    show = true;
    CallIfLoaded(game_, "level", "TutorialFirst", {"tutorial_diary"});
  }

  void HideEnd() override { show = root().input = false; }

  bool show = false;  // from the end of the fade in to the end of the fade out
};

const Registration kModule("assets/interface/int_diary/int_diary", Make<Diary>);

}  // namespace
}  // namespace game::int_diary
