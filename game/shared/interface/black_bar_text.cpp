#include "game/shared/interface/black_bar_text.h"

#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"

namespace game {
BlackBarText::BlackBarText(Game& game) : Widget(game, "int_blackbartext") {
  RegisterOperations(*this,
                     {{"Hide", &BlackBarText::Hide}, {"MouseDown", &BlackBarText::MouseDown}});
}

void BlackBarText::Init(double depth) {
  Widget::Init(depth);
  game_.iface->blackbartext = this;
}

void BlackBarText::Show(const std::string& text, const Speaker& speaker) {
  // What he has just done is answered by these: they take the place of the words before, which may
  // be the same.
  reading_.Begin(text);
  Turns& turns = game_.iface->turns;
  turns.When(
      module_name(), [&turns] { return !turns.IsCovered(); },
      [this, line = Line{text, speaker}] {
        said_ = game_.engine.input.answered();
        // All that the story doesn't tell by itself answers a click or a drop.
        refusal_ = !line.text.starts_with("bbt_after_") && !line.text.starts_with("bbt_opn_");
        Say(line);
        Stay();
      });
}

void BlackBarText::Say(const Line& line) {
  reading_.Begin(line.text);
  about_ = game_.iface->turns.deed().clicked;
  Object& text = scene["txt_int_blackbartext"];
  const bool voiced = !speaker_.voice.empty() || !line.speaker.voice.empty();
  if (IsOpen() && text.text == line.text && !voiced) return;  // he may still be reading
  const bool going = state() == State::kHiding && !next_;
  if (state() != State::kHidden && !going) {
    next_ = line;
    return Widget::Hide();
  }
  speaker_ = line.speaker;
  text.text = line.text;
  Widget::Show();
}

/// What the player has read before he clicked stays behind. What was said since belongs to the
/// place that he comes to.
void BlackBarText::Stay() {
  Turns& turns = game_.iface->turns;
  const std::string where = turns.Where(), room = game_.rooms->GetCurrent();
  turns.When(
      module_name() + " goes",
      [=, this, &turns] {
        return state() == State::kHidden || turns.IsCovered() || turns.Where() != where || IsOver();
      },
      [=, this, &turns] {
        if (state() == State::kHidden) return;
        const bool back = turns.Where() == room && !reading_.IsRead();  // out of a zone, say
        if (turns.IsCovered() || IsOver() || (IsOld() && !back)) return Leave();
        Stay();
      });
}

/// Who clicks the same thing again will hear them again. Somebody with a voice finishes speaking.
bool BlackBarText::IsOver() const { return speaker_.voice.empty() && reading_.IsOver(about_); }

void BlackBarText::Hide() {
  game_.iface->turns.Forget(module_name());
  Leave();
}

void BlackBarText::Leave() {
  const bool waits = next_.has_value();
  next_.reset();
  if (waits || IsOpen()) Widget::Hide();
}

void BlackBarText::HideRefusal() {
  if (refusal_ && IsOld()) Leave();
}

void BlackBarText::HideEnd() {
  if (const auto next = std::exchange(next_, {})) Say(*next);
}

}  // namespace game
