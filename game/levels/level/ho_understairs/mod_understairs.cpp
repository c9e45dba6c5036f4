// The store under the stairs. The list is closed in four parts, and bells open them. What a part
// names uncovers a piece of an owl, and the owl guards a safe.

#include <algorithm>
#include <array>
#include <cmath>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/search/searched_scene.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/task_panel.h"
#include "game/shared/save.h"

namespace game::understairs {
namespace {

// Parts of the list, bells and pieces of the owl are all numbered 1 to kParts; arrays take the
// number less one.
constexpr int kParts = 4;
constexpr double kSlideTime = 0.4;

/// A part of the list: its three lines, and what answers once it is open.
struct Part {
  std::vector<Thing> things;
  std::vector<std::string> opened;
};
// The names in opened have no input until OpenPart. Where a note or a cover lies over a thing, as
// with "aaa" and "ccc", the note or the zone stands here, and the thing itself waits for its
// Unlock.
const std::array<Part, kParts> kList{
    {{{{"aaa"},
       {"bbb", 3, {"spr_understairs_bbb", "spr_understairs_bbb_2", "spr_understairs_bbb_3"}},
       {"ccc"}},
      {"obj_understairs_aaa_note_cl", "spr_understairs_bbb", "spr_understairs_bbb_2",
       "spr_understairs_bbb_3", "gfx_understairs_unmark_click_ccc_zone"}},
     {{{"ddd"}, {"eee"}, {"fff"}},
      {"gfx_understairs_unmark_click_ddd_zone", "spr_understairs_eee", "spr_understairs_fff"}},
     {{{"ggg"}, {"hhh"}, {"iii"}},
      {"obj_understairs_ggg_note_cl", "spr_understairs_hhh", "spr_understairs_iii"}},
     {{{"jjj"}, {"kkk"}, {"lll"}},
      {"spr_understairs_jjj", "spr_understairs_kkk", "spr_understairs_lll"}}}};

std::string Bell(int n) { return "spr_understairs_item_lock_" + std::to_string(n); }
std::string Lock(int part) { return "spr_understairs_taskpanel_lock_" + std::to_string(part); }
std::string Slot(int part) { return Lock(part) + "_item"; }
std::string Plate(int part) { return "spr_understairs_taskpanel_part_" + std::to_string(part); }
std::string Line(const std::string& task) { return "txt_understairs_taskpanel_" + task; }
std::string Piece(int k) { return "spr_understairs_taskpanel_item_" + std::to_string(k); }
std::string PieceGroup(int k) { return "obj_understairs_taskpanel_item_" + std::to_string(k); }
std::string Socket(int k) { return "obj_understairs_item_" + std::to_string(k) + "_hint"; }
std::string Inlay(int k) { return "spr_understairs_item_" + std::to_string(k) + "_safe"; }
/// What a bell or a piece of the owl is called among the finds.
std::string Found(int n) { return "spr_understairs_item_" + std::to_string(n) + "_hint"; }

constexpr const char* kSafe = "anm_understairs_anm_open";
constexpr const char* kSafeArea = "obj_understairs_item_root";
constexpr const char* kGlow = "anm_understairs_anm_item_full";

// The place is a chain: a bell dropped on a lock opens a part of the list, finding its three
// things slides the plate away, the piece below goes into the owl, and the last piece opens the
// safe with "mmm" in it. Progress lives in the finds, and the scene follows them: step by step in
// ItemFound, InsertBell and DropPiece, all at once in PreOpen. Any bell fits any lock, so the save
// also keeps which bell went where.
class UnderStairs : public StoryPlace {
 public:
  explicit UnderStairs(Game& game) : StoryPlace(game, "ho_understairs") {
    DefineAction("clk_door", [this](const std::string&) {
      game_.anim->Need(kSafe, "idle", "understairs_maintask", "aud_owl_lock_understairs");
    });
    RegisterOperations(*this, {{"GetLockItem", [this](int n) { Carry(Bell(n), true); }},
                               {"UseLockItem", [this](int n) { Carry(Bell(n), false); }},
                               {"GetPanelItem", [this](int k) { Carry(Piece(k), true); }},
                               {"UseItem", [this](int k) { Carry(Piece(k), false); }}});
  }

