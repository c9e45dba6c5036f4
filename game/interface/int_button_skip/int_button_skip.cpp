// Two arrows that fill with light.

#include "game/interface/recharge_look.h"
#include "game/levels/common/port/port.h"

namespace game::int_button_skip {
namespace {

class SkipLook : public RechargeLook {
 public:
  explicit SkipLook(Game& game) : RechargeLook(game, kSkip, "reload_begin", "reload") {
    // Set in the constructor, so the value stands before Init of the base runs.
    RELOAD_BEGIN_ANIM_TIME = 1;
  }

  void Init(double depth) override {
    RechargeLook::Init(depth);
    BindButton(game_, {.zone = "obj_int_button_skip_impl",
                       .press = [this] { MouseDown(); },
                       .lights = {"spr_int_button_skip_button_focus",
                                  "txt_int_button_skip_button_focus"}});
    // German and French get smaller words. The plain label and its lit copy change together, or
    // they would no longer cover each other.
    const std::string language = game_.port->ios_lang();
    if (language != "de" && language != "fr") return;
    for (const char* text : {"txt_int_button_skip_button", "txt_int_button_skip_button_focus"}) {
      scene[text].fontsize = 20;
    }
  }

 private:
  // The base changes over first, then the opening is played, and only for a recharge that starts
  // from its beginning. One that is taken up midway goes without the opening.
  void ChangeToReload(bool from_begin) override {
    RechargeLook::ChangeToReload(from_begin);
    if (from_begin) PlayBegin();
  }
};

const Registration kModule("assets/interface/int_button_skip/int_button_skip", Make<SkipLook>);

}  // namespace
}  // namespace game::int_button_skip
