// The words of a row: effects, and the steps of an action.
#include <memory>

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/story/story.h"
#include "game/levels/common/timers.h"
#include "game/shared/names.h"
#include "game/shared/profiles.h"

namespace game {
namespace {

constexpr int kBoth = Effect::kSeen | Effect::kInput;

/// The end comes inside this call when no step takes time.
void RunFrom(Game& game, const std::shared_ptr<const Action>& action, size_t step,
             const Callback& end) {
  // Each step gets a callback that runs the next one. That callback shares the list, which so
  // lives on until the last step is over, even if the caller has long returned.
  if (step == action->size()) return end();
  (*action)[step].run(game, [&game, action, step, end] { RunFrom(game, action, step + 1, end); });
}

/// Wherever the room is shown small, the way stands open from now on, if it has a picture of that:
/// "miniback_attic" of "rm_yard" for "grm_yard_attic".
void ShowInMiniature(Game& game, const std::string& gate) {
  const auto parts = StringDivide(gate);
  if (parts.size() != 3 || parts[0] != "grm") return;
  const std::string room = "rm_" + parts[1], postfix = "_" + parts[2];
  // In the chapter "level", "grm_yard_attic" leads to
  // "assets/levels/level/rm_yard/miniback_attic"; without that picture the profile stays as it is.
  const std::string folder = "assets/levels/" + game.chapter.name + "/" + room;
  if (!game.engine.assets.FindPicture(folder + "/miniback" + postfix)) return;
  game.profiles->SetMinibackPostfixForRoom(room, postfix, game.chapter.progress);
}

/// What is deleted under the pointer gets no leave, and its cursor or label would stay.
void LeaveAndDelete(Game& game, Object& object) {
  const engine::Input& input = game.engine.input;
  if (Object* hovered = input.hovered(); hovered && hovered->HangsBelow(object)) {
    // Taken out before it is called, so that it can't run twice if the call or the deletion brings
    // another leave.
    const engine::Handler leave = std::exchange(hovered->on_leave, {});
    if (leave) leave({hovered, input.cursor()});
  }
  object.Delete();
}

// Makes an act of a step that takes no time. The act passed in is kept for its other fields and
// only its run is replaced; done is called before run returns.
Act AtOnce(std::function<void(Game&)> step, Act needs = {}) {
  needs.run = [step = std::move(step)](Game& game, const Callback& done) {
    step(game);
    done();
  };
  return needs;
}

/// Starts all of them, and goes on when so many are over.
Act Join(Action acts, size_t awaited) {
  return {.run =
              [acts, awaited](Game& game, const Callback& done) {
                // With no act to start, nothing would ever call ended.
                if (acts.empty()) return done();
                const Callback ended = AfterAll(awaited, done);
                for (const Act& act : acts) act.run(game, ended);
              },
          .parts = acts};
}

}  // namespace

// --- effects

void Change(Game& game, const Effects& effects) {
  for (const Effect& effect : effects) {
    // Checked for each effect just before it is applied, so an earlier one in the list can decide
    // about a later one.
    if (!game.flags->CheckRequirements(effect.when)) continue;
    // An effect such as Apply() names no object and ignores the one it is handed, but must still
    // run once.
    if (effect.objects.empty()) effect.apply(game, game.scene[""]);
    for (const std::string& name : effect.objects) effect.apply(game, game.scene[name]);
  }
}

// Lets an effect stand among the steps of an action. It is also kept in the act's own field, where
// it can be read without being run.
Effect::operator Act() const {
  const Effects effects{*this};
  return AtOnce([effects](Game& game) { Change(game, effects); }, {.effects = effects});
}

namespace detail {

Effect EnableAll(std::vector<std::string> objects) {
  return {.objects = std::move(objects),
          .apply =
              [](Game&, Object& o) {
                o.visible = o.input = o.active = true;
                if (o.kind() == engine::Kind::kEmitter) o.StartEmitter();
              },
          .gives = kBoth};
}
Effect ShowAll(std::vector<std::string> objects) {
  return {.objects = std::move(objects),
          .apply = [](Game&, Object& o) { o.visible = true; },
          .gives = Effect::kSeen};
}
Effect HideAll(std::vector<std::string> objects) {
  return {.objects = std::move(objects),
          .apply = [](Game&, Object& o) { o.visible = false; },
          .takes = Effect::kSeen};
}
// Leaves active alone and stops no emitter, so it doesn't undo all that EnableAll() does.
Effect DisableAll(std::vector<std::string> objects) {
  return {.objects = std::move(objects),
          .apply = [](Game&, Object& o) { o.visible = o.input = false; },
          .takes = kBoth};
}
Effect RemoveAll(std::vector<std::string> objects) {
  return {.objects = std::move(objects), .apply = LeaveAndDelete};
}

}  // namespace detail

Effect Input(std::string object, bool on) {
  Effect effect{.objects = {std::move(object)}, .apply = [on](Game&, Object& o) { o.input = on; }};
  (on ? effect.gives : effect.takes) = Effect::kInput;
  return effect;
}

Effect Alpha(std::string object, double alpha) {
  return {.objects = {std::move(object)},
          .apply = [alpha](Game&, Object& o) { o.alp = alpha; },
          .alpha = alpha};
}

Effect LastFrame(std::string anim, std::string function) {
  return Frame(std::move(anim), std::move(function), 999);
}

Effect Frame(std::string anim, std::string function, double frame) {
  return {.objects = {std::move(anim)},
          .apply = [function, frame](Game&, Object& o) { o.Show(function, frame); },
          .function = function};
}

// Being an effect, it holds up nothing once the animation is started; Play() is the one that waits
// for the end.
Effect Loop(std::string anim, std::string function) {
  return {.objects = {std::move(anim)},
          .apply = [function](Game&, Object& o) { o.Play(function); },
          .function = function};
}

Effect Attach(std::string object, std::string parent) {
  return {.objects = {std::move(object)},
          .apply = [parent](Game&, Object& o) { o.AttachTo(parent); },
          .parent = parent};
}

Effect OpenGate(std::string gate) {
  Effect effect = Enable(std::move(gate));
  // Enable()'s own step is copied before it is replaced, and gives stays as Enable() set it. The
  // name is read from the object because gate has been moved from.
  effect.apply = [enable = effect.apply](Game& game, Object& o) {
    enable(game, o);
    game.port->GrmEventLightOn(o.name() + "_focus");
    ShowInMiniature(game, o.name());
  };
  return effect;
}

Effect Apply(std::function<void()> change) {
  return {.apply = [change = std::move(change)](Game&, Object&) { change(); }};
}

// --- actions

Act Play(std::string anim, std::string function, std::string sound) {
  // Shared by all copies of the act and empty at first. It can be filled after the act is made,
  // and is called right after the animation has been started.
  const auto begun = std::make_shared<Callback>();
  return {.run =
              [=](Game& game, Callback done) {
                game.anim->AnimPlay(anim, function, std::move(done), sound);
                if (*begun) (*begun)();
              },
          .object = anim,
          .function = function,
          .sound = sound,
          .begun = begun};
}

Act Film(std::string video, std::string sound) {
  return {.run =
              [=](Game& game, Callback done) {
                Object& film = game.scene[video];
                // This act doesn't hide the film when it ends; that is left to the steps after it.
                film.active = film.visible = true;
                if (!sound.empty()) game.sounds->SoundSfx(sound);
                film.PlayVideo(std::move(done));
              },
          .object = video,
          .sound = sound};
}

// The object is looked up when the step runs, so an earlier step may still create it.
Act Fade(std::string object, double alpha, double seconds, int ease) {
  return {.run =
              [=](Game& game, Callback done) {
                FadeTo(game.scene[object], alpha, seconds, ease, std::move(done));
              },
          .object = object};
}

Act Wait(double seconds) {
  return {
      .run = [=](Game& game, Callback done) { game.timers->StartTimer(seconds, std::move(done)); }};
}

// The step has to call what it is given; until it does, the action stays here.
Act Until(std::function<void(Callback)> step) {
  return {.run = [step = std::move(step)](Game&, Callback done) { step(std::move(done)); }};
}

Act Hear(std::string sound) {
  return AtOnce([=](Game& game) { game.sounds->SoundSfx(sound); }, {.sound = sound});
}

Act Music(std::string theme) {
  return AtOnce([=](Game& game) { game.sounds->SoundTheme(theme); }, {.sound = theme});
}

// The text is recorded with its prefix: Say("talk_first") passes on "talk_first" and keeps
// "bbt_talk_first".
Act Say(std::string text) {
  return AtOnce([=](Game& game) { game.narration->ShowBbt(text); }, {.text = "bbt_" + text});
}

Act CloseZone() {
  return AtOnce([](Game& game) { game.places->CloseSubRoom(); });
}

Act Then(std::function<void()> step) {
  return AtOnce([step = std::move(step)](Game&) { step(); });
}

Act InOrder(Action acts) {
  return {.run = [action = std::make_shared<const Action>(acts)](
                     Game& game, const Callback& done) { RunFrom(game, action, 0, done); },
          .parts = acts};
}

Act Together(Action acts) { return Join(acts, acts.size()); }

// The slower acts aren't stopped here; they run on beside the steps that follow.
Act FirstOf(Action acts) { return Join(std::move(acts), 1); }

// Perform() gets no end, so the action goes on at once, and awaited says so to whoever reads the
// parts.
Act Meanwhile(Action acts) {
  return AtOnce([acts](Game& game) { Perform(game, acts); }, {.parts = acts, .awaited = false});
}

// The events are checked when the step is reached, not when the act is made. ways[0] is then and
// ways[1] is otherwise; an empty one ends at once, as RunFrom() finds no step 0 and goes straight
// to done.
Act If(std::vector<std::string> events, Action then, Action otherwise) {
  const Action ways{InOrder(std::move(then)), InOrder(std::move(otherwise))};
  return {.run =
              [events, ways](Game& game, const Callback& done) {
                ways[game.flags->CheckRequirements(events) ? 0 : 1].run(game, done);
              },
          .parts = ways,
          .choice = events};
}

void Perform(Game& game, Action action, Callback end) {
  // True while Perform() is still on its way, so that end never runs inside the call. With Hear()
  // as the only step the action is over while this is true, and end is put off by Soon(); when a
  // step finishes later it is false, and end runs directly. It is shared because the callback can
  // outlive this call.
  const auto starting = std::make_shared<bool>(true);
  RunFrom(game, std::make_shared<const Action>(std::move(action)), 0, [&game, starting, end] {
    if (!end) return;
    if (*starting) return game.engine.timeline.Soon(end);  // nothing took time
    end();
  });
  *starting = false;
}

}  // namespace game
