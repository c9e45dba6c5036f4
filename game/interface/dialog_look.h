// What the looks of the dialogs that tell the story have in common: they fade in and out, and their
// skip button keeps to the right edge.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/port/port.h"
#include "game/shared/interface/looks.h"

namespace game {

template <typename Dialog>
class DialogLook : public Dialog {
 public:
  using Dialog::Dialog;

  void Init(double depth) override {
    Dialog::Init(depth);
    Game& game = this->game_;
    const std::string name = this->module_name();
    const std::string label = "txt_" + name + "_skip", light = label + "_focus";
    BindButton(game, {.zone = "obj_" + name + "_skip",
                      .press = [this] { this->SkipClick(); },
                      .lights = {light}});
    const std::string language = game.port->ios_lang();
    if (language != "de" && language != "fr") return;
    for (const std::string& text : {label, light}) game.scene[text].fontsize = 24;
  }

 protected:
  void ShowAnim(Callback end) override { Fade(this->root(), {0, 1, kShow}, std::move(end)); }
  void HideAnim(Callback end) override { Fade(this->root(), {1, 0, kShow}, std::move(end)); }
  void SkipShowAnim(Callback end) override {
    Fade(this->Part("obj", "skip"), {0, 1, kAppear}, std::move(end));
  }
  void SubtitleAnim(bool on) override {
    for (const char* part : {"txt", "spr"}) {  // the words, and what may lie behind them
      const Object& object = this->Part(part, "subtitle");
      if (object) this->game_.anim->Light(object.name(), on, {.time = kAppear, .ease = 3});
    }
  }

  void WideScreenUpdate() override {
    for (const char* button : at_edge_) {
      Object& object = this->Part("obj", button);
      const double home = home_.try_emplace(button, object.pos_x).first->second;
      object.pos_x = home + this->Beyond();
    }
  }
  std::vector<const char*> at_edge_{"skip"};

 private:
  static constexpr double kShow = 0.6, kAppear = 0.3;

  std::map<std::string, double> home_;  // x on a narrow screen
};

}  // namespace game
