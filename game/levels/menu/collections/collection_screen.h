// Badges, cards and pieces each have a screen. It is opened from the extras, from a notice in the
// main menu, or in the middle of play from a notice or the map, and leads back there.
#pragma once

#include <string>
#include <vector>

#include "game/shared/names.h"
#include "game/shared/place.h"
#include "game/shared/save.h"

namespace game {

/// The screen "cards" is the room "rm_cards", and its button "left" is "spr_cards_left".
class CollectionScreen : public PlaceModule {
 public:
  CollectionScreen(Game& game, const std::string& name);

  void Init() override {}
  bool Back() override;

  std::string BackButton() const { return "spr_" + ShortName(module_name()) + "_" + kBack; }

 protected:
  static constexpr const char* kBack = "button_main_menu";
  static constexpr const char* kTheme = "reserved/aud_ho_mus";

  Achievements& Collected() const;
  Object& Room() const { return scene[module_name()]; }
  /// "txt_cards_title" for "txt" and "title".
  Object& Part(const std::string& kind, const std::string& part) const;

  void Exit();
  void ClickSound() const;
  /// In the menu there are no such widgets.
  void ShowHud(bool on) const;

  /// Binds the glow of a button, and the colour of its caption in one of the library's styles.
  void BindHover(const std::string& button, const std::string& style = "");
  virtual void Hover(const std::string& button, bool on, const std::string& style);

  static void ShowCount(Object& text, int count, int of);

 private:
  void BeforeHook(Step step) final;

  const std::string name_;
  std::string current_room_ = "rm_extra";
};

/// Cards and pieces lie on four pages, and the first follows the last.
class CollectionBook : public CollectionScreen {
 protected:
  static constexpr int kPages = 4;

  /// With `finds` on each page.
  CollectionBook(Game& game, const std::string& name, int finds);

  virtual Object& Page(int n) const = 0;
  virtual Object& Counter() const = 0;
  int page() const { return page_; }

  /// The screen takes no input until the one has faded into the other.
  void TurnPage(int step, Callback end = {});
  virtual void OpenAt(int find);  // for who comes from the news of it

 private:
  const int finds_;
  int page_ = 1;
};

}  // namespace game