  void Init() override {
    // EnteredFrom is evaluated before the arguments of Add, so the Here() inside UnderNote comes
    // after it.
    EnteredFrom("rm_entrypoint")
        .Add(Search{.things = Things(),
                    .unlocks = {UnderNote("aaa"), BehindCover("ccc", "aud_motion_card_five"),
                                BehindCover("ddd", "aud_open_pencil_box"), UnderNote("ggg")},
                    .reward = "inv_schoolemblem2",
                    .ambience = "aud_ho_understairs_env",
                    .tutorial = "tutorial_newho1"});
    FitText(scene["txt_understairs_aaa_note"], 21, 420);
    // Everything starts closed here, and PreOpen opens again what the finds allow. The other way
    // round, a loaded game would lose the input of its open parts.
    for (const Part& part : kList) {
      for (const std::string& object : part.opened) scene[object].input = false;
    }
    for (int i = 1; i <= kParts; ++i) {
      MakeBellDraggable(i);
      MakePieceDraggable(i);
    }
  }

  void PreOpen() override {
    if (game_.flags->Done("win_understairs")) return;
    const std::array<int, kParts> bells = Bells();
    // A record that differs from what Bells makes of it is merely reported. The mended order is
    // used below and stored by WriteRecord at the end.
    if (Record().more.contains("locks") && Record().more["locks"] != Value(bells)) {
      game_.LogTrace({"WARNING! The locks of win_understairs don't fit its finds."});
    }
    for (int part = 1; part <= kParts; ++part) {
      if (bells[part - 1] > 0) OpenPart(part);
      if (IsFound(part)) Uncover(part);
    }
    // This is the state after the last DropPiece, set without playing its animations.
    if (IsOwlWhole()) {
      scene[kSafe].Show("open", 999);
      OpenSafe();
      scene[Line("mmm")].alp = 1;
    }
    ShowLines();
    // ShowLines writes text and colour but not alp, so the lines of things already found are
    // hidden here. During play ItemFound fades them.
    for (const Part& part : kList) {
      for (const Thing& thing : part.things) {
        if (Left(thing.name) == 0) scene[Line(thing.name)].alp = 0;
      }
    }
    DropShadows();
    WriteRecord();
  }

  void ItemFound(const std::string& task, const std::string&) override {
    DropShadows();
    WriteRecord();
    const int part = PartWith(task);
    if (part == 0) return;  // a bell, a piece of the owl, or what it guards
    ShowLines();
    // Of the three "bbb" the first two finds leave 2 and 1, so the line just changes its number;
    // the third leaves 0 and the line fades out.
    if (Left(task) == 0) {
      scene[Line(task)].Animate("alp", {{.ease = 3, .a = 1}, {.time = 0.8, .ease = 3, .a = 0}});
    }
    if (!IsFound(part)) return;
    game_.sounds->SoundSfx("aud_ho_panel_down");
    // Uncover has to wait for the end of the slide, as it deletes the plate that is moving.
    SlideAway(Plate(part), [this, part] { Uncover(part); });
  }

  void HoComplete() override { scene[kGlow].Animate("alp", {{.a = 1}, {.time = 0.35, .a = 0}}); }

 private:
  // --- what is hidden

  static std::vector<Thing> Things() {
    std::vector<Thing> things;
    for (int n = 1; n <= kParts; ++n) {
      // Found(n) names bell n and piece n alike; the task, "item_lock_1" or "part1", tells them
      // apart.
      Thing bell{.name = "item_lock_" + std::to_string(n), .objects = {Found(n)}};
      bell.end = {Remove(Bell(n), Bell(n) + "_sh")};
      // Any lock takes any bell, so the hint gets a pair for every part.
      for (int part = 1; part <= kParts; ++part) bell.hint.push_back({Bell(n), Lock(part)});
      things.push_back(std::move(bell));
    }
    for (const Part& part : kList) {
      things.insert(things.end(), part.things.begin(), part.things.end());
    }
    things.push_back({.name = "mmm"});
    for (int k = 1; k <= kParts; ++k) {
      things.push_back({.name = "part" + std::to_string(k),
                        .objects = {Found(k)},
                        .hint = {{Piece(k), Socket(k)}},
                        .end = {Remove(PieceGroup(k)), Show(Inlay(k), Inlay(k) + "_sha")}});
    }
    return things;
  }

