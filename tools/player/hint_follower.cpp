/*
 * Plays the game by asking it for hints and doing what they point at. Follow is the loop behind
 * Next and Pursue: it waits for rest, compares the finished events with those at the start and, if
 * there is no news, takes one Step. Step asks for the hint and hands its targets to Act, which
 * clicks, drags or drops. Step doesn't wait for rest itself, so a caller that uses it directly has
 * to call Settle first if it wants a quiet scene.
 */
#include "tools/player/hint_follower.h"

#include <stdexcept>

#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace tools {

using engine::Object;
using engine::Value;

constexpr const char* kTeleport = "obj_int_dialog_hint_teleport";

std::string HintFollower::Next() {
  std::string last = "nothing";
  const std::string news = Follow("", last);
  // Here a lack of news is an error, whereas Pursue passes the result on and leaves the judgement
  // to its caller.
  if (news.empty())
    throw std::runtime_error("the hints lead nowhere; the last one pointed at " + last);
  return news;
}

std::string HintFollower::Pursue(const std::string& event) {
  std::string last;
  return Follow(event, last);
}

std::string HintFollower::Follow(const std::string& event, std::string& last) {
  constexpr int kPatience = 40;  // a hidden-object scene takes a hint for each thing in it
  // Taken before the first Settle, so an event that is just finishing counts as news and is
  // returned without a hint.
  const std::set<std::string> before = Done();
  for (int hint = 0; hint < kPatience; ++hint) {
    Settle();
    std::string news;
    for (const std::string& done : Done()) {
      if (!before.contains(done)) news += (news.empty() ? "" : ", ") + done;
    }
    if (!news.empty()) return news;
    // A step without a target keeps the previous one, so the message in Next can name the last
    // real target.
    last = Step(event).value_or(last);
  }
  return "";
}

std::set<std::string> HintFollower::Done() const {
  game::Game& game = session_.game();
  std::set<std::string> done;
  for (const auto& [event, progress] : game.save.progress[game.chapter.progress].events) {
    // Tutorials are left out, or finishing one would pass for progress in the story.
    if (progress.done && !event.starts_with("tutorial_")) done.insert(event);
  }
  return done;
}

// --- between two steps

void HintFollower::Settle() {
  constexpr double kStep = 0.5, kLongest = 60, kCalm = 1;
  double calm = 0;
  for (double waited = 0; waited < kLongest; waited += kStep) {
    session_.hand().Wait(kStep);
    // Rest means two quiet half seconds in a row. Quiet, busy, quiet, quiet returns after 2
    // seconds; a click that clears something away starts the count anew. ClickAway comes first,
    // and IsBusy is asked only if it had nothing to click.
    calm = ClickAway() || IsBusy() ? 0 : calm + kStep;
    if (calm >= kCalm) return;
  }
  throw std::runtime_error("the game never comes to rest");
}

bool HintFollower::IsBusy() const {
  const game::Game& game = session_.game();
  const std::string scene = game.finds->Scene().name;
  // A search scene that has been won but is still the current one is about to close, so it counts
  // as busy.
  const bool won = game.finds->scenes.contains(scene) && game.flags->Done("win_" + scene);
  return won || game.locks->locked() || game.zones->IsAnim() || game.rooms->switching() ||
         game.scene.Optional("int_dialog_video").Lives() ||
         game.iface->turns.IsOpen("int_panel_notification");  // which covers what it lies on
}

bool HintFollower::ClickAway() {
  const Names asks{"obj_int_dialog_character_skip",
                   "obj_int_dialog_video_skip",
                   "obj_int_dialog_story_skip",
                   "obj_int_dialog_ho_button",
                   "obj_int_dialog_task",
                   "obj_int_tutorial_buttons_left",
                   kTeleport,
                   "obj_map_btn_close",
                   "wnd_int_strategy_guide_image",
                   "btn_int_strategy_guide_button_close",
                   session_.game().notes->NoteOpened};
  for (const std::string& object : asks) {
    // One click in a call, on the first live name that lets itself be clicked. One that can't be
    // clicked yet doesn't hold up those after it.
    if (!session_.engine().scene.Optional(object).Lives()) continue;
    try {
      session_.hand().Click(session_.hand().PointOn(object));
      return true;
    } catch (const std::runtime_error&) {  // not yet
    }
  }
  return false;
}

// --- a step

