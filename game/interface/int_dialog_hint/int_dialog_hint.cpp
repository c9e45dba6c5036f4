// A postcard from the room that the hint means.

#include "game/levels/common/library.h"
#include "game/levels/common/port/port.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/travel.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"

namespace game::int_dialog_hint {
namespace {

// The fade of the whole card and the change of the label's colour on hover both take their time
// from here.
constexpr double kFade = 0.3;
constexpr const char* kButton = "obj_int_dialog_hint_teleport";
constexpr const char* kLabel = "txt_int_dialog_hint_teleport";
constexpr const char* kMiniature = "spr_int_dialog_hint";

// The room arrives through Offer, which fills in the picture and the name and binds both click
// targets to it. MouseDown then gets that room, while the close button and the way out only call
// Hide.
class PostcardLook : public DialogHint {
 public:
  using DialogHint::DialogHint;

  void Init(double depth) override {
    DialogHint::Init(depth);
    scene[kButton].on_enter = [this](const engine::Pointer&) { HoverButton(true); };
    scene[kButton].on_leave = [this](const engine::Pointer&) { HoverButton(false); };
    // The picture has no focus light of its own, so the list is empty, unlike that in HoverButton.
    scene[kMiniature].on_enter = [this](const engine::Pointer&) { Hover(game_, {}, true); };
    scene[kMiniature].on_leave = [this](const engine::Pointer&) { Hover(game_, {}, false); };
    BindButton(game_, {.zone = "obj_int_dialog_hint_close", .press = [this] { Hide(); }});
    BindWayOut(game_, Part("obj", "exit"), [this] { Hide(); });

    game_.library->SetButtonTextColor({{kLabel, 20}}, {.outline = 1});
    const std::string language = game_.port->ios_lang();
    if (language != "de" && language != "fr") return;
    // German and French get smaller type, for the button and for the text of the hint. Other
    // languages have left by the return above.
    scene[kLabel].fontsize = 18;
    scene["txt_int_dialog_hint"].fontsize = 22;
  }

 private:
  void Offer(const std::string& room) override {
    scene[kMiniature].res = Miniature(game_, room);
    Part("txt", "room_name").text = "pop_" + ShortName(room);
    // Each offer replaces both press handlers, so a click leads to the room offered last. The name
    // is captured by copy, because the reference need not outlive this call.
    for (const char* name : {kButton, kMiniature}) {
      scene[name].on_press = [this, room](const engine::Pointer&) { MouseDown(room); };
    }
  }

  void ShowAnim(Callback end) override { Fade(root(), {0, 1, kFade, 2}, std::move(end)); }
  void HideAnim(Callback end) override { Fade(root(), {1, 0, kFade, 2}, std::move(end)); }

  void HoverButton(bool on) {
    Hover(game_, {"spr_int_dialog_hint_teleport_focus"}, on);
    const auto [r, g, b] = on ? Library::ButtonTextColorEnter() : Library::ButtonTextColorLeave();
    Object& label = scene[kLabel];
    // The change starts from the colour that the label has now, so that a pointer leaving early
    // causes no jump. The time shrinks as alp grows: 0.3 s at alp 0, 0.15 s at 0.5.
    label.Animate("color_rgb", {{.a = label.color_r, .b = label.color_g, .c = label.color_b},
                                {.time = kFade * (1 - label.alp), .a = r, .b = g, .c = b}});
  }
};

const Registration kModule("assets/interface/int_dialog_hint/int_dialog_hint", Make<PostcardLook>);

}  // namespace
}  // namespace game::int_dialog_hint
