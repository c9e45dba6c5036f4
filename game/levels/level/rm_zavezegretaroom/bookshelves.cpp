/*
 * Builds the bookshelf close-up of the girls' room and decides what becomes of the coin used
 * there. One chain unscrews the net with the coin and frees the nettle and a screw. The other lays
 * a notebook sheet on the book, rubs it with the pencil and yields the cipher. The two chains
 * share no state, while the coin's return depends on a flag from elsewhere in the game.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_zavezegretaroom/girls_room.h"
#include "game/shared/interface/iface.h"

namespace game::girls_room {

/// A net is screwed to the wall, and a book remembers what Zaveze wrote on top of it.
void GirlsRoom::Bookshelves() {
  Spot shelves = DefineZone("zz_bookshelves");
  const std::string bolt = "vid_bookshelves_vid_unscrewing_bolt_52";
  const std::string sheet = "anm_bookshelves_anm_use_notebook1";

  // The bolt turns to 0.1 and back to 0. As this is a Then, the list goes straight on to the
  // nettle animation and both move together. The lambdas copy bolt, since they run after this
  // method has returned and its locals are gone.
  const Act rattle = Then([=, this] {
    game_.anim->AngNorm(bolt, 0.1, [=, this] { game_.anim->AngNorm(bolt, 0, {}, {.speed = 1}); },
                        {.speed = 1});
  });
  shelves.Add(
      Use{.event = "use_coin_bookshelves",
          .before = [this] { game_.iface->InventoryItemRemove("inv_coin"); },
          .action = {Film(bolt, "aud_use_coin_zavezegretaroom")},
          .end = {Remove("spr_zavezegretaroom_zz_book_clamp", bolt)},
          .logic = {Enable("spr_bookshelves_nettle", "spr_bookshelves_screw1")},
          .need = Need{.action = {rattle, Play("anm_bookshelves_anm_idle_nettle", "idle_nettle",
                                               "aud_xx_nettle_zavezegretaroom")}},
          .then =
              [this] {
                KeepCoin();
                // The screw is picked up for the player right after the coin, so no click on it is
                // needed.
                Do("get_screw1");
              }});
  shelves.Add(Nearly{.items = {"inv_scissors"},
                     .place = "gfx_bookshelves_coin_bookshelves_zone",
                     .text = "slot_of_screw"});
  shelves.Add(Nearly{.items = {"inv_gretamedal"},
                     .place = "gfx_bookshelves_coin_bookshelves_zone",
                     .text = "screw_medal"});

  shelves.Add(Take{
      .event = "get_nettle",
      .beg = {Hide("spr_bookshelves_sh_nettle")},
      .end = {Remove("anm_bookshelves_anm_idle_nettle", "spr_zavezegretaroom_zz_book_nettle")}});

  shelves.Add(Take{.event = "get_screw1"});

  // The sheet is left on the frame of use_pencil, ready for the pencil to play on from there. The
  // pencil zone opens only now, and until then a pencil on the book gets a line of text.
  shelves.Add(Use{.event = "use_notebook",
                  .action = {Play(sheet, "use_notebook1", "aud_use_notebook_zavezegretaroom")},
                  .end = {Frame(sheet, "use_pencil"), Show("spr_zavezegretaroom_zz_book_note")},
                  .logic = {Enable("gfx_bookshelves_pencil_zone")},
                  .need = Need{"anm_bookshelves_anm_idle_symbols", "idle_symbols",
                               "aud_xx_book_with_runes_zavezegretaroom"}});
  shelves.Add(Nearly{.items = {"inv_pencil"},
                     .place = "gfx_bookshelves_notebook_zone",
                     .text = "bookshelves_pencil"});

  shelves.Add(Use{
      .event = "use_pencil",
      .action = {Play(sheet, "use_pencil", "aud_use_pencil_zavezegretaroom")},
      .end = {LastFrame(sheet, "use_pencil")},
      .logic = {Enable("spr_bookshelves_cipher")},
      .need =
          Need{.action = {Meanwhile({Play("anm_bookshelves_anm_idle_symbols", "idle_symbols")}),
                          Play(sheet, "idle_notebook1", "aud_xx_book_with_runes_zavezegretaroom")}},
      .next = {"get_cipher"}});

  // The sheet goes in .beg, as the take begins, so that it doesn't lie there while the cipher
  // leaves.
  shelves.Add(Take{.event = "get_cipher",
                   .beg = {Remove(sheet)},
                   .end = {Remove("spr_zavezegretaroom_zz_book_note")}});

  shelves.Add(Touch{.name = "anm_bookshelves_anm_idle_picture",
                    .function = "idle_picture",
                    .sound = "aud_xx_btrfly_zavezegretaroom"});
  shelves.Add(Touch{.name = "anm_bookshelves_anm_idle_button",
                    .function = "idle_button",
                    .sound = "aud_xx_beareye_bookshelves"});
}

/// It comes back as long as the letter box in the corridor has a screw for it.
void GirlsRoom::KeepCoin() {
  const std::string coin = "spr_bookshelves_coin";
  // The sprite is made visible first because both branches start from it: it either fades out on
  // the shelf or serves as the coin that returns to the bar.
  scene[coin].visible = true;
  if (game_.flags->Done("use_coin_lettersbox")) {
    game_.anim->Light(coin, false);
  } else {
    game_.iface->InventoryItemAdd("inv_coin", coin);
  }
}

}  // namespace game::girls_room
