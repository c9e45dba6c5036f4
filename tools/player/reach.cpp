#include "tools/player/reach.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/puzzle/minigames.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/shared/events.h"
#include "game/shared/names.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace tools {
namespace {

using engine::Object;
using engine::Point;
using engine::Rect;
using game::HintRecord;
using game::HintType;
using Names = std::set<std::string>;

/// Puts the place in front of everything, where it stands when it is open.
void Present(game::Game& game, Object& place) {
  Point at;
  if (place.name().starts_with("zz_")) {
    at = game.zones->GetSubRoomOwnedInitPos(place.name()).value_or(Point{512, 350});
  } else if (place.name().starts_with("inv_")) {
    at = {512, 384};
  }
  place.pos_x = at.x;
  place.pos_y = at.y;
  place.pos_z = 1e6;
  place.input = place.active = true;
  place.AttachTo(game.scene.interface_hub());
}

/// With what hangs below it, such as its caption.
bool Covers(const Object& widget, Point at) {
  Rect area;
  Point own = at;
  if (!widget.visible || widget.alp == 0 || !widget.ToOwn(own)) return false;
  return (widget.DrawnArea(area) && area.Contains(own)) ||
         std::ranges::any_of(widget.Children(), [at](auto* part) { return Covers(*part, at); });
}

/// These stand above the bar. The last two come with the inventory, which a puzzle only has when
/// something can be taken there.
bool IsBelowAButton(const game::Game& game, const Object& place, Point at) {
  const std::string& name = place.name();
  const auto gives = [&game](const std::string& event) {
    return game.hints->Find(event)->type == HintType::kGet;
  };
  if (!name.starts_with("rm_") &&
      !(name.starts_with("mg_") && std::ranges::any_of(game.hints->In(name), gives))) {
    return false;
  }
  return std::ranges::any_of(
      std::array{"obj_int_button_guide", "obj_int_button_map", "obj_int_button_lock",
                 "obj_int_button_task"},
      [&](const char* button) { return Covers(game.scene.Optional(button), at); });
}

/// On the narrowest screen, and inside the frame of a zone.
bool IsInView(const game::Game& game, const Object& place, Point at) {
  if (!Rect{0, 0, 1024, 768}.Contains(at) || IsBelowAButton(game, place, at)) return false;
  Rect frame;
  return !place.name().starts_with("zz_") || !place.DrawnArea(frame) ||
         (place.ToOwn(at) && frame.Contains(at));
}

/// Evenly all over an area of the object, as points of the scene.
std::vector<Point> PointsOf(const Object& object, const Rect& area) {
  constexpr int kParts = 8;
  std::vector<Point> points;
  for (int i = 0; i < kParts * kParts; ++i) {
    points.push_back(object.World()({area.x + area.w * (i / kParts + 0.5) / kParts,
                                     area.y + area.h * (i % kParts + 0.5) / kParts}));
  }
  return points;
}

/// Where reading a note is the click, that lies on top.
bool CanBeClicked(const game::Game& game, const Object& place, const Object& object,
                  bool by_note = false) {
  Rect area;
  if (!object.HitArea(area)) return false;
  return std::ranges::any_of(PointsOf(object, area), [&](Point at) {
    const Object* hit = game.scene.Hit(at);
    return hit && IsInView(game, place, at) &&
           (hit->HangsBelow(object) || (by_note && game.notes->IsNote(hit->name())));
  });
}

/// What is wrong with the target of the event now; "" when nothing is. Of what never was there,
/// whoever looks for misspelt names will tell.
std::string Hindrance(game::Game& game, const HintRecord& hint, const Names& at_start) {
  const bool take = hint.type == HintType::kGet;
  const std::string& name = take ? hint.get_obj : hint.use_place;
  const Object& object = game.scene.Optional(name);
  if (!object) return at_start.contains(name) ? name + " is gone by then" : "";
  const std::string owner = game.places->GetOwnerPlace(name);
  if (owner.empty() && take) return "";  // somebody hands it over
  if (owner != hint.place()) return name + " doesn't lie in " + hint.place();
  if (!object.input) return name + " has no input by then";

  Object& place = game.scene[owner];
  Present(game, place);
  Rect area;
  std::string fault;
  if (hint.type == HintType::kUse && !(object.HitArea(area) && area.Contains({0, 0}) &&
                                       IsInView(game, place, object.ScenePosition()))) {
    fault = "nothing can be dropped on the middle of " + name;
  } else if (IsBelowAButton(game, place, object.ScenePosition())) {
    fault = name + " lies below a button";
  } else if (!CanBeClicked(game, place, object, hint.type == HintType::kClick) &&
             !(take &&
               CanBeClicked(game, place, game.scene.Optional("gfx_" + game::ShortName(name))))) {
    fault = "no point of " + name + " can be clicked";
  }
  place.Detach();
  return fault;
}

/// What keeps the player from taking the collectible now; "" when nothing does.
std::string Hindrance(game::Game& game, const game::Collectible& collectible) {
  constexpr Rect kBetweenBars{0, 60, 1024, 600};
  const Object& object = game.scene[collectible.object];
  if (game.places->GetOwnerPlace(collectible.object) != collectible.place()) {
    return "doesn't lie in " + collectible.place();
  }
  if (!collectible.shapes.empty() && object.kind() != engine::Kind::kAnim) return "is no <anim>";
  Object& place = game.scene[collectible.place()];
  Present(game, place);
  std::string fault;
  if (!object.visible || object.alp == 0 || !CanBeClicked(game, place, object)) {
    fault = "can't be seen or clicked";
  } else if (collectible.zone.empty() && !kBetweenBars.Contains(object.ScenePosition())) {
    fault = "lies below a bar";
  } else if (IsBelowAButton(game, place, object.ScenePosition())) {
    fault = "lies below a button";
  }
  place.Detach();
  return fault;
}

/// An arrow shows him the way back.
void CheckWaysBack(game::Game& game, std::vector<std::string>& faults) {
  for (const std::string& name : game.chapter.room_names) {
    Object& place = game.scene[name];
    Present(game, place);
    for (const Object* gate : place.Children()) {
      if (!gate->name().starts_with("grm_")) continue;
      for (const Object* arrow : gate->Children()) {
        if (arrow->alp > 0 && IsBelowAButton(game, place, arrow->ScenePosition())) {
          faults.push_back(arrow->name() + " lies below a button");
        }
      }
    }
    place.Detach();
  }
}

/// Wherever the sign is clicked.
bool LeadsOut(const game::Game& game, const Object& gate, const Object& sign) {
  Rect area;
  return sign.DrawnArea(area) && std::ranges::all_of(PointsOf(sign, area), [&](Point at) {
           const Object* hit = game.scene.Hit(at);
           return hit && hit->HangsBelow(gate);
         });
}

/// Scenes and minigames have no door that everybody knows: a sign shows the way out. A minigame
/// narrows that while it is played.
void CheckSigns(game::Game& game, std::vector<std::string>& faults) {
  for (const std::string& name : game.chapter.room_names) {
    if (name.starts_with("rm_")) continue;
    Object& place = game.scene[name];
    Present(game, place);
    if (name.starts_with("mg_")) game.minigames->MiniGameShow(game::ShortName(name));
    for (const Object* gate : game.scene.All()) {
      if (!gate->name().starts_with("grm_") || gate->name().ends_with("_focus") ||
          !gate->HangsBelow(place)) {
        continue;
      }
      bool shown = false;
      for (const Object* sign : gate->Children()) {
        if (!sign->visible || sign->alp == 0) continue;
        shown = true;
        if (!LeadsOut(game, *gate, *sign)) {
          faults.push_back(sign->name() + ": a click on it doesn't lead out");
        }
      }
      if (!shown) faults.push_back(gate->name() + ": has no sign, so nobody finds the way out");
    }
    if (name.starts_with("mg_")) game.minigames->MiniGameHide(game::ShortName(name));
    place.Detach();
  }
}

/// A collectible of a room must be free at some time after the room was first entered. One of a
/// zone must be so in the end, since the zone waits for it.
class CollectibleWatch {
 public:
  explicit CollectibleWatch(game::Game& game) : game_(game) {
    const auto& rooms = game.chapter.room_names;
    for (const game::Collectible& each : game.collectibles->All()) {
      if (std::ranges::count(rooms, each.room) > 0) waiting_.push_back(&each);
    }
  }

