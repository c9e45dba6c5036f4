/*
 * Checks what the hint proposes, first as a bare search and then through the button. SmartHintTest
 * builds a small registry of rooms, gates and events, closes things or marks events, and asks for
 * the nearest event. HintButtonTest plays the quay chapter, clicks the charged button and reads
 * the targets from the names of the sparkling objects. In both, the order of the events in the
 * chapter decides what comes first among things equally near.
 */
#include "game/levels/common/hint/smart_hint.h"

#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/save.h"
#include "tests/unit/support/quay.h"
#include "tests/unit/support/small_game.h"

namespace game {
namespace smart_hint_test {

// --- the search, over a registry made for it

class SmartHintTest : public SmallGame {
 protected:
  /// A yard with a zone, a puzzle and a second zone, in which these events lie in story order.
  SmartHintTest() {
    // The rooms are fields, so they exist before this body attaches gates to them. Init comes
    // last, when the places, hints and progress entries are complete.
    game.chapter.progress = "std";
    game.chapter.room_names = {"rm_yard", "rm_hall", "mg_clock"};
    for (const char* gate : {"gzz_yard_shed", "gmg_yard_clock", "gzz_yard_well", "grm_yard_hall"}) {
      Make(gate).AttachTo("rm_yard");
    }
    Make("grm_hall_yard").AttachTo("rm_hall");
    Event("clk_well", "zz_well", "gzz_yard_well");
    Event("clk_clock", "mg_clock", "gmg_yard_clock");
    Event("clk_shed", "zz_shed", "gzz_yard_shed");
    Event("clk_gnome");
    // This event gets no hint of its own, so the search has to pass over it on the way to
    // "win_clock".
    game.chapter.progress_names.push_back("opn_hall");
    game.hints->Set("win_clock", {.type = HintType::kWin,
                                  .use_place = "mg_clock",
                                  .room = "rm_yard",
                                  .zz = "mg_clock",
                                  .zz_gate = "gmg_yard_clock"});
    game.chapter.progress_names.push_back("win_clock");
    for (const std::string& event : game.chapter.progress_names) {
      // Naming the event is enough to create its entry, neither started nor done.
      game.save.progress["std"].events[event];
    }
    game.smart_hint->Init();
  }
  // Without a zone and gate the event lies in the yard itself, as "clk_gnome" does. The order of
  // the calls is the story order.
  void Event(const std::string& event, const std::string& zz = "", const std::string& gate = "") {
    Make("gfx_" + event);
    game.hints->Set(event, {.type = HintType::kClick,
                            .use_place = "gfx_" + event,
                            .room = "rm_yard",
                            .zz = zz,
                            .zz_gate = gate});
    game.chapter.progress_names.push_back(event);
  }
  // Refreshes first, since the tests change gates and flags between two questions.
  std::string Nearest() {
    game.smart_hint->Refresh();
    return game.smart_hint->GetNearestPrg_InRoom("rm_yard").value_or("nothing");
  }
  // Without input a gate no longer leads anywhere, and a thing can't be clicked.
  void Close(const std::string& object) { scene[object].input = false; }

