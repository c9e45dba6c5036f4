// Pages of a story below the pictures that belong to it.
#pragma once

#include <string>

#include "game/shared/interface/picture_dialog.h"

namespace game {

class DialogStory : public PictureDialog {
 public:
  explicit DialogStory(Game& game);
  void Init(double depth) override;

  /// With the object that is shown already it only turns the page.
  void Show(const std::string& text, const std::string& object, Callback click, Callback skip,
            double skip_delay, const std::string& character);
  void Hide();
  void ContinueClick();

 protected:
  // --- the look
  virtual void ChangeBeginAnim(Callback end) = 0;
  virtual void ChangeProcAnim() = 0;
  virtual void LoadCharacter(const std::string& name) = 0;

 private:
  Callback click_func_;
  std::string subtitle_;
};

}  // namespace game
