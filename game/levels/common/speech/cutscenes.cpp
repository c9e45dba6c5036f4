/*
 * Builds the acts for dialogues, films and memories and gives each one a single way out, whether
 * the player watches to the end or skips. Spot::Add turns a Talk into story notes, a talk zone and
 * a click, whose act starts the dialogue and reports each phrase to a shared Gifts object. Watch
 * and Remember share a flag between the normal end and the skip, so what follows runs once. All
 * three kinds pass through Unlocked, which lifts the action lock while the player is busy and
 * restores it before going on.
 */
#include "game/levels/common/speech/cutscenes.h"

#include <memory>
#include <set>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/dialogue.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"

namespace game {
namespace {

/// What the player watches has buttons of its own: the lock of the action is off meanwhile.
Act Unlocked(Act act) {
  act.run = [run = std::move(act.run)](Game& game, const Callback& done) {
    const bool locked = game.locks->locked();
    game.locks->Lock(false);
    run(game, [&game, locked, done] {
      // The lock returns before done, so the rest of the action runs under it as before. If it was
      // off at the start, it isn't switched on.
      if (locked) game.locks->Lock(true);
      done();
    });
  };
  return act;
}

/// The things that change hands in a dialogue. Each is taken once, when the hand lets go of it or
/// else when the dialogue ends, and counts as taken from then on.
class Gifts {
 public:
  Gifts(Game& game, std::string room, const std::string& dialogue, const Talk& talk)
      : game_(game),
        room_(std::move(room)),
        dialogue_(ShortName(room_) + "_" + dialogue),
        speakers_(talk.speakers),
        gifts_(talk.hands_over) {}

  void At(int phrase) {
    // The same object serves each run of the dialogue, so the mark left by an earlier Close is
    // lifted.
    closed_ = false;
    // A gift with phrase 2 is held out at At(2) and let go at At(3). Dialogue reports one phrase
    // beyond the last, so a gift of the final phrase is let go as well.
    const Gift* last = With(phrase - 1);
    const Gift* next = With(phrase);
    // Keeps the player from clicking on until the hand is out; the end of the animation in HoldOut
    // lifts the lock.
    if (next) game_.locks->Lock(true);
    const Callback hold_out = [this, next] { HoldOut(*next); };
    if (last) {
      Raise(*last);
      // One hand can't withdraw and reach out at once, so its next gift waits for the reversed
      // animation instead of the timer. Different hands move independently.
      const bool same_hand = next && Part("anm", "hand", *next) == Part("anm", "hand", *last);
      game_.anim->AnimReverse(Part("anm", "hand", *last), same_hand ? hold_out : Callback());
      if (same_hand) return;
    }
    if (next) game_.timers->StartTimer(next->wait, hold_out);
  }

  void Close() {
    // Set before the gifts are completed, so that a pending timer or animation finds the dialogue
    // closed.
    closed_ = true;
    for (const Gift& gift : gifts_) Complete(gift);
  }

  void Complete(const Gift& gift) {
    const std::string& event = gift.take.event;
    if (game_.flags->Done(event)) return;
    // The gift was never let go, as after a skip. The thing is put into the room and made visible
    // first, because the event handler expects it to be there to take.
    if (!raised_.contains(event)) {
      Object& thing = game_.scene[gift.take.object];
      game_.places->ReattachInPlace(thing.name(), room_);
      thing.visible = true;
      thing.alp = 1;
      Raise(gift);
    }
    game_.flags->SetEventDone(event);
  }

 private:
  const Gift* With(int phrase) const {
    for (const Gift& gift : gifts_) {
      if (gift.phrase == phrase) return &gift;
    }
    return nullptr;
  }

  std::string Part(const std::string& kind, const std::string& part, const Gift& gift) const {
    // Phrases count from 1 and speakers from 0. For gift phrase 2 with speakers "guard" and "boy",
    // the hand is "anm_yard_guard1_hand_boy"; with no speaker at that place the name ends at
    // "hand".
    const auto place = static_cast<size_t>(gift.phrase - 1);
    const std::string speaker = place < speakers_.size() ? "_" + speakers_[place] : "";
    return kind + "_" + dialogue_ + "_" + part + speaker;
  }

  void HoldOut(const Gift& gift) {
    // This may arrive late, from the timer or from the other gift's animation, when Close has
    // already dealt with the thing.
    if (closed_) return;
    Object& thing = game_.scene[gift.take.object];
    thing.pos_x = thing.pos_y = 0;
    thing.visible = true;
    thing.AttachTo(Part("obj", "item", gift));
    if (gift.with) gift.with();
    game_.anim->AnimPlay(
        Part("anm", "hand", gift), "hand_give",
        [this] {
          if (!closed_) game_.locks->Lock(false);
        },
        "reserved/aud_get_to_us");
  }

  void Raise(const Gift& gift) {
    const std::string& event = gift.take.event;
    // The insertion comes before the handler is called, so if that leads back to Complete, the
    // event isn't raised a second time.
    if (game_.flags->Done(event) || !raised_.insert(event).second) return;
    game_.events->CallEventHandler(event);
  }

