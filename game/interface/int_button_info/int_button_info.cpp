// The rules of a minigame in a sentence, and a small button where there is more to say.

#include "game/levels/common/hud.h"
#include "game/levels/common/motion/anim.h"
#include "game/shared/interface/click_button.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"

namespace game::int_button_info {
namespace {

constexpr const char* kMore = "spr_int_button_info_hint";

class InfoLook : public InfoPlate {
 public:
  using InfoPlate::InfoPlate;

  void Init(double depth) override {
    InfoPlate::Init(depth);
    // The press only goes to the hud. What it may open is the function that ShowAnim puts into
    // ButtonInfoHintFunc.
    BindButton(game_, {.zone = kMore, .press = [this] { game_.hud->ButtonInfoHint_Click(); }});
  }

  void UpdateInfoAnim() override {
    Object& text = scene["txt_int_button_info"];
    // The words are swapped while they can't be seen: 0.2 s out, the new text, 0.2 s in. The new
    // text is read when the fade begins, not when it ends.
    Fade(text, {1, 0, 0.2, 0}, [&text, info = game_.hud->GetInfoText()] {
      text.text = info;
      Fade(text, {0, 1, 0.2, 0});
    });
  }

 private:
  void ShowAnim(Callback end) override {
    scene["txt_int_button_info"].text = game_.hud->GetInfoText();
    game_.anim->Light(skin().name(), true, {.end = std::move(end)});
    if (!game_.hud->GetInfoLongText()) return;
    // The long text is asked for again at the click, so the dialog shows what holds at that
    // moment, and nothing opens if there is none by then.
    game_.hud->ButtonInfoHintFunc = [this] {
      if (const auto text = game_.hud->GetInfoLongText()) game_.iface->DialogShow(*text);
    };
    OfferMore(true);
  }

  void HideAnim(Callback end) override {
    game_.anim->Light(skin().name(), false, {.end = std::move(end)});
    OfferMore(false);
  }

  // Input changes at once, so the small button takes no clicks while it still fades out. The fade
  // starts from the present alpha and doesn't jump when it is turned round halfway.
  void OfferMore(bool on) {
    Object& more = scene[kMore];
    more.input = on;
    Fade(more, {more.alp, on ? 1.0 : 0.0, 0.3, 0});
  }
};

const Registration kModule("assets/interface/int_button_info/int_button_info", Make<InfoLook>);

}  // namespace
}  // namespace game::int_button_info
