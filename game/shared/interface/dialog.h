// A short text in a box of its size. A click anywhere closes it.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"

namespace game {

class Dialog : public Widget {
 public:
  explicit Dialog(Game& game);
  void Init(double depth) override;

  void Show(const std::string& text, Point at);
  void Hide();
  void MouseDown() { Hide(); }

  /// From now on this text is shown with the picture below it, and with "txt_NAME" to the right of
  /// a picture "spr_NAME". Several stand in the order in which they were added.
  void PicturesAdd(const std::string& text, const std::string& picture);
  void PicturesClear(const std::string& text);

 protected:
  FrameBox box_;  // of the look

 private:
  engine::Size LayPictures(const std::string& text, engine::Size words);
  void FitCaption(const Object& picture, double width);

  std::map<std::string, std::vector<std::string>> pictures_;  // by text
};

}  // namespace game