  Game& game_;
  std::string room_, dialogue_;
  std::vector<std::string> speakers_;
  std::vector<Gift> gifts_;
  std::set<std::string> raised_;
  bool closed_ = false;  // by a skip; a hand that still moves changes nothing more
};

}  // namespace

// --- dialogues

void Spot::Add(Talk row) {
  const std::string room = ShortName(owner_.module_name());
  // "dlg_yard_guard1" in the room "yard" gives "guard1". The event must begin with this prefix;
  // substr throws if it is shorter.
  const std::string id = row.event.substr(("dlg_" + room + "_").size());
  for (Gift& gift : row.hands_over) {
    const std::string thing = gift.take.event.substr(4);
    // The default object is written back into the row, so it has to happen before Gifts and the
    // handlers below take their copies.
    if (gift.take.object.empty()) gift.take.object = "spr_" + room + "_" + thing;
    Add(gift.take);
    game_.story->Note(row.event, Enable(gift.take.object));  // unseen until he holds it out
  }
  // One object is shared by the take handlers and the talk, so they agree on which gifts have been
  // raised.
  const auto gifts = std::make_shared<Gifts>(game_, owner_.module_name(), id, row);
  for (const Gift& gift : row.hands_over) {
    owner_.DefineAction(gift.take.event,
                        [gifts, gift](const std::string&) { gifts->Complete(gift); });
  }
  for (int phrase = 1; phrase <= row.phrases; ++phrase) {
    game_.story->Text(row.event, "str_" + room + "_" + id + "_" + std::to_string(phrase));
  }
  for (const std::string& voice : row.voices) game_.story->Note(row.event, Hear(voice));
  game_.story->Need(row.event, row.anchor);

  const Act talk{.run = [row, id, gifts, owner = &owner_](Game& game, const Callback& done) {
    game.dialogue->Start({.id = id,
                          .phrases = row.phrases,
                          .voices = row.voices,
                          .speakers = row.speakers,
                          .dialog_character_loc = row.anchor,
                          .after_phrase =
                              [gifts, owner, id](int phrase) {
                                gifts->At(phrase);
                                owner->SwitchFrase(id, phrase);
                              },
                          .end =
                              [gifts, done] {
                                // The gifts are settled before done, so whatever follows the
                                // dialogue finds them taken.
                                gifts->Close();
                                done();
                              }});
  }};
  if (row.place.empty()) row.place = "gfx_" + ShortPlace() + "_" + row.event + "_zone";
  Bind(row.place, CURSOR_TALK, [owner = &owner_, event = row.event] { owner->Do(event); });
  Click click{.event = row.event,
              .place = row.place,
              .action = {Hear(row.sound), Unlocked(talk)},
              .beg = row.beg,
              .end = row.end,
              .logic = row.logic,
              .after_text = row.after_text,
              .then = row.then,
              .follows = row.follows};
  click.action.insert(click.action.end(), row.action.begin(), row.action.end());
  Add(std::move(click));
}

// --- cutscenes

Act Watch(Cutscene cutscene) {
  if (cutscene.action.empty()) cutscene.action = {Film(cutscene.video)};
  Act watch{.object = cutscene.video, .sound = cutscene.sound, .parts = cutscene.action};
  for (const std::string& sound : {cutscene.voice, cutscene.theme}) {
    watch.parts.push_back({.sound = sound});
  }
  for (const Subtitle& line : cutscene.subtitles) {
    watch.parts.push_back({.sound = line.voice, .text = line.text});
  }
  watch.run = [cutscene](Game& game, const Callback& done) {
    // Made anew for each run and shared by the skip, the end of the action and the wrapped acts.
    // The first call of end sets it and later ones do nothing.
    const auto over = std::make_shared<bool>(false);
    const Callback end = [&game, over, done] {
      if (std::exchange(*over, true)) return;
      game.iface->DialogVideoHide();
      game.sounds->VolumeFadingOff();
      done();
    };
    // Once it is over, what is still under way leads nowhere.
    Action action = cutscene.action;
    for (Act& act : action) {
      // After a skip an act may still finish, but it no longer calls the next one, so the chain
      // stops there.
      act.run = [run = act.run, over](Game& game, const Callback& next) {
        run(game, [over, next] {
          if (!*over) next();
        });
      };
    }
    // Has to come before the theme, since SoundVid stops whatever theme is playing.
    if (!cutscene.sound.empty()) game.sounds->SoundVid(cutscene.sound);
    if (!cutscene.theme.empty()) game.sounds->SoundTheme(cutscene.theme);
    if (!cutscene.voice.empty()) game.sounds->SoundVoice(cutscene.voice);
    game.iface->DialogVideoShow(cutscene.video, cutscene.block_input, end, cutscene.skip_delay);
    game.timed_text->VideoSubtitleVocStart(cutscene.subtitles);
    Perform(game, action, end);
  };
  return Unlocked(std::move(watch));
}

// --- memories

Act Remember(Memory memory, int parts, std::function<void(int)> at_part) {
  Act remember{.object = memory.root};
  for (int part = 1; part <= parts; ++part) {
    remember.parts.push_back({.object = memory.video + std::to_string(part),
                              .text = memory.text + std::to_string(part)});
  }
  remember.run = [memory, parts, at_part](Game& game, const Callback& done) {
    const auto over = std::make_shared<bool>(false);
    const Callback end = [&game, over, done] {
      if (std::exchange(*over, true)) return;
      game.flashback->FlashbackHide();
      done();
    };
    Memory told = memory;
    // Skipping and clicking past the last part meet in the same end.
    told.skip = end;
    game.flashback->FlashbackInit(std::move(told));
    // Each click calls the step again with the next number. With 3 parts it shows 1, 2 and 3, and
    // the call with 4 ends the memory. The lambda gets itself as an argument and is copied into
    // the callback, so it outlives this function.
    const auto show = [&game, parts, at_part, end](const auto& self, int part) -> void {
      if (part > parts) return end();
      if (at_part) at_part(part);
      game.flashback->FlashbackShow(part, [self, part] { self(self, part + 1); });
    };
    show(show, 1);
  };
  return Unlocked(std::move(remember));
}

}  // namespace game
