// The jigsaw table: four pictures of twelve pieces, which lie hidden in both stories. A finished
// one can be hung on the player's own screen.

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/places.h"
#include "game/levels/menu/collections/collection_screen.h"
#include "game/levels/menu/rm_screensaver/layout.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"

namespace game::screensaver {
namespace {

using std::to_string;

const std::string kFolder = "assets/levels/menu/rm_screensaver/";
// A heap uses the depths 1 to 12, one for each cut, so the frame at 16 covers heaped, loose and
// placed pieces, and a piece in the hand passes over the frame.
constexpr double kPlaced = 0, kLoose = 5, kFrame = 16, kInHand = 20;  // depths

// Index 13 is the piece "puzzle14", cut 2 of the second picture, and shares its layout with the
// other pieces of cut 2.
struct Piece {
  size_t index;  // in the lists of the save
  int cut;       // 1 to 12
  int quarters;  // 0: upright

  std::string name() const { return "puzzle" + to_string(index + 1); }
  const Cut& layout() const { return kCuts[index % kPieces]; }
  std::string contour() const { return kFolder + "puzzle" + to_string(cut) + "_contur"; }
};

// The flag becomes an alp of 1 or 0, so what can't be seen can't be pressed either.
void Offer(Object& object, bool on) { object.alp = object.input = on; }

class Jigsaw : public CollectionBook {
 public:
  explicit Jigsaw(Game& game) : CollectionBook(game, "screensaver", kPieces) {
    RegisterOperations(*this, {{"ScreensaverNext", &Jigsaw::ScreensaverNext},
                               {"OpenScreen", &Jigsaw::OpenScreen},
                               {"PuzzleDrop", &Jigsaw::PuzzleDrop},
                               {"Setscreensaver", &Jigsaw::Setscreensaver},
                               {"screensaver_current", [this] { return page(); }}});
    // The turn of a piece starts from its layout and lives only here, not among the flags of the
    // save.
    for (size_t i = 0; i < size_t{kPages} * kPieces; ++i) {
      pieces_.push_back({i, static_cast<int>(i % kPieces) + 1, kCuts[i % kPieces].quarters});
    }
    AddQuestions();
  }

  void Init() override {
    BindHover("button_screensaver_arrow_left");
    BindHover("button_screensaver_arrow_right");
    for (int n = 1; n <= kPages; ++n) {
      BindHover("button_setscreensaver" + to_string(n), "puzzles");
      Offer(Page(n), n == page());
      for (const Piece& piece : Pieces(n)) Deal(piece, n);
    }
  }

  // Heap puts every piece back and makes the contours anew, then LoadPuzzle moves, hides or
  // deletes by what the save says. The other way round, the heap would undo the placed and
  // scattered pieces.
  void PreOpen() override {
    game_.sounds->SoundEnvStop();
    game_.sounds->SoundTheme(kTheme, true);
    for (int n = 1; n <= kPages; ++n) {
      for (const Piece& piece : Pieces(n)) Heap(piece, n);
    }
    LoadPuzzle();
    ShowTurnArrows();
    ShowHud(false);
  }

  void Open() override { game_.sounds->SoundEnv("reserved/aud_puzzle_env"); }

  void Close() override {
    // The contours of found pieces are already gone by now, hence Optional. The rest must go too,
    // as the next PreOpen creates them again.
    for (const Piece& piece : pieces_) scene.Optional(ContourName(piece)).Delete();
    ShowHud(true);
  }

 private:
  // --- pictures count from 1

  std::span<const Piece> Pieces(int n) const {
    // Picture 2 gets the indices 12 to 23.
    return std::span(pieces_).subspan(static_cast<size_t>(n - 1) * kPieces, kPieces);
  }
  int Count(int n, std::span<const bool> flags) const {
    return static_cast<int>(
        std::ranges::count_if(Pieces(n), [&](const Piece& piece) { return flags[piece.index]; }));
  }
  // This and Finished give references into the save, so an assignment through them changes it;
  // Save() must still follow.
  bool& Opened(int n) const { return Collected().puzzle_screen[static_cast<size_t>(n - 1)]; }
  bool& Finished(int n) const { return Collected().done_puzzle_screen[static_cast<size_t>(n - 1)]; }

