// The cheat menu for fingers: a toggle that stays on screen, and a panel of buttons behind it. It
// comes in two forms, which differ in their assets and in what the example button does. Both are
// the module "cheater_ios", and the game loads neither: a developer types `cheater.PhoneMenu()` or
// `cheater.PhoneMenu('older')` into the console.
#pragma once

#include <optional>
#include <string>

#include "game/shared/cheater/phone/log_overlay.h"
#include "game/shared/cheater/phone/row_list.h"
#include "game/shared/cheater/phone/search.h"
#include "game/shared/game.h"

namespace game::cheater::phone {

inline constexpr const char* kModuleName = "cheater_ios";
inline constexpr const char* kNewerMenu = "assets/levels/common/port/cheater_ios/mod_cheater_ios";
inline constexpr const char* kOlderMenu = "assets/levels/common/cheater_ios/mod_cheater_ios";

class Menu : public engine::Module {
 public:
  struct Record {
    bool executing = false;
    std::optional<std::string> currentroom;  // when the menu was loaded
    int id = 0;                              // 2 once the handlers of an event have been queued
    double value = 0;                        // pixels that the list moves for one of its thumb
    std::string log_text;
    bool show_fps = false;    // the frame rate stays on screen while the panel is closed
    bool hightlight = false;  // follows the menu's own presses only
  };
  Record record;

 protected:
  /// Its own assets lie in "cheater_ios" and "keyboard" below the folder.
  Menu(Game& game, const std::string& folder);

  virtual void example_function();
  void OpenList(bool with_keyboard);
  void ListEvents(const std::vector<std::string>& events);  // those that are pending

  Game& game_;
  Scene& scene;
  RowList list_;

 private:
  void AddOperations();
  void Init();

  void CheIOS_Cheater(const std::string& dir);
  void TogglePanel();
  void GreyStoryButtons();
  void Jump(int key);
  void hightlight();
  void hightlightUpdateState();

  std::string RoomOnScreen() const;
  void CheIOS_fps();
  void CheIOS_checkFps();
  void CheIOS_fpsChange();
  void StopFps();
  void PinFps(bool pinned);

  // Positions in the chapter's progress list count from 1.
  bool IsPending(const std::string& event) const;
  int FirstPending() const;  // the last position when all is done
  Value CheIOS_ProgressFind(std::optional<bool> is_need_get_number) const;
  void CheIOS_ProgressExecute(std::optional<int> firstevent_number, int lastevent_number);

  void CheIOS_progress_update();
  void CheIOS_room_update();
  void CheIOS_clk();

  Search search_;
  LogOverlay log_;
};

/// One of the two, until the chapter ends. Nothing happens when a menu is there already.
void Load(Game& game, bool older);

}  // namespace game::cheater::phone
