/*
 * Builds Agnes's room out of rows that tie an event to what it shows, removes and enables. Three
 * zones feed one another: the shelf's ornament opens the panel of the pier glass, the puff from
 * the glass clears the shelf's web, and the ring from the table opens the cabinet with the white
 * book, which goes to the shelf. Things in a zone have copies in the room view, so a row that
 * takes or opens something has to change those too.
 */
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/story.h"

namespace game::agnessroomext {
namespace {

constexpr const char* kWhiteBook = "anm_booksext_anm_book1";  // shows the pair, too
constexpr const char* kDarkBook = "anm_booksext_anm_book2";

// What the zones hold, as it is seen from the room.
std::string OnTable(const std::string& thing) {
  return "spr_agnessroomext_zz_agnestableext_" + thing;
}
std::string AtGlass(const std::string& thing) {
  return "spr_agnessroomext_zz_pierglassext_" + thing;
}
std::string OnShelf(const std::string& thing) { return "spr_agnessroomext_zz_booksext_" + thing; }

/// Agnes has packed for the city, and somebody keeps unpacking.
class AgnesRoom : public StoryPlace {
 public:
  explicit AgnesRoom(Game& game) : StoryPlace(game, "rm_agnessroomext") {}

  void Init() override {
    Room();
    Table();
    PierGlass();
    Bookshelf();
  }