  Object& Page(int n) const override { return Part("obj", "screen" + to_string(n)); }
  Object& Counter() const override { return Part("txt", "counter"); }
  Object& Picture(int n) const { return Part("spr", "screen" + to_string(n)); }
  Object& Frame(int n) const { return Part("spr", "frame_" + to_string(n)); }
  Object& Scattering(int n) const { return Part("anm", "screen_" + to_string(n) + "_anim"); }
  Object& OpenZone(int n) const { return Part("obj", "screen" + to_string(n) + "_clk_open"); }
  Object& SetButton(int n) const { return Part("spr", "button_setscreensaver" + to_string(n)); }
  Object& Sprite(const Piece& piece) const { return Part("spr", piece.name()); }
  Object& Zone(const Piece& piece) const { return Part("obj", piece.name() + "_drop"); }
  // Heap, ShowFinds and Close all take the name from here, so that what one creates the others can
  // delete.
  static std::string ContourName(const Piece& piece) {
    return "spr_screensaver_" + piece.name() + "_counter";
  }

  // --- the table is laid

  void Deal(const Piece& piece, int n) {
    Zone(piece).AttachTo(Page(n));
    // The zone marks where the piece belongs: cut 7 is column 2, row 1, at 577, 425. It takes no
    // input before Scatter.
    Put(Zone(piece), PlaceOf(piece.cut));
    Zone(piece).input = false;
    // A second sprite of the piece, which the scattering animation carries by its tag while the
    // real one is hidden.
    Object& flying = Part("spr", piece.name() + "_anim");
    flying.AttachTo(Scattering(n));
    flying.anim_tag = "cut" + to_string(piece.cut);
    Part("spr", piece.name() + "_focus").res = piece.contour();

    Object& sprite = Sprite(piece);
    sprite.AttachTo(Page(n));
    sprite.on_enter = [this, name = piece.name()](const engine::Pointer&) {
      Hover(name, true, "");
      game_.engine.ChooseCursor(CURSOR_GET);
    };
    sprite.on_leave = [this, name = piece.name()](const engine::Pointer&) {
      Hover(name, false, "");
    };
    // Holds a reference to the element of pieces_, so that it sees the quarters as they are at the
    // time of the drag.
    sprite.on_drag_start = [this, &sprite, &piece](const engine::Pointer&) {
      game_.sounds->SoundSfx("reserved/aud_extra_puzzle_get");
      sprite.pos_z = kInHand;
      if (sprite.moving()) EndTurn(piece);
    };
  }

  // Sprite and contour lie on the same spot. ShowFinds then shows the sprite of a found piece and
  // deletes its contour, so a missing piece remains as an outline in the heap.
  void Heap(const Piece& piece, int n) {
    Object& contour = scene.Create(ContourName(piece), engine::Kind::kSprite);
    contour.res = piece.contour();
    contour.AttachTo(Page(n));
    for (Object* object : {&Sprite(piece), &contour}) {
      Put(*object, piece.layout().heap);
      object->ang = piece.layout().heap_angle;
      object->pos_z = piece.cut;
      object->input = false;
    }
  }

  // Brings all pictures in line with the save, on opening and again after an animation has ended.
  // Loose pieces of an opened picture return to their scattered spots, since only placed ones are
  // recorded, but they keep the turn they have.
  void LoadPuzzle() {
    for (int n = 1; n <= kPages; ++n) {
      ShowFinds(n);
      Picture(n).alp = Finished(n);
      Offer(SetButton(n), Finished(n));
      if (!Finished(n)) continue;
      Frame(n).pos_z = kFrame;
      Frame(n).AttachTo(Page(n));
      for (const Piece& piece : Pieces(n)) {
        // The finished picture stands in for its pieces. This has to follow ShowFinds, which sets
        // their alp to 1.
        Offer(Sprite(piece), false);
        Zone(piece).input = false;
      }
    }
    game_.profiles->Save();
  }

