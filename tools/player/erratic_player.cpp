/*
 * Plays a chapter through a Session by mixing random input with the game's own hints, and throws
 * std::runtime_error as soon as an expectation fails. Play is the main loop: a round may begin
 * with a burst, which is followed by calming down and a check at rest, and then it settles and
 * follows one hint. The random choices made here draw on one generator, seeded from the evening.
 * The progress in saved_ ties the parts together: it is taken down at checks, restarts and exits
 * to the menu, and the next check demands that none of it has shrunk.
 */
#include "tools/player/erratic_player.h"

#include <algorithm>
#include <regex>
#include <stdexcept>

#include "game/levels/common/story/flags.h"
#include "game/levels/menu/collections/collection_screen.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/window.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"
#include "platform/phone.h"

using engine::Object;
using engine::Point;

namespace {

// The message is put together before the call, even when the condition holds, so whatever it reads
// must exist in the good case too.
void Require(bool holds, const std::string& otherwise) {
  if (!holds) throw std::runtime_error(otherwise);
}

// The pattern must match the whole difference, hence the .* at the ends. \1 repeats the first
// group: "gfx_door: input, a loaded: input, b" is forgiven, but with "no input" on one side only
// it isn't. A new capturing group in front of that one would shift the number.
bool IsHarmless(const std::string& difference) {
  static const std::regex harmless(
      "g(?:zz|mg|fx)_\\w+: (no input|input), .*loaded: \\1,.*"  // still fading in behind a zone
      "|gfx_stairs_win_lattice_zone:.*"  // below the open lattice, where nothing can reach it
      "|(obj_stairs_win_lattice_zoom:|\\w+_mmg_\\w+: gone).*"  // which comes up with its zone
      "|anm_entrypoint_anm_click_.*"                           // toys aren't saved
      "|anm_[^;]*, (idle|use_item).*loaded: .*, idle.*"        // nor how far something has swayed
      "|(fx_collect_)?anm_\\w*morphcollect_\\d+: no input.*loaded: gone"  // fading behind a zone
      "|tutorial_\\w+: gone.*");  // a harder mode calls them off at the next occasion
  return std::regex_match(difference, harmless);
}

}  // namespace

ErraticPlayer::ErraticPlayer(Evening evening)
    : evening_(std::move(evening)), session_(engine::AssetFolder()) {
  random_.Seed(static_cast<uint64_t>(evening_.seed));
  // Width and device are set here because Play launches or starts the chapter as its first act.
  session_.wide = evening_.wide;
  session_.device = evening_.device;
}

void ErraticPlayer::Play() {
  if (evening_.from_launch) {
    session_.Launch();
  } else {
    session_.NewPlayer("Player", evening_.game_mode);
    session_.StartChapter(evening_.chapter);
  }
  constexpr int kPatience = 100;  // hints that lead to nothing new
  Progress furthest;
  for (int bursts = evening_.bursts, in_vain = 0;; ++in_vain) {
    // The first round bursts for certain if there are bursts at all, as the count is still
    // untouched. Later rounds do so by chance: with restless at 0.1, about one in ten, until the
    // bursts are used up.
    if (bursts > 0 && (bursts == evening_.bursts || Chance(evening_.restless))) {
      --bursts;
      Burst();
      CalmDown();
      CheckAtRest();
    }
    follower_.Settle();
    // The goal is looked at before the patience runs out, so a last hint that reaches it still
    // counts.
    if (session_.game().flags->Done(evening_.goal)) break;
    // exchange hands back the old progress, while the right side is a reference read only
    // afterwards, when it holds the new one. Any change sets the count back, so it takes 100 hints
    // in a row without one to give up.
    if (std::exchange(furthest, Reached()) != furthest) in_vain = 0;
    Require(in_vain < kPatience, "the hints lead nowhere");
    FollowHint();
  }
  if (session_.game().rooms->GetCurrent() != "rm_credits") CheckAtRest();
}

// --- impatience

