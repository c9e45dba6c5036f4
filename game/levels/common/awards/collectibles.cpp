/*
 * Reads the list of collectibles once, gives those placed in a scene their picture and click, and
 * handles their taking. `all_` is filled in the constructor only; what has been collected is kept
 * in the save table and reached through ListOf. Register names the pieces to the hints, and
 * RemoveCollected deletes from the scene those that were taken. Every way of taking one ends in
 * Take, which marks it, announces it, makes it vanish and lets its zone close.
 */
#include "game/levels/common/awards/collectibles.h"

#include <algorithm>

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/hint/hints.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/places.h"
#include "game/shared/names.h"
#include "game/shared/save.h"
#include "game/shared/word_lists.h"

namespace game {
namespace {

const std::string kPictures = "assets/levels/common/awards/pictures/";
constexpr engine::Size kDrawn{100, 100};

struct Collection {
  const char *prefix, *toast, *award;
  double size;
  bool morphs;
};
// A Kind is the index of its row, and Read turns the position of a row back into the Kind, so the
// rows must stay in the order of the enum. ListOf relies on the same order.
constexpr Collection kCollections[] = {  // by kind
    {"spr_puzzle_", "puzzle", "puzzle_all", 46, false},
    {"spr_card_", "card", "coll_all", 60, false},
    {"anm_morphcollect_", "morphing", "miniature_all", 48, true},
    {"anm_simplemorphcollect_", "morphtrash", "morph_all", 58, true}};

/// "puzzle7": its name among the hints and in requirements.
std::string RecordOf(const Collectible& collectible) {
  return kCollections[collectible.kind].toast + std::to_string(collectible.number);
}

/// Two thirds of the time it pretends. Neighbours keep different times.
engine::Function Morph(const Collectible& collectible) {
  // Number plus kind, modulo 5, picks 600, 650, 700, 750 or 800 frames. Miniature 3 has (3 + 2) %
  // 5 = 0 and gets 600; miniature 4 gets 650.
  engine::Function morph{.frames = 600.0 + 50 * ((collectible.number + collectible.kind) % 5),
                         .loop = true};
  morph.pictures.assign(20, kPictures + collectible.shapes[0]);
  // Counted from 0, pictures 9 to 15 show the second shape and the other 13 the first.
  std::fill_n(morph.pictures.begin() + 9, 7, kPictures + collectible.shapes[1]);
  return morph;
}

// The first word is the room. A morphing object then needs exactly two shapes and can name no
// zone; any other may name one zone. A name without a number gets 0, which the constructor turns
// away.
std::optional<Collectible> Read(const std::string& object, std::vector<std::string> words) {
  const auto collection = std::ranges::find_if(
      kCollections, [&](const Collection& each) { return object.starts_with(each.prefix); });
  if (collection == std::end(kCollections) || words.empty()) return std::nullopt;
  Collectible read{.object = object,
                   .kind = static_cast<Collectible::Kind>(collection - kCollections),
                   .number = static_cast<int>(NumberFromString(object).value_or(0)),
                   .room = words[0]};
  words.erase(words.begin());
  if (collection->morphs) {
    if (words.size() != 2) return std::nullopt;
    read.shapes = std::move(words);
  } else if (!words.empty()) {
    read.zone = words[0];
  }
  return read;
}

// The spans point into `saved` itself: writing through one changes that table, which must outlive
// it. The length of a span is how many there are of its kind.
std::span<bool> ListOf(Achievements& saved, Collectible::Kind kind) {
  const std::span<bool> lists[] = {saved.puzzle, saved.card, saved.miniature, saved.morphtrash};
  return lists[kind];
}

}  // namespace

Collectibles::Collectibles(Game& game) : game_(game) {
  // Only the lengths of its lists are used, so no player's save is needed here.
  Achievements blank;
  for (const auto& [object, words] :
       ReadWordLists(game.engine, "assets/levels/common/awards/collectibles")) {
    const auto read = Read(object, words);
    // `number - 1` indexes the saved list without another check, so a number outside the list must
    // not get into `all_`.
    if (read && read->number >= 1 && read->number <= std::ssize(ListOf(blank, read->kind))) {
      all_.push_back(*read);
    } else {
      game.LogTrace({"ERROR: the line of the collectible " + object + " makes no sense"});
    }
  }
}

std::span<bool> Collectibles::Collected(Collectible::Kind kind) const {
  return ListOf(game_.awards->Saved(), kind);
}

// --- in the rooms

void Collectibles::Bind() {
  for (const Collectible& each : all_) {
    if (!game_.scene.Exists(each.object)) continue;
    // An object that already has a click is left as it is, so Bind can run again.
    if (Object& object = game_.scene[each.object]; !object.on_press) Dress(each, object);
  }
}

void Collectibles::Dress(const Collectible& collectible, Object& object) {
  const Collection& collection = kCollections[collectible.kind];
  if (object.width == 0) object.width = object.height = collection.size;
  // The click keeps a reference into `all_`. Adding to or reordering that vector after Bind would
  // leave it dangling.
  object.on_press = [this, &collectible](const engine::Pointer&) {
    Take(collectible.object, collectible.kind);
  };
  if (!collection.morphs) {
    object.res = kPictures + ShortName(collectible.object);
    return;
  }
  // The pictures of an animation keep their own size.
  object.scale_x *= std::exchange(object.width, 0) / kDrawn.w;
  // A miniature with no size in its scene file gets 48 / 100 = 0.48 as its factor, one with size
  // 64 gets 0.64.
  object.scale_y *= std::exchange(object.height, 0) / kDrawn.h;
  object.res = kPictures + collectible.object;
  // Stored under the object's own name, since shapes and frame count differ from one object to the
  // next.
  game_.engine.assets.animations[object.res] = {kDrawn, {{"morph", Morph(collectible)}}};
  object.Play("morph");
}

void Collectibles::Register(Collectible::Kind kind) {
  for (const Collectible& each : all_) {
    if (each.kind != kind) continue;
    const std::string gate = each.zone.empty() ? "" : Places::GateName(each.room, each.zone);
    // Take passes the same record name to CloseIfComplete, so both must get it from RecordOf.
    game_.hints->Set(RecordOf(each), {.room = each.room, .zz = each.zone, .zz_gate = gate});
  }
}

void Collectibles::RemoveCollected(Collectible::Kind kind) {
  for (const Collectible& each : all_) {
    if (each.kind != kind || !Collected(kind)[each.number - 1]) continue;
    game_.scene.Optional(each.object).Delete();  // it may lie in the other chapter
  }
}

void Collectibles::CheckMorphing() {
  RemoveCollected(Collectible::kMiniature);
  RemoveCollected(Collectible::kSimple);
}

// --- taking

void Collectibles::GetMorphing(const std::string& object, bool simple) {
  Take(object, simple ? Collectible::kSimple : Collectible::kMiniature);
}

void Collectibles::Take(const std::string& object, Collectible::Kind kind) {
  const Collection& collection = kCollections[kind];
  const auto taken = std::ranges::find(all_, object, &Collectible::object);
  if (taken == all_.end() || taken->kind != kind) {
    return game_.LogTrace({"ERROR: " + object + " is no " + collection.prefix + "N"});
  }
  const std::span<bool> collected = Collected(kind);
  // Marked before anything is shown: a second call for the same piece ends here, without sound,
  // toast or count.
  if (std::exchange(collected[taken->number - 1], true)) return;
  // Counted after marking, so this piece is included: the first one taken gives 1, and the last
  // gives the length of the list, which earns the award.
  const int count = static_cast<int>(std::ranges::count(collected, true));
  game_.sounds->SoundSfx("reserved/aud_get_collectibles");
  game_.awards->AchShow(collection.toast, count, taken->number);
  if (collection.morphs) {
    Dissolve(game_.scene[object]);
  } else {
    game_.puzzles->FxAnmObj(object);
  }
  if (count == std::ssize(collected)) game_.awards->GetAchievement(collection.award);
  if (!taken->zone.empty()) game_.places->CloseIfComplete(RecordOf(*taken));
}

/// Where it stands, in a little glitter that outlasts it.
void Collectibles::Dissolve(Object& object) {
  if (!object) return;
  object.input = false;
  Object& glitter = game_.scene.Create("fx_collect_" + object.name(), engine::Kind::kEmitter);
  glitter.res = "assets/levels/common/particle_collect";
  glitter.pos_x = object.pos_x;
  glitter.pos_y = object.pos_y;
  glitter.pos_z = 50;
  glitter.blendmode = 2;
  glitter.input = false;
  // Attached to the parent and not to the object, so the copied position fits and the glitter
  // survives the object's deletion.
  glitter.AttachTo(*object.parent());
  glitter.StartEmitter();
  // The object stays opaque for 0.3, has faded at 0.6 and is deleted; the glitter then takes
  // another 0.3 and goes at 0.9.
  object.Animate(
      "alp", {{.a = 1}, {.time = 0.3, .a = 1}, {.time = 0.6, .a = 0}}, [&object, &glitter] {
        glitter.Animate("alp", {{.a = 1}, {.time = 0.3, .a = 0}}, [&glitter] { glitter.Delete(); });
        object.Delete();
      });
}

}  // namespace game