  // A picture is in one of three states. With 11 pieces found it is a heap with a counter; with 12
  // it is ready, and the animation object stands in for the sprites and waits for a press; once
  // opened, the counter goes and each piece is either placed or scattered.
  void ShowFinds(int n) {
    const auto& found = Collected().puzzle;
    const int count = Count(n, found);
    const bool ready = count == kPieces && !Opened(n), opened = count == kPieces && Opened(n);
    Object& counter = Part("txt", "screen" + to_string(n));
    ShowCount(counter, count, kPieces);
    counter.alp = !opened;
    Scattering(n).alp = ready;
    Offer(OpenZone(n), ready);
    for (const Piece& piece : Pieces(n)) {
      Sprite(piece).visible = found[piece.index];
      Sprite(piece).alp = !ready;
      if (found[piece.index]) scene.Optional(ContourName(piece)).Delete();
      // Until the picture is opened, the pieces stay where Heap has put them.
      if (!opened) continue;
      if (Collected().puzzle_done[piece.index]) {
        Place(piece);
      } else {
        Scatter(piece);
      }
    }
  }

  void Scatter(const Piece& piece) const {
    Object& sprite = Sprite(piece);
    Put(sprite, piece.layout().scattered);
    // About a quarter circle in radians for each step: 2 quarters give 3.14.
    sprite.ang = piece.quarters * 1.57;
    sprite.input = Zone(piece).input = true;
  }

  // Serves both loading and dropping, and leaves the record in the save to the caller. Sprite and
  // zone hang on the same page, so the position of one holds for the other. Without input the
  // piece can't be taken up again.
  void Place(const Piece& piece) const {
    Object &sprite = Sprite(piece), &zone = Zone(piece);
    Put(sprite, {zone.pos_x, zone.pos_y});
    sprite.pos_z = kPlaced;
    sprite.ang = 0;
    sprite.input = zone.input = false;
  }

  // Pieces can be turned only while the picture is opened and not yet finished. The answer depends
  // on page(), Opened and Finished, so this is called after a change to any of them.
  void ShowTurnArrows() const {
    const bool on = Opened(page()) && !Finished(page());
    Offer(Part("spr", "arrow1"), on);
    Offer(Part("spr", "arrow2"), on);
  }

  // --- what the player does

  void ScreensaverNext(int step) {
    ClickSound();
    TurnPage(step);
    ShowTurnArrows();
  }

  // Expects all twelve pieces to be found; the zone for it takes input only then. The flag is set
  // and saved while the animation still runs, so a game ended in between finds the picture opened
  // the next time. The sprites are hidden because their flying copies take over until LoadPuzzle
  // shows them at their scattered spots.
  void OpenScreen() {
    const int n = page();
    for (const Piece& piece : Pieces(n)) Sprite(piece).alp = 0;
    Offer(OpenZone(n), false);
    Opened(n) = true;
    ShowTurnArrows();
    Scattering(n).alp = 1;
    game_.sounds->SoundSfx("reserved/aud_extra_puzzle_begin");
    game_.anim->AnimPlay(Scattering(n).name(), "anm_puzzles", HoldInput());
    game_.profiles->Save();
  }

  /// Until what it gives is called, which shows the new state.
  Callback HoldInput() {
    Room().input = false;
    return [this] {
      LoadPuzzle();
      Room().input = true;
    };
  }

  // Gets the name of the dropped sprite; a name that belongs to no piece is ignored. The arrows
  // are asked before the zone, so a drop that touches both turns the piece. A piece counts as
  // placed only when it is upright and over its own zone; otherwise it stays where it was let go.
  void PuzzleDrop(const std::string& object) {
    const auto piece = std::ranges::find(pieces_, object,
                                         [this](const Piece& each) { return Sprite(each).name(); });
    if (piece == pieces_.end()) return;
    // Before the test of turning_, so that a drop which doesn't count still takes the piece down
    // from the depth of the hand.
    Sprite(*piece).pos_z = kLoose;
    if (turning_) return;
    const auto over = [&](const Object& target) {
      return game_.places->ApplyCheck(object, target.name(), false);
    };
    if (over(Part("spr", "arrow1"))) {
      Turn(*piece, -1);
    } else if (over(Part("spr", "arrow2"))) {
      Turn(*piece, 1);
    } else if (piece->quarters == 0 && over(Zone(*piece))) {
      game_.sounds->SoundSfx("reserved/aud_extra_puzzle_true");
      Place(*piece);
      Collected().puzzle_done[piece->index] = true;
      // Pieces are taken from the page on show, so its count is the one that can have become full.
      if (Count(page(), Collected().puzzle_done) == kPieces) DoneScreen();
    } else {
      Sprite(*piece).inputrect_on = false;
      game_.sounds->SoundSfx("reserved/aud_extra_puzzle_set");
    }
    game_.profiles->Save();
  }

