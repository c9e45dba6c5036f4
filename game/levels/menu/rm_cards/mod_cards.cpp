// The album: three picture cards to a page, and each can be taken out for a closer look.

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/menu/collections/collection_screen.h"
#include "game/shared/interface/looks.h"

namespace game::cards {
namespace {

constexpr Point kMiddle{512, 384};
// Seconds that a card is in flight, and the scale of the big card at its album end.
constexpr double kFlight = 0.5, kSmall = 0.2;
// Big cards are attached here whenever they are not out of the album.
constexpr const char* kPutAway = "obj_cards_card_big_root";

// Colours are the same for every text; only size and outline differ between titles and body.
void Ink(Object& text, double size, bool outline) {
  text.fontsize = size;
  text.fontcolor_r = 75 / 256.0;
  text.fontcolor_g = 5 / 256.0;
  text.fontcolor_b = 9 / 256.0;
  text.display_outline = outline;
  text.outline_color_r = 206 / 256.0;
  text.outline_color_g = 157 / 256.0;
  text.outline_color_b = 89 / 256.0;
}

// Every card has a small object on its page and a big one that is put away. ClkCard and CloseCard
// send the pair through Fly in opposite directions, while the paging comes from CollectionBook.
class Album : public CollectionBook {
 public:
  explicit Album(Game& game) : CollectionBook(game, "cards", 3) {
    RegisterOperations(
        *this,
        {{"ClkCard", &Album::ClkCard},
         {"CloseCard", &Album::CloseCard},
         {"PageNext", [this](const Value& step) { PageNext(step == -1 || step == "-1" ? -1 : 1); }},
         {"MouseEnter", [this](const std::string& name) { Hover(name, true, ""); }},
         {"MouseLeave", [this](const std::string& name) { Hover(name, false, ""); }}});
  }

  void PreOpen() override {
    ShowHud(false);
    int number = 0;
    for (const bool found : Collected().card) {
      // Incremented before use, so the first entry of the save is "card1", matching the numbers
      // that OpenAt takes.
      const std::string card = "card" + std::to_string(++number);
      Ink(Part("txt", card + "_title"), 16, true);
      Ink(Part("txt", card), 7, false);
      Ink(Part("txt", card + "_big_title"), 33, true);
      Ink(Part("txt", card + "_big"), 15, false);
      Part("spr", card).visible = Part("spr", card).input = found;
    }
  }

  void Open() override {
    game_.sounds->SoundEnv("reserved/aud_cards_env");
    game_.sounds->SoundTheme(kTheme, true);
  }

  void Close() override { ShowHud(true); }

 private:
  Object& Page(int n) const override { return Part("obj", "page_" + std::to_string(n)); }
  Object& Counter() const override { return Part("txt", "page_counter"); }

  /// No caption changes its colour here.
  void Hover(const std::string& name, bool on, const std::string&) override {
    if (on) game_.sounds->SoundSfx("reserved/aud_guidance");
    game_.library->Focus(Part("spr", name + "_focus").name(), on);
  }

  void ClkCard(const std::string& card) {
    game_.sounds->SoundSfx("reserved/aud_paper_open");
    // Moved from its put-away place to the room before the flight begins. The way back is the
    // reverse: Fly puts it away only at the end, so it stays in the room while it shrinks.
    Part("spr", card + "_big").AttachTo(Room());
    Fly(card, true);
  }

  void CloseCard(const std::string& card) {
    game_.sounds->SoundSfx("reserved/aud_paper_close");
    Fly(card, false);
  }

  /// A card that was left in front of the album would hide the new one.
  void OpenAt(int find) override {
    CollectionBook::OpenAt(find);
    for (size_t n = 1; n <= Collected().card.size(); ++n) {
      const std::string card = "card" + std::to_string(n);
      // Fly leaves the small card at 0 while the big one is out, so both halves must be reset. All
      // cards are gone through, as no record is kept of which one is open.
      Part("spr", card).alp = 1;
      Object& big = Part("spr", card + "_big");
      big.alp = big.input = false;
      big.AttachTo(kPutAway);
    }
  }

  /// Out of the album, or back into it.
  void Fly(const std::string& card, bool out) {
    // Held until the flight ends, so that no other card can be clicked while these two are moving.
    game_.locks->Lock(true);
    Object &small = Part("spr", card), &big = Part("spr", card + "_big");
    const auto move = [&](Object& object, const char* channel, engine::Key in_album,
                          engine::Key in_hand, Callback end = {}) {
      // The same two keys serve both directions, swapped for the return. The time belongs to
      // whichever key comes last.
      auto [from, to] = out ? std::pair(in_album, in_hand) : std::pair(in_hand, in_album);
      to.time = kFlight;
      object.Animate(channel, {from, to}, std::move(end));
    };
    big.input = out;
    move(small, "alp", {.a = 1}, {.a = 0});
    move(big, "alp", {.a = 0}, {.a = 1});
    move(big, "scale_xy", {.a = kSmall, .b = kSmall}, {.a = 1, .b = 1});
    // The big card starts from the small one's position and ends in the middle, or goes the other
    // way. All four moves last equally long, so one callback is enough, and the lock is released
    // once.
    move(big, "pos_xy", {.a = small.pos_x, .b = small.pos_y}, {.a = kMiddle.x, .b = kMiddle.y},
         [this, &big, out] {
           // `big` refers to the scene's object and not to a local, so it still holds when the
           // callback runs.
           if (!out) big.AttachTo(kPutAway);
           game_.locks->Lock(false);
         });
  }

  void PageNext(int step) {
    Object& arrows = Part("obj", "page_arrows");
    // The arrows have an input switch of their own, which goes back on through the callback once
    // the pages have faded.
    arrows.input = false;
    TurnPage(step, [&arrows] { arrows.input = true; });
    game_.sounds->SoundSfx("reserved/aud_turn_page_" +
                           std::to_string(game_.engine.random.Whole(1, 3)));
  }
};

const Registration kModule("assets/levels/menu/rm_cards/mod_cards", Make<Album>);

}  // namespace
}  // namespace game::cards
