/*
 * Answers the drop of a carried item, and the press and hover of gates. Bind hangs these answers
 * on scene objects by the prefix of their names, so a drop ends in UseItem and a click on a gate
 * in Gate_MDown. UseItem tries ever looser meanings of the drop: a waiting use, a reaction of the
 * chapter, a container still to be taken, a use that comes too early, and last the refusal. The
 * hint records say where an item belongs and the flags which of those uses are done, so a finished
 * use no longer catches a drop. Gathered items stay undraggable until their parts have arrived.
 */
#include "game/levels/common/story/items.h"

#include <algorithm>
#include <cmath>

#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game {
namespace {

constexpr const char* kSecretRoom = "rm_secretroomscr";

// The glow of a gate shares its prefix: "grm_tower_hall_focus" is the picture that Gate_MEnter
// fades in, and must not be bound as a gate itself.
bool IsGate(const std::string& name) {
  for (const char* prefix : {"grm_", "gzz_", "gho_", "gmg_"}) {
    if (name.starts_with(prefix)) return !name.ends_with("_focus");
  }
  return false;
}

/// "rm_mysteryroom" behind "grm_tower_mysteryroom".
std::string Behind(const std::string& gate) {
  return IsGate(gate) ? gate.substr(1, 3) + *Postfix(gate) : "";
}

/// What moved and glittered on the item while it was carried.
void Calm(Scene& scene, const std::string& item) {
  // The glitter takes its name from the second piece of the item's name: "fx_key" for "inv_key".
  scene[item].PauseVideo();
  const auto parts = StringDivide(item);
  if (parts.size() > 1) scene.Optional("fx_" + parts[1]).active = false;
}

}  // namespace

// The folder is joined to "inv_" as it is, so it has to bring its own separator. As the pictures
// are sorted by path, those with the prefix lie in one run, and the loop ends at the first that
// lacks it. Names that exist are skipped, so a second call makes nothing twice.
void Items::DefinePlain(const std::string& folder, const std::string& hub) {
  const auto& pictures = game_.engine.assets.pictures;
  const std::string first = folder + "inv_";
  for (auto each = pictures.lower_bound(first);
       each != pictures.end() && each->first.starts_with(first); ++each) {
    const std::string name = each->first.substr(folder.size());
    if (game_.scene.Exists(name)) continue;
    Object& item = game_.scene.Create(name, engine::Kind::kSprite);
    game_.scene.Keep(item);
    item.res = each->first;
    item.AttachTo(hub);
    // Bound at once, with the same answers as an item from a scene file.
    Bind(item);
  }
}

// --- drops

void Items::UseItem(const std::string& item) {
  // The order matters. An open note is put away first, because closing it clears UseItemLock,
  // which is read only afterwards; read earlier, it would refuse the drop that the note was
  // covering.
  Calm(game_.scene, item);
  if (game_.locks->locked() || game_.rooms->switching()) return;  // it was in his hand before that
  // Over an open note he means what lies below it.
  const bool was_reading = game_.notes->NoteHide();
  // Where its middle lies on nothing, it's enough that an end of it does: a key's bit on its lock.
  const auto found = [this, &item](bool by_edge) {
    // All three are tried with the middle of the item before any is tried with its edge, so a
    // target right under it wins over a neighbour that it merely touches.
    return TryUse(item, by_edge) || TryReactions(item, by_edge) || TryContainers(item, by_edge);
  };
  const bool refused = UseItemLock || game_.zones->IsAnim();
  if (!refused && (found(false) || found(true))) return game_.iface->BBTHideRefusal();
  // Asked only when no real use was found, or a hint about an early step could hide an action that
  // is possible now.
  if (!refused && (TryEarly(item, false) || TryEarly(item, true))) return;
  // The drop has at least put the note back, so a miss earns no wrong sound.
  if (was_reading) return;
  game_.sounds->PlayWrongSound();
  UseItemWrong(item);
}

