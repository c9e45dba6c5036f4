#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// The start of the game library at every level, cursors, and the look of dialog buttons.
class Library {
 public:
  explicit Library(Game& game) : game_(game) {}
  void Init();

  /// The cursor that scene content asks for; custom mode can switch such cursors off.
  void ShCur(int cursor) const;
  void BindCursor(Object& object, int cursor) const;  // while the pointer is over the object
  std::function<int(int cursor)> dress_cursor;  // of a widget whose cursors change with the story

  using Colour = std::array<double, 3>;
  static Colour ButtonTextColorEnter(const std::string& style = "");  // hovered
  static Colour ButtonTextColorLeave(const std::string& style = "");

  struct Outline {
    double size;
    Colour colour;
  };
  static Outline ButtonTextOutlineColor() { return {1, {0, 0, 0}}; }

  struct TextLook {
    std::optional<double> size, outline;
    Colour colour{0, 0, 0};
    bool text_only = false;  // the colour is the text's and not the outline's
  };
  void SetButtonTextColor(const std::vector<std::pair<std::string, std::optional<double>>>& texts,
                          const TextLook& look) const;

  // Hover of the dialog windows; scene data binds them.
  void DialogButtonMouseDown();
  void DialogButtonMouseEnter(const std::string& dialog, const std::string& side, bool no_text,
                              const std::string& style);
  void DialogButtonMouseLeave(const std::string& dialog, const std::string& side, bool no_text,
                              const std::string& style);
  /// The glow "spr_BUTTON_focus" of any button, and the colour of its caption "txt_BUTTON".
  void Hover(const std::string& button, bool on, const Colour& colour, bool no_text = false);
  /// The glow of a button, check box, slider or row; gives the seconds it takes.
  double Focus(const std::string& sprite, bool on);

  static constexpr double animtime = 0.3;

 private:
  void LoadStandardCursors();

  Game& game_;
};

}  // namespace game