  Room yard_{*this, "rm_yard"}, hall_{*this, "rm_hall"}, clock_{*this, "mg_clock"};
};

TEST_F(SmartHintTest, TheRoomItselfComesFirstThenTheEarliestThingBehindItsGates) {
  // Last of the four clicks in the story, but it needs no gate. Once it is done, the order well,
  // clock, shed decides among the things behind gates.
  EXPECT_EQ(Nearest(), "clk_gnome");
  game.flags->SetEventDone("clk_gnome");
  EXPECT_EQ(Nearest(), "clk_well");
  Close("gzz_yard_well");
  EXPECT_EQ(Nearest(), "clk_clock");
  Close("gfx_clk_clock");
  EXPECT_EQ(Nearest(), "clk_shed");
  game.flags->SetEventStart("clk_clock");  // what has begun can go on without its click zone
  EXPECT_EQ(Nearest(), "clk_clock");
  game.flags->SetEventDone("clk_clock");
  Close("gzz_yard_shed");
  // The well is still undone, but its gate is closed, as is the one of the shed. The clock's gate
  // is open and its click is done, which leaves the win.
  EXPECT_EQ(Nearest(), "win_clock");
  Close("gmg_yard_clock");
  EXPECT_EQ(Nearest(), "nothing");
}

TEST_F(SmartHintTest, AWinWaitsForWhatStandsBeforeIt) {
  // The click before the win can't be made now, so the puzzle has nothing to offer until the win
  // itself has started.
  Close("gfx_clk_clock");
  EXPECT_EQ(game.smart_hint->GetNearestPrg_InMgHo("mg_clock"), std::nullopt);
  game.flags->SetEventStart("win_clock");
  EXPECT_EQ(game.smart_hint->GetNearestPrg_InMgHo("mg_clock"), "win_clock");
}

TEST_F(SmartHintTest, KnowsWhichPlaceLeadsWhere) {
  EXPECT_EQ(game.places->Parent("rm_hall"), "rm_yard");
  EXPECT_EQ(game.places->Parent("rm_yard"), std::nullopt);  // entered before the hall
  EXPECT_EQ(game.places->ParentGate("rm_hall"), "grm_yard_hall");
  // Puzzles are left out, and the well comes before the shed as in the story, although the shed's
  // gate was made first.
  EXPECT_EQ(game.smart_hint->GetZzListInRoom("rm_yard"), (List{"zz_well", "zz_shed"}));
  EXPECT_FALSE(game.places->ZzIsStarted("mg_clock"));
  game.flags->SetEventStart("win_clock");
  EXPECT_TRUE(game.places->ZzIsStarted("mg_clock"));
}

// --- the button, in a chapter that is played

class HintButtonTest : public QuayTest {
 protected:
  // With this event done, the knife is the next thing in the story.
  HintButtonTest() { game().flags->SetEventDone("get_bag"); }

