#include "game/shared/interface/black_bar_text.h"

#include "game/shared/interface/iface.h"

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
  const bool going = state() == State::kHiding && !next_;
  if (state() != State::kHidden && !going) {
    next_ = {text, speaker};
    return Widget::Hide();
  }
  speaker_ = speaker;
  scene["txt_int_blackbartext"].text = text;
  Widget::Show();
}

void BlackBarText::Hide() {
  const bool waits = next_.has_value();
  next_.reset();
  if (waits || IsOpen()) Widget::Hide();
}

void BlackBarText::HideEnd() {
  if (const auto next = std::exchange(next_, {})) Show(next->text, next->speaker);
}

}  // namespace game
