/*
 * Shows one sky of StarFigures at a time and lets the player turn its figures by dragging their
 * stars. A star's handle notes which figure and star are held and hands the drag to one common
 * carrier, whose events turn the figure and, on the drop, settle it if it fits. Drops, resets and
 * skips all pass through Step, which checks for a complete sky and builds the next. The rules hold
 * the poses; the scene objects are found by names made from level, figure and star.
 */
#include <algorithm>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/puzzle/board_puzzle.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/levelext/mg_oblivionext/star_figures.h"
#include "game/shared/navigation.h"

namespace game::oblivionext {
namespace {

constexpr const char* kPictures = "assets/levels/levelext/mg_oblivionext/";
constexpr const char* kCarrier = "obj_oblivionext_drag";
constexpr double kDimmed = 0.6, kSkyFade = 0.3, kHumFade = 0.25, kBlinkGap = 0.1;

/// A figure turns about the star that is held, a little with every move of the hand.
class SkyBoard : public BoardPuzzle<StarFigures> {
 public:
  explicit SkyBoard(Game& game) : BoardPuzzle(game, "win_oblivionext") {}

  void Reset() override {
    Step([this](Callback end) {
      rules_.ResetLevel();
      Show(std::move(end));
    });
  }

 private:
  // Solve leaves the figures fitting but not yet placed, so Show settles each with its usual
  // blink. Step then finds the puzzle won and builds no further sky.
  void BeginSkip() override {
    Step([this](Callback end) {
      rules_.Solve();
      Show(std::move(end));
    });
  }

  std::string Root() const { return "obj_oblivionext_" + std::to_string(rules_.level()); }
  std::string Figure(int figure) const {
    return "obj_oblivionext_figure_" + std::to_string(rules_.level()) + "_" +
           std::to_string(figure);
  }
  // Outlines are only attached and never created here, so the scene must already hold one for each
  // figure, such as obj_oblivionext_figure_2_3_place.
  std::string Outline(int figure) const { return Figure(figure) + "_place"; }
  std::string Star(int figure, int star) const {
    return Figure(figure) + "_" + std::to_string(star);
  }

  // --- the sky

  void LayOut() override {
    Object& carrier = game_.scene[kCarrier];
    carrier.on_drag_start = [this](const engine::Pointer&) { Grab(); };
    carrier.on_drag = [this](const engine::Pointer&) { Drag(); };
    carrier.on_drop = [this](const engine::Pointer&) { Drop(); };

    BuildSky();
  }

  Object& Create(const std::string& name, engine::Kind kind, const std::string& parent) {
    Object& object = game_.scene.Create(name, kind);
    object.AttachTo(parent);
    return object;
  }

  void BuildSky() {
    Create(Root(), engine::Kind::kGroup, "mg_oblivionext");
    for (int figure = 1; figure <= rules_.Figures(); ++figure) {
      Object& object = Create(Figure(figure), engine::Kind::kGroup, Root());
      Put(figure);
      // A figure already on its place can't be held and starts invisible, as Blink leaves it. Its
      // pose may be slightly off within the tolerance, so the exact place and angle 0 replace what
      // Put has set.
      object.input = !rules_.IsOnPlace(figure);
      object.alp = object.input ? kDimmed : 0;
      if (!object.input) {
        object.pos_x = rules_.PlaceOf(figure).x;
        object.pos_y = rules_.PlaceOf(figure).y;
        object.ang = 0;
      }
      Change(game_, {Attach(Outline(figure), Root()), Alpha(Outline(figure), object.alp)});
      Object& picture = Create(Figure(figure) + "_back", engine::Kind::kSprite, Figure(figure));
      // The brackets matter: without them two plain character pointers would be added, which
      // doesn't compile.
      picture.res = kPictures + ("add_step" + std::to_string(rules_.level())) + "_fig" +
                    std::to_string(figure);
      picture.blendmode = 2;
      picture.input = false;
      int star = 0;
      for (const Point at : rules_.StarsOf(figure)) BuildStar(figure, ++star, at);
    }
  }

  // The handle is a child of the figure at the star's unturned offset, so it follows every turn
  // without being moved itself. Its input area is a square of 32 centred on the star.
  void BuildStar(int figure, int star, Point at) {
    Object& handle = Create(Star(figure, star), engine::Kind::kGroup, Figure(figure));
    handle.pos_x = at.x;
    handle.pos_y = at.y;
    handle.SetInputRect({-16, -16, 32, 32});
    game_.library->BindCursor(handle, CURSOR_GET);
    handle.on_press = [=, this](const engine::Pointer&) {
      // Both must be set before the drag starts, since Drag and Drop learn from them what is held.
      held_figure_ = figure;
      held_star_ = star;
      game_.engine.input.StartDrag(game_.scene[kCarrier]);
    };
    Object& blink = Create(handle.name() + "_anm", engine::Kind::kAnim, handle.name());
    blink.res = std::string(kPictures) + "anm_oblivionext";
    blink.input = false;
    blink.Show("win");
  }

