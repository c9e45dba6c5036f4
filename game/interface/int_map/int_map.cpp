// A sheet on a desk, one for each part of the world. The rooms that the player has seen are painted
// in; a click on one takes him there.

#include <set>

#include "game/interface/int_map/magnifier.h"
#include "game/interface/int_map/marks.h"
#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/travel.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game::int_map {
namespace {

constexpr double SHOW_ANIM_TIME = 0.3, HIDE_ANIM_TIME = 0.3;
// The tabs rest at x -35 and come out to 115, both before Beyond() is taken off. One that nobody
// clicks goes back after 1.5 seconds.
constexpr double BTN_POS = -35, kButtonOut = 115, kButtonStays = 1.5;
constexpr double kPageFade = 0.3, kRoomPause = 0.05, kRoomPop = 0.15, kRoomLifted = 1.05;
constexpr const char* kSideButtons[] = {"puzzle", "card", "achievement"};
constexpr const char* kPages = "obj_map_impl_root";
constexpr const char* kTurnTimer = "tmr_map_page_turn";
/// A layer of its own, so that the map never frees the lock of a room that it has led to.
constexpr const char* kLockLayer = "map";

// The rooms are collected once in Init, and UpdateMap then draws a page from their present state.
// Opening, turning a page and travelling each hold the lock of the map's own layer until they are
// done, and HideAnim settles whatever was cut short.
class MapLook : public MapOverlay {
 public:
  // map_rooms is handed to marks_ here, so it must stay declared before it. It is still empty at
  // this point.
  explicit MapLook(Game& game) : MapOverlay(game), marks_(game, map_rooms), magnifier_(game) {
    RegisterOperations(*this, {{"RoomLock", &MapLook::RoomLock}});
  }

  void Init(double depth) override {
    MapOverlay::Init(depth);
    // This must come before the handlers are bound: they keep references into map_rooms, and a
    // room added later could move the vector's elements away from under them.
    FindRooms();
    for (const MapRoom& room : map_rooms) {
      scene["obj_map_impl_" + room.key].AttachTo("obj_map_impl_" + room.key + "_spot");
      Object& highlight = scene[room.Highlight()];
      highlight.on_press = [this, &room](const engine::Pointer&) { magnifier_.Show(room); };
      highlight.on_release = [this, &room](const engine::Pointer& pointer) {
        // Who lets go beside it only looked. The lesson that asks for the press still fades.
        const Object& lesson = scene.Optional("obj_int_tutorial_input");
        if (scene.Hit(pointer.at, &lesson) == pointer.sender) MapButtonJump(room);
      };
    }
    for (const MapArrow& arrow : map_arrows) BindArrow(arrow);
    for (const std::string name : kSideButtons) {
      // The first click brings the tab out, and a second one while it is out opens its collection.
      scene["spr_map_btn_" + name].on_press = [this, name](const engine::Pointer&) {
        slid_out_.contains(name) ? MapButtonDownCES(name) : Slide(name, true);
      };
    }
    BindWaysOut();
  }

  // Gives false for a key that is on no page. The picture takes the new lock only when its page is
  // next drawn, but MapButtonJump asks for it at the click.
  bool SetRoomLock(const std::string& key, bool locked) override {
    const auto room = std::ranges::find(map_rooms, key, &MapRoom::key);
    if (room != map_rooms.end()) room->lock = locked;
    return room != map_rooms.end();
  }

 private:
  /// Each has its spot on a page: "obj_map_impl_class_spot".
  void FindRooms() {
    // Pages count from 1 without gaps, since the first missing number ends the search.
    for (int page = 1; scene.Exists(NameOf(page)); ++page) {
      for (const Object* spot : Page(page).Children()) {
        if (spot->name().ends_with("_spot")) {
          // Part 3, counted from 0, is the key: "class" in the example above. A key can therefore
          // hold no underscore of its own.
          map_rooms.push_back({StringDivide(spot->name())[3], page});
        }
      }
    }
  }

  void RoomLock(const std::string& room, bool locked) {
    SetRoomLock(Postfix(room).value_or(room), locked);
  }

  // Two things in step: the input of the map itself and the lock on its layer. HideAnim gives back
  // only the lock; the input returns with the next unlock here.
  void MapLockAll(bool lock) {
    skin().input = !lock;
    game_.locks->LockCustom(kLockLayer, lock);
  }