  void Turn(Piece& piece, int quarters) {
    using std::numbers::pi;
    game_.sounds->SoundSfx("reserved/aud_extra_puzzle_rotate");
    // The 4 keeps the remainder from going negative: a step of -1 from 0 gives 3.
    piece.quarters = (piece.quarters + quarters + 4) % 4;
    Object& sprite = Sprite(piece);
    const double to = piece.quarters * pi / 2;
    // The target stays between 0 and 3 quarters, and the start is shifted by a full circle where
    // needed. From 0 to 3 quarters the sprite runs from 6.28 to 4.71, one quarter back and not
    // three forward.
    const double from = to + std::remainder(sprite.ang - to, 2 * pi);  // the short way round
    turning_ = true;
    sprite.Animate("ang", {{.a = from}, {.time = 0.5, .a = to}}, [this] { turning_ = false; });
  }

  /// Who takes up a piece while it turns finds it turned, and can place it at once.
  void EndTurn(const Piece& piece) {
    Sprite(piece).StopAnimation("ang");
    Sprite(piece).ang = piece.quarters * std::numbers::pi / 2;
    turning_ = false;
  }

  // Finished is set first, as ShowTurnArrows and the LoadPuzzle at the end of the fade both read
  // it. The pieces stay visible under the picture while it fades in, and LoadPuzzle hides them
  // afterwards. PuzzleDrop saves once this returns.
  void DoneScreen() {
    const int n = page();
    Finished(n) = true;
    Frame(n).pos_z = kFrame;
    Fade(Picture(n), {0, 1, 0.5, 0}, HoldInput());
    Fade(SetButton(n), {0, 1, 0.5, 0});
    SetButton(n).input = true;
    ShowTurnArrows();
  }

  // --- a finished picture

  void Setscreensaver() {
    game_.engine.ChooseCursor(CURSOR_DEFAULT);
    ClickSound();
    const bool mac = game_.engine.machine.platform == "mac";
    // On a mac the question is about a wallpaper, elsewhere about a screensaver; AddQuestions
    // holds the answer to either.
    game_.dialogs->DialogWindowShow("common", mac ? "setscreensaver_walp" : "setscreensaver", true);
  }

  // The rows stay in the table of the dialogs and call back into this object, so they are of use
  // only as long as it lives. A false result from hang leads to the dialog "nothung".
  void AddQuestions() {
    auto& rows = game_.dialogs->messages;
    const auto ask = [&](const std::string& row, std::function<bool()> hang) {
      const auto yes = [this, hang = std::move(hang)] {
        if (!hang()) game_.dialogs->DialogWindowShow("common", "nothung");
      };
      rows[row] = {.left = {"yes", yes}, .right = {"no"}};
    };
    ask("setscreensaver", [this] {
      // The page is read when the player says yes, not when the row is made. On page 2 the path
      // ends in "content/screensaver_2/screensaver_2.scr".
      const std::string name = "screensaver_" + to_string(page());
      return game_.engine.services->InstallScreensaver(kFolder + "content/" + name + "/" + name +
                                                       ".scr");
    });
    ask("setscreensaver_walp", [this] {
      return game_.engine.services->SetWallpaper(kFolder + "content/wallpaperscreensaver_" +
                                                 to_string(page()) + ".jpg");
    });
    rows["nothung"] = {.center = {"ok"}};
  }

  // Filled in the constructor and never resized after that: the drag handlers refer to its
  // elements, which would move if it grew.
  std::vector<Piece> pieces_;
  bool turning_ = false;  // no drop counts meanwhile
};

const Registration kModule("assets/levels/menu/rm_screensaver/mod_screensaver", Make<Jigsaw>);

}  // namespace
}  // namespace game::screensaver
