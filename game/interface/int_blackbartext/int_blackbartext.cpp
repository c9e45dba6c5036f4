// The valance over a stage. Whoever speaks looks out of it.

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/black_bar_text.h"
#include "game/shared/interface/looks.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game::int_blackbartext {
namespace {

constexpr double kFade = 0.3;

void FadeTo(Object& object, double alpha, Callback end = {}) {
  Fade(object, {object.alp, alpha, kFade, alpha > 0 ? 2 : 1}, std::move(end));
}

class BlackBarLook : public BlackBarText {
 public:
  using BlackBarText::BlackBarText;

  void Init(double depth) override {
    BlackBarText::Init(depth);
    BindButton(game_,
               {.zone = "obj_int_blackbartext_transpanent", .press = [this] { MouseDown(); }});
  }

  void HideLipSink(const std::string& zone) override {
    if (speaker_.voice.empty()) return;
    const std::string face = std::exchange(face_, ""), still = speaker_.vid_changer;
    if (scene.Exists(face)) {
      const Callback away = [this, face] {
        scene[face].Detach();
        scene[face].StopVideo();
      };
      scene[face].PauseVideo();
      FadeTo(scene[face], 0, zone.empty() ? away : Callback());
      FadeTo(scene[still], 1);
      if (!zone.empty()) {  // it stands still before the fades have ended
        game_.timers->StartTimer(kFade, [this, still, away] {
          away();
          scene[still].StopAnimation("alp");
          scene[still].alp = 1;
        });
      }
      game_.engine.timeline.Soon(speaker_.func_end);  // which may bring the next words
    }
    speaker_.voice.clear();
    game_.sounds->SoundVoiceStop(0);
  }

 private:
  void ShowAnim(Callback end) override {
    Object& holder = scene["obj_int_blackbartext_character_root"];
    for (Object* portrait : holder.Children()) portrait->Detach();
    const bool spoken = !speaker_.character.empty();
    if (spoken) Portrait(speaker_.character).AttachTo(holder);
    Lay(spoken);
    // A face that speaks ends the words by itself, and can be clicked away from the start.
    if (!speaker_.voice.empty() && Speak()) std::exchange(end, {})();
    Fade(skin(), {0, 1, kFade}, std::move(end));
  }

  void HideAnim(Callback end) override {
    HideLipSink("");
    const double alpha = skin().alp;
    Fade(skin(), {alpha, 0, alpha * kFade}, std::move(end));
  }

  Object& Portrait(const std::string& character) const {
    const std::string name = "spr_int_blackbartext_character_" + character;
    if (scene.Exists(name)) return scene[name];
    Object& portrait = scene.Create(name, engine::Kind::kSprite);
    portrait.input = false;
    portrait.res = "assets/interface/resources/int_blackbartext_characters/" + character;
    return portrait;
  }

  /// What would reach from edge to edge stands in two lines. For one line the valance needn't hang
  /// so low.
  void Lay(bool spoken) const {
    constexpr double kFontSize = 22, kHeight = 62;
    Object& text = scene["txt_int_blackbartext"];
    text.pos_x = spoken ? -50 : 0;
    text.max_width = 0;
    text.fontsize = kFontSize;
    const double width = spoken ? 924 : 1024, most = 0.9 * width;
    const bool one_line = text.DrawnSize().w <= most;
    const double above = spoken ? 0 : one_line ? 24 : 8;  // the screen
    skin().pos_y = -above;
    text.pos_y = 38 + above / 2;
    text.max_width = one_line ? width : most;
    FitText(text, kFontSize, kHeight);
  }

  /// The same words asked for twice within a second are heard once. True when a face speaks them.
  bool Speak() {
    const std::string word = speaker_.voice.substr(4);  // after "aud_" or "vid_"
    const std::string guard = "tmr_int_blackbartext_voice_" + speaker_.voice;
    const bool again = scene.Exists(guard);
    game_.timers->StartTimer(guard, 1, {});
    if (again) return false;

    const std::string place =
        game_.navigation->GetCurrentSubRoom().value_or(game_.rooms->GetCurrent());
    const std::string video =
        "vid_" + place.substr(std::min<size_t>(place.size(), 3)) + "_vid_" + word;
    if (scene.Exists(video)) {
      face_ = video;
      Object& face = scene[video];
      face.AttachTo(place);
      FadeTo(face, 1);
      face.PlayVideo([this] { Hide(); });
      FadeTo(scene[speaker_.vid_changer], 0);
    }
    game_.sounds->SoundVoice("aud_" + word);
    return !face_.empty();
  }

  std::string face_;  // the video that speaks
};

const Registration kModule("assets/interface/int_blackbartext/int_blackbartext",
                           Make<BlackBarLook>);

}  // namespace
}  // namespace game::int_blackbartext