// Takes the first pending use that the item lies on. True means that the drop is answered, which
// may be no more than an opened zone: the item is then still unused and has to be dropped again
// inside.
bool Items::TryUse(const std::string& item, bool by_edge) {
  const bool in_close_up = !game_.iface->GetCurrentComplexInv().empty();
  for (const std::string& event : game_.hints->Uses(item)) {
    if (game_.flags->Done(event)) continue;
    const HintRecord& hint = *game_.hints->Find(event);
    // For a use inside a complex item, zz_gate names that item's icon instead of a gate in the
    // room.
    const bool by_icon = hint.room == kCloseUpRoom;  // which no zone covers
    const bool at_gate =
        !in_close_up &&
        game_.places->ApplyCheck(item, hint.zz_gate, by_icon && game_.navigation->IsInSubRoom(), "",
                                 by_edge);
    if (at_gate && by_icon) return PutInto(item, hint.zz_gate);
    // The way in opens only while the target can be used. Otherwise the search goes on, and
    // TryEarly may answer for the gate later.
    if (at_gate && Enabled(game_.scene[hint.use_place])) {
      if (hint.zz.starts_with("zz_")) game_.navigation->GotoSubRoom(hint.zz);
      if (hint.zz.starts_with("mg_")) game_.navigation->GotoRoom(hint.zz);
      return true;
    }
    // A target in a minigame isn't looked for as one in a zone, though its record names a place in
    // zz.
    const bool in_zone = !hint.zz.empty() && !hint.zz.starts_with("mg_");
    if (!LiesOn(item, hint.use_place, in_zone, hint.zz, by_edge)) continue;
    if (PlaceModule* module = game_.places->ModuleOf(hint)) {
      module->Do(event, item);
    } else {
      // The drop still counts as answered, so the player hears no refusal for an item put in the
      // right place.
      game_.LogTrace({"ERROR: no module is there for " + event});
    }
    return true;
  }
  return false;
}

// The first reaction that fits wins, so the order in use_add decides between overlapping targets.
// Nothing is marked as done here: the same drop gets the same answer again until the chapter
// changes the entry or its target.
bool Items::TryReactions(const std::string& item, bool by_edge) {
  const auto found = use_add.find(item);
  if (found == use_add.end()) return false;
  const bool in_close_up = !game_.iface->GetCurrentComplexInv().empty();
  for (const Reaction& reaction : found->second) {
    // With the zone closed, a drop on its gate leads inside and leaves the reaction for the next
    // drop.
    if (!in_close_up && !reaction.gate.empty() && Enabled(game_.scene[reaction.target]) &&
        game_.places->ApplyCheck(item, reaction.gate, false, "", by_edge)) {
      Gate_MDown(reaction.gate);
      return true;
    }
    const bool in_zone = game_.navigation->IsInSubRoom();
    if (!LiesOn(item, reaction.target, in_zone, reaction.zz, by_edge)) continue;
    if (reaction.callback) {
      reaction.callback();
    } else {
      game_.narration->ShowBbt(reaction.text);
    }
    return true;
  }
  return false;
}

/// What it belongs into still lies where it was found: that is taken first.
bool Items::TryContainers(const std::string& item, bool by_edge) {
  if (!game_.iface->GetCurrentComplexInv().empty()) return false;
  for (const std::string& event : game_.hints->Uses(item)) {
    const HintRecord& use = *game_.hints->Find(event);
    // Only uses inside a complex item count, and only until that item is in the inventory; from
    // then on TryUse finds it by its icon.
    if (use.room != kCloseUpRoom || game_.iface->InventoryHas(use.zz_gate)) continue;
    // The event is built from the name: "inv_box" is taken by "get_box". Without such a record, or
    // with its object disabled, the next use is tried.
    const HintRecord* take = game_.hints->Find("get_" + ShortName(use.zz_gate));
    if (!take || !Enabled(game_.scene[take->get_obj])) continue;
    if (game_.places->ApplyCheck(item, take->zz_gate, false, "", by_edge)) {
      Gate_MDown(take->zz_gate);
      return true;
    }
    if (!LiesOn(item, take->get_obj, !take->zz.empty(), "", by_edge)) continue;
    game_.engine.input.PassOn(game_.scene[take->get_obj]);
    return true;
  }
  return false;
}