 private:
  void Room();
  void Table();
  void PierGlass();
  void Bookshelf();
  Use Book(const std::string& book, const std::string& other, const std::string& anim,
           const std::string& function, const std::string& copy);
};

void AgnesRoom::Room() {
  Spot room = Here();
  room.Add(Arrival{.ambience = "aud_agnessroomext_env"});

  // One picture goes through three states: tr1 gives way to tr2 when the bug is used, and tr2 to
  // tr3 when the cache is won. The letter that comes with tr3 stays until the monogram is taken,
  // which also disables the cache's object in the room.
  room.Add(
      React{.event = "use_magicbugext",
            .end = {Remove("spr_agnessroomext_mg_tr1"), Alpha("spr_agnessroomext_mg_tr2", 1)}});
  room.Add(React{.event = "win_magiccacheext",
                 .end = {Remove("spr_agnessroomext_mg_tr2"), Alpha("spr_agnessroomext_mg_tr3", 1),
                         Alpha("spr_agnessroomext_mg_letter", 1)}});
  room.Add(React{
      .event = "get_monogramaext",
      .end = {Remove("spr_agnessroomext_mg_letter"), Disable("gmg_agnessroomext_magiccacheext")}});
}

/// Harold's tool box and her own writing case, with a note in each.
void AgnesRoom::Table() {
  Spot table = DefineZone("zz_agnestableext");
  const std::string box = "anm_agnestableext_cufflinkext", cover = "anm_agnestableext_monogramaext";

  // The two notes are numbered alike in object, enlarged sheet and text. Input on each is turned
  // on by the use below that opens its container: note 1 by the cuff link, note 2 by the monogram.
  for (const std::string number : {"1", "2"}) {
    table.Add(Read{.note = "spr_agnestableext_note_" + number,
                   .opened = "spr_agnestableext_note_big_" + number,
                   .text = "agnestableext_note_" + number,
                   .keeps_open = true});
  }

  table.Add(Take{.event = "get_claspbearext",
                 .end = {Remove("spr_agnestableext_claspbearext_shad", OnTable("claspbearext"))}});

  // The cuff link opens the tool box. action plays the opening; end sets the last frame of that
  // same function and swaps the room's boxshut for boxopen, so the look that remains is set by
  // end. The spring and the hammer have their own rows below and wait for logic to enable them.
  table.Add(Use{.event = "use_cufflinkext",
                .action = {Play(box, "use_cufflink", "aud_use_cufflinkext_agnessroomext")},
                .end = {LastFrame(box, "use_cufflink"), Input("spr_agnestableext_note_1"),
                        Input("obj_agnestableext_saw_bbt"), Remove(OnTable("boxshut")),
                        Alpha(OnTable("boxopen"), 1), Alpha(OnTable("hammerext"), 1),
                        Alpha(OnTable("springext"), 1)},
                .logic = {Enable("spr_agnestableext_springext", "spr_agnestableext_hammerext")},
                .need = Need{box, "idle_cufflink", "aud_xx_cufflinkext_agnessroomext"}});

  // The writing case works like the box. It yields the owl clasp and the ring, which the cabinet
  // of the pier glass needs.
  table.Add(
      Use{.event = "use_monogramaext",
          .action = {Play(cover, "use_monogram", "aud_use_monogramaext_agnessroomext")},
          .end = {LastFrame(cover, "use_monogram"), Input("spr_agnestableext_note_2"),
                  Alpha(OnTable("opencover"), 1), Remove(OnTable("closecover")),
                  Alpha(OnTable("a"), 1)},
          .logic = {Enable("spr_agnestableext_agnesringext", "spr_agnestableext_claspowlext")},
          .need = Need{cover, "idle_monogram", "aud_xx_monogramaext_agnessroomext"}});

  // These four share one naming scheme for shadow and room copy, so a single loop serves them. An
  // item added here needs both objects under the same pattern; the bear clasp names its shadow
  // differently and has its own row.
  for (const std::string thing : {"springext", "hammerext", "agnesringext", "claspowlext"}) {
    table.Add(Take{.event = "get_" + thing,
                   .end = {Hide("spr_agnestableext_sh_" + thing), Remove(OnTable(thing))}});
  }
}

/// A panel in the mirror's foot has lost its ornament; the cabinet opens to her ring.
void AgnesRoom::PierGlass() {
  Spot glass = DefineZone("zz_pierglassext");
  const std::string ornament = "anm_pierglassext_vignette_use", panel = "anm_pierglassext_vignette",
                    door = "anm_pierglassext_ring";

  glass.Add(Take{.event = "get_magicpuffext",
                 .end = {Remove("spr_pierglassext_magicpuffextshedow", AtGlass("magicpuffext"))}});

  // Two objects play in turn: the ornament plays part one and is removed, then the panel plays
  // part two. end removes the ornament once more, so the final state does not depend on how far
  // action came.
  glass.Add(Use{.event = "use_vignetteext",
                .action = {Play(ornament, "usevignettepart1", "aud_use_vignetteext_agnessroomext"),
                           Remove(ornament), Play(panel, "usevignettepart2")},
                .end = {Remove(ornament, AtGlass("cover")), LastFrame(panel, "usevignettepart2")},
                .logic = {Enable("spr_pierglassext_magicbugext2")},
                .need = Need{panel, "hhvignette", "aud_xx_vignetteext_agnessroomext"}});

  glass.Add(Take{.event = "get_magicbugext2",
                 .end = {Remove("spr_pierglassext_magicbugext2shedow", AtGlass("magicbugext2"))}});

  // The ring comes from the writing case on the table. Opening the door puts the book into the
  // room view and enables it in the zone, and the next row takes it from both.
  glass.Add(Use{.event = "use_agnesringext",
                .action = {Play(door, "usering", "aud_use_agnesringext_agnessroomext")},
                .end = {LastFrame(door, "usering"), Remove(AtGlass("boxshut")),
                        Alpha(AtGlass("book"), 1), Alpha(AtGlass("boxopen"), 1)},
                .logic = {Enable("spr_pierglassext_bookwhitemagicext")},
                .need = Need{door, "hhdoor", "aud_xx_agnesringext_agnessroomext"}});

  glass.Add(
      Take{.event = "get_bookwhitemagicext",
           .end = {Hide("spr_pierglassext_bookwhitemagicextshedow"), Remove(AtGlass("book"))}});
}

/// A web above, and below a stand for two books, which hides the key of the hall.
void AgnesRoom::Bookshelf() {
  Spot shelf = DefineZone("zz_booksext");
  const std::string web = "anm_booksext_anm_web";

  shelf.Add(Take{.event = "get_vignetteext",
                 .end = {Remove("spr_booksext_vignetteshedow", OnShelf("vignetteext"))}});

  // Both shines stand at full alpha at 2.5 seconds and are gone at 3. They are started from
  // before, ahead of the web's own action.
  const Callback shine = [this] {
    for (const char* name : {"anm_booksext_anm_shine1", "anm_booksext_anm_shine1_2"}) {
      scene[name].Animate("alp", {{.time = 2.5, .a = 1}, {.time = 3, .a = 0}});
    }
  };
  // Without the puff the web plays web2 and returns to frame web1, so a failed try leaves it as it
  // was. With the puff it plays web3 and is removed, in the zone and in the room, which frees the
  // glass cutter.
  shelf.Add(Use{.event = "use_magicpuffext",
                .before = shine,
                .action = {Play(web, "web3", "aud_use_magicpuffext_agnessroomext")},
                .end = {Remove(web, OnShelf("web")), Show("gfx_booksext_glasscutterext")},
                .logic = {Enable("spr_booksext_glasscutterext")},
                .need = Need{.action = {Play(web, "web2", "aud_xx_magicpuffext_agnessroomext"),
                                        Frame(web, "web1")}}});

  // The places for the two books are enabled only when the glass cutter has been taken from the
  // shelf.
  shelf.Add(Take{.event = "get_glasscutterext",
                 .end = {Remove("spr_booksext_glasscuttershedow", OnShelf("glasscutterext"))},
                 .logic = {Enable("gfx_booksext_bookdarkmagicext_zone",
                                  "gfx_booksext_bookwhitemagicext_zone")}});

  // The two rows mirror each other: each names the other's event, so whichever book comes second
  // finds the first one done.
  shelf.Add(Book("bookwhitemagicext", "use_bookdarkmagicext", kWhiteBook, "usebook1", "book1"));
  shelf.Add(Book("bookdarkmagicext", "use_bookwhitemagicext", kDarkBook, "usebook3", "book2"));

  shelf.Add(Take{.event = "get_hallkeyext", .end = {Remove(OnShelf("hallkeyext"))}});
}

/// Either book may come first. After the other's event, the two push each other apart.
Use AgnesRoom::Book(const std::string& book, const std::string& other, const std::string& anim,
                    const std::string& function, const std::string& copy) {
  const std::string key = "spr_booksext_hallkeyext", stand = "spr_booksext_stend";
  // Until the other book is in, hhbook plays on kWhiteBook, whichever book is missing. After that
  // only the text comes: once the white book is placed, kWhiteBook rests on the last frame of
  // usebook1, which hhbook would disturb.
  const Callback need = [=, this] {
    if (game_.flags->Done(other)) {
      game_.narration->ShowBbt("need_" + book);
    } else {
      game_.anim->Need(kWhiteBook, "hhbook", "need_" + book, "aud_xx_" + book + "_agnessroomext");
    }
  };
  // Say the white book comes first: the other event is not done, so only usebook1 plays and the
  // room shows book1. The dark book then plays usebook3, finds the other event done, removes its
  // own animation and the stand, shows the key and plays usebook2 on kWhiteBook. The order within
  // end matters: Remove must follow Alpha, since it takes away the copy just shown, and with the
  // white book second the last frame of usebook2 must override that of usebook1. The key is
  // enabled only by the second book.
  return {.event = "use_" + book,
          .early = "gfx_booksext_" + book + "_place",
          .action = {Play(anim, function, "aud_use_" + book + "_agnessroomext"),
                     If({other}, {Remove(kDarkBook, stand), Show(key),
                                  Play(kWhiteBook, "usebook2", "aud_two_books_agnessroomext")})},
          .end = {LastFrame(anim, function), Alpha(OnShelf(copy), 1),
                  Remove(kDarkBook, stand, OnShelf("book1"), OnShelf("book2"), OnShelf("book3"))
                      .When({other}),
                  LastFrame(kWhiteBook, "usebook2").When({other}),
                  Alpha(OnShelf("parted"), 1).When({other})},
          .logic = {Enable(key).When({other})},
          .need = Need{.instead = need}};
}

const Registration kModule("assets/levels/levelext/rm_agnessroomext/mod_agnessroomext",
                           Make<AgnesRoom>);

}  // namespace
}  // namespace game::agnessroomext
