/*
 * Plays a memory as numbered films inside the story dialog, with text, voice and a narrator's
 * moving lips. FlashbackInit has to come first, since every later step builds its object names
 * from the stored memory. Each FlashbackShow locks input, starts one part and hides the room a
 * moment later; FlashbackHide brings the room back and then deletes the films. A film that has
 * ended sets vid_ended_, which decides how the next part comes in.
 */
#include "game/levels/common/speech/flashback.h"

#include "game/levels/common/locks.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"

namespace game {
namespace {

constexpr const char* kFlashbackLock = "flashback";
constexpr const char* kFlashbackTimer = "tmr_flashback";  // until the player can click again
constexpr double kBlocked = 0.75, kCrossFade = 0.5;

}  // namespace

void Flashback::FlashbackInit(Memory memory) {
  // This has to come before the assignment, because the names of the old films are built from the
  // old memory_.
  DeleteFilms();  // of one that is still fading away
  memory_ = std::move(memory);
  vid_ended_ = false;
}

void Flashback::FlashbackShow(int part, Callback next) {
  game_.locks->LockCustom(kFlashbackLock, true);
  game_.sounds->SoundTheme("reserved/aud_flashback_mus", true);
  game_.iface->DialogStoryShow(memory_.root, memory_.text + std::to_string(part), std::move(next),
                               memory_.skip, 0.5, memory_.character);
  Play(part);
  // The lock of 0.75 s outlasts the cross-fade of 0.5 s, so no click can call for another part
  // while two films overlap.
  game_.timers->StartTimer(kFlashbackTimer, kBlocked, [this] {
    ShowRoom(false);
    game_.locks->LockCustom(kFlashbackLock, false);
  });
}

void Flashback::FlashbackHide() {
  game_.locks->LockCustom(kFlashbackLock, true);
  ShowRoom(true);
  game_.iface->DialogStoryHide();
  game_.sounds->SoundVoiceStop();
  game_.sounds->SoundVid();
  game_.timers->StartTimer(kFlashbackTimer, kBlocked, [this] {
    DeleteFilms();
    game_.locks->LockCustom(kFlashbackLock, false);
  });
}

void Flashback::DeleteFilms() {
  // The list is emptied as it is read, so a second call finds nothing to delete.
  for (const int part : std::exchange(played_, {})) {
    game_.scene[memory_.video + std::to_string(part)].Delete();
    game_.scene.Optional(Lips(part)).Delete();
  }
}

void Flashback::ShowRoom(bool on) {
  Object& room = game_.scene[game_.rooms->GetCurrent()];
  room.visible = room.input = room.active = on;
}

std::string Flashback::Lips(int part) const {
  if (memory_.lips.empty()) return "";
  // With first_voice 4, part 2 speaks with number 2 + 4 - 1 = 5, as in "vid_old_man_5_voc".
  return memory_.lips + std::to_string(part + memory_.first_voice - 1) + "_voc";
}

void Flashback::Play(int part) {
  played_.push_back(part);
  // A film that has ended fades over into the next one, a running one is cut.
  const double fade = std::exchange(vid_ended_, false) ? kCrossFade : 0;
  Speak(part, fade);
  const std::string video = memory_.video + std::to_string(part);
  Object& film = game_.scene[video];
  // Without a film the text and the voice still go on, and the film before stays where it is.
  if (!film) return;
  film.AttachTo(memory_.root);
  const double size = film.scale_x;  // a small film is enlarged
  film.PlayVideo([this, &film, video, size] {
    vid_ended_ = true;
    const double closer = 1.05 * size;
    film.Animate("scale_xy", {{.a = size, .b = size}, {.time = 1, .a = closer, .b = closer}},
                 [this, video, size] { Drift(video, size); });
  });
  // The film before is detached only when this one is fully opaque, so no gap shows between them.
  film.Animate("alp", {{.a = 0}, {.time = fade, .a = 1}}, [this, part] {
    game_.scene.Optional(memory_.video + std::to_string(part - 1)).Detach();
  });
}

void Flashback::Speak(int part, double fade) {
  const std::string name = Lips(part);
  if (name.empty()) return;
  // Only the first three letters differ: "vid_old_man_5_voc" is heard as "aud_old_man_5_voc".
  game_.sounds->SoundVoice("aud" + name.substr(3));
  if (Object& lips = game_.scene[name]) {
    lips.pos_x = game_.scene["obj_int_dialog_story_continue"].pos_x - 120;
    lips.pos_y = 250;
    lips.pos_z = 33;
    lips.AttachTo("obj_int_dialog_story");
    lips.PlayVideo();
    lips.Animate("alp", {{.a = 0}, {.time = fade, .ease = 2, .a = 1}});
  }
  if (Object& before = game_.scene.Optional(Lips(part - 1))) {
    before.Animate("alp", {{.a = 1}, {.time = fade, .ease = 1, .a = 0}},
                   [&before] { before.Detach(); });
  }
}

/// Until the film is deleted.
void Flashback::Drift(const std::string& video, double size) {
  // The film is looked up by name on each leg, which is how the chain of callbacks ends after
  // DeleteFilms.
  Object& film = game_.scene[video];
  if (!film) return;
  engine::Random& random = game_.engine.random;
  const double seconds = random.Whole(4000, 5000) / 1000.0;
  // The scale is taken from the first size and not from the present one, so it stays between 1.05
  // and 1.15 times that size however long the player reads.
  const double scale = size * random.Whole(1050, 1150) / 1000.0;
  film.Animate("scale_xy", {{.a = film.scale_x, .b = film.scale_y},
                            {.time = seconds, .ease = 3, .a = scale, .b = scale}});
  // Both animations last equally long, so one callback is enough to start the next leg.
  film.Animate("pos_xy",
               {{.a = film.pos_x, .b = film.pos_y},
                {.time = seconds,
                 .ease = 3,
                 .a = 512.0 + random.Whole(-25, 25),
                 .b = 384.0 + random.Whole(-25, 25)}},
               [this, video, size] { Drift(video, size); });
}

}  // namespace game
