// Volumes, the screen and the cursor. All of it counts at once and is stored when the dialog
// closes.
#pragma once

#include <map>
#include <string>

#include "game/shared/dialogs/dialogs.h"
#include "game/shared/dialogs/parts.h"

namespace game {

class OptionsDialog : public DialogWindow {
 public:
  explicit OptionsDialog(Game& game);

  void Open(const std::string& sender) override;
  void ButtonMouseDown(const std::string& button, const std::string& check) override;
  void Back() override { Close(""); }

  void CheckSet();  // the lights, as the engine is set

 private:
  static constexpr double slider_width = 158;

  void AddSlider(const std::string& name);
  double Setting(const std::string& slider) const;  // from 0 to 1
  void ScrollSet(const std::string& slider, double x);
  void CheckDown(const std::string& check);
  void Close(const std::string& button);

  std::map<std::string, Slider> sliders_;
};

}  // namespace game
