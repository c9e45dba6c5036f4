// Good news slides in from the side, one after the other. It waits while it couldn't be read. A
// click on it leads to more, once it has stood there long enough to be meant.
#pragma once

#include <deque>
#include <string>

#include "game/shared/interface/iface.h"
#include "game/shared/interface/widget.h"

namespace game {

class PanelNotification : public Widget {
 public:
  explicit PanelNotification(Game& game);
  void Init(double depth) override;

  void Show(const Notice& notice);  // or waits until the others have gone
  void Hide();                      // when it is fully there
  void MouseDown();

 protected:
  void SetInput(bool on) override;
  void ShowEnd() override;
  void HideEnd() override;
  void PutAway();  // before its time

  // --- the look
  /// Fills the notice and says what a click on it leads to.
  virtual std::string SetExtended(const Notice& notice) = 0;
  double DELAY_TIME = 2.5;  // that it stays

 private:
  void Next();
  void Begin();
  void Hold(bool hold);

  std::deque<Notice> queue_;
  Notice notice_;             // on screen ...
  std::string content_;       // ... and its object
  std::string type_nfction_;  // what a click leads to
};

}  // namespace game
