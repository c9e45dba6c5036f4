// What people say in a dialogue, phrase by phrase, and the questions that the player can ask them.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/shared/interface/looks.h"
#include "game/shared/interface/picture_dialog.h"

namespace game {

class DialogCharacter : public PictureDialog {
 public:
  explicit DialogCharacter(Game& game);
  void Init(double depth) override;

  /// The callbacks of the first phrase count until the dialogue closes.
  void Show(const std::string& dialogue, const std::string& text, const Callback& click,
            const Callback& skip);
  void ContinueClick();

  /// Up to three questions slide in. One has to be chosen, by its place in the list, before the
  /// dialogue goes on; they are gone when it does.
  void ShowQuestions(const std::vector<std::string>& texts, std::function<void(size_t)> chosen);
  void ForgetQuestions();

 protected:
  void SetInput(bool on) override { skin().input = on; }

  // --- the look
  virtual void ChangeBeginAnim(const std::string& text, Callback end) = 0;
  virtual void ChangeProcAnim(Callback end) = 0;
  FrameBox box_;

 private:
  void Lay(const std::string& text);
  void NameContinue();
  void Choose(size_t place);
  void SlideQuestions(bool in, Callback end);
  double QuestionsX(bool shown) const;  // of their panel, at the edge of the screen

  Callback click_func_;
  std::function<void(size_t)> chosen_;
};

}  // namespace game
