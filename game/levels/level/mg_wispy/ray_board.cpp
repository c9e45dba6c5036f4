/*
 * Shows the nodes of the present level with their numbers, arrows and rays, and animates what
 * rules_ decides. A press changes the rules first, then the arrow flies, and only after that are
 * the numbers updated and the level checked. A solved level sends the wisps off, opens its latch,
 * sinks its nodes and raises those of the next. The names of the pieces carry the level held in
 * rules_, so names and acts must be made while the rules stand at the level they are meant for.
 */
#include "game/levels/level/mg_wispy/ray_board.h"

#include <cmath>
#include <numbers>

#include "game/levels/common/library.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/navigation.h"

namespace game::wispy {
namespace {

using engine::Kind;

constexpr double kArrowSpeed = 1000, kRayLength = 15.8, kStagger = 0.02, kShadeTime = 0.35;

std::string Flap(Rays::Cell cell) {
  return "anm_wispy_black_" + std::to_string(cell.row) + "_" + std::to_string(cell.column);
}
std::string Latch(int level) { return "anm_wispy_anm_open_latch" + std::to_string(level); }
std::string Unlatch(int level) { return "open_latch" + std::to_string(level); }

Object& Place(Object& object, Point at) {
  object.pos_x = at.x;
  object.pos_y = at.y;
  return object;
}

// A piece takes no input unless the caller turns it on afterwards, as BuildWay does for the
// arrows.
Object& Piece(Scene& scene, const std::string& name, Kind kind, const std::string& picture,
              const std::string& parent, double depth) {
  Object& piece = scene.Create(name, kind);
  if (!picture.empty()) piece.res = "assets/levels/level/mg_wispy/" + picture;
  piece.pos_z = depth;
  piece.input = false;
  piece.AttachTo(parent);
  return piece;
}

void Dim(Object& node, double scale, double alpha) {
  node.color_r = node.color_g = node.color_b = 0;
  node.scale_x = node.scale_y = scale;
  node.alp = alpha;
}

}  // namespace

// --- names

std::string RayBoard::Root() const {
  return "obj_wispy_" + std::to_string(rules_.level()) + "_root";
}

std::string RayBoard::Name(const std::string& kind, int id) const {
  return kind + "_" + std::to_string(rules_.level()) + "_" + std::to_string(id);
}

std::string RayBoard::Arrow(int id, Way way) const {
  return Name("spr_wispy_controller", id) + "_" + std::to_string(way);
}

std::string RayBoard::Ray(int id, Way way) const {
  return Name("spr_wispy_tail", id) + "_" + std::to_string(way);
}

std::vector<Rays::Node> RayBoard::Numbered() const {
  std::vector<Node> nodes = rules_.Nodes();
  // Exits get no sprite, number or arrows, so the loops that build or move pieces go through this
  // list.
  std::erase_if(nodes, [](const Node& node) { return node.IsExit(); });
  return nodes;
}

// --- the pieces

void RayBoard::LayOut() {
  // The flaps must exist before BuildLevel, which looks up the one at each numbered node; such a
  // node can therefore stand only on one of these sixteen cells.
  for (const int row : {2, 4, 6, 8}) {
    for (const int column : {5, 7, 9, 11}) {
      const Point at = Rays::Centre({row, column});
      Object& flap =
          Piece(game_.scene, Flap({row, column}), Kind::kAnim, "anm", "obj_wispy_0_root", -1000);
      Place(flap, {at.x - 510, at.y + 1 - 520}).Show("open_flap");
    }
  }
  BuildLevel();
  wisps_.Gather();
  // Levels below the present one are done, so their latches are shown open without playing.
  for (int level = 1; level < rules_.level(); ++level) {
    game_.scene[Latch(level)].Show(Unlatch(level), 999);
  }
}

void RayBoard::BuildLevel() {
  Scene& scene = game_.scene;
  for (const Node& node : Numbered()) {
    const Point at = Rays::Centre(node.cell);
    scene[Flap(node.cell)].Show("closed_flap");
    Place(Piece(scene, Name("spr_wispy", node.id), Kind::kSprite, "obj", Root(), -5),
          {at.x, at.y + 1});
    Object& number =
        Place(Piece(scene, Name("txt_wispy", node.id), Kind::kText, "", Root(), -4), at);
    number.fontsize = 32;
    number.display_outline = number.disprawtext = true;
    for (const Way way : Rays::kWays) BuildWay(node.id, way);
  }
  ShowNumbers(true);
}

void RayBoard::BuildWay(int id, Way way) {
  Scene& scene = game_.scene;
  const Point tail = rules_.Tail(id, way), head = rules_.Head(id, way);
  const std::string glow = Arrow(id, way) + "_menter";

  Object& arrow =
      Place(Piece(scene, Arrow(id, way), Kind::kSprite, "controller", Root(), -1), head);
  // Ways count from 1 in quarter turns, so way 3 is turned by pi. The ray takes the same angle,
  // which lets both be laid out along x whatever the way.
  arrow.ang = (way - 1) * std::numbers::pi / 2;
  arrow.input = true;
  FitInput(id, way);
  const auto hover = [this, glow](bool on) {
    game_.library->ShCur(on ? CURSOR_HAND : CURSOR_DEFAULT);
    game_.anim->Light(glow, on);
  };
  arrow.on_enter = [hover](const engine::Pointer&) { hover(true); };
  arrow.on_leave = [hover](const engine::Pointer&) { hover(false); };
  arrow.on_press = [=, this](const engine::Pointer&) { Press(id, way); };

  // The glow hangs on the arrow and so flies along with it, unseen until hover lights it.
  Object& light = Piece(scene, glow, Kind::kSprite, "controller_menter", arrow.name(), 0);
  light.alp = 0;
  light.blendmode = 2;

  // It comes from under the rim of its node.
  constexpr std::array<Point, 4> kTuck{{{-15, 0}, {0, 15}, {15, 2}, {2, -15}}};
  // The shift runs against the way: way 1 runs right and starts 15 further left. RayScale measures
  // from the tail itself and doesn't count the shift.
  const Point tuck = kTuck.at(static_cast<size_t>(way - 1));
  Object& ray = Piece(scene, Ray(id, way), Kind::kSprite, "tail", Root(), -8);
  Place(ray, {tail.x + tuck.x, tail.y + tuck.y}).ang = arrow.ang;
  ray.drawoff_x = 8;
  ray.blendmode = 2;
  ray.scale_x = RayScale(id, way, head);
}

/// Number, arrows and rays hang on their node while it rises or sinks, and take no input there.
void RayBoard::Combine(int id, bool on) {
  Object& parent = game_.scene[on ? Name("spr_wispy", id) : Root()];
  std::vector<std::string> parts{Name("txt_wispy", id)};
  for (const Way way : Rays::kWays) parts.insert(parts.end(), {Arrow(id, way), Ray(id, way)});
  for (const std::string& name : parts) {
    Object& part = game_.scene[name];
    // The position is converted while the part still hangs on its old parent; after AttachTo it
    // would already be read against the new one, and the part would jump.
    Place(part, part.PositionIn(parent)).AttachTo(parent);
  }
}

// --- play

void RayBoard::Press(int id, Way way) {
  Turn([=, this](Callback end) {
    game_.sounds->SoundSfx("aud_click_wispymg");
    // When Toggle refuses, the arrow runs to the stop point and back to its unchanged head.
    // Otherwise Head already gives the new place. Each branch has to lead to end, which
    // FinishLevel takes over for a solved level.
    if (!rules_.Toggle(id, way)) {
      return Perform(game_,
                     {FlyArrow(id, way, rules_.StopPoint(id, way), 1),
                      FlyArrow(id, way, rules_.Head(id, way), 2)},
                     std::move(end));
    }
    Perform(game_, {FlyArrow(id, way, rules_.Head(id, way), 3)}, [=, this] {
      ShowNumbers(false);
      if (rules_.IsLevelSolved()) return FinishLevel(end);
      end();
    });
  });
}

void RayBoard::FinishLevel(Callback end) {
  const int level = rules_.level();
  // Level 1 has no number in its sound: aud_finish_mmg_wispy, but aud_finish2_mmg_wispy for level
  // 2.
  game_.sounds->SoundSfx("aud_finish" + (level > 1 ? std::to_string(level) : "") + "_mmg_wispy");
  const auto pick = [this](size_t count) {
    // The bounds are 0 and count - 1, so a count of 3 gives an index from 0 to 2, and count must
    // be at least 1.
    return static_cast<size_t>(game_.engine.random.Whole(0, static_cast<int>(count) - 1));
  };
  std::vector<std::vector<Point>> routes;
  for (const Node& node : Numbered()) {
    std::vector<Point>& route = routes.emplace_back();
    for (const int id : rules_.Route(node.id, pick)) {
      route.push_back(Rays::Centre(rules_.NodeOf(id).cell));
    }
  }
  Perform(game_,
          {Until([=, this](Callback done) { wisps_.Fly(routes, level, std::move(done)); }),
           Play(Latch(level), Unlatch(level)), ShowLevel(false)},
          [=, this] {
            if (level == Rays::kLevels) return end();
            // NextLevel changes the names and nodes, BuildLevel creates them, and ShowLevel reads
            // the node list as soon as it is called. That is why the rise is a second Perform and
            // can't join the list above.
            rules_.NextLevel();
            BuildLevel();
            Perform(game_, {ShowLevel(true)}, end);
          });
}

/// The latches give way without any wisp, and the rays stay as they were saved.
void RayBoard::BeginSkip() {
  if (!CanBePlayed() || !game_.locks->Lock(true)) return;
  Action action{Hear("aud_skip_mmg_wispy"), ShowLevel(false)};
  // On level 2 the first latch is open already, so this starts with the second.
  for (int level = rules_.level(); level <= Rays::kLevels; ++level) {
    action.push_back(Play(Latch(level), Unlatch(level)));
  }
  Perform(game_, std::move(action), won);
}

// --- what is shown

void RayBoard::Show(Callback end) {
  ShowNumbers(false);
  Action flights;
  // Arrows that already stand right are sent too, so this works whatever has changed in the rules.
  for (const Node& node : Numbered()) {
    for (const Way way : Rays::kWays) {
      flights.push_back(FlyArrow(node.id, way, rules_.Head(node.id, way), 3));
    }
  }
  Perform(game_, {Together(std::move(flights))}, std::move(end));
}

/// Yellow wants more, green is content, red has too many or is cut off.
void RayBoard::ShowNumbers(bool at_once) {
  for (const Node& node : Numbered()) {
    const int power = rules_.Power(node.id);
    const bool content = power == 0 && rules_.IsFed(node.id);
    // Power 2 mixes red and green to yellow, a fed 0 is green, and -1 or an unfed 0 is red. A node
    // with power above 0 is yellow even if it isn't fed.
    const Tint tint{.r = content ? 0.0 : 1.0, .g = content || power > 0 ? 1.0 : 0.0, .b = 0};
    Object& number = game_.scene[Name("txt_wispy", node.id)];
    number.text = std::to_string(power);
    if (at_once) {
      number.color_r = tint.r;
      number.color_g = tint.g;
      number.color_b = tint.b;
    } else {
      game_.anim->ColorRGB(number.name(), tint);
    }
  }
}

/// It reaches away from the node that the arrow stands at.
void RayBoard::FitInput(int id, Way way) {
  // Along the turned arrow's x the rectangle spans -30 to 15 for a sent ray and -15 to 30
  // otherwise.
  game_.scene[Arrow(id, way)].SetInputRect({rules_.Sends(id, way) ? -30.0 : -15.0, -15, 45, 30});
}

double RayBoard::RayScale(int id, Way way, Point head) const {
  const Point tail = rules_.Tail(id, way);
  // A ray runs along one axis, so one difference is 0 and the sum is its length. A length of 158
  // gives scale 10; at the tail the scale is 0 and the ray is gone.
  return (std::abs(head.x - tail.x) + std::abs(head.y - tail.y)) / kRayLength;
}

// The target is fixed when the act is made, while FitInput asks the rules when it runs, so a
// toggle has to come before both.
Act RayBoard::FlyArrow(int id, Way way, Point to, int ease) {
  return Until([=, this](Callback done) {
    FitInput(id, way);
    // Fly returns how long it takes, and the ray stretches for the same time with the same ease,
    // so its tip keeps up with the arrow. Only the flight reports done.
    const double seconds = game_.anim->Fly(
        Arrow(id, way),
        {.x = to.x, .y = to.y, .speed = kArrowSpeed, .ease = ease, .end = std::move(done)});
    game_.anim->ScaleX(Ray(id, way), RayScale(id, way, to), {.t = seconds, .ease = ease});
  });
}

Act RayBoard::ShowLevel(bool on) {
  Action nodes;
  for (const Node& node : Numbered()) nodes.push_back(on ? Rise(node) : Sink(node));
  return Together(std::move(nodes));
}

// The node is unseen but at full size while Combine hangs its parts on it, so their places are
// worked out at scale 1. Then it turns black at half size and Shade brings it up. The last Combine
// gives the parts back to the root, where the arrows can be pressed. By the stagger node 6 starts
// 0.1 after node 1.
Act RayBoard::Rise(const Node& node) {
  const int id = node.id;
  const std::string sprite = Name("spr_wispy", id);
  return InOrder({Then([=, this] {
                    Dim(game_.scene[sprite], 1, 0);
                    Combine(id, true);
                  }),
                  Frame(Flap(node.cell), "open_flap"), Wait(kStagger * (id - 1)),
                  Play(Flap(node.cell), "open_flap"),
                  Then([=, this] { Dim(game_.scene[sprite], 0.5, 1); }), Shade(id, true),
                  Then([=, this] { Combine(id, false); })});
}

Act RayBoard::Sink(const Node& node) {
  const int id = node.id;
  Action home;
  // Flying to the tail shrinks the rays to nothing, and this must be over before Combine hangs the
  // parts on the node. The rules aren't touched, so a sent ray still counts as sent.
  for (const Way way : Rays::kWays) home.push_back(FlyArrow(id, way, rules_.Tail(id, way), 2));
  return InOrder({Frame(Flap(node.cell), "closed_flap"), Together(std::move(home)),
                  Then([=, this] { Combine(id, true); }), Wait(kStagger * (id - 1)),
                  Shade(id, false),
                  Then([=, this] { Dim(game_.scene[Name("spr_wispy", id)], 1, 0); }),
                  Play(Flap(node.cell), "closed_flap")});
}

// Both changes take kShadeTime, but only Color reports done, so a longer Scale would run on into
// the next step. Going dark ends black at half size, the state from which Rise starts its own
// Shade.
Act RayBoard::Shade(int id, bool bright) {
  return Until([=, this](Callback done) {
    const std::string sprite = Name("spr_wispy", id);
    game_.anim->Scale(sprite, bright ? 1 : 0.5, {.t = kShadeTime});
    game_.anim->Color(sprite, bright, std::move(done), {.min = 0, .t = kShadeTime});
  });
}

}  // namespace game::wispy
