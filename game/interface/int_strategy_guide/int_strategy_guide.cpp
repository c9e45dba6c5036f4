// A leaf from the finder's notebook, with photographs stuck on it.

#include "game/levels/common/library.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/strategy_guide.h"

namespace game::int_strategy_guide {
namespace {

constexpr double kFade = 0.6;
constexpr int kChapters = 8;

class NotebookLook : public StrategyGuide {
 public:
  explicit NotebookLook(Game& game) : StrategyGuide(game) {
    // Counted from 0, entry n has places for n images: entry 1 has a single one at 95, -200, and
    // entry 4 fills two rows of two, at x -100 and 95.
    PAGE_CONTENT_DATA = {{
        {600, {}},
        {500, {{95, -200}}},
        {500, {{95, -200}, {95, -60}}},
        {500, {{95, -200}, {95, -60}, {95, 80}}},
        {300, {{-100, -200}, {95, -200}, {-100, -60}, {95, -60}}},
        {300, {{-100, -200}, {95, -200}, {-100, -60}, {95, -60}, {95, 80}}},
        {300, {{-100, -200}, {95, -200}, {-100, -60}, {95, -60}, {-100, 80}, {95, 80}}},
    }};
  }

  void Init(double depth) override {
    StrategyGuide::Init(depth);
    Bind("btn", "button_close", [this] { ButtonCloseMouseDown(); });
    Bind("btn", "button_toc", [this] { ButtonTOCMouseDown(); });
    Bind("btn", "button_next", [this] { ButtonNextMouseDown(); });
    Bind("btn", "button_prev", [this] { ButtonPrevMouseDown(); });
    for (int i = 1; i <= int(GuideBook::kImages); ++i) {
      // The images have their glow in a "grd" object, unlike the buttons with their "spr". The
      // number is captured by value, so each image opens its own picture.
      Bind(
          "obj", "page_image_" + std::to_string(i), [this, i] { ImageShow(i); }, "grd");
    }
    // The empty action gives the chapters their glow and hover sound, but no press from here.
    for (int i = 1; i <= kChapters; ++i) Bind("obj", "toc_chapter_" + std::to_string(i), {});
    BindWayOut(game_, Part("wnd", "image"), [this] { ImageHide(); });

    game_.library->SetButtonTextColor({{"txt_int_strategy_guide_button_close", {}}},
                                      {.outline = Library::ButtonTextOutlineColor().size});
    const std::string language = game_.port->ios_lang();
    // German and French pages get a font size of their own; other languages keep the one from the
    // scene.
    if (language == "de" || language == "fr") Part("txt", "page").fontsize = 18;
  }

 private:
  // Ties a zone to its glow by name: "button_next" is lit by "button_next_focus". Without an
  // action the press stays null, since the wrapper would otherwise play the click and then call an
  // empty function.
  void Bind(const std::string& kind, const std::string& part, const Callback& action,
            const std::string& light = "spr") {
    const Callback press = [this, action] {
      game_.sounds->SoundSfx("reserved/aud_click_menu");
      action();
    };
    BindButton(game_, {.zone = Part(kind, part).name(),
                       .press = action ? press : nullptr,
                       .lights = {Part(light, part + "_focus").name()},
                       .sound = "reserved/aud_guidance"});
  }

  void ShowAnim(Callback end) override { Fade(skin(), {0, 1, kFade, 0}, std::move(end)); }
  void HideAnim(Callback end) override {
    // The order matters to whoever waits: the fade is over first, then end runs, and only then is
    // the common timer set active again.
    Fade(skin(), {1, 0, kFade, 0}, [this, end = std::move(end)] {
      end();
      scene.Optional("tmr_common_anm").active = true;
    });
  }

  // Pages turn with the standard animations; only the fade of the whole leaf is this look's own.
  void PageShowAnim(Object& page, Callback end) override {
    StdPageShowAnimation(page, std::move(end));
  }
  void PageHideAnim(Object& page, Callback end) override {
    StdPageHideAnimation(page, std::move(end));
  }
};

const Registration kModule("assets/interface/int_strategy_guide/int_strategy_guide",
                           Make<NotebookLook>);

}  // namespace
}  // namespace game::int_strategy_guide
