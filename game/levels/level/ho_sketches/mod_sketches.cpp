// Vergil's sketchbook. What is found on its four pages flies onto three covers, and below each
// cover lies a piece of an amulet.

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/places.h"
#include "game/levels/level/ho_sketches/sketchbook.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"

namespace game::sketches {
namespace {

// Runs a search over the pages of a sketchbook, in which a clicked thing first flies to its slot
// on a cover and counts as found only later. It is in flying_ from the click and in arrived_ from
// the landing, and leaves both when RecordFind puts it into book_. A thing that completes its
// group waits until the cover has slid away, and the last of all also waits for the amulet.
// PreOpen rebuilds book_ from the record before it lays out the scene; page turns, the lifted leaf
// and finds write it back.
constexpr const char* kBook = "anm_sketches_anm";
constexpr const char* kLeaf = "anm_sketches_anm_click_leaf";
constexpr const char* kLeafArea = "obj_scetches_unmark_hhh";
constexpr const char* kUnderLeaf = "hhh";
constexpr const char* kAmulet = "anm_sketches_anm_amulet";
constexpr double kTurnTime = 0.2, kFlightTime = 0.35;

std::string Sprite(const std::string& name) { return "spr_sketches_" + name; }
std::string Around(const std::string& task) { return "obj_sketches_" + task + "_dop"; }
std::string Cover(int group) { return Sprite("taskpanel_item_" + std::to_string(group) + "_back"); }
std::string Piece(int group) { return Sprite("taskpanel_item_am_" + std::to_string(group)); }
// Names the turn that leads to a page: 3 gives sketch_2_3. No turn leads to page 1, so the page
// has to be 2 or more.
std::string TurnTo(int page) {
  return "sketch_" + std::to_string(page - 1) + "_" + std::to_string(page);
}

class Sketches : public StoryPlace {
 public:
  explicit Sketches(Game& game) : StoryPlace(game, "ho_sketches") {
    DefineAction("Gate_MDown", [this](const std::string&) {
      // The way out stays shut while something flies, since such a thing isn't recorded yet.
      if (flying_.empty()) game_.items->Gate_MDown("grm_sketches_teacheroffice");
    });
  }

  void Init() override {
    std::vector<Thing> things;
    for (const Sketch& sketch : kSketches) {
      things.push_back({sketch.task});
      // The sprite and the area around it start the same flight. The handler keeps a reference to
      // the sketch, so kSketches has to outlive it.
      scene[Sprite(sketch.task)].on_press = scene[Around(sketch.task)].on_press =
          [this, &sketch](const engine::Pointer&) { Fly(sketch); };
    }
    EnteredFrom("rm_teacheroffice")
        .Add(Search{.things = std::move(things),
                    .reward = "inv_ancientamulet",
                    .ambience = "aud_teacheroffice_env",
                    .tutorial = "tutorial_newho3"});
    scene[kLeafArea].on_press = [this](const engine::Pointer&) { LiftLeaf(); };
    game_.library->BindCursor(scene[kLeafArea], CURSOR_HAND);
    BindArrow("left", -1);
    BindArrow("right", 1);
    for (int group = 1; group <= kGroups; ++group) {
      scene[Piece(group)].on_press = [this, group](const engine::Pointer&) { Bounce(group); };
    }
  }

  void PreOpen() override {
    const Value& saved = Record().state;
    // Starts from an empty book, so that nothing from an earlier visit stays in it.
    book_ = {};
    book_.Load(saved);
    for (const Find& find : Record().found) book_.found.insert(find.task);
    // The reference leads into the record, so the comparison has to come before Save overwrites
    // it.
    if (!saved.is_null() && saved != book_.Save()) {
      game_.LogTrace({"WARNING! The state of win_sketches doesn't fit its finds."});
    }
    Save();

    if (book_.leaf_lifted) ShowLeafLifted();
    // The slots get the look in which Arrive leaves them, black at an alpha of 0.4, but without
    // the animation.
    for (const std::string& task : book_.found) {
      Object& slot = scene[Sprite(task + "_c")];
      slot.alp = 0.4;
      slot.color_r = slot.color_g = slot.color_b = 0;
    }
    ShowPage();
    for (int group = 1; group <= kGroups; ++group) {
      if (book_.MissingInGroup(group) == 0) scene[Cover(group)].Delete();
    }
  }