  // --- opening and closing

  void ShowAnim(Callback end) override {
    // Nothing can be clicked until the fade has ended. An open subroom or a complex item is put
    // away first, and a subroom that is already closing is left to finish.
    MapLockAll(true);
    if (game_.navigation->IsInSubRoom()) {
      if (!game_.zones->close_anim()) game_.places->CloseSubRoom();
    } else if (!game_.iface->GetCurrentComplexInv().empty()) {
      game_.places->HideComplexItem();
    }
    game_.iface->BBTHide();  // it would cover the heading
    // The page has to be drawn before the fade, or the old state would show through it.
    UpdateMap(PageOfPlayer());
    Fade(root(), {0, 1, SHOW_ANIM_TIME}, [this, end = std::move(end)] {
      MapLockAll(false);
      end();
      if (game_.save.currentprogress == "std") game_.events->CallEventHandler("show_map");
    });
  }

  /// A phone's back button can close it while it opens or turns a page.
  void HideAnim(Callback end) override {
    magnifier_.Leave();
    // A pending turn would otherwise go on behind a closed map. Its timer was also to free the
    // lock, so the next line does that instead, except during travel, where the timer of the jump
    // frees it.
    scene.Optional(kTurnTimer).Delete();
    if (!travelling_) game_.locks->LockCustom(kLockLayer, false);
    Fade(root(), {1, 0, HIDE_ANIM_TIME}, std::move(end));
  }

  void MapButtonClose() {
    // The delayed call from MapButtonDownCES may find the map closed by other means.
    if (!IsOpen()) return;
    Close();
    game_.sounds->SoundSfx("reserved/aud_click_menu");
    game_.sounds->SoundSfx("reserved/aud_closemap");
  }

  void BindWaysOut() {
    const auto bind = [this](const std::string& name, std::function<void(bool)> hover) {
      Object& zone = scene["obj_map_btn_" + name];
      // The cursor is set back first and the hover may then choose another, so leaving needs no
      // cursor code of its own.
      const auto light = [this, name, hover](bool on) {
        game_.engine.ChooseCursor(CURSOR_DEFAULT);
        game_.anim->Light("spr_map_btn_" + name + "_focus", on, {.time = 0.35, .ease = 3});
        hover(on);
      };
      zone.on_press = [this](const engine::Pointer&) { MapButtonClose(); };
      zone.on_enter = [light](const engine::Pointer&) { light(true); };
      zone.on_leave = [light](const engine::Pointer&) { light(false); };
    };
    bind("close", [this](bool on) {
      game_.anim->Light("spr_map_btn_close_light", on, {.ease = 0});
      if (!on) return;
      game_.sounds->SoundSfx("reserved/aud_guidance");
      game_.engine.ChooseCursor(CURSOR_HAND);
    });
    bind("exit", [this](bool on) {
      if (on) game_.library->ShCur(CURSOR_DOWN);
    });
  }

  // --- pages

  /// A scene or a minigame lies in the room that holds its gate.
  int PageOfPlayer() const {
    std::string key = ShortName(game_.navigation->GetCurrentRoom().value_or(""));
    // The key of a scene or minigame matches no room on the map. Its "win_" hint names the room
    // with the gate, and that key is looked up instead. If nothing matches, page 1 opens.
    if (const HintRecord* win = game_.hints->Find("win_" + key)) key = ShortName(win->room);
    const auto room = std::ranges::find(map_rooms, key, &MapRoom::key);
    return room == map_rooms.end() ? 1 : room->page;
  }

  static std::string NameOf(int page) {
    return "obj_map_impl_screen_" + std::to_string(page) + "_root";
  }
  Object& Page(int page) const { return scene[NameOf(page)]; }

