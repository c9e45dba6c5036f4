/*
 * Checks notes that lie small in a zone and are read large: a click on the small picture grows the
 * large one out of it, and a click elsewhere or the closing of the zone takes it back. While a
 * note is open, NoteOpened names its large picture and UseItemLock keeps items from being used.
 * Tests register a pair with NoteInit before they open the zone and click. Callbacks leave notes
 * with the time since the last reading, so both their order and their moment can be compared.
 */
#include "game/levels/common/story/notes.h"

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/shared/navigation.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace notes_test {

/// A zone with two small notes on it, each beside its readable picture.
class NotesTest : public SmallGame {
 protected:
  NotesTest() {
    Lay("spr_shed_list", {100, 50});
    Lay("spr_shed_list_big", {200, 50});
    game.navigation->GotoRoom("rm_yard");
    Pass(2);
  }
  Object& Lay(const std::string& name, Point at, double size = 40) {
    Object& object = Make(name, at, {size, size});
    object.AttachTo(zone_);
    return object;
  }
  void OpenZone() {
    game.navigation->GotoSubRoom("zz_shed", Point{100, 100});
    Pass(1);
  }
  void CloseZone() {
    game.navigation->CloseSubRoom();
    Pass(1);
  }
  int Held() const {
    // Looking with find adds no entry to the map. A zone without one holds no notes.
    const auto held = game.places->notes_held.find("zz_shed");
    return held == game.places->notes_held.end() ? 0 : held->second;
  }

  // Members are built in the order they stand here, and the zone must come before the pictures,
  // because Lay attaches them to it.
  Room yard_{*this, "rm_yard"};
  Object& zone_ = Make("zz_shed", {}, {600, 400});
  game::Notes& notes = *game.notes;
  Object& small = Lay("spr_shed_map", {-100, 50});
  Object& large = Lay("spr_shed_map_big", {0, -20}, 300);
  // Clicks are given in scene coordinates: the small note at -100, 50 in the zone is hit at 512 -
  // 100 = 412 and 350 + 50 = 400.
  const Point on_small{412, 400}, on_large{512, 250}, beside{250, 200};  // the zone lies at 512 350
};

TEST_F(NotesTest, GrowsOutOfTheSmallNoteAndBack) {
  small.on_press = [this](const engine::Pointer&) { Note("rustle"); };
  notes.NoteInit("spr_shed_map", "spr_shed_map_big",
                 {.func_open = [this] { Note("open"); }, .func_close = [this] { Note("close"); }});
  OpenZone();
  Notes();
  Click(on_large);  // a closed one takes no click
  EXPECT_EQ(notes.NoteOpened, "");

  Click(on_small);
  EXPECT_EQ(notes.NoteOpened, "spr_shed_map_big");
  EXPECT_TRUE(game.items->UseItemLock);
  // Growing takes 0.45 seconds, so this looks at the picture on its way.
  Pass(0.2);
  EXPECT_GT(large.alp, 0);
  EXPECT_LT(large.scale_x, 1);
  Click(on_small);  // nothing can be clicked while it moves
  Pass(0.3);
  // Just one rustle: the second click, made during the growth, did not reach the small note.
  EXPECT_EQ(Notes(), (List{"0 rustle", "0.45 open"}));
  EXPECT_EQ(small.alp, 0);
  EXPECT_EQ(large.ScenePosition(), (Point{512, 330}));
  EXPECT_TRUE(game.sounds->SoundIsPlaying("reserved/aud_paper_open"));

  Click(beside);  // on the backdrop
  Pass(0.5);
  EXPECT_EQ(Notes(), List{"0.45 close"});
  EXPECT_EQ(notes.NoteOpened, "");
  EXPECT_FALSE(game.items->UseItemLock);
  EXPECT_EQ(small.alp, 1);
  EXPECT_EQ(large.alp, 0);
  EXPECT_FALSE(large.input);
  EXPECT_EQ(large.pos_y, -20);
  EXPECT_EQ(large.scale_x, 1);
  EXPECT_TRUE(game.navigation->IsInSubRoom());
}

TEST_F(NotesTest, NothingElseCanBeClickedWhileItIsOpen) {
  Object& shelf = Lay("obj_shed_shelf", {30, 0}, 0);
  large.AttachTo(shelf);
  // The nail lies exactly under the click at beside: 512 - 262 = 250 and 350 - 150 = 200. The
  // first click there must close the note without reaching it, and only the next one gets through.
  Object& nail = Lay("spr_shed_nail", {-262, -150});
  nail.pos_z = 10;
  nail.on_press = [this](const engine::Pointer&) { Note("nail"); };
  notes.NoteInit("spr_shed_map", "spr_shed_map_big");
  OpenZone();
  Click(on_small);
  Pass(0.5);
  // The shelf's own offset counts too: 512 + 30 = 542 across, and 350 - 20 = 330 down.
  EXPECT_EQ(large.ScenePosition(), (Point{542, 330}));
  EXPECT_EQ(scene.Hit(on_large), &large);
  Notes();
  Click(beside);
  Pass(0.5);
  EXPECT_EQ(Notes(), List{});
  Click(beside);
  EXPECT_EQ(Notes(), List{"0 nail"});
}

TEST_F(NotesTest, ClosingTheZonePutsAnOpenNoteBack) {
  notes.NoteInit("spr_shed_map", "spr_shed_map_big", {.func_reset = [this] { Note("reset"); }});
  OpenZone();
  for (const double seconds : {0.6, 0.1}) {  // the second time it is still on its way
    Click(on_small);
    Pass(seconds);
    Notes();
    CloseZone();
    // The reset is called once, whether the note was fully open or still growing.
    EXPECT_EQ(Notes().size(), 1u);
    EXPECT_EQ(notes.NoteOpened, "");
    EXPECT_FALSE(game.items->UseItemLock);
    EXPECT_EQ(small.alp, 1);
    EXPECT_EQ(large.alp, 0);
    EXPECT_FALSE(large.input);
    OpenZone();
  }
  notes.NoteMDown("spr_shed_map");  // as a room would open it
  Pass(0.5);
  EXPECT_TRUE(large.input);
}

TEST_F(NotesTest, PlaceIsHeldUntilEachOfItsNotesIsReleased) {
  for (int i = 0; i < 2; ++i) notes.NoteInit("spr_shed_map", "spr_shed_map_big");
  notes.NoteInit("spr_shed_list", "spr_shed_list_big");
  notes.NoteInit("spr_shed_list", "spr_shed_torn_out");  // no such note: nothing happens
  notes.NoteInit("spr_shed_torn_out", "spr_shed_list_big");
  notes.NoteRelaseLock("spr_shed_torn_out");
  // The map counts once although it was registered twice, and the list once. Pairs with a missing
  // picture add nothing, and releasing an unknown note takes nothing away.
  EXPECT_EQ(Held(), 2);
  // The second release of the same note must not lower the count again, or the list would lose its
  // hold.
  for (int i = 0; i < 2; ++i) notes.NoteRelaseLock("spr_shed_map");
  EXPECT_EQ(Held(), 1);
  notes.NoteRelaseLock("spr_shed_list");
  EXPECT_EQ(Held(), 0);
}

TEST_F(NotesTest, RemovableNoteIsReadOnce) {
  notes.NoteInit("spr_shed_map", "spr_shed_map_big", {.open_sound = std::nullopt});
  notes.NoteRemovable("spr_shed_map", [this] { Note("read"); });
  // A removable note gives up the hold that NoteInit took, so it doesn't keep the zone from being
  // complete.
  EXPECT_EQ(Held(), 0);
  OpenZone();
  Click(on_small);
  Pass(0.5);
  EXPECT_EQ(engine.audio.Started("aud_paper_open"), 0);
  Notes();
  notes.NoteHide();
  // Hiding a note that is already closing changes nothing, and the callback still comes once.
  notes.NoteHide();
  Pass(0.5);
  EXPECT_EQ(Notes(), List{"0.45 read"});
  // Unlike an ordinary note, the small picture does not come back.
  EXPECT_EQ(small.alp, 0);
}

}  // namespace notes_test
}  // namespace game