  bool clk_hint() override {
    const std::string hint = book_.Hint();
    // The hint is either a task or the word "leaf", which stands for the area over the leaf and
    // not for a sprite.
    const std::string target = hint == "leaf" ? kLeafArea : Sprite(hint);
    game_.iface->ShowHoHint({scene.Exists(target + "_hint") ? target + "_hint" : target});
    return true;
  }

 private:
  Progress& Record() const { return *game_.save.Event(game_.chapter.progress, "win_sketches"); }
  void Save() { Record().state = book_.Save(); }

  // --- pages

  void BindArrow(const std::string& side, int way) {
    // Makes a handler for either case, on or off. The light's name is captured by value, because
    // side is gone by the time the pointer comes.
    const auto hover = [this, light = Sprite(side + "_light")](bool on) {
      return [this, light, on](const engine::Pointer&) {
        game_.library->ShCur(on ? CURSOR_HAND : CURSOR_DEFAULT);
        scene[light].alp = on;
      };
    };
    Object& arrow = scene[Sprite(side)];
    arrow.on_press = [this, way](const engine::Pointer&) { TurnPage(way); };
    arrow.on_enter = hover(true);
    arrow.on_leave = hover(false);
  }

  void ShowPage() {
    const int page = book_.page;
    for (const Sketch& sketch : kSketches) {
      // A thing in flight isn't in book_.found yet; without the second test, turning the page
      // meanwhile would make it clickable again.
      const bool taken = book_.found.contains(sketch.task) || flying_.contains(sketch.task);
      const bool covered = sketch.task == kUnderLeaf && !book_.leaf_lifted;
      LetFind(sketch.task, sketch.page == page && !taken && !covered);
    }
    scene[kLeafArea].input = page == 1;
    scene[kLeaf].alp = page == 1;
    // Page 1 is shown as frame 0 of sketch_1_2, since it has no turn of its own. Page 3 is shown
    // by sketch_2_3, the turn that led to it.
    scene[kBook].Show(TurnTo(std::max(page, 2)), page == 1 ? 0 : 999);
    // TurnPage adds its step without a test; switching off the left arrow on page 1 and the right
    // one on the last page keeps the page in range.
    for (const auto& [side, on] : {std::pair{"left", page > 1}, {"right", page < kPages}}) {
      Object& arrow = scene[Sprite(side)];
      arrow.visible = arrow.active = arrow.input = on;
    }
  }

  void LetFind(const std::string& task, bool on) {
    scene[Sprite(task)].input = scene[Around(task)].input = on;
  }

  void TurnPage(int way) {
    game_.locks->Lock(true);
    // The new page is worked out before it is assigned: from page 1 with a step of 1, from is 1
    // and book_.page is 2.
    const int from = std::exchange(book_.page, book_.page + way);
    game_.sounds->SoundSfx("aud_turn_page_ho_sketches");
    const Callback turned = [this] {
      ShowPage();
      Save();
      game_.locks->Lock(false);
    };
    if (way > 0) {
      game_.anim->AnimPlay(kBook, TurnTo(book_.page), turned);
    } else {
      // The book still shows the turn to the page being left, so going back runs that one in
      // reverse: from 3 to 2 it rewinds sketch_2_3, and then ShowPage puts up sketch_1_2.
      scene[kBook].Animate("frame", {{.a = 12}, {.time = kTurnTime, .a = 0}}, turned);
    }
    // The leaf lies on page 1 only, so it fades out when that page is left, fades in on the
    // return, and is untouched between the others.
    if (from == 1 || book_.page == 1) Perform(game_, {Fade(kLeaf, book_.page == 1, kTurnTime)});
  }

  void LiftLeaf() {
    game_.locks->Lock(true);
    Perform(game_, {Play(kLeaf, "click_leaf", "aud_move_leaf_ho_sketches")}, [this] {
      game_.locks->Lock(false);
      // ShowPage reads this flag to decide whether hhh can be clicked, so it has to be set before
      // the call.
      book_.leaf_lifted = true;
      ShowLeafLifted();
      ShowPage();
      Save();
    });
  }

  void ShowLeafLifted() { Change(game_, {Remove(kLeafArea), LastFrame(kLeaf, "click_leaf")}); }

  // --- finds

