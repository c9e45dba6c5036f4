// A bubble that tells the player how something is done, with arrows to what it speaks of.
#pragma once

#include <string>

#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget.h"

namespace game {

class TutorialPanel : public Widget {
 public:
  explicit TutorialPanel(Game& game);
  void Init(double depth) override;

  void Show(const TutorialBubble& bubble);  // when no other is there
  void Hide();                              // when it is fully there
  bool IsActive() const { return Counted() != State::kHidden; }
  // The fade that runs counts as over.
  void ForceShowEnd() { forced_ |= state() == State::kShowing; }
  void ForceHideEnd() { forced_ |= state() == State::kHiding; }

  /// On "yes", "no" or "skip". Right after it has come, that was meant for what lies below.
  void MouseDown(const std::string& button);
  /// The back button of a phone says yes; false: there is nothing to answer.
  bool GetTutorialActive();

 protected:
  void SetInput(bool on) override;
  void ShowEnd() override;
  void HideEnd() override { root().input = false; }
  void WideScreenUpdate() override;  // places the bubble, also when it comes

  // --- the look; arrows count from 1
  virtual void ArrowShow(int number, const TutorialBubble::Arrow& arrow) = 0;
  virtual void ArrowHide(int number) = 0;
  FrameBox box_;

 private:
  State Counted() const;
  /// It may not go for good yet. A question has to be answered.
  bool IsUnread() const { return bubble_.missed && (bubble_.lock || !reading_.IsRead()); }

  TutorialBubble bubble_;  // the last one
  Reading reading_{game_, module_name()};
  bool forced_ = false;
  double whole_ = 0;  // since when it can be seen whole
};

}  // namespace game
