#pragma once

#include <set>
#include <string>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// What the game asks about the device, and what phones and tablets need on every change of place.
class Port {
 public:
  explicit Port(Game& game);

  int isPortable() const { return 1; }  // the adjustments run on every platform
  int inDevices() const;
  int isTablet() const;
  std::string ios_lang() const;  // the language of texts and files, one that the game has

  // A layer that takes every tap for a while. Blocks don't nest: the first end frees it.
  void TapDownLocker(bool on);
  void TapDown(double seconds = 0.7);
  void TapDownTimer(double seconds = 0.7, Callback callback = {});
  void TapDownEnd();
  void callFuncTimer(double seconds, Callback callback);

  bool topParentIsStorage(const std::string& object) const;  // loaded, but not in the live scene
  void VideoResizeInRoom(const std::string& room);
  void LogEvent(const std::string& event, const std::string& status, const Value& result = "close");
  void InventoryPopupInit(const std::string& object);
  void InventoryPopupItem(const std::string& object);
  void ShowPopUp();  // the one on screen goes after 2 s
  void ShowPopUpHO(const std::string& text);
  void HidePopUp();  // as the player goes on
  void fixUI();

  // The glow of room exits.
  struct Gate {
    std::string place, glow;
    bool lit = false;
  };
  std::vector<Gate>& GetCurListGates() { return gates_; }
  void LoadGates(const std::vector<std::string>& places);  // adds their exits
  void GrmLightOn(const std::string& room);
  void GrmEventLightOn(const std::string& glow);
  void GrmEventLightOff(const std::string& glow);
  void AnimRoomGmfx(const std::string& room);  // gates fade in on the first visit

  void Scale(const std::string& room);  // pinch zoom for this place, or off for ""

  void AndroidBackPressed();
  void EnableAndroidBackButton(bool on) { back_button_ = on; }

  bool skip_mg = false, skip_click = false, active_popup = false, TaskPanelActive = false;

 private:
  void After(const std::string& prefix, double seconds, Callback callback);
  void Pulse(Object& glow);

  Game& game_;
  std::vector<Gate> gates_;
  std::set<std::string> logevent_array_;
  bool backdrop_ = false, back_button_ = true;
};

/// The place of the first such name, counted from 1; 0 when there is none.
int FindIndexAndroid(const std::vector<std::string>& list, const std::string& value);

}  // namespace game
