/*
 * Fits a box around a text and the pictures that were registered for it. Show clears the frame,
 * fits the words, lets LayPictures stack the pictures below them and draws the frame around the
 * size it gets back. pictures_ outlives a showing, so a text brings its pictures along each time
 * until PicturesClear.
 */
#include "game/shared/interface/dialog.h"

#include "game/shared/interface/iface.h"
#include "game/shared/names.h"

namespace game {
namespace {

constexpr const char *kText = "txt_int_dialog", *kFrame = "grd_int_dialog";
constexpr double kFontSize = 22;

}  // namespace

Dialog::Dialog(Game& game) : Widget(game, "int_dialog") {
  RegisterOperations(*this, {{"Hide", &Dialog::Hide},
                             {"MouseDown", &Dialog::MouseDown},
                             {"PicturesAdd", &Dialog::PicturesAdd},
                             {"PicturesClear", &Dialog::PicturesClear}});
}

void Dialog::Init(double depth) {
  Widget::Init(depth);
  game_.iface->dialog = this;
}

void Dialog::Show(const std::string& text, Point at) {
  // The text shown last is not remembered, so the pictures of all texts are detached before the
  // new ones are hung in.
  for (const auto& [other, pictures] : pictures_) {
    for (const std::string& picture : pictures) scene[picture].Detach();
  }
  Object& words = scene[kText];
  words.text = text;
  FitText(words, kFontSize, box_.most.h - box_.border.h);
  const engine::Size size = box_.GetParamsForGrid(LayPictures(text, words.DrawnSize()));
  box_.FrameGridSet(scene, module_name(), size);

  root().pos_x = at.x;
  root().pos_y = at.y;
  root().SetInputRect({-size.w / 2, -size.h / 2, size.w, size.h});
  Widget::Show();
  root().input = true;  // who has read enough needn't wait
}

void Dialog::Hide() {
  // Callers needn't know whether the box is open.
  if (state() != State::kHidden) Widget::Hide();
}

// --- pictures below the words

void Dialog::PicturesAdd(const std::string& text, const std::string& picture) {
  pictures_[text].push_back(picture);
}

void Dialog::PicturesClear(const std::string& text) {
  const auto found = pictures_.find(text);
  if (found == pictures_.end()) return;
  for (const std::string& picture : found->second) scene[picture].Detach();
  pictures_.erase(found);
}

/// Gives the size of all together.
engine::Size Dialog::LayPictures(const std::string& text, engine::Size words) {
  const auto found = pictures_.find(text);
  double height = words.h;
  if (found != pictures_.end()) {
    for (const std::string& name : found->second) {
      Object& picture = scene[name];
      picture.AttachTo(kFrame);
      height += picture.DrawnSize().h;
    }
  }
  // The stack is centred on the frame. With words 40 high and pictures of 30 and 50 the height is
  // 120: the words sit at -40, y starts at -20, and the pictures sit at -5 and 35, the last ending
  // at 60.
  scene[kText].pos_y = (words.h - height) / 2;
  if (found == pictures_.end()) return words;

  double y = words.h - height / 2;
  for (const std::string& name : found->second) {
    Object& picture = scene[name];
    const engine::Size size = picture.DrawnSize();
    // This lines up the left edges: a picture 60 wide under words 300 wide sits at -120 and begins
    // at -150, which leaves 240 for its caption.
    picture.pos_x = (size.w - words.w) / 2;
    picture.pos_y = y + size.h / 2;
    y += size.h;
    FitCaption(picture, words.w - size.w);
  }
  return {words.w, height};
}

void Dialog::FitCaption(const Object& picture, double width) {
  constexpr double kLine = 10;  // what is lower only divides
  const engine::Size size = picture.DrawnSize();
  Object& caption = scene["txt_" + GetObjectName(picture.name()).value_or("")];
  if (!caption || size.h <= kLine) return;
  // The caption borrows the look of the words but has to keep its own text, which is put back
  // after the copy.
  const std::string text = caption.text;
  caption.CopyFrom(scene[kText]);
  caption.text = text;
  caption.align = 0;
  caption.max_width = width;
  caption.pos_x = size.w / 2;
  caption.pos_y = 0;
  // The font size is the one just copied, so a caption starts from the size of the words above it.
  FitText(caption, caption.fontsize, size.h);
}

}  // namespace game