  void Fly(const Sketch& sketch) {
    // Marked and closed at once, so that a second click can't start the same flight again.
    flying_.insert(sketch.task);
    LetFind(sketch.task, false);
    const std::string cover = Cover(sketch.group);
    Object& thing = scene[Sprite(sketch.task)];
    game_.places->ReattachInPlace(thing.name(), cover);
    // The thing now hangs on the cover, so its target has to be measured from there as well.
    const Point slot = scene[thing.name() + "_c"].PositionIn(scene[cover]);
    const std::string trail =
        game_.puzzles->Glitter(thing.name(), "assets/interface/resources/effects_ho_fly", cover)
            .name();
    // It stays opaque for the first half of the flight, 0.175 seconds, and has faded when it
    // lands.
    thing.Animate("alp",
                  {{.a = 1}, {.time = kFlightTime / 2, .a = 1}, {.time = kFlightTime, .a = 0}});
    thing.Animate("pos_xy",
                  {{.a = thing.pos_x, .b = thing.pos_y},
                   {.time = kFlightTime, .ease = 1, .a = slot.x, .b = slot.y}},
                  [this, &sketch, trail] { Arrive(sketch, trail); });
  }

  void Arrive(const Sketch& sketch, const std::string& trail) {
    arrived_.insert(sketch.task);
    scene[trail].StopEmitter();
    Object& slot = scene[Sprite(sketch.task + "_c")];
    slot.Animate("alp", {{.a = 1}, {.time = 0.4, .a = 0.4}});
    for (const char* channel : {"color_r", "color_g", "color_b"}) {
      slot.Animate(channel, {{.a = 1}, {.time = 0.4, .a = 0}});
    }
    // A copy is asked, so that nothing is recorded early. It counts things that have landed but
    // not those still flying: if a group lacks two and both are in the air, the first to land is
    // recorded at once and the second moves the cover.
    Sketchbook shown = book_;
    shown.found.insert(arrived_.begin(), arrived_.end());
    if (shown.MissingInGroup(sketch.group) > 0) return RecordFind(sketch);
    Perform(game_, {Fade(trail, 0, 0.3)});
    SlideCoverAway(sketch, shown.Missing() == 0);
  }

  /// The search goes on meanwhile, so two covers may be on their way at once; only the later one
  /// makes the amulet.
  void SlideCoverAway(const Sketch& sketch, bool last) {
    if (last) game_.locks->Lock(true);  // before that, there is more to find meanwhile
    game_.sounds->SoundSfx(last ? "aud_last_elmnt_ho_sketches" : "aud_elmnt_ho_sketches");
    // The cover rests for 0.3 seconds and then slides for half a second. The find is recorded only
    // afterwards, when the piece lies open.
    scene[Cover(sketch.group)].Animate(
        "pos_y", {{.a = 0}, {.time = 0.3, .a = 0}, {.time = 0.8, .a = 105}},
        [this, &sketch, last] { last ? JoinAmulet(sketch) : RecordFind(sketch); });
  }

  void JoinAmulet(const Sketch& last) {
    for (int group = 1; group <= kGroups; ++group) game_.puzzles->FxAnmObj(Piece(group));
    // The last find is recorded as the amulet fades, so the search doesn't learn of it before the
    // amulet has been seen. The lock set in SlideCoverAway is released at the very end.
    Perform(game_,
            {Show(kAmulet), Play(kAmulet, "amulet"),
             Together({Fade(kAmulet, 0, 0.3), Then([this, &last] { RecordFind(last); })})},
            [this] { game_.locks->Lock(false); });
  }

  // The find leaves both sets here, which also opens the way out again once nothing else is
  // flying.
  void RecordFind(const Sketch& sketch) {
    flying_.erase(sketch.task);
    arrived_.erase(sketch.task);
    book_.found.insert(sketch.task);
    game_.finds->HoTaskFind(Sprite(sketch.task), sketch.task, true);
    Save();
  }

  void Bounce(int group) {
    // A piece that is still bouncing ignores the click. A second bounce would take the height
    // reached so far for the resting place and leave the piece there.
    if (!bouncing_.insert(group).second) return;
    Object& piece = scene[Piece(group)];
    piece.Animate("pos_y",
                  {{.a = piece.pos_y}, {.time = 0.2, .a = -10}, {.time = 0.4, .a = piece.pos_y}},
                  [this, group] { bouncing_.erase(group); });
  }

  Sketchbook book_;
  std::set<std::string> flying_;   // clicked, and not recorded yet
  std::set<std::string> arrived_;  // those of them that wait for their cover
  std::set<int> bouncing_;
};

const Registration kModule("assets/levels/level/ho_sketches/mod_sketches", Make<Sketches>);

}  // namespace
}  // namespace game::sketches
