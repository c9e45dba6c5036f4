/*
 * Edits the search text, which lives in a scene object, and repaints the list to match it. A tap
 * or backspace changes that text and then runs Update, which counts the matching rows, darkens the
 * others and writes the result. Only a "progress" list is searched.
 */
#include "game/shared/cheater/phone/search.h"

#include <algorithm>

#include "game/levels/common/story/flags.h"

namespace game::cheater::phone {
namespace {

constexpr size_t kLongestSearch = 15;
constexpr Colour kDark{0.3, 0.3, 0.3}, kYellow{1, 1, 0}, kRed{1, 0, 0};

}  // namespace

void Search::Show(bool shown) { SetShown(scene["obj_dialog_cheater_keyboard"], shown); }

void Search::Close() {
  Text().clear();
  Update();
  Show(false);
}

void Search::ButtonTap(const std::string& key) {
  last_key_ = "wnd_cheater_ios_keyboard_" + key;
  Click();
  // The click comes first, so a sixteenth key still sounds and flashes but adds nothing.
  if (Text().size() >= kLongestSearch) return;
  // Only the last character of the name is typed: key "q" adds "q".
  Text() += last_key_.back();
  Update();
}

void Search::BackspaceTap() {
  Click();
  if (!Text().empty()) Text().pop_back();
  Update();
}

void Search::ButtonFadeOn() {
  if (last_key_.empty()) return;
  scene[last_key_].Animate("color_rgb",
                           {{0, 0, 1, 1, 1}, {0.15, 0, 0.6, 0.6, 0.6}, {0.3, 0, 1, 1, 1}});
}

void Search::Click() {
  game_.engine.audio.Play({.path = key_sound_});
  ButtonFadeOn();
}

void Search::Update() {
  const std::string& text = Text();
  // The "next" button may have done an event since its row was made.
  const auto matches = [&](const RowList::Built& row) {
    return row.text.find(text) != text.npos && !game_.flags->Done(row.text);
  };
  std::ptrdiff_t found = 0;
  if (list_.kind() == "progress") {
    found = std::ranges::count_if(list_.rows(), matches);
    for (const RowList::Built& row : list_.rows()) {
      // With no match at all, the rows keep their full colour.
      Paint(scene[row.group], text.empty() || found == 0 || matches(row) ? Colour{} : kDark);
    }
  }
  Object& result = scene["txt_dialog_cheater_keyboard_info"];
  result.text = text.empty() ? "" : found == 0 ? "Not Found" : "Found: " + std::to_string(found);
  PaintLetters(result, text.empty() || found > 0 ? kYellow : kRed);
}

}  // namespace game::cheater::phone
