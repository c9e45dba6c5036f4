/*
 * Keeps the sounds that count as playing in a table by id and times each with a run on the
 * timeline, so a sound has its length whether or not a speaker makes noise. Play adds an entry;
 * the run's end callback, Stop or StopAll takes it out. A nonzero handle belongs to the present
 * speaker, and the speaker is told to stop, pause or change a sound only when there is one.
 */
#include "platform/audio.h"

#include <algorithm>

#include "platform/assets.h"

namespace engine {
namespace {

constexpr double kSilence = 1;  // seconds of a sound that doesn't exist
// Starts and stops together. Note drops the oldest beyond this, so Started counts only what is
// still in the log.
constexpr size_t kKept = 20000;

double Factor(const std::map<std::string, double, std::less<>>& factors, std::string_view channel) {
  const auto found = factors.find(channel);
  return found == factors.end() ? 1 : found->second;
}

}  // namespace

Audio::Audio(Timeline& timeline, Assets& assets) : timeline_(timeline), assets_(assets) {}

void Audio::Play(Sound sound) {
  Note(true, sound.path, sound.channel);
  // Ids aren't reused, so the end callback erases its own entry even while the same path plays
  // several times.
  const uint64_t id = ++next_;
  const double* length = assets_.FindSound(sound.path);
  Run run;
  run.what = Run::What::kSound;
  run.channel = sound.path;
  run.length = length ? *length : kSilence;
  run.loop = sound.loop;
  run.end = [this, id, end = std::move(sound.end)] {
    playing_.erase(id);  // before the callback, which may ask whether it plays
    if (end) end();
  };
  Instance instance{sound.path, sound.channel, timeline_.Start(std::move(run))};
  if (speaker_) {
    instance.handle =
        speaker_->Play(sound.path, Loudness(sound.channel), sound.loop, sound.fade_in);
  }
  playing_.emplace(id, std::move(instance));
}

// Leaves the entry in playing_, because both callers are walking that table and remove it
// themselves.
void Audio::Halt(const Instance& instance, double fade_out) {
  timeline_.Cancel(*instance.run);
  if (instance.handle) speaker_->Stop(instance.handle, fade_out);
}

// Notes one stop without a channel, even if nothing of this path plays; StopAll notes one for each
// entry.
void Audio::Stop(std::string_view path, double fade_out) {
  Note(false, std::string(path), "");
  std::erase_if(playing_, [&](const auto& entry) {
    if (entry.second.path != path) return false;
    Halt(entry.second, fade_out);
    return true;
  });
}

void Audio::StopAll(double fade_out) {
  for (auto& [id, instance] : playing_) {
    Note(false, instance.path, instance.channel);
    Halt(instance, fade_out);
  }
  playing_.clear();
}

// The two flags are joined only here, so lifting one pause keeps the other: a sound paused by its
// path stays paused after PauseAll(true) and PauseAll(false).
void Audio::ApplyPause(const Instance& instance) {
  const bool paused = instance.paused || instance.all_paused;
  instance.run->paused = paused;
  if (instance.handle) speaker_->Pause(instance.handle, paused);
}

void Audio::Pause(std::string_view path, bool paused) {
  for (auto& [id, instance] : playing_) {
    if (instance.path != path) continue;
    instance.paused = paused;
    ApplyPause(instance);
  }
}

void Audio::PauseAll(bool paused) {
  for (auto& [id, instance] : playing_) {
    instance.all_paused = paused;
    ApplyPause(instance);
  }
}

bool Audio::Playing(std::string_view path) const {
  return std::any_of(playing_.begin(), playing_.end(),
                     [&](const auto& entry) { return entry.second.path == path; });
}

double Audio::Volume(std::string_view channel) const { return Factor(volumes_, channel); }

void Audio::SetVolume(std::string_view channel, double volume) {
  volumes_.insert_or_assign(std::string(channel), std::clamp(volume, 0.0, 1.0));
  Adjust(channel);
}

void Audio::Duck(std::string_view channel, double factor) {
  ducking_.insert_or_assign(std::string(channel), factor);
  Adjust(channel);
}

double Audio::Ducking(std::string_view channel) const { return Factor(ducking_, channel); }

// The factor isn't limited when it is set, so the product is: volume 0.5 ducked by 0.4 gives 0.2,
// by 3 gives 1.
double Audio::Loudness(std::string_view channel) const {
  return std::clamp(Volume(channel) * Ducking(channel), 0.0, 1.0);
}

void Audio::Adjust(std::string_view channel) {
  for (const auto& [id, instance] : playing_) {
    if (instance.handle && instance.channel == channel) {
      speaker_->Volume(instance.handle, Loudness(channel));
    }
  }
}

// Handles mean nothing to another speaker, so they are zeroed; what already plays stays silent
// with the new one too, while its run goes on.
void Audio::SetSpeaker(Speaker* speaker) {
  speaker_ = speaker;
  for (auto& [id, instance] : playing_) instance.handle = 0;
}

bool Audio::present() const { return speaker_ ? speaker_->Present() : device; }

void Audio::Note(bool start, std::string path, std::string channel) {
  log_.push_back({timeline_.now(), start, std::move(path), std::move(channel)});
  if (log_.size() > kKept) log_.pop_front();
}

int Audio::Started(std::string_view path_end) const {
  return static_cast<int>(std::count_if(log_.begin(), log_.end(), [&](const Entry& entry) {
    return entry.start && entry.path.ends_with(path_end);
  }));
}

}  // namespace engine
