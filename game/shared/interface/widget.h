// All that stands above the scene are widgets: buttons, the inventory, dialogs, panels. The widget
// "int_pause" has two classes. One, here, keeps what it does. The other derives from it and is its
// look: it lies in game/interface/int_pause/ with the pictures and the scene file, which holds the
// root "int_pause" and in it "int_pause_impl" with everything that is seen.
//
// Showing and hiding take time, and the look says when they have ended. Until then nothing can be
// clicked.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/game.h"

namespace game {

class Widget : public engine::Module {
 public:
  Widget(Game& game, const std::string& name);

  /// Puts the widget in its place, once its objects are there. Who overrides it calls it first.
  virtual void Init(double depth);
  /// Before the chapter ends: nothing calls the widget any more.
  void Destroy() { subscriptions_.clear(); }

  void Show();
  void Hide();
  /// Somebody else takes over the look of its root: a show or hide that is under way ends now.
  void Finish();
  /// A call that overtakes the one before counts; the end of that one is not heard any more.
  enum class State : uint8_t { kHidden, kShowing, kShown, kHiding };
  State state() const { return state_; }
  bool IsOpen() const { return state_ == State::kShowing || state_ == State::kShown; }

  Object& root() const { return scene[module_name()]; }
  Object& skin() const { return scene[module_name() + "_impl"]; }

 protected:
  // --- the look. Each animation calls its end once, at once when there is nothing to be seen.
  virtual void ShowAnim(Callback end) { end(); }
  virtual void HideAnim(Callback end) { end(); }
  /// After the skin has moved on a wide screen, and once at the beginning.
  virtual void WideScreenUpdate() {}

  double DIRECTION = 0;  // the edge of a wide screen that the skin keeps to: -1 left, 1 right
  double POSITION = 0;   // its x on a narrow one

  // --- what the widget itself does
  /// Switches what can be clicked once the widget is there. That is its root; a dialog switches its
  /// buttons and leaves the root on, since it catches every click on the scene below.
  virtual void SetInput(bool on) { root().input = on; }
  virtual void ShowEnd() {}
  virtual void HideEnd() {}

  void On(std::string_view message, std::function<void(const Value& record)> receiver);
  void PauseWithLevel();  // it stands still, and can't be clicked, while the level does

  /// The module "interface". A widget that only few chapters add installs its operations there.
  engine::Module& facade() const;

  /// "obj_int_dialog_video_skip" for "obj" and "skip".
  Object& Part(const std::string& kind, const std::string& part) const;

  bool WideScreen() const { return scene.width() > 1024; }
  /// What a wide screen shows to the left of the field, and to its right.
  double Beyond() const { return (scene.width() - 1024) / 2; }

  Game& game_;
  Scene& scene;
  std::string holder_ = "interface_hub";  // what the widget hangs under

 private:
  void Place();
  Callback EndOfStep();
  void Wake();

  State state_ = State::kHidden;
  int step_ = 0;  // the last call
  bool paused_ = false;
  std::vector<engine::Subscription> subscriptions_;
};

}  // namespace game