/// The right thing one step early, in its place or on the way there: what comes first answers it as
/// it would a click.
bool Items::TryEarly(const std::string& item, bool by_edge) {
  // Empty in a room or zone. A use inside a close-up is weighed only while that very close-up is
  // open, and the others only while none is.
  const std::string open = game_.iface->GetCurrentComplexInv();
  const auto lies_on = [&](const std::string& target, bool in_zone) {
    // In a close-up the plain overlap decides, so both passes of UseItem give the same result
    // there.
    if (!open.empty()) return game_.scene.Overlap(game_.scene[item], game_.scene[target]);
    return game_.navigation->ApplyObj(item, target, in_zone, "", by_edge);
  };
  for (const std::string& event : game_.hints->Uses(item)) {
    const HintRecord& use = *game_.hints->Find(event);
    const bool inside = use.room == kCloseUpRoom;
    if (game_.flags->Done(event) || open != (inside ? use.zz : "")) continue;
    const bool at_gate = !inside && lies_on(use.zz_gate, false);
    if (!at_gate && !lies_on(use.use_place, use.zz.starts_with("zz_"))) continue;

    // A gate that works is entered only if something is still awaited at the target behind it;
    // otherwise this use is passed over. A gate that doesn't work is itself what has to be
    // explained, so the story is asked about the gate and not about the target.
    if (at_gate && Enabled(game_.scene[use.zz_gate])) {
      if (game_.story->Awaits(use.use_place).empty()) continue;
      Gate_MDown(use.zz_gate);
      return true;
    }
    if (game_.story->AnswerEarly(at_gate ? use.zz_gate : use.use_place)) return true;
  }
  return false;
}

/// On a target in the room, in the open zone, or in the close-up on screen.
bool Items::LiesOn(const std::string& item, const std::string& target, bool in_zone,
                   const std::string& close_up, bool by_edge) const {
  // An open close-up hides the rest: targets outside it are refused even where the item overlaps
  // them. With none open, the target is tried where the caller expects it, then within the frame
  // of a zone.
  const std::string open = game_.iface->GetCurrentComplexInv();
  if (!open.empty()) return open == close_up && game_.places->IntersectCheck(item, target);
  return game_.places->ApplyCheck(item, target, in_zone, "", by_edge) ||
         game_.places->ApplyCheck(item, target, true, ZoneTransitions::kFrame, by_edge);
}

void Items::UseItemWrong(const std::string& item) {
  // Callers can come here without UseItem, so the item is calmed here too.
  Calm(game_.scene, item);
  game_.narration->WrongApply();
}

// False when that close-up is open already or when no pending use of the item lies inside it. The
// caller can then treat the drop as a miss.
bool Items::PutInto(const std::string& item, const std::string& complex_item) {
  const std::string name = ShortName(complex_item);
  const auto belongs = [&](const std::string& event) {
    const HintRecord& hint = *game_.hints->Find(event);
    return hint.room == kCloseUpRoom && hint.zz_gate == complex_item && !game_.flags->Done(event);
  };
  if (game_.iface->GetCurrentComplexInv() == "inv_complex_" + name ||
      std::ranges::none_of(game_.hints->Uses(item), belongs)) {
    return false;
  }
  game_.places->ShowComplexItem(name);
  return true;
}

// The item may be named with or without "inv_", and the exception with or without "use_". The
// exception is the use in progress, which may not be marked as done yet. With the uses "use_door"
// and "use_chest" and the exception "door", the item goes once "use_chest" is done.
bool Items::ProcessMultiUseAll(const std::string& item, const std::string& except) {
  const std::string name = item.starts_with("inv_") ? item : "inv_" + item;
  const auto& uses = game_.hints->Uses(name);
  for (const std::string& event : uses) {
    if (event != "use_" + except && event != except && !game_.flags->Done(event)) return false;
  }
  game_.iface->InventoryItemRemove(name);
  // An item with a single use is removed as well, yet gives false: true tells that a removed item
  // was not a single-use one.
  return uses.size() != 1;
}

