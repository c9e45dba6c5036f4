/*
 * Takes over the debug log's sink and keeps the newest lines in a string that the owner lends.
 * Opening copies that string into a text object once, so lines that come later wait for the next
 * opening. Dragging moves the text against its thumb, and closing resets both. The first sink is
 * remembered and put back on destruction.
 */
#include "game/shared/cheater/phone/log_overlay.h"

#include <algorithm>

namespace game::cheater::phone {
namespace {

constexpr const char* kLogText = "txt_dialog_cheater_log_text";
constexpr const char* kLogThumb = "spr_dialog_cheater_scroll_log_drag";
constexpr std::string_view kSeparator = " \n";
constexpr size_t kLogBytes = 5000;
constexpr double min_y_log_cur_pos = 135, max_y_log_cur_pos = 716, min_y_scroll_pos = -276;

}  // namespace

LogOverlay::~LogOverlay() {
  if (output_) engine_.log.sink = std::move(*output_);
}

void LogOverlay::Divert() {
  // Kept from the first call only: after that the sink is this object's own lambda, and saving it
  // would lose the real one.
  if (!output_) output_ = engine_.log.sink;
  engine_.log.sink = [this](const std::string& line) { Append(line); };
}

void LogOverlay::Append(const std::string& line) {
  buffer_ += kSeparator;
  for (const char sign : line) buffer_.append(sign == '\t' ? 4 : 1, sign == '\t' ? ' ' : sign);
  // The oldest lines go first. The search skips the leading separator, so the erase stops before
  // the next one and the buffer still begins with a separator.
  while (buffer_.size() > kLogBytes) {
    const size_t second = buffer_.find(kSeparator, kSeparator.size());
    if (second != buffer_.npos) {
      buffer_.erase(0, second);
    } else {  // one line that is too long loses its end, but no half of a letter
      size_t end = kLogBytes;
      while ((buffer_[end] & 0xc0) == 0x80) --end;
      buffer_.resize(end);
    }
  }
}

void LogOverlay::SetOpen(bool open) {
  Object& window = scene["wnd_dialog_cheater_log_win"];
  window.visible = window.input = open;
  scene["wnd_dialog_cheater_log"].on_press = [this, open](const engine::Pointer&) {
    open ? Hide() : Show();
  };
}

void LogOverlay::Show() {
  Divert();
  SetOpen(true);
  Object& text = scene[kLogText];
  text.text = buffer_;
  text.drawoff_y = text.DrawnSize().h / 2;  // it hangs by its first line
}

void LogOverlay::Hide() {
  SetOpen(false);
  scene[kLogThumb].pos_y = min_y_scroll_pos;
  ScrollDragDrop();
  Object& text = scene[kLogText];
  text.pos_y = 0;
  text.text.clear();
}

void LogOverlay::ScrollDrag() {
  // The cursor's 135 to 716 gives a way of 0 to 581; at 290.5 the text has risen by half its
  // height.
  const double way = std::clamp(engine_.input.cursor().y, min_y_log_cur_pos, max_y_log_cur_pos) -
                     min_y_log_cur_pos;
  scene[kLogThumb].pos_y = min_y_scroll_pos + way;
  Object& text = scene[kLogText];
  text.pos_y = -text.DrawnSize().h * way / (max_y_log_cur_pos - min_y_log_cur_pos);
}

void LogOverlay::ScrollDragDrop() {
  Object& handle = scene["obj_dialog_cheater_scroll_log_drag"];
  handle.pos_x = scene[kLogThumb].pos_x;
  handle.pos_y = scene[kLogThumb].pos_y;
}

}  // namespace game::cheater::phone