  /// It can be taken once the note on it has been read.
  Unlock UnderNote(const std::string& task) {
    const std::string note = "spr_understairs_" + task + "_note_";
    // Called while Init puts its Search together, this does two jobs: it adds the note to the
    // place and returns the Unlock that belongs to it.
    Here().Add(Read{.note = note + "cl",
                    .opened = note + "op",
                    .text = "understairs_" + task + "_note",
                    .once = "unmark_" + task});
    // The object in the hint is the one that OpenPart gives its input. The lines are written again
    // at the end because their colour follows IsLocked.
    return {.thing = task,
            .hint = {"obj_understairs_" + task + "_note_cl"},
            .seen = true,
            .end = {Input("obj_understairs_" + task), Disable(note + "cl"),
                    Apply([this] { ShowLines(); })}};
  }

  Unlock BehindCover(const std::string& task, const std::string& sound) {
    // For "ccc" the function is "click_ccc" and the zone "gfx_understairs_unmark_click_ccc_zone",
    // the same name as in kList, so the cover has no input before its part is open. A name changed
    // here must change there too.
    const std::string anim = "anm_understairs_anm_click_" + task, function = "click_" + task;
    return {.thing = task,
            .zone = "gfx_understairs_unmark_" + function + "_zone",
            .action = {Together(
                {Play(anim, function, sound), Fade("spr_understairs_" + task, 1, 0.4)})},
            .end = {LastFrame(anim, function), Apply([this] { ShowLines(); })}};
  }

  // --- what is known

  const SearchedScene& Searched() const { return *game_.finds->scenes.at("understairs"); }
  // This asks the finds and not the scene, so the answer holds after an object has been deleted.
  int Left(const std::string& task) const { return Searched().Left(task); }

  // Parts count from 1, which leaves 0 for tasks outside the list: "jjj" gives 4, "mmm" gives 0.
  static int PartWith(const std::string& task) {
    for (int part = 1; part <= kParts; ++part) {
      for (const Thing& thing : kList[part - 1].things) {
        if (thing.name == task) return part;
      }
    }
    return 0;
  }

  // A thing with several objects needs all of them, so part 1 takes five finds.
  bool IsFound(int part) const {
    const auto& things = kList[part - 1].things;
    return std::all_of(things.begin(), things.end(),
                       [this](const Thing& thing) { return Left(thing.name) == 0; });
  }

  int MissingPieces() const {
    int missing = 0;
    for (int k = 1; k <= kParts; ++k) missing += Left("part" + std::to_string(k));
    return missing;
  }
  bool IsOwlWhole() const { return MissingPieces() == 0; }

  // The reference leads into the save itself, which lets const methods such as WriteRecord change
  // the record.
  Progress& Record() const { return *game_.save.Event(game_.chapter.progress, "win_understairs"); }

  /// The bell that opened each part of the list, 0 for none. A save may hold anything; a bell that
  /// is used up has opened something in any case.
  std::array<int, kParts> Bells() const {
    std::array<int, kParts> bells{};
    const Value& saved = engine::Field(Record().more, "locks");
    std::vector<int> used;
    // The finds decide which bells are used; the record merely says where they went.
    for (int n = 1; n <= kParts; ++n) {
      if (Left("item_lock_" + std::to_string(n)) == 0) used.push_back(n);
    }
    // A saved number counts if that bell is used and not placed yet. With bells 1 and 3 used and
    // 3, 3, 0, 7 saved, the first 3 is taken, the second is a duplicate, and 0 and 7 match
    // nothing. Bell 1 is left over and goes to the first free part, which gives 3, 1, 0, 0.
    for (size_t i = 0; i < kParts && saved.is_array() && i < saved.size(); ++i) {
      const auto bell = std::find(used.begin(), used.end(), engine::AsNumber(saved[i]).value_or(0));
      if (bell == used.end()) continue;
      bells[i] = *bell;
      used.erase(bell);
    }
    // The search can't run off the end: at most four bells share four places, and a bell placed
    // above has already left the list.
    for (const int n : used) *std::find(bells.begin(), bells.end(), 0) = n;
    return bells;
  }