std::optional<std::string> HintFollower::Step(const std::string& event) {
  game::Game& game = session_.game();
  const int mode = game.save.gamemode;
  // The mode is changed only while the hint is asked for and is put back before Act, so the move
  // itself is played in the mode of the evening.
  if (!game.hud->HintsAllowed() || !game.hud->SkipsAllowed()) game.save.gamemode = game::kAdvanced;
  const Names targets = AskForHint(event);
  session_.game().save.gamemode = mode;
  if (targets.empty()) return std::nullopt;
  Act(targets);
  return targets.front();
}

/// What glitters. Both buttons are always charged for him.
HintFollower::Names HintFollower::AskForHint(const std::string& event) {
  game::Game& game = session_.game();
  if (!game.iface->ButtonInfoFor().empty()) {
    // Here the puzzle is skipped instead of solved. The empty result tells Step that there is
    // nothing left to act on.
    game.iface->ButtonSkipReload(0);
    Click("obj_int_button_skip_impl");
    return {};
  }
  Names targets;
  // Subscribed before the click below, so that a message sent during it is caught. The handler
  // writes to targets, which is declared first and so outlives the subscription.
  const auto in_scene = session_.engine().messages.Subscribe(
      "Command_Effect_ShowHoHint", [&targets](const Value& record) {
        for (const Value& target : engine::Field(record, "hint")) {
          if (engine::IsSet(engine::Field(target, "itempanel"))) continue;
          targets.push_back(engine::AsString(engine::Field(target, "obj_name")).value_or(""));
        }
      });
  game.iface->ButtonHintReload(0);
  if (event.empty() || game.finds->scenes.contains(game.finds->Scene().name)) {
    Click("obj_int_button_hint_button");
  } else {
    // Old sparkles have to go first: the search below takes every live obj_hint_ object and would
    // mix them with the new ones.
    game.sparkle->DeleteHintFx();
    game.hint_button->ShowFor(event);
  }
  if (!targets.empty()) return targets;
  if (game.scene.Optional(kTeleport).Lives()) return {kTeleport};

  const std::string prefix = "obj_hint_";
  for (const Object* object : session_.engine().scene.All()) {
    if (object->name().starts_with(prefix) && object->Lives()) {
      // The sparkle carries the name of its target: obj_hint_inv_key stands for inv_key.
      targets.push_back(object->name().substr(prefix.size()));
    }
  }
  return targets;
}

// There must be at least one target; Step has already turned an empty list away.
void HintFollower::Act(const Names& targets) {
  if (targets.size() == 1) return Click(targets.front());
  const bool first = session_.engine().scene[targets.front()].candrag;
  // The pair may come in either order. For gfx_door and inv_key the first can't be dragged, so
  // inv_key is carried to gfx_door.
  const std::string &carried = targets[first ? 0 : 1], &place = targets[first ? 1 : 0];
  if (carried.starts_with("inv_")) return session_.Drop(carried, place);
  engine::Headless& hand = session_.hand();
  if (!session_.engine().scene[carried].candrag) {  // a pair, or two that change places
    const game::Finds& finds = *session_.game().finds;
    // In a search scene the targets are separate finds, not a pair, so each is clicked by itself.
    if (finds.scenes.contains(finds.Scene().name)) {
      for (const std::string& target : targets) Insist(target);
      return;
    }
    Click(targets[0]);
    hand.Wait(0.3);
    if (session_.game().locks->locked()) return;  // another one had been lifted, and they swap
    return Click(targets[1]);
  }
  hand.Drag(hand.PointOn(carried), hand.PointOn(place));
}

/// What is to be found may answer only now and then, so he clicks until it does.
void HintFollower::Insist(const std::string& name) {
  constexpr int kTries = 12;
  constexpr double kPause = 0.7;
  for (int i = 0; i < kTries && session_.engine().scene[name].input; ++i) {
    Click(name);
    // Read before the pause, since the lock that shows an answer may be gone again after it.
    const bool answers = session_.game().locks->locked();
    session_.hand().Wait(kPause);
    if (answers) return;
  }
}

/// Something may lie on top of it; then he clicks that.
void HintFollower::Click(const std::string& name) {
  engine::Headless& hand = session_.hand();
  try {
    hand.Click(hand.PointOn(name));
  } catch (const std::runtime_error&) {
    // This clicks the object's own position without asking what will receive the click, so name
    // must at least exist in the scene.
    hand.Click(session_.engine().scene[name].ScenePosition());
  }
}

}  // namespace tools