void ErraticPlayer::Burst() {
  tell("burst");
  // Pace and share are drawn once for the whole burst, so it is hasty or slow throughout, instead
  // of averaging out over its moves.
  const double longest = Chance(0.5) ? 0.15 : 1;  // between two moves
  const double hurry = Chance(0.5) ? 0.03 : 0.3;  // the share of moves that follow a hint
  for (int moves = random_.Whole(1, 40); moves > 0; --moves) {
    Pass(longest);
    if (InStory() && Chance(hurry)) {
      FollowHint();
    } else if (evening_.device.starts_with("android") && Chance(0.25)) {
      tell("back");
      session_.engine().phone->Back();
    } else {
      Fidget();
    }
    CheckLog();
    // This is the last moment to take the progress down: Reached reads the chapter that the game
    // is in, and in the menu that is no longer this one.
    if (InStory() && session_.engine().loading_screen) saved_ = Reached();  // off to the menu
    if (session_.engine().quitting()) Restart(true);
  }
}

// One move, chosen by percent: 40 click on an object, 10 anywhere, 15 where the cursor is, 18
// carry something, 7 only point, 2 type, 4 leave the window and 4 restart. Of the last four, 96 to
// 98 close the program and 99 kills it.
void ErraticPlayer::Fidget() {
  engine::Engine& engine = session_.engine();
  engine::Input& input = engine.input;
  const auto at = [&](const char* verb, Point point) {
    // What lies there is asked before the input is sent, since the click itself may change the
    // scene.
    const Object* hit = engine.scene.Hit(point);
    tell(verb + (" " + engine::ToText(point.x)) + " " + engine::ToText(point.y) + " # " +
         (hit ? hit->name() : ""));
    // In the menu he may begin anew, or as somebody else.
    static const std::regex gives_up("profile|reset|personaldata");
    if (hit && !InStory() && std::regex_search(hit->name(), gives_up)) saved_.clear();
    return point;
  };
  const auto click = [&](Point point) { session_.hand().Click(at("click", point)); };
  const int move = random_.Whole(0, 99);
  if (move < 40) {
    click(OnSomething());
  } else if (move < 50) {
    click(Somewhere());
  } else if (move < 65) {  // again, where he is
    // A cursor above the field, with y below 0, is no place to click again, so a new one is drawn.
    click(input.cursor().y < 0 ? Somewhere() : input.cursor());
  } else if (move < 83) {
    const Point from = OnSomething(Chance(0.7) ? "inv_" : "");
    input.Move(from);
    input.Press(at("press", from));
    // There are two ways to carry: click, move and click again, or hold the button down all the
    // way. The coin decides which of them is tried.
    const bool clicks = Chance(0.5);
    if (clicks) input.Release(at("release", from));
    input.Move({from.x, std::max(from.y - 6, 0.0)});
    Pass(0.5);
    const Point to = OnSomething(Chance(0.6) ? "gfx_" : "");
    input.Move(at("move", to));
    Pass(0.5);
    if (clicks) return click(to);
    // In one held drag out of ten the button is still down after this move. CalmDown therefore
    // begins with a release.
    if (Chance(0.9)) input.Release(at("release", to));  // else the release gets lost
  } else if (move < 90) {
    input.Move(at("move", OnSomething()));
  } else if (move < 92) {
    tell("types");
    input.Type(Chance(0.5) ? "a" : " ");
    if (Chance(0.3)) input.EditKey(Chance(0.5) ? 8 : 13);
  } else if (move < 96) {
    tell("looks into another window");
    input.Leave();
    engine.Tell("Command_Pause_Show");
    // A frame of no length between the two commands, so the pause comes and goes without any time
    // added here.
    engine.Update(0);
    engine.Tell("Command_Pause_Hide");
  } else {
    Restart(move < 99);
  }
}

void ErraticPlayer::Restart(bool closed) {
  tell(closed ? "reload" : "kill");
  if (!closed) session_.hand().Step();  // the end of each step saves
  // Taken down before the program goes, so the next CheckAtRest can tell whether the restart lost
  // something. Outside the chapter saved_ keeps its older state.
  if (InStory()) saved_ = Reached();
  // Without a current profile there is no game to return to, only a fresh launch.
  if (!session_.engine().profiles.current()) return session_.Launch();
  session_.StartAgain(closed);
}