  /// The objects that sparkle after a click on the charged button.
  List Hint() {
    // Sparkles of an earlier hint would be listed again, so they go first. The names found are cut
    // after the 9 characters of "obj_hint_".
    game().sparkle->DeleteHintFx();
    Pass(1.1);  // clicks don't count until then
    game().hint_button->Click(true);
    List targets;
    for (const Object* object : game().engine.scene.All()) {
      if (object->name().starts_with("obj_hint_")) targets.push_back(object->name().substr(9));
    }
    return targets;
  }
};

TEST_F(HintButtonTest, PointsAtTheNextThingToClickOrDrag) {
  game().iface->WidgetAdd("int_frame_subroom", 8);
  EXPECT_EQ(Hint(), List{"spr_quay_knife"});
  Click("spr_quay_knife");
  // A thing to be used gives two targets, the zone and the item to drag there. The story then goes
  // on behind a gate, so the hint shows the gate until the close-up is open.
  EXPECT_EQ(Hint(), (List{"gfx_quay_knife_sail_zone", "inv_knife"}));
  Drop("inv_knife", "gfx_quay_knife_sail_zone");
  Pass(1);
  EXPECT_EQ(Hint(), List{"gzz_quay_crate"});
  Open("zz_crate");
  EXPECT_EQ(Hint(), (List{"gfx_crate_knife_crate_zone", "inv_knife"}));
  Drop("inv_knife", "gfx_crate_knife_crate_zone");
  Pass(1);
  EXPECT_EQ(Hint(), List{"spr_crate_rope"});

  // What is near but elsewhere is reached through the way out.
  Click("spr_crate_rope");
  EXPECT_EQ(Hint(), List{game().zones->GetSubRoomExitButton()});
}

TEST_F(HintButtonTest, PointsIntoCloseUpsThroughTheirItems) {
  for (const std::string& event : game().chapter.progress_names) {
    // Two events are left undone. Marking the others as done puts nothing into the inventory, so
    // the bag and the rope are added by hand.
    if (event != "use_rope_bag" && event != "get_coin") game().flags->SetEventDone(event);
  }
  game().iface->InventoryItemAdd("inv_bag");
  game().iface->InventoryItemAdd("inv_rope");
  EXPECT_EQ(Hint(), List{"inv_bag"});
  game().places->ShowComplexItem("bag");
  EXPECT_EQ(Hint(), (List{"gfx_bag_rope_bag_zone", "inv_rope"}));
}

TEST_F(HintButtonTest, OnlyTheActionItselfCostsTheCharge) {
  game().iface->WidgetAdd("int_button_hint", 600);
  const auto& iface = *game().iface;
  Click("spr_quay_knife");
  game().flags->SetEventDone("use_knife_sail");
  // The crate's gate is only the way to the next action, so the button's time stays at 0. Inside
  // the close-up the hint shows the action itself and the time rises above 0.9.
  EXPECT_EQ(Hint(), List{"gzz_quay_crate"});
  EXPECT_EQ(iface.ButtonHintGetTime(), 0);
  Open("zz_crate");
  Hint();
  EXPECT_GT(iface.ButtonHintGetTime(), 0.9);
}

TEST_F(HintButtonTest, AnOpenNoteComesFirstAndIsFree) {
  game().iface->WidgetAdd("int_button_hint", 600);
  for (const char* note : {"spr_quay_note", "spr_quay_note_big"}) {
    Object& paper = game().engine.scene.Create(note, engine::Kind::kSprite);
    paper.width = paper.height = 100;
    paper.pos_x = 600;
    paper.pos_y = 400;
    paper.AttachTo("rm_quay");
  }
  // Both papers must be in the room before they are joined into one note.
  game().notes->NoteInit("spr_quay_note", "spr_quay_note_big");
  Click("spr_quay_note");
  // The open paper comes before the knife, which is next in the story; the hint can be heard but
  // costs nothing. With the note hidden, the knife is shown again.
  EXPECT_EQ(Hint(), List{"spr_quay_note_big"});
  EXPECT_EQ(Heard("reserved/aud_hint"), 1);
  EXPECT_EQ(game().iface->ButtonHintGetTime(), 0);
  game().notes->NoteHide();
  Pass(0.5);
  EXPECT_EQ(Hint(), List{"spr_quay_knife"});
}

TEST_F(HintButtonTest, RefusesWithoutChargeAndInHardModes) {
  game().iface->WidgetAdd("int_dialog", 30);
  // The text that is shown; a click takes it away.
  const auto said = [&] {
    if (!object("int_dialog").active) return std::string();
    session.hand().Click({10, 10});
    Pass(0.5);
    // The text can still be read after the dialog has closed. An empty answer means that no dialog
    // was up.
    return object("txt_int_dialog").text;
  };
  HintButton& button = *game().hint_button;
  button.Click(false);
  EXPECT_EQ(said(), "str_dialog_hnt_not_ready");
  // Only about half a second has passed since the refused click, so this one is ignored without a
  // dialog or a sound.
  button.Click(true);  // too soon
  EXPECT_EQ(said(), "");
  EXPECT_EQ(Heard("aud_hint_circle"), 0);

  game().save.gamemode = kHardcore;
  EXPECT_EQ(Hint(), List{});
  EXPECT_EQ(said(), "str_dialog_hnt_hardcore");
  game().save.gamemode = kCustom;
  // Custom mode follows its own switch: off, it answers as hardcore does, and on, the hint works
  // as usual.
  game().save.gamemode_custom.hint = false;
  EXPECT_EQ(Hint(), List{});
  EXPECT_EQ(said(), "str_dialog_hnt_hardcore");
  game().save.gamemode_custom.hint = true;
  EXPECT_EQ(Hint(), List{"spr_quay_knife"});
}

TEST_F(HintButtonTest, ASparkleIsOverInThreeSecondsAndNeverDoubled) {
  Hint();
  const size_t objects = game().engine.scene.size();
  game().sparkle->HintShowAnm("spr_quay_knife");
  // A second request for the same target adds no object while the first still sparkles.
  EXPECT_EQ(game().engine.scene.size(), objects);
  Pass(1.2);
  EXPECT_TRUE(object("pfx_hint_spr_quay_knife_center").exists());
  // 1.2 + 1.8 makes the three seconds since the click; the wait inside Hint lies before it.
  Pass(1.8);
  EXPECT_FALSE(object("obj_hint_spr_quay_knife").exists());

  game().sparkle->HintShowAnm("spr_quay_knife");
  // Opening a close-up ends the sparkle at once, long before its time is up.
  Open("zz_net");
  EXPECT_FALSE(object("obj_hint_spr_quay_knife").exists());
}

}  // namespace smart_hint_test
}  // namespace game