  void AfterEvent() {
    std::erase_if(waiting_, [this](const game::Collectible* each) {
      return each->zone.empty() && game_.flags->Done("opn_" + game::ShortName(each->room)) &&
             Hindrance(game_, *each).empty();
    });
  }

  void AtEnd(std::vector<std::string>& faults) {
    for (const game::Collectible* each : waiting_) {
      const std::string fault = Hindrance(game_, *each);
      if (!fault.empty()) faults.push_back(each->object + ": " + fault);
    }
  }

 private:
  game::Game& game_;
  std::vector<const game::Collectible*> waiting_;
};

/// What is seen can be clicked where it stands: what a room shows of a zone opens that zone, as
/// long as there is a way in.
class AfarWatch {
 public:
  explicit AfarWatch(game::Game& game) : game_(game), seen_(game.story->SeenFromAfar()) {}

  void BeforeEvent(const std::string& room_name) {
    Object& room = game_.scene.Optional(room_name);
    if (!room) return;
    Present(game_, room);
    for (const auto& [name, gate] : seen_) {
      const Object &thing = game_.scene[name], &way = game_.scene[gate];
      Rect area;
      if (!way.input || !way.HangsBelow(room) || !IsSeen(thing) || !thing.DrawnArea(area)) continue;
      if (area.w >= 1024) continue;  // the light of the whole room
      const Point middle = thing.World()({area.x + area.w / 2, area.y + area.h / 2});
      const Object* hit = game_.scene.Hit(middle);
      if (hit && hit->HangsBelow(way)) continue;
      faults.insert(name + ": a click on it misses " + gate +
                    (hit ? " and hits " + hit->name() : ""));
    }
    room.Detach();
  }