void ErraticPlayer::Pass(double longest) {
  const double seconds = Chance(0.2) ? 0 : longest * random_.Unit();
  tell("wait " + engine::ToText(seconds));
  constexpr double kStutter = 0.1;  // the longest frame that a window gives
  // Long waits sometimes pass in coarse frames. 0.35 seconds then make three updates of 0.1, and
  // the remaining 0.05 is dropped.
  if (seconds < kStutter || Chance(0.7)) return session_.hand().Wait(seconds);
  for (double left = seconds; left >= kStutter; left -= kStutter) {
    session_.engine().Update(kStutter);
  }
}

Point ErraticPlayer::Somewhere() {
  const int width = static_cast<int>(session_.engine().scene.width());
  // The field of 1024 begins at x 0 and a wider scene sticks out equally on both sides. At a width
  // of 1364, x runs from -170 to 1193.
  const int x = random_.Whole(0, width - 1) - (width - 1024) / 2;
  return {static_cast<double>(x), static_cast<double>(random_.Whole(0, 767))};
}

/// Mostly on what answers now; now and then on what is covered.
Point ErraticPlayer::OnSomething(const std::string& prefix) {
  const engine::Scene& scene = session_.engine().scene;
  std::vector<const Object*> objects;
  for (const Object* object : scene.All()) {
    const bool answers = object->on_press || object->on_release || object->candrag;
    if (answers && object->input && object->name().starts_with(prefix) && object->Lives()) {
      objects.push_back(object);
    }
  }
  // After the shuffle the first object that passes the tests below is a random choice.
  random_.Shuffle(objects);
  const double side = (scene.width() - 1024) / 2;
  for (const Object* object : objects) {
    engine::Rect area;
    if (!object->HitArea(area)) continue;
    // The hit area is in the object's own coordinates; World() carries the point over into those
    // of the scene.
    const Point at =
        object->World()({area.x + area.w * random_.Unit(), area.y + area.h * random_.Unit()});
    if (!engine::Rect{-side, 0, scene.width(), 768}.Contains(at)) continue;
    // Usually the object must be the one that the point really hits. A covered one is let through
    // in 2 of 100 cases, to try clicks that land on something else.
    if (scene.Hit(at) == object || Chance(0.02)) return at;
  }
  // Nothing fitted, for instance because no live object has the prefix; the caller still gets a
  // point.
  return Somewhere();
}

// --- patience

void ErraticPlayer::CalmDown() {
  tell("calms down");
  // Each round deals with one obstacle and then looks again, because a click may bring up the next
  // one. The loop ends only when no branch finds anything to do.
  for (int tries = 0;; ++tries) {
    Require(tries < 200, "there is no way back into the story");
    engine::Engine& engine = session_.engine();
    engine.input.Release(engine.input.cursor());
    // If something is still dragged after the release, it is being carried by clicks, and another
    // click is tried to put it down.
    if (engine.input.dragged()) session_.hand().Click(engine.input.cursor());
    session_.hand().Wait(1);
    CheckLog();
    if (engine.quitting()) {
      Restart(true);
    } else if (!InStory()) {
      FindTheStory();
    } else if (engine.scene["spr_int_window_blackback"].input) {
      if (!TryClick("dialog_options_button_right")) session_.game().iface->window->GetIntShown();
    } else if (session_.game().rooms->GetCurrent() == "rm_credits") {
      TryClick("obj_credits_btn_quit");
    } else if (!TryClick("obj_dialog_transpanent") && !LeaveCollection()) {
      break;
    }
  }
  follower_.Settle();
}

/// A notice or a tab of the map may have led him to one.
bool ErraticPlayer::LeaveCollection() {
  const auto* screen = dynamic_cast<game::CollectionScreen*>(session_.game().rooms->Current());
  if (screen) TryClick(screen->BackButton());
  // True even if the click failed, so CalmDown goes another round instead of taking the collection
  // for the story.
  return screen != nullptr;
}

void ErraticPlayer::FindTheStory() {
  if (!evening_.from_launch && session_.engine().profiles.current()) {
    return session_.StartChapter(evening_.chapter);
  }
  session_.engine().input.Type("b");
  // At most one button is clicked in a call, the first in this order that can be; CalmDown calls
  // again for the next screen.
  for (const char* button :
       {"dialog_gdpr_button_accept", "but_dialog_gdpr_button_accept", "obj_int_dialog_video_skip",
        "dialog_addprofile_button_center", "dialog_addprofile_button_right",
        "dialog_gamemode_button_center", "spr_dialog_playchoice_std_button_play",
        "dialog_common_button_center", "dialog_common_button_right", "spr_menu_but_back_button",
        "menu_but_play", "spr_sequel_close", "spr_sequel_back", "spr_moregames_button_main_menu",
        "spr_extra_button_menu"}) {
    if (TryClick(button)) return;
  }
  session_.game().iface->window->GetIntShown();
}