// --- gathered items

const std::string* Items::GatheredFrom(std::string_view event) const {
  // The result points at a key in parts and holds as long as that entry stays.
  for (const auto& [item, events] : parts) {
    if (std::find(events.begin(), events.end(), event) != events.end()) return &item;
  }
  return nullptr;
}

void Items::ProcessGetAll(const std::string& event) {
  const std::string* item = GatheredFrom(event);
  if (!item) return;
  const auto& events = parts.at(*item);
  // Counted from 1, as the pictures are: the second event of "inv_chain" shows "inv_chain2".
  const auto number = std::find(events.begin(), events.end(), event) - events.begin() + 1;
  // The frame counts how many parts have come, whichever they are, so this has to run once for
  // each part.
  game_.scene["anm_" + ShortName(*item)].frame += 1;
  game_.scene[*item + std::to_string(number)].visible = true;
  ProcessDragChecker(*item, event);
}

/// What is still on its way into the inventory doesn't count, and neither does an event that is
/// raised before it is done, unless it is the one that arrives.
bool Items::AreAllThere(const std::string& item, const std::string& arriving) const {
  const auto& events = parts.at(item);
  const auto missing = std::ssize(events) - game_.flags->CountRequirements(events);
  const Inventory* inventory = game_.iface->inventory;
  if (!inventory || !inventory->InventoryItemAddFly.contains(item)) return missing == 0;
  // Of three parts with two done, one is missing. That is enough if the third is just arriving and
  // its event is not marked yet; once it is marked, none may be missing.
  return inventory->InventoryItemAddFly.at(item) == 0 &&
         missing == (game_.flags->Done(arriving) ? 0 : 1);
}

// Does nothing for an item that isn't gathered. While parts are missing, the item keeps its
// earlier handlers.
void Items::ProcessDragChecker(const std::string& item, const std::string& arriving) {
  if (!parts.contains(item)) return;
  Object& object = game_.scene[item];
  object.candrag = AreAllThere(item, arriving);
  if (object.candrag) {
    // The handlers are stored the first time only. A later call would otherwise store the wrappers
    // set below and wrap them again, one layer deeper each time.
    const auto [enter, leave] =
        hover_.try_emplace(item, object.on_enter, object.on_leave).first->second;
    const auto name = [this, item] { game_.iface->PopupShow("pop_" + item + "_all"); };
    object.on_press = [name](const engine::Pointer&) { name(); };
    object.on_enter = [name, enter = enter](const engine::Pointer& pointer) {
      if (enter) enter(pointer);
      name();
    };
    object.on_leave = [this, leave = leave](const engine::Pointer& pointer) {
      if (leave) leave(pointer);
      // Leaving an item because it is being dragged off keeps its name on screen.
      const bool taken = game_.engine.input.dragged() == pointer.sender;
      if (!taken) game_.iface->PopupHide();
    };
  }
  game_.iface->CheckInvPlus();
}

// --- gates

void Items::Gate_MDown(const std::string& gate, std::optional<Point> begin) {
  // Replays come first, then a carried room, which is left by whichever gate was clicked; only
  // then does the gate's own name count. The starting point serves zones alone, and a name that is
  // no gate does nothing.
  if (game_.chapter.Replays()) {  // there every way leads back to the hub
    if (PlaceModule* secret = game_.Place(kSecretRoom)) secret->Do("GotoRoom", kSecretRoom);
    return;
  }
  if (game_.navigation->IsInCarriedRoom()) return game_.navigation->carried->leave();
  const std::string place = Behind(gate);
  if (place.starts_with("zz_")) {
    game_.navigation->GotoSubRoom(place, begin);
  } else if (!place.empty()) {
    game_.navigation->GotoRoom(place);
  }
}