  /// Besides the finds, a save tells which things, bells and pieces are where.
  void WriteRecord() const {
    Value items = Value::object();
    for (const Find& find : Record().found) {
      if (PartWith(find.task) > 0) items[find.object] = true;
    }
    std::array<bool, kParts> parts{};
    for (int k = 1; k <= kParts; ++k) {
      const std::string piece = "part" + std::to_string(k);
      parts[k - 1] = Left(piece) == 0;
      Record().unmark.try_emplace(piece);  // it counts as marked, though nothing ever frees it
    }
    // Bells reads the old locks before update replaces them, so writing the record again keeps the
    // order.
    Record().more.update({{"items", items}, {"locks", Bells()}, {"parts", parts}});
  }

  // --- the list

  void SlideAway(const std::string& plate, const Callback& end) {
    // The plate moves by its own height: from 100 with a height of 60 it goes to 160. It is still
    // there afterwards, and the callback has to delete it.
    Object& object = scene[plate];
    object.Animate("pos_y",
                   {{.a = object.pos_y},
                    {.time = kSlideTime, .ease = 1, .a = object.pos_y + object.DrawnSize().h}},
                   end);
  }

  // PreOpen calls this at once, InsertBell after the lock has slid away. It gives back the input
  // that Init took.
  void OpenPart(int part) {
    scene[Lock(part)].Delete();
    for (const std::string& object : kList[part - 1].opened) scene[object].input = true;
  }

  /// Below a part of the list that is done lies a piece of the owl.
  void Uncover(int part) {
    scene[Plate(part)].Delete();
    scene[Piece(part)].input = scene[Socket(part)].input = true;
  }

  void ShowLines() {
    for (const Part& part : kList) {
      for (const Thing& thing : part.things) ShowLine(thing.name);
    }
    ShowLine("mmm");
  }

  void ShowLine(const std::string& task) {
    Object& line = scene[Line(task)];
    if (!line) return;  // it went with its plate
    const int left = Left(task);
    line.text = Iface::TaskPanelGetTaskId("understairs", task);
    // With 3 left the number 3 follows the string; with one or none left nothing is added.
    line.param4 =
        left > 1 ? game_.engine.strings.Find("tsk_understairs_x") + std::to_string(left) : "";
    const auto& colour =
        Searched().IsLocked(task) ? TaskPanel::TASK_MARKED_COLOR : TaskPanel::TASK_COLOR;
    line.fontcolor_r = colour[0];
    line.fontcolor_g = colour[1];
    line.fontcolor_b = colour[2];
    // This comes last because it measures the line with the text and number just set.
    FitWidth(line);
  }

  /// A long line is written smaller, as long as it can be read.
  static void FitWidth(Object& line) {
    constexpr double kMargin = 30, kLeast = 12;
    const double width = line.parent()->DrawnSize().w;
    // In a parent 200 wide the line may take 170. A width of 0 leaves it as it is, and at size 12
    // the shrinking stops even if the line is still too long. It never grows back.
    while (width > 0 && line.DrawnSize().w + kMargin > width && line.fontsize > kLeast) {
      --line.fontsize;
    }
  }

  /// What was taken throws no shadow any more.
  void DropShadows() {
    for (const Find& find : Record().found) scene.Optional(find.object + "_sh").Delete();
  }

  /// What the hand does with a bell or a piece, for who calls it by name.
  void Carry(const std::string& thing, bool take) {
    Object& object = scene.Optional(thing);
    // A bell or piece that is gone or switched off can't be carried, and neither can one while the
    // locks block input.
    if (!Enabled(object) || !object.Lives() || game_.locks->IsBlocked()) return;
    take ? game_.engine.input.StartDrag(object) : game_.engine.input.StopDrag(object);
  }

  // --- bells

  void MakeBellDraggable(int n) {
    Object& bell = scene[Bell(n)];
    bell.candrag = bell.draghome = true;
    // Height and shadow are changed here for the time of the drag; DropBell sets both back when
    // the bell fits nowhere.
    bell.on_drag_start = [this](const engine::Pointer& pointer) {
      game_.sounds->PlayGetSound();
      pointer.sender->pos_z = 39;
      scene[pointer.sender->name() + "_sh"].visible = false;
    };
    bell.on_drop = [this, n](const engine::Pointer& pointer) { DropBell(n, pointer.home); };
  }

  void DropBell(int n, bool home) {
    Object& bell = scene[Bell(n)];
    // A bell on its way home skips the search. Otherwise the first slot it touches wins, so one
    // lying over slots 2 and 3 goes into 2.
    for (int part = 1; !home && part <= kParts; ++part) {
      if (scene.Overlap(bell, scene[Slot(part)])) return InsertBell(n, part);
    }
    bell.pos_z = 15;
    scene[Bell(n) + "_sh"].visible = true;
  }

