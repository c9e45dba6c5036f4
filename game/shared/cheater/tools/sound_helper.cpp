// For whoever fits sounds to the game: which animations have just ended and how long they ran,
// which actions are done, and which use the last click asked for.
#include <cmath>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/motion/anim.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/tool.h"
#include "game/shared/events.h"

namespace game::cheater {
namespace {

// `SoundhelperInit` builds three panels of text lines and hooks into the animations and the hint
// events. From then on whatever ends reports to `SoundHelperShow`, which pushes it onto its panel;
// other code can do the same through the registered operations.
class SoundHelper : public ConsoleTool {
 public:
  SoundHelper(Game& game, Cheater& console)
      : ConsoleTool(game, console), overlay_(scene["obj_cheater_soundhelper"]) {
    RegisterOperations(
        console, {{"SoundhelperInit", [this] { SoundhelperInit(); }},
                  {"SoundHelperShow",
                   [this](std::string panel, std::string text) { SoundHelperShow(panel, text); }},
                  {"BbtPrg", [this](std::string event) { SoundHelperShow("UsePlace", event); }}});
  }

 private:
  static constexpr double kLineHeight = 20, kPanelGap = 30;

  void SoundhelperInit() {
    // Filled panels mean that this has run. A second run would wrap `play` twice and subscribe to
    // each event twice.
    if (!panels_.empty()) return;
    WatchAnimations();
    SoundHelperAdd("AnimPlay", 5);
    SoundHelperAdd("ActionsDone", 5);
    SoundHelperAdd("UsePlace", 1);
    for (const std::string& event : game_.hints->All()) {
      game_.events->AddSubscriber(event + "_end",
                                  [this, event] { SoundHelperShow("ActionsDone", event); });
    }
  }

  void WatchAnimations() {
    // The old function is captured before the new one is assigned, so the wrapper can pass the
    // call on to it.
    game_.anim->play = [this, play = game_.anim->play](const std::string& anim,
                                                       const std::string& func, Callback end,
                                                       const std::string& sfx) {
      // Without such an object there is no frame to read at the end, so the call goes through
      // unchanged.
      if (!scene.Exists(anim)) return play(anim, func, std::move(end), sfx);
      const auto ended = [this, anim, func, end = std::move(end)] {
        // Counts 60 frames to a second and rounds up to hundredths: 90 frames give 1.5. It is read
        // before `end` runs, which may start the animation again.
        const double seconds = std::ceil(scene[anim].frame * 100 / 60) / 100;
        SoundHelperShow("AnimPlay", func + " > " + engine::ToText(seconds));
        if (end) end();
      };
      play(anim, func, ended, sfx);
    };
  }

  void SoundHelperAdd(const std::string& panel, int lines) {
    std::vector<Object*>& texts = panels_[panel];
    // Taken after `panels_[panel]` has inserted the new entry, so the first panel is number 1 and
    // its lines start as "1_1", "1_2".
    const std::string number = std::to_string(panels_.size());
    for (int i = 0; i <= lines; ++i) {
      const std::string line = number + "_" + std::to_string(i);
      Object& text = Label("txt_cheater_soundhelper_" + panel + "_" + line, overlay_, 15);
      text.pos_y = next_title_ + kLineHeight * i;
      text.text = i == 0 ? panel : line;
      if (i == 0) {
        PaintLetters(text, {1, 0.85, 0.4});
      } else {
        texts.push_back(&text);
      }
    }
    // With 5 lines and a title at 20, the lines stand at 40 to 120 and the next title at 150.
    next_title_ += kLineHeight * lines + kPanelGap;
  }

  /// The newest is on top.
  void SoundHelperShow(const std::string& panel, std::string text) {
    // `find` does not add a panel for an unknown name. An added one would make `SoundhelperInit`
    // believe that it had already run.
    const auto found = panels_.find(panel);
    if (found == panels_.end() || !overlay_) return;  // what it watches outlives the console
    // Each swap puts the carried text into the line and picks up the old one for the next: A, B, C
    // with a new N become N, A, B, and C is dropped.
    for (Object* line : found->second) std::swap(line->text, text);
  }

  Object& overlay_;
  std::map<std::string, std::vector<Object*>> panels_;  // their lines, without the title
  double next_title_ = kLineHeight;
};

}  // namespace

ToolPtr MakeSoundHelper(Game& game, Cheater& console) {
  return std::make_unique<SoundHelper>(game, console);
}

}  // namespace game::cheater
