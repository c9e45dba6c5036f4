#pragma once

#include <string>

#include "game/shared/cheater/phone/row_list.h"
#include "game/shared/game.h"

namespace game::cheater::phone {

/// The keyboard below the progress list. It darkens the events that lack the typed text.
class Search {
 public:
  Search(Game& game, const RowList& list, std::string key_sound)
      : game_(game), scene(game.scene), list_(list), key_sound_(std::move(key_sound)) {}

  void Show(bool shown);
  void Close();  // and forgets the text

  void ButtonTap(const std::string& key);
  void BackspaceTap();
  void ButtonFadeOn();  // the key that was tapped last

 private:
  std::string& Text() const { return scene["txt_dialog_cheater_keyboard"].text; }
  void Click();
  void Update();

  Game& game_;
  Scene& scene;
  const RowList& list_;
  const std::string key_sound_;
  std::string last_key_;  // the name of its object
};

}  // namespace game::cheater::phone