  void InsertBell(int n, int part) {
    game_.sounds->SoundSfx("aud_insert_bell_ho_understairs");
    // The lock is held through both movements, 0.4 seconds each, and let go in the last callback.
    // A path that ended earlier would leave the player shut out.
    game_.locks->Lock(true);
    scene[Bell(n)].Delete();
    Object& slot = scene[Slot(part)];
    slot.pos_z += 10;
    slot.Animate("alp", {{.a = 0}, {.time = 0.4, .a = 1}});
    slot.Animate("scale_xy", {{.a = 1.25, .b = 1.25}, {.time = 0.4, .a = 1, .b = 1}},
                 [this, n, part] {
                   scene[Slot(part)].pos_z -= 10;
                   SlideAway(Lock(part), [this, n, part] {
                     game_.locks->Lock(false);
                     // The place is stored before the find is counted. Otherwise Bells would see a
                     // used bell without a place and put it into the first free part: bell 3
                     // dropped on part 2 of a closed list would be recorded for part 1.
                     std::array<int, kParts> bells = Bells();
                     bells[part - 1] = n;
                     Record().more["locks"] = bells;
                     game_.finds->HoTaskFind(Found(n), "item_lock_" + std::to_string(n), true);
                     OpenPart(part);
                   });
                 });
  }

  // --- the owl

  void MakePieceDraggable(int k) {
    Object& piece = scene[Piece(k)];
    piece.candrag = piece.draghome = true;
    // The piece still lies below its plate; Uncover switches both on.
    piece.input = scene[Socket(k)].input = false;
    piece.on_drag_start = [this, k](const engine::Pointer&) {
      game_.sounds->PlayGetSound();
      scene[PieceGroup(k)].pos_z = 5;
    };
    piece.on_drop = [this, k](const engine::Pointer& pointer) { DropPiece(k, pointer.home); };
  }

  void DropPiece(int k, bool home) {
    const Object& piece = scene[Piece(k)];
    // Less than half its width from its origin, a piece counts as put back. With a width of 80, a
    // drop at 30, 20 is about 36 away and makes no wrong sound.
    home |= std::hypot(piece.pos_x, piece.pos_y) < piece.DrawnSize().w / 2;
    if (home || !scene.Overlap(piece, scene[kSafeArea])) {
      if (!home) game_.sounds->PlayWrongSound();
      scene[PieceGroup(k)].pos_z = 1;
      return;
    }
    // The piece in hand isn't counted as found yet, so 1 means that it is the last. After
    // HoTaskFind the test would come too late.
    const bool last = MissingPieces() == 1;
    game_.notes->NoteHide();  // else it would go in behind one, unseen
    game_.locks->Lock(true);
    scene[Piece(k)].Delete();
    scene[Inlay(k)].visible = scene[Inlay(k) + "_sha"].visible = true;
    // Both ways out of the animation end here, so the lock is let go once and the piece counts
    // once.
    const Callback end = [this, k] {
      game_.locks->Lock(false);
      game_.finds->HoTaskFind(Found(k), "part" + std::to_string(k), true);
    };
    game_.anim->AnimPlay(
        kSafe, "use_item_" + std::to_string(k),
        [this, last, end] {
          if (!last) return end();
          scene[Line("mmm")].Animate("alp", {{.a = 0}, {.time = 0.4, .a = 1}});
          // The input stays locked until the safe is open, and OpenSafe runs before the last piece
          // counts as found, so "mmm" can be taken by then.
          game_.anim->AnimPlay(kSafe, "open", [this, end] {
            OpenSafe();
            end();
          });
        },
        last ? "aud_paste_owl_last_element" : "aud_paste_owl_element");
  }

  // PreOpen and DropPiece share this. The area that took the pieces gives up its input as the
  // thing inside gets its own.
  void OpenSafe() {
    Object& thing = scene["spr_understairs_mmm"];
    thing.alp = scene[kGlow].alp = 1;
    thing.input = true;
    scene[kSafeArea].input = false;
  }
};

const Registration kModule("assets/levels/level/ho_understairs/mod_understairs", Make<UnderStairs>);

}  // namespace
}  // namespace game::understairs