  /// Whatever a turn that was cut short has left behind goes too.
  void UpdateMap(int page) {
    for (Object* other : scene[kPages].Children()) other->Detach();
    Object& sheet = Page(page);
    Rest(sheet, true);
    // A turn switches off the input of the page it leaves and lifts the new one to pos_z 1, so
    // both are put right before the page is used again.
    sheet.input = true;
    sheet.pos_z = 0;
    sheet.AttachTo(kPages);

    const bool marks = MarksAreOn(game_);
    scene["spr_map_legend"].res =
        std::string("assets/interface/resources/map/") + (marks ? "legend" : "legend2");
    scene["obj_map_legend_marks"].visible = marks;
    scene["obj_map_legend_puzzle"].visible = KeepsakesAreMarked(game_);
    for (const MapRoom& room : map_rooms) {
      if (room.page == page) Draw(room);
    }
    for (const MapArrow& arrow : map_arrows) {
      if (arrow.from == page) Rest(scene[arrow.Name()], IsEntered(game_, arrow.reveal));
    }
    marks_.Update(page);
  }

  void Draw(const MapRoom& room) {
    const bool entered = IsEntered(game_, room.key);
    Object& picture = scene[room.Picture()];
    Rest(picture, entered);
    picture.res = Miniature(game_, "rm_" + room.key);
    // PopRooms also reads this flag to pick the pictures that it moves, so a page must be drawn
    // before its rooms can pop in.
    picture.input = entered && !room.lock;
    scene[room.Marks()].alp = entered;
    scene[room.Picture() + "_block"].alp = !entered;
    scene["txt_map_impl_" + room.key].text = entered ? "pop_" + room.key : "";
  }

  static void Rest(Object& object, bool seen) {
    // The animations must stop before the values are set, or one still running would overwrite
    // them.
    object.StopAnimation("alp");
    object.StopAnimation("scale_xy");
    object.alp = seen;
    object.scale_x = object.scale_y = 1;
  }

  void BindArrow(const MapArrow& arrow) {
    Object& object = scene[arrow.Name()];
    object.on_press = [this, &object, &arrow](const engine::Pointer&) {
      // Only an arrow at full alp works. One not yet revealed is at 0, and one in the middle of a
      // fade lies between.
      if (object.alp == 1) MapScreenChange(arrow);
    };
    object.on_enter = [this, &object](const engine::Pointer&) {
      if (object.alp != 1) return;
      game_.library->ShCur(CURSOR_HAND);
      game_.anim->AnimPlay(object.name(), "arrow2");
    };
    object.on_leave = [this, &object](const engine::Pointer&) {
      if (object.alp == 1) game_.library->ShCur(CURSOR_DEFAULT);
    };
  }

  // A turn runs in steps: the arrow plays, the rooms of the old page go, the sheets change places,
  // and the rooms of the new page come. The lock set here is held until the last step.
  void MapScreenChange(const MapArrow& arrow) {
    game_.locks->LockCustom(kLockLayer, true);
    game_.sounds->SoundSfx("reserved/aud_turn_page_" +
                           std::to_string(game_.engine.random.Whole(1, 3)));
    game_.anim->AnimPlay(arrow.Name(), "arrow", [this, &arrow] {
      // The map may have closed while the arrow played. HideAnim has then already removed the
      // timer and freed the lock, and a new timer would start the turn again behind it.
      if (!IsOpen()) return;
      game_.timers->StartTimer(kTurnTimer, PopRooms(arrow.from, false),
                               [this, &arrow] { MapScreenChangeEnd(arrow); });
    });
  }

  void MapScreenChangeEnd(const MapArrow& arrow) {
    UpdateMap(arrow.to);
    Object &old = Page(arrow.from), &sheet = Page(arrow.to);
    // UpdateMap has just detached the old page. It comes back without input, to lie under the new
    // one until that has faded in.
    old.AttachTo(kPages);
    old.input = false;
    sheet.pos_z = 1;
    Fade(sheet, {0, 1, kPageFade, 2}, [&old, &sheet] {
      sheet.pos_z = 0;
      old.Detach();
    });
    // The timer has the same name as the one that led here, so HideAnim needs to delete only one.
    // The lock goes when the last room is in place.
    game_.timers->StartTimer(kTurnTimer, PopRooms(arrow.to, true),
                             [this] { game_.locks->LockCustom(kLockLayer, false); });
  }