  std::set<std::string> faults;

 private:
  static bool IsSeen(const Object& thing) {
    for (const Object* each = &thing; each; each = each->parent()) {
      if (!each->visible || each->alp == 0) return false;
    }
    return thing.exists();
  }

  game::Game& game_;
  const std::map<std::string, std::string> seen_;
};

}  // namespace

std::vector<std::string> OutOfReach(game::Game& game) {
  std::vector<std::string> faults;
  CollectibleWatch collectibles(game);
  AfarWatch afar(game);
  Names at_start;
  for (const Object* object : game.scene.All()) at_start.insert(object->name());
  for (const std::string& event : game.chapter.progress_names) {
    // A puzzle is played with its pieces, whatever the hint points at.
    const HintRecord* hint = game.hints->Find(event);
    if (hint) afar.BeforeEvent(hint->room);
    if (hint && !event.starts_with("win_")) {
      const std::string fault = Hindrance(game, *hint, at_start);
      if (!fault.empty()) faults.push_back(event + ": " + fault);
    }
    game.save.Event(game.chapter.progress, event)->done = true;
    game.events->AddSubscribersToQueue(event);
    for (const std::string& room : game.chapter.room_names)
      game.events->CallRoomEventHandlers(room);
    collectibles.AfterEvent();
  }
  collectibles.AtEnd(faults);
  CheckWaysBack(game, faults);
  CheckSigns(game, faults);
  faults.insert(faults.end(), afar.faults.begin(), afar.faults.end());
  return faults;
}

}  // namespace tools
