/*
 * Shows a long text as a column of line objects that is dragged either directly or by a scroll
 * button. Opening stacks the lines, derives from their height how far the column may travel, and
 * binds both handles. Both kinds of drag go through DragProcess, which moves the column within its
 * limits and then has the button placed to match. The column's position is thus the one that
 * counts, and the button follows from it.
 */
#include "game/levels/common/port/dialog/viewer.h"

#include <algorithm>

#include "game/levels/common/port/common/layout.h"
#include "game/shared/names.h"
#include "platform/phone.h"

namespace game::port {
namespace {

// Changes a to z and nothing else, so the bytes of UTF-8 letters from other scripts stay whole.
std::string LatinCapitals(std::string text) {
  for (char& sign : text) {
    if (sign >= 'a' && sign <= 'z') sign = static_cast<char>(sign - 'a' + 'A');
  }
  return text;
}

}  // namespace

void Viewer::Open(const std::string&) {
  constexpr double kMargin = 100, kEndCap = 30;
  engine::Phone& phone = *game_.engine.phone;
  // Off while the document is open; Close turns it on again.
  phone.own_drag = false;
  SetDialogBackSize(scene, stem(), {1024, 713});
  ScrollConteinerHeight_ = StackLines(phone.Document(type, "en")) + kMargin - scroll_height;
  privacy_root_bot_y_ = privacy_root_top_y - ScrollConteinerHeight_;
  content().pos_y = privacy_root_top_y;
  Part("txt", "title").text = LatinCapitals(game_.engine.strings.Find("str_" + type + "_title"));

  std::vector<Point>& track = Part("grd", "scroll").grid;
  // Stretches the track to the height of the view: the end cap runs from 500 to 530. The grid
  // needs at least eight points, or at() throws.
  track.at(4).y = track.at(5).y = scroll_height - kEndCap;
  track.at(6).y = track.at(7).y = scroll_height;
  PutScrollButton();
  Bind(Part("obj", "drag"), &Viewer::DragProcess, &Viewer::EndDrag);
  Bind(Part("obj", "scroll_button"), &Viewer::DragScrollProcess, &Viewer::EndScrollDrag);
}

void Viewer::Close() {
  game_.engine.phone->own_drag = true;
  HideWithoutBackdrop();
}

/// The objects of lines are made once and used again.
double Viewer::StackLines(const std::string& document) {
  // All lines come off first, so a short document doesn't keep the tail of a longer one shown
  // before.
  for (Object* line : content().Children()) line->Detach();
  Object& pattern = scene["txt_dialog_privacy"];
  double bottom = 0;
  int number = 0;
  for (const std::string& text : StringDivide(document, "\n")) {
    // An empty line takes neither a number nor any height.
    if (text.empty()) continue;
    const std::string suffix = "_" + std::to_string(++number), name = pattern.name() + suffix;
    Object& line = scene.Exists(name) ? scene[name] : scene.Clone(pattern, content(), suffix);
    line.AttachTo(content());
    line.text = text;
    line.pos_y = bottom;
    // Measured after the text is set, as the height depends on it.
    const double height = GetObjectDrawSize(line).h;
    line.drawoff_y = height / 2;  // it hangs from its place
    bottom += height;
  }
  return bottom;
}

// --- dragging

void Viewer::Bind(Object& handle, void (Viewer::*process)(), void (Viewer::*end)()) {
  // Both ways of starting note the cursor, so the first step is not counted from where an earlier
  // drag ended.
  handle.on_press = handle.on_drag_start = [this](const engine::Pointer&) { BeginDrag(); };
  handle.on_drag = [this, process](const engine::Pointer&) { (this->*process)(); };
  handle.on_drop = [this, end](const engine::Pointer&) { (this->*end)(); };
}

void Viewer::BeginDrag() { privacy_cursor_y_ = game_.engine.input.cursor().y; }

void Viewer::DragProcess() {
  const double y = game_.engine.input.cursor().y;
  // The exchange stores the new cursor and gives the old one, so a call moves the column by the
  // way since the last call.
  double way = y - std::exchange(privacy_cursor_y_, y);
  // The button moves against the text and covers the document in less way: with 1070 to scroll, 10
  // down on the button is 10 * -1070 / 530, about 20 up for the column.
  if (by_button_) way *= -ScrollConteinerHeight_ / scroll_height;
  // The top counts last, so a short document stays there.
  content().pos_y =
      std::min(std::max(content().pos_y + way, privacy_root_bot_y_), privacy_root_top_y);
  PutScrollButton();
}

void Viewer::DragScrollProcess() {
  by_button_ = true;
  DragProcess();
}

void Viewer::EndScrollDrag() {
  by_button_ = false;
  EndDrag();
}

void Viewer::PutScrollButton() {
  constexpr double kTop = 22, kBottom = 520;
  // 0 at the top and 1 at the bottom. At -535 of -1070 the share is 0.5 and the button stands at
  // 498 * 0.5 + 22 = 271. A document that fits exactly has a limit of 0, which must not be divided
  // by.
  const double share = privacy_root_bot_y_ == 0 ? 0 : content().pos_y / privacy_root_bot_y_;
  Object &button = Part("spr", "scroll_button"), &handle = Part("obj", "scroll_button");
  handle.pos_x = button.pos_x;
  handle.pos_y = button.pos_y = (kBottom - kTop) * share + kTop;
}

void ShowDocument(Game& game, const std::string& type) {
  if (!game.dialogs->Find("privacy")) {
    LoadWindow(game, "privacy");
    game.dialogs->Add(std::make_unique<Viewer>(game));
  }
  // Set before the window is shown, because Open reads it to choose the document and the title.
  dynamic_cast<Viewer&>(*game.dialogs->Find("privacy")).type = type;
  game.dialogs->DialogWindowShow("privacy");
}

}  // namespace game::port