void ErraticPlayer::FollowHint() {
  std::optional<std::string> target;
  try {
    target = follower_.Step();
  } catch (const std::runtime_error& in_the_way) {  // or an old sparkle has misled him
    // A hint that fails is no fault by itself. It goes into the account, and if hints keep
    // failing, the patience in Play runs out.
    target = in_the_way.what();
  }
  tell("follows a hint to " + target.value_or("nothing"));
}

bool ErraticPlayer::TryClick(const std::string& object) {
  if (!session_.engine().scene.Exists(object)) return false;
  try {
    session_.hand().Click(session_.hand().PointOn(object));
  } catch (const std::runtime_error&) {
    return false;
  }
  tell("click " + object);
  return true;
}

// --- what must hold

ErraticPlayer::Progress ErraticPlayer::Reached() const {
  Progress reached;
  game::Game& game = session_.game();
  for (const auto& [event, record] : game.save.progress[game.chapter.progress].events) {
    // Done counts as more than any number of finds, so one comparison covers both. Going from 3
    // finds to done is a gain, from done back to 3 a loss. Events without either are left out.
    const size_t far = record.done ? SIZE_MAX : record.found.size();
    if (far > 0) reached[event] = far;
  }
  return reached;
}

void ErraticPlayer::CheckLog() {
  if (const auto fault = session_.TakeFault()) throw std::runtime_error(*fault);
  for (const std::string& line : session_.engine().log.lines()) {
    const size_t word = line.find("ERROR");
    // The test for npos must come first, as substr would throw on it. A line with the word that
    // IsError doesn't take for an error passes.
    Require(word == line.npos || !tools::IsError(std::string_view(line).substr(word)), line);
  }
}

void ErraticPlayer::CompareWithALoad() {
  auto differences = session_.ReplayDifferences();
  follower_.Settle();
  std::erase_if(differences, IsHarmless);
  std::string all;
  for (const std::string& difference : differences) all += "\n    " + difference;
  Require(all.empty(), "a load shows something else:" + all);
}

void ErraticPlayer::CheckAtRest() {
  if (evening_.compares) CompareWithALoad();
  // After the comparison, so that errors logged during its load are noticed as well.
  CheckLog();
  game::Game& game = session_.game();
  const Progress now = Reached();
  for (const auto& [event, far] : saved_) {
    Require(now.contains(event) && now.at(event) >= far, event + " is lost");
  }
  game.profiles->Save();
  // The state just checked and saved becomes the new floor for the next check.
  saved_ = now;
  CheckThatAllAnswers();
}

void ErraticPlayer::CheckThatAllAnswers() {
  const game::Game& game = session_.game();
  Require(!game.engine.level_paused(), "the level stays paused");
  for (const Object* lock : game.scene["int_lock"].Children()) {
    Require(!lock->input, lock->name() + " stays");
  }
  // Anything at all in the drag layer is a fault; the loop is there to name it.
  for (const Object* carried : game.scene.drag_layer().Children()) {
    Require(false, carried->name() + " hangs in the air");
  }
  // An open subroom is what has to answer; otherwise it is the room itself.
  const Object& place =
      game.scene[game.navigation->GetCurrentSubRoom().value_or(game.rooms->GetCurrent())];
  Require(place.input && place.Lives(), place.name() + " doesn't answer");
  const auto items = game.iface->InventoryItems();
  for (const std::string& item : items) {
    const Object &object = game.scene[item],
                 &slot = game.scene["hub_int_inventory_" + game::ShortName(item)];
    Require(std::ranges::count(items, item) == 1, item + " is there twice");
    // HangsBelow is asked first, because only then is there surely a parent to look at.
    Require(object.HangsBelow(slot) && object.visible && object.parent()->visible && slot.input,
            item + " isn't in its slot");
    Require(object.input, item + " can't be taken up");
  }
}