// The loupe stands for looking closer, the arrow for walking to another room, whose name is then
// shown. A given cursor replaces only the picture of the cursor; the name still appears.
void Items::Gate_MEnter(const std::string& gate, std::optional<int> cursor) {
  const std::string place = Behind(gate);
  int own = place.empty() ? CURSOR_DEFAULT : CURSOR_LOUPE;
  if (place.starts_with("rm_")) {
    const bool secret = game_.chapter.Replays();
    const PlaceModule* room = game_.Place(place);
    const bool carried = game_.navigation->IsInCarriedRoom();
    if (secret || carried || !room || !room->IsZoomable()) {
      // From a carried room every gate leads back, so the name shown is that of the saved current
      // room and not of the one behind the gate.
      const std::string target = carried ? game_.save.Current().currentroom.value_or(place) : place;
      game_.iface->PopupShow("pop_" + ShortName(secret ? kSecretRoom : target));
      own = CURSOR_UP;
    }
  }
  Object& focus = game_.scene.Optional(gate + "_focus");
  // Starts from the present glow, so that a quick return doesn't flicker, and takes less time the
  // brighter it is: 1/3 from dark, 1/6 from 0.75.
  focus.Animate("alp",
                {{.a = focus.alp}, {.time = std::sqrt(1 - focus.alp) / 3, .ease = 2, .a = 1}});
  game_.library->ShCur(cursor.value_or(own));
}

void Items::Gate_MLeave(const std::string& gate, std::optional<int> cursor) {
  game_.iface->PopupHide();
  game_.engine.ChooseCursor(cursor.value_or(CURSOR_DEFAULT));
  Object& focus = game_.scene.Optional(gate + "_focus");
  // The time equals the glow that is left: a gate lit by half fades in 0.5.
  FadeTo(focus, 0, focus.alp, 2);
}

void Items::Bind(const std::vector<std::string>& objects) {
  for (const std::string& object : objects) Bind(game_.scene[object]);
}

void Items::Bind(Object& object) {
  const std::string& name = object.name();
  // Fills an empty slot only, so handlers that the scene has set stay in force.
  const auto bind = [](engine::Handler& slot, std::function<void()> answer) {
    if (!slot) slot = [answer = std::move(answer)](const engine::Pointer&) { answer(); };
  };
  if (IsGate(name)) {
    bind(object.on_press, [this, name] { Gate_MDown(name); });
    bind(object.on_enter, [this, name] { Gate_MEnter(name); });
    bind(object.on_leave, [this, name] { Gate_MLeave(name); });
  } else if (name.starts_with("inv_") && !name.starts_with("inv_complex_")) {
    if (!object.on_drop) {
      object.on_drop = [this, name](const engine::Pointer& pointer) {
        // A drop whose pointer has home set isn't a try to use the item.
        if (!pointer.home) UseItem(name);
      };
    }
    if (const std::string text = "pop_" + name; game_.engine.strings.Has(text)) {
      bind(object.on_enter, [this, text] { game_.iface->PopupShow(text); });
      bind(object.on_leave, [this] { game_.iface->PopupHide(); });
    }
    const std::string item = ShortName(name);
    // Looked up once, while binding, so the close-up has to exist before its item is bound.
    if (game_.scene.Exists("inv_complex_" + item)) {
      bind(object.on_press, [this, item] { game_.places->ShowComplexItem(item); });
    }
  } else if (name.starts_with("obj_") && name.ends_with("_bbt")) {
    // Cuts "obj_" and "_bbt", eight letters together: "obj_lamp_bbt" gives "lamp".
    const std::string id = name.substr(4, name.size() - 8);
    game_.story->Text("", "bbt_" + id);
    bind(object.on_press, [this, id] { game_.narration->ShowBbt(id); });
    bind(object.on_enter, [this] { game_.library->ShCur(CURSOR_HAND); });
    bind(object.on_leave, [this] { game_.library->ShCur(CURSOR_DEFAULT); });
  }
  // Gates and items may hang below objects with other names, so the children are visited whatever
  // the parent was.
  for (Object* child : object.Children()) Bind(*child);
}

}  // namespace game