  void Put(int figure) {
    const StarFigures::Pose& pose = rules_.PoseOf(figure);
    Object& object = game_.scene[Figure(figure)];
    object.pos_x = pose.at.x;
    object.pos_y = pose.at.y;
    object.ang = pose.ang;
  }

  // --- turns

  void Grab() {
    // The name is kept so that Drop stops the very track that was started.
    hum_ = "common/audio/aud_turn_starsext_" + std::to_string(game_.engine.random.Whole(1, 3));
    game_.sounds->tracks.PlayAudio("sfx", hum_, true, kHumFade);
  }

  /// Once in a frame, however often the mouse reports.
  void Drag() {
    const double now = game_.engine.timeline.now();
    // The exchange stores the present time and compares the one before it, so a second report at
    // the same time turns nothing. Each accepted report is one fixed step, however far the hand
    // has moved.
    if (std::exchange(turned_at_, now) == now) return;
    game_.library->ShCur(CURSOR_NULL);  // the star has been left, which chose another
    rules_.TurnAbout(held_figure_, held_star_);
    Put(held_figure_);
  }

  void Drop() {
    game_.library->ShCur(CURSOR_DEFAULT);
    game_.sounds->tracks.StopAudio("sfx", hum_, kHumFade);
    Step([this](Callback end) {
      if (!rules_.IsOnPlace(held_figure_)) return end();
      Settle(held_figure_, std::move(end));
    });
  }

  /// A turn, after which a sky that is complete gives way to the next.
  void Step(const std::function<void(Callback end)>& move) {
    Turn([&, this](Callback end) {
      move([=, this] {
        // Each way out calls end once: the sky isn't complete, the puzzle is won, or the next sky
        // has faded in.
        if (!rules_.IsLevelWon()) return end();
        Perform(game_, {Fade(Root(), 0, kSkyFade)}, [=, this] {
          if (rules_.IsWon()) return end();
          // The level goes up first because BuildSky and Root take names and figures from it.
          rules_.NextLevel();
          BuildSky();
          Perform(game_, {Alpha(Root(), 0), Fade(Root(), 1, kSkyFade)}, end);
        });
      });
    });
  }

  // --- what is shown

  void Show(Callback end) override {
    const Callback shown = AfterAll(rules_.Figures(), std::move(end));
    for (int figure = 1; figure <= rules_.Figures(); ++figure) {
      const StarFigures::Pose& pose = rules_.PoseOf(figure);
      // Asked before IsOnPlace, which is true for placed figures too; otherwise they would settle
      // and blink again. Each branch reports to shown once, as AfterAll counts one call for each
      // figure.
      if (pose.placed) {
        Perform(game_, {Wait(0)}, shown);
      } else if (rules_.IsOnPlace(figure)) {
        Settle(figure, shown);
      } else {
        game_.anim->Light(Outline(figure), true, {.alp_max = kDimmed});
        game_.anim->AngNorm(Figure(figure), pose.ang);
        game_.anim->Fly(Figure(figure), {.x = pose.at.x, .y = pose.at.y, .end = shown});
      }
    }
  }

  void Settle(int figure, Callback end) {
    // Only the flag changes in the rules; the pose stays where the figure was dropped, and the
    // exact place is used just for drawing.
    rules_.Place(figure);
    game_.scene[Figure(figure)].input = false;
    const Point place = rules_.PlaceOf(figure);
    const double flight = game_.anim->Fly(Figure(figure), {.x = place.x, .y = place.y});
    game_.anim->AngNorm(Figure(figure), 0);
    game_.anim->Light(Outline(figure), true,
                      {.time = std::max(flight, 0.35), .end = [=, this] { Blink(figure, end); }});
  }

  void Blink(int figure, const Callback& end) {
    game_.sounds->SoundSfxGame("aud_unite_oblivionext");
    const int stars = static_cast<int>(rules_.StarsOf(figure).size());
    for (int star = 1; star <= stars; ++star) {
      Perform(game_, {Wait((star - 1) * kBlinkGap), Play(Star(figure, star) + "_anm", "win")});
    }
    // With 7 stars the last one starts at 0.6 and this wait ends at 1.4, which leaves it time to
    // play before figure and outline fade.
    Perform(game_, {Wait(0.7 + stars * kBlinkGap)}, [=, this] {
      game_.anim->Light(Figure(figure), false);
      game_.anim->Light(Outline(figure), false, {.end = end});
    });
  }

  int held_figure_ = 1, held_star_ = 1;
  // Below zero, so that a first report at time 0 isn't taken for a repeat.
  double turned_at_ = -1;
  std::string hum_;
};

/// The oblivion spell: the stars, which the whisper has held back, are set right.
class Oblivion : public StoryPlace {
 public:
  explicit Oblivion(Game& game) : StoryPlace(game, "mg_oblivionext") {}

  void Init() override {
    EnteredFrom("rm_nearschoolext")
        .Add(Puzzle{.event = "win_oblivionext",
                    .board = std::make_shared<SkyBoard>(game_),
                    .logic = {Enable("gfx_nearschoolext_clk_outroext_zone")}});
  }
};

const Registration kModule("assets/levels/levelext/mg_oblivionext/mod_oblivionext", Make<Oblivion>);

}  // namespace
}  // namespace game::oblivionext
