/*
 * Prepares what the levels share at their start, then serves cursors and the hover of dialog
 * buttons. Init loads the cursors, binds the cheat keys and styles the captions. Later a hover
 * runs from the mouse handlers through Hover, which has Focus light the glow and then fades the
 * caption in the same time. Cursors for scene content pass through ShCur, where custom mode or
 * dress_cursor can change them, while Focus picks the button cursor directly.
 */
#include "game/levels/common/library.h"

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/chapters.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game {
namespace {

using Texts = std::vector<std::pair<std::string, std::optional<double>>>;

// Five dialogs with three buttons and three with a centre button alone give 18 names, such as
// "txt_dialog_common_button_left". None brings its own size, so the size of the look applies to
// them all.
Texts DialogButtons() {
  Texts texts;
  for (const char* dialog : {"addprofile", "common", "profile", "gamemode", "options"}) {
    for (const char* side : {"left", "center", "right"}) {
      texts.push_back({std::string("txt_dialog_") + dialog + "_button_" + side, std::nullopt});
    }
  }
  for (const char* dialog : {"togglescreen", "playchoice", "gamemode_custom"}) {
    texts.push_back({std::string("txt_dialog_") + dialog + "_button_center", std::nullopt});
  }
  return texts;
}

// German and French words are longer.
const std::pair<const char*, double> kLongTexts[] = {
    {"txt_dialog_gamemode_casual_desc", 15},        {"txt_dialog_gamemode_advanced_desc", 15},
    {"txt_dialog_gamemode_hardcore_desc", 15},      {"txt_dialog_playchoice_std_button_play", 20},
    {"txt_dialog_playchoice_std_button_reset", 20}, {"txt_dialog_playchoice_ext_button_play", 20},
    {"txt_dialog_playchoice_ext_button_reset", 20}, {"txt_dialog_playchoice_button_center", 18},
};

}  // namespace

void Library::Init() {
  game_.LogTrace({"common_impl.Init()"});
  LoadStandardCursors();

  Chapters& chapters = *game_.chapters;
  const bool editor = game_.engine.machine.editor;
  chapters.SetCheaterKeyF(1, {"level", std::nullopt, std::nullopt});
  if (editor) {
    chapters.SetCheaterKeyF(2, {"level", "dlg_mysteryroom_professor2", "rm_mysteryroom"});
    chapters.SetCheaterKeyF(3, {"level", "dlg_dungeon_greta1", "rm_dungeon"});
    game_.scene["txt_dialog_options_info"].visible = true;
  }
  chapters.SetCheaterKeyF(4, {"levelext", "opn_entrypointext", "rm_entrypointext"});
  chapters.SetCheaterKeyF(5, {"levelscr", "opn_secretroomscr", "rm_secretroomscr"});

  const auto [outline, colour] = ButtonTextOutlineColor();
  // As text_only stays false, the colour given here goes to the outline, and the letters get the
  // resting colour of ButtonTextColorLeave.
  SetButtonTextColor(DialogButtons(), {.size = 25, .outline = outline, .colour = colour});
  const std::string language = game_.port->ios_lang();
  if (language != "de" && language != "fr") return;
  // This must follow SetButtonTextColor, which sets size 25: "txt_dialog_playchoice_button_center"
  // is in both lists and has to end at 18.
  for (const auto& [text, size] : kLongTexts) game_.scene[text].fontsize = size;
}

// --- cursors

/// In the order of CursorNumber; the second value is the shape that a system without pictures
/// shows.
void Library::LoadStandardCursors() {
  // LoadCursor is given no number, so an entry inserted in the middle would shift the cursors
  // behind it away from their constants.
  static constexpr std::pair<const char*, int> kCursors[] = {{"", 0},
                                                             {"cursor", 2},
                                                             {"cursor_loupe", 10},
                                                             {"cursor_get", 4},
                                                             {"cursor_hand", 4},
                                                             {"cursor_use", 4},
                                                             {"cursor_down", 10},
                                                             {"cursor_up", 10},
                                                             {"cursor_left", 10},
                                                             {"cursor_right", 10},
                                                             {"cursor_lock", 2},
                                                             {"cursor_talk", 4}};
  for (const auto& [image, system] : kCursors) {
    // The first entry has no picture and passes an empty path instead of the bare folder.
    game_.engine.LoadCursor(*image ? std::string("assets/cursors/") + image : "", system);
  }
}

void Library::ShCur(int cursor) const {
  const SaveTable& save = game_.save;
  // The custom switch comes first: with scene cursors off, dress_cursor isn't asked and can't
  // bring a special one back.
  if (save.gamemode == kCustom && !save.gamemode_custom.cursor) {
    cursor = CURSOR_DEFAULT;
  } else if (dress_cursor) {
    cursor = dress_cursor(cursor);
  }
  game_.engine.ChooseCursor(cursor);
}

void Library::BindCursor(Object& object, int cursor) const {
  // Going through ShCur means that the custom setting is read each time the pointer crosses the
  // object, not once at binding. The handlers keep `this`, so the library must outlive them.
  object.on_enter = [this, cursor](const engine::Pointer&) { ShCur(cursor); };
  object.on_leave = [this](const engine::Pointer&) { ShCur(CURSOR_DEFAULT); };
}

// --- dialog buttons

Library::Colour Library::ButtonTextColorEnter(const std::string&) { return {1, 1, 1}; }

// Channels run from 0 to 1. The "playchoice" colour, about 0.725, 0.106 and 0.573, matches the
// default to within a thousandth.
Library::Colour Library::ButtonTextColorLeave(const std::string& style) {
  if (style == "playchoice") return {185 / 255.0, 27 / 255.0, 146 / 255.0};
  if (style == "puzzles") return {0, 213 / 255.0, 221 / 255.0};
  return {0.725, 0.105, 0.572};
}

void Library::SetButtonTextColor(const Texts& texts, const TextLook& look) const {
  const auto [r, g, b] = look.text_only ? look.colour : ButtonTextColorLeave();
  int missing = 0;
  for (const auto& [name, own_size] : texts) {
    Object& text = game_.scene[name];
    // A missing object doesn't stop the rest from being styled; the misses are counted and logged
    // once at the end.
    if (!text) {
      ++missing;
      continue;
    }
    // A text's own size beats that of the look. With neither, both size and font stay as they are.
    if (const auto size = own_size ? own_size : look.size) {
      text.fontsize = *size;
      text.font = "assets/fonts/ptserif";
    }
    text.color_r = r;
    text.color_g = g;
    text.color_b = b;
    if (!look.outline) continue;
    text.display_outline = true;
    text.outline_size = *look.outline;
    // Here the look's colour has gone to the letters, so the outline keeps the colour it had.
    if (look.text_only) continue;
    text.outline_color_r = look.colour[0];
    text.outline_color_g = look.colour[1];
    text.outline_color_b = look.colour[2];
  }
  if (!missing) return;
  game_.LogTrace(
      {"Error: SetButtonTextColor missing " + std::to_string(missing) + " object(s) in list"});
}

void Library::DialogButtonMouseDown() { game_.sounds->SoundSfx("reserved/aud_click_menu"); }

void Library::DialogButtonMouseEnter(const std::string& dialog, const std::string& side,
                                     bool no_text, const std::string& style) {
  game_.sounds->SoundSfx("reserved/aud_guidance");
  Hover("dialog_" + dialog + "_button_" + side, true, ButtonTextColorEnter(style), no_text);
}

void Library::DialogButtonMouseLeave(const std::string& dialog, const std::string& side,
                                     bool no_text, const std::string& style) {
  Hover("dialog_" + dialog + "_button_" + side, false, ButtonTextColorLeave(style), no_text);
}

void Library::Hover(const std::string& button, bool on, const Colour& colour, bool no_text) {
  // Focus comes before the no_text exit, so a button without a caption still glows. Its result
  // keeps both fades in step: leaving at half glow takes 0.15 seconds instead of 0.3, for the
  // caption too.
  const double seconds = Focus("spr_" + button + "_focus", on);
  if (no_text) return;
  Object& text = game_.scene.Optional("txt_" + button);
  text.Animate("color_rgb", {{.a = text.color_r, .b = text.color_g, .c = text.color_b},
                             {.time = seconds, .a = colour[0], .b = colour[1], .c = colour[2]}});
}

double Library::Focus(const std::string& sprite, bool on) {
  game_.engine.ChooseCursor(on ? CURSOR_HAND : CURSOR_DEFAULT);
  // Light gives no time for a missing glow sprite; the full animtime then lets the caption fade
  // all the same.
  return game_.anim->Light(sprite, on, {.time = animtime, .ease = 0}).value_or(animtime);
}

}  // namespace game
