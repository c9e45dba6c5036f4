// Good news slides in from the side, one after the other. It waits while it couldn't be read. A
// click on it leads to more, once it has stood there long enough to be meant. Who searches a scene
// means what lies below it, so there it only tells.
#pragma once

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
  /// Fills the notice and says what a click on it leads to, if that is to be offered.
  virtual std::string SetExtended(const Notice& notice, bool offered) = 0;
  double DELAY_TIME = 2.5;  // that it stays

 private:
  void Next();
  void Begin();
  bool IsHidden() const;
  bool MustGo() const;
  void Hold(bool hold);

  Notice notice_;             // on screen ...
  std::string content_;       // ... and its object
  std::string type_nfction_;  // what a click leads to
  bool answers_ = true;       // to clicks
};

}  // namespace game
