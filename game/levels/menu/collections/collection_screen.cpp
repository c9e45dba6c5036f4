/*
 * Gives the collection screens their common frame: a way back, hover effects, sound that ends with
 * the screen, and access to the saved finds. BeforeHook wires the back button before opening,
 * notes on opening where to return, and undoes the screen's effects on closing; Exit then uses the
 * noted room. CollectionBook adds pages on top, with page_ as the one record of which is shown,
 * and leaves it to the derived screen to supply the page objects and the counter.
 */
#include "game/levels/menu/collections/collection_screen.h"

#include <algorithm>

#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/navigation.h"
#include "game/shared/rooms.h"

namespace game {

CollectionScreen::CollectionScreen(Game& game, const std::string& name)
    : PlaceModule(game, "rm_" + name), name_(name) {
  RegisterOperations(*this, {{"Hide", [this] { Exit(); }}});
}

void CollectionScreen::BeforeHook(Step step) {
  Object& background = scene.Optional("spr_bottom_background_ui");
  switch (step) {
    case Step::kPreOpen:
      Part("spr", kBack).on_press = [this](const engine::Pointer&) { Exit(); };
      BindHover(kBack);
      // Paired with kPreClose, which makes the background opaque again.
      background.alp = 0;
      game_.iface->BBTHide();  // a line about the room that was left
      game_.library->SetButtonTextColor({{Part("txt", kBack).name(), 18}}, {.outline = 1});
      break;
    case Step::kOpen:
      // A room that navigation reports comes first. Without one, the previous screen decides, and
      // anything but the main menu leads to the extras.
      current_room_ = game_.navigation->GetCurrentRoom().value_or(
          game_.rooms->GetPrevious() == "rm_menu" ? "rm_menu" : "rm_extra");
      break;
    case Step::kPreClose:
      background.alp = 1;
      break;
    case Step::kClose:
      game_.sounds->SoundThemeStop();
      game_.sounds->SoundEnvStop();
  }
}

Achievements& CollectionScreen::Collected() const {
  auto& achievements = game_.save.achievements;
  // A save without achievements gets an empty set here, so callers need no check. They receive the
  // save's own object, and what they write lands in it.
  return achievements ? *achievements : achievements.emplace();
}

Object& CollectionScreen::Part(const std::string& kind, const std::string& part) const {
  return scene[kind + "_" + name_ + "_" + part];
}

void CollectionScreen::Exit() {
  ClickSound();
  game_.navigation->GotoRoom(current_room_);
}

bool CollectionScreen::Back() {
  Exit();
  return true;
}

void CollectionScreen::ClickSound() const { game_.sounds->SoundSfx("reserved/aud_click_menu"); }

// A screen that calls this with false has to call it with true when it closes, since both
// visibility and input stay off until then.
void CollectionScreen::ShowHud(bool on) const {
  if (game_.is_inmenunow) return;
  for (const char* widget : {"int_inventory", "int_button_hint", "int_button_map",
                             "int_button_guide", "int_button_menu"}) {
    game_.iface->WidgetSetVisible(widget, on, true);
    game_.iface->WidgetSetInput(widget, on);
  }
}

void CollectionScreen::BindHover(const std::string& button, const std::string& style) {
  Object& object = Part("spr", button);
  object.atonce = true;
  // The strings are copied, because the handlers run long after this call. Hover is virtual, so a
  // derived screen's version also serves the back button bound in BeforeHook.
  object.on_enter = [=, this](const engine::Pointer&) { Hover(button, true, style); };
  object.on_leave = [=, this](const engine::Pointer&) { Hover(button, false, style); };
}

void CollectionScreen::Hover(const std::string& button, bool on, const std::string& style) {
  if (on) game_.sounds->SoundSfx("reserved/aud_guidance");
  const Object& glow = Part("spr", button + "_focus");
  const double seconds = Library::animtime * glow.alp;
  game_.library->Focus(glow.name(), on);

  const auto [r, g, b] =
      on ? Library::ButtonTextColorEnter(style) : Library::ButtonTextColorLeave(style);
  Object& text = scene.Optional("txt_" + name_ + "_" + button);
  // Starts from the colour the caption has now, so leaving halfway through a change makes no jump.
  text.Animate("color_rgb", {{.a = text.color_r, .b = text.color_g, .c = text.color_b},
                             {.time = seconds, .a = r, .b = g, .c = b}});
}

void CollectionScreen::ShowCount(Object& text, int count, int of) {
  text.disprawtext = true;
  text.text = std::to_string(count) + "/" + std::to_string(of);
}

// --- pages

CollectionBook::CollectionBook(Game& game, const std::string& name, int finds)
    : CollectionScreen(game, name), finds_(finds) {
  RegisterOperations(*this, {{"OpenAt", &CollectionBook::OpenAt}});
}

void CollectionBook::TurnPage(int step, Callback end) {
  Object& from = Page(page_);
  // Only the sign of step counts, and 0 goes forward. Adding kPages keeps the remainder from going
  // negative: from page 1 back is (0 + 4 - 1) % 4 + 1 = 4, and from page 4 on is 8 % 4 + 1 = 1.
  page_ = (page_ - 1 + kPages + (step < 0 ? -1 : 1)) % kPages + 1;
  Object& to = Page(page_);
  ShowCount(Counter(), page_, kPages);
  Room().input = from.input = false;
  to.input = true;
  Fade(to, {0, 1, 0.3, 0});
  // Input returns before `end` runs, so the caller's callback finds the room usable again.
  Fade(from, {1, 0, 0.3, 0}, [this, end = std::move(end)] {
    Room().input = true;
    if (end) end();
  });
}

void CollectionBook::OpenAt(int find) {
  // Finds count from 1: with three to a page, find 3 gives page 1 and find 4 gives page 2. Numbers
  // out of range end up on the first or last page.
  page_ = std::clamp((find - 1) / finds_ + 1, 1, kPages);
  ShowCount(Counter(), page_, kPages);
  // Sets every page without a fade, which also hides the one that was open before.
  for (int n = 1; n <= kPages; ++n) Page(n).alp = Page(n).input = n == page_;
}

}  // namespace game
