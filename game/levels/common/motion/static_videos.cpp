/*
 * Runs films that repeat in a room while it is open, together with their sounds. VidStaticInit
 * records an entry, and VidStaticInitAll then ties the entries to the steps of their rooms, which
 * hang, start, pause and continue them. A run repeats itself: the end of the film starts a wait,
 * and the end of the wait calls Play, which draws the next film of the entry. All methods share
 * the entry's present film and random sound, so sounds have to be stopped before either changes.
 * The VidStatic methods for single films step in by hand.
 */
#include "game/levels/common/motion/static_videos.h"

#include <cmath>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/story.h"
#include "game/shared/rooms.h"

namespace game {

void StaticVideos::VidStaticInit(StaticVideo video) {
  Story& story = *game_.story;
  story.Note("", Effect{.objects = video.videos, .parent = video.root, .when = video.when});
  story.Note("", Effect{.objects = video.owners, .when = video.until});
  for (const auto& sounds : {video.sounds, video.random_sounds}) {
    for (const std::string& sound : sounds) story.Note("", Hear(sound));
  }
  // Copied before the move below empties the video. The first film names the whole entry,
  // whichever film is showing later.
  const std::string name = video.videos.at(0);
  entries_[name] = {.set = std::move(video)};
}

StaticVideos::Entry* StaticVideos::Find(const std::string& video) {
  const auto found = entries_.find(video);
  return found != entries_.end() && Now(found->second) ? &found->second : nullptr;
}

void StaticVideos::VidStaticInitAll() {
  for (auto& [name, entry] : entries_) Bind(entry);
}

/// It plays while its place is open, and stands still while a zone lies over it.
void StaticVideos::Bind(Entry& entry) {
  const StaticVideo& set = entry.set;
  if (!set.until.empty() && game_.flags->CheckRequirements(set.until)) return;  // never again
  std::vector<std::string> places = set.owners;
  // With a single owner the zones of that room are looked up. With several, the first is the place
  // and the others count as what lies over it.
  if (places.size() == 1) {
    const auto zones = game_.smart_hint->GetZzListInRoom(places.front());
    places.insert(places.end(), zones.begin(), zones.end());
  }
  // The handlers keep a reference to the entry. The map does not move its elements, but an entry
  // must not be erased once it is bound.
  const Callback go = [this, &entry] { Continue(entry); };
  const Callback stand = [this, &entry] {
    if (Wanted(entry)) Pause(entry);
  };
  StepHandlers& steps = game_.rooms->steps;
  steps.ZRMeventAdd(When::kBefore, Step::kPreOpen, places.front(), [this, &entry] {
    if (Wanted(entry)) Hang(entry);  // it is seen as soon as its place is
  });
  steps.ZRMeventAdd(When::kBefore, Step::kOpen, places.front(), go);
  steps.ZRMeventAdd(When::kBefore, Step::kPreClose, places.front(), stand);
  for (size_t i = 1; i < places.size(); ++i) {
    // The other way round than for the place itself: a zone that opens halts the film, and one
    // that closes lets it go on.
    steps.ZRMeventAdd(When::kBefore, Step::kPreOpen, places[i], stand);
    steps.ZRMeventAdd(When::kBefore, Step::kClose, places[i], go);
  }
}

bool StaticVideos::Wanted(const Entry& entry) const {
  const StaticVideo& set = entry.set;
  return Now(entry) && game_.flags->CheckRequirements(set.when) &&
         (set.until.empty() || !game_.flags->CheckRequirements(set.until));
}

Object& StaticVideos::Now(const Entry& entry) const {
  return game_.scene[entry.set.videos[entry.now]];
}

void StaticVideos::Hang(const Entry& entry) const {
  const StaticVideo& set = entry.set;
  Object& film = Now(entry);
  if (film.parent() != &game_.scene.storage()) return;  // the scene has a place for it
  film.AttachTo(set.root.empty() ? set.owners.at(0) : set.root);
}

std::vector<std::string> StaticVideos::Heard(const Entry& entry) const {
  const auto& sounds = entry.set.sounds;
  std::vector<std::string> heard;
  for (const std::string& sound :
       {entry.now < sounds.size() ? sounds[entry.now] : "", entry.random_sound}) {
    if (!sound.empty()) heard.push_back(Sounds::Path(sound));
  }
  return heard;
}

// --- a run

void StaticVideos::Play(Entry& entry, bool checked, bool keep) {
  // Unchecked runs are those started by hand, and they play whatever the flags say.
  if (checked && !Wanted(entry)) return;
  const StaticVideo& set = entry.set;
  engine::Random& random = game_.engine.random;
  Object& before = Now(entry);
  // Sounds that were paused would come back with the next pause's end. Others may ring on.
  if (entry.paused) Reset(entry);
  before.StopAnimation("ang");
  before.StopVideo();
  // A run that finds chosen unset keeps the present film and sets it; later ones draw, and may
  // draw the same film again. For three films Whole gives 1 to 3, so the index is 0 to 2.
  if (std::exchange(entry.chosen, true) && !keep) {
    entry.now = static_cast<size_t>(random.Whole(1, static_cast<int>(set.videos.size()))) - 1;
  }
  Object& film = Now(entry);
  if (!film) return;
  if (&film != &before) {
    // The new film takes over the parent of the old one before that is detached.
    film.AttachTo(*before.parent());
    before.Detach();
  }
  Hang(entry);
  if (!set.random_sounds.empty()) {
    const int last = static_cast<int>(set.random_sounds.size()) - 1;
    entry.random_sound = set.random_sounds[static_cast<size_t>(random.Whole(0, last))];
  }
  for (const std::string& sound : Heard(entry)) {
    game_.engine.audio.Play({.path = sound, .channel = "sfx"});
  }
  const auto hundredths = [](double seconds) {
    return static_cast<int>(std::lround(seconds * 100));
  };
  const double pause =
      random.Whole(hundredths(set.delay.first), hundredths(set.delay.second)) / 100.0;
  // The pause belongs to the film, so that whatever stops the film ends it too.
  film.PlayVideo([this, &entry, &film, pause, checked] {
    // The angle does not change; the animation only serves as a clock. The next run is not told to
    // keep its film, so it draws again.
    film.Animate("ang", {{.a = film.ang}, {.time = pause, .a = film.ang}},
                 [this, &entry, checked] { Play(entry, checked); });
  });
}

void StaticVideos::Pause(Entry& entry) {
  entry.paused = true;
  // Ends a wait between two runs as well, or the film would start again while its place is
  // covered.
  Now(entry).StopAnimation("ang");
  Now(entry).PauseVideo();
  for (const std::string& sound : Heard(entry)) game_.engine.audio.Pause(sound, true);
}

void StaticVideos::Continue(Entry& entry) {
  if (!Wanted(entry) || Now(entry).video() == engine::VideoState::kPlaying) return;
  // A film that is not paused has no run to resume, for instance when it was halted during the
  // wait, so a new one starts.
  if (Now(entry).video() != engine::VideoState::kPaused) return Play(entry, true);
  for (const std::string& sound : Heard(entry)) game_.engine.audio.Pause(sound, false);
  Now(entry).ResumeVideo();
  entry.paused = false;
}

void StaticVideos::Reset(Entry& entry) {
  Now(entry).StopAnimation("ang");
  Now(entry).StopVideo();
  // Heard reads the random sound, so it may be cleared only after this.
  for (const std::string& sound : Heard(entry)) game_.engine.audio.Stop(sound, 0.25);
  entry.random_sound.clear();
  entry.paused = false;
}

// --- by hand

void StaticVideos::VidStaticShow(const std::string& video, double seconds,
                                 std::optional<double> from_alpha) {
  Entry* entry = Find(video);
  if (!entry) return;
  // Plays without asking the flags and keeps the present film, so that the fade below works on the
  // film that runs.
  Play(*entry, false, true);
  Object& film = Now(*entry);
  film.Animate("alp", {{.a = from_alpha.value_or(film.alp)}, {.time = seconds, .ease = 2, .a = 1}});
}

void StaticVideos::VidStaticHide(const std::string& video, double seconds) {
  Entry* entry = Find(video);
  if (!entry) return;
  // The film stands still while it fades, and can be resumed from there.
  Pause(*entry);
  Object& film = Now(*entry);
  film.Animate("alp", {{.a = film.alp}, {.time = seconds, .ease = 1, .a = 0}});
}

void StaticVideos::VidStaticDetach(const std::string& video) {
  Entry* entry = Find(video);
  if (!entry) return;
  Reset(*entry);
  // Remembers the parent while there still is one, so that VidStaticAttach hangs the film back in
  // the same place.
  entry->set.root = Now(*entry).parent()->name();
  Now(*entry).Detach();
}

void StaticVideos::VidStaticAttach(const std::string& video) {
  Entry* entry = Find(video);
  if (!entry) return;
  Now(*entry).StopVideo();
  // Makes a film visible again that VidStaticHide has faded out.
  Now(*entry).alp = 1;
  Hang(*entry);
}

}  // namespace game