  /// The rooms of a page come or go one after the other, its arrows meanwhile. Gives the seconds.
  double PopRooms(int page, bool in) {
    std::vector<Object*> pictures;
    for (const MapRoom& room : map_rooms) {
      Object& picture = scene[room.Picture()];
      if (room.page == page && picture.input) pictures.push_back(&picture);
    }
    game_.engine.random.Shuffle(pictures);
    const double from = in ? 0 : 1, to = 1 - from;
    const double before = in ? kRoomLifted : 1, after = in ? 1 : kRoomLifted;
    double delay = in ? kPageFade : 0;
    // Three rooms coming in start at 0.3, 0.35 and 0.4 s, after the page has faded in, and the
    // last is done at 0.55 s. The function gives 0.6, as delay has gone one pause further. Going
    // out, they start at 0 and it gives 0.3.
    for (Object* picture : pictures) {
      const double done = delay + kRoomPop;
      // The second key repeats the first, which holds the picture still until its turn comes.
      picture->Animate(
          "scale_xy",
          {{0, 0, before, before}, {delay, 0, before, before}, {done, 2, after, after}});
      picture->Animate("alp", {{0, 0, from}, {delay, 0, from}, {done, in ? 1 : 2, to}});
      delay += kRoomPause;
    }
    const double seconds = delay + kRoomPop;
    for (const MapArrow& arrow : map_arrows) {
      Object& object = scene[arrow.Name()];
      // Arrows at alp 0 are not revealed yet and must not fade in with the rest.
      if (arrow.from == page && object.alp > 0) Fade(object, {from, to, seconds, 0});
    }
    return seconds;
  }

  // --- travel

  void MapButtonJump(const MapRoom& room) {
    // The magnifier goes even when the room is locked and the click leads nowhere.
    magnifier_.Leave();
    if (room.lock) return;
    game_.hud->SkipTutorialStep("tutorial_map2");
    // This must be set before Close runs, so that HideAnim leaves the lock alone.
    travelling_ = true;
    MapLockAll(true);
    game_.sounds->SoundSfx("reserved/aud_teleport");
    game_.navigation->GotoRoom("rm_" + room.key);
    // The map closes after 0.5 s and takes 0.3 s to fade, so it is gone at 0.8 s, before the lock
    // is freed at 1 s.
    game_.timers->StartTimer("tmr_tmp_map_impl_jump", 0.5, [this] {
      if (IsOpen()) Close();
    });
    game_.timers->StartTimer("tmr_tmp_map_impl_jump_lock_relase", 1, [this] {
      travelling_ = false;
      MapLockAll(false);
    });
  }

  // --- the tabs that lead to the collections

  void WideScreenUpdate() override {
    for (const std::string name : kSideButtons) {
      // Every tab goes to its resting place, moved by Beyond() just as in Slide, so that both
      // agree on where that is.
      scene["spr_map_btn_" + name].pos_x = BTN_POS - Beyond();
    }
  }

  void Slide(const std::string& name, bool out) {
    const std::string button = "spr_map_btn_" + name, timer = "tmr_map_btn_" + name;
    game_.engine.ChooseCursor(out ? CURSOR_HAND : CURSOR_DEFAULT);
    game_.anim->Light(button + "_light", out);
    game_.anim->Fly(button, {.x = (out ? kButtonOut : BTN_POS) - Beyond(), .ease = 3});
    game_.anim->Light("txt_map_btn_" + name + "_text_lig", out, {.time = out ? 0.9 : 0.3});
    if (out) {
      slid_out_.insert(name);
      game_.timers->StartTimer(timer, kButtonStays, [this, name] { Slide(name, false); });
    } else {
      slid_out_.erase(name);
      // A tab sent back early would otherwise be sent back a second time by its timer.
      scene.Optional(timer).Delete();
    }
  }

  void MapButtonDownCES(const std::string& name) {
    // The loop runs over a copy, because Slide erases each name from slid_out_ and would break a
    // loop over the set itself.
    for (const std::string& out : std::set(slid_out_)) Slide(out, false);
    game_.port->TapDown(0.5);
    game_.hud->PanelNotification_Click(name);
    game_.timers->StartTimer(0.5, [this] { MapButtonClose(); });
  }

  std::vector<MapRoom> map_rooms;
  Marks marks_;
  Magnifier magnifier_;
  std::set<std::string> slid_out_;
  // True from the click on a room until the jump's second timer; meanwhile the lock belongs to
  // that timer.
  bool travelling_ = false;
};

const Registration kModule("assets/interface/int_map/int_map", Make<MapLook>);

}  // namespace
}  // namespace game::int_map
