#include "game/levels/common/speech/timed_text.h"

#include <algorithm>

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

std::string SubtitleTimer(const char* what, size_t number) {
  return std::string("tmr_video_subtitle_voc_") + what + "_" + std::to_string(number);
}

std::string WritingTimer(const std::string& object) { return "tmr_" + object; }
std::string LetterTimer(const std::string& object) { return WritingTimer(object) + "_letter"; }

}  // namespace

// --- subtitles

void TimedText::VideoSubtitleVocStart(const std::vector<Subtitle>& list) {
  VideoSubtitleVocStop();
  for (const Subtitle& line : list) {
    ++subtitles_;
    game_.timers->StartTimer(SubtitleTimer("show", subtitles_), line.from, [this, line] {
      if (!line.text.empty()) game_.iface->DialogVideoSubtitleShow(line.text);
      if (!line.voice.empty()) game_.sounds->SoundVoice(line.voice);
    });
    if (line.until <= 0) continue;
    game_.timers->StartTimer(SubtitleTimer("hide", subtitles_), line.until,
                             [this] { game_.iface->DialogVideoSubtitleHide(); });
  }
}

void TimedText::VideoSubtitleVocStop() {
  for (; subtitles_ > 0; --subtitles_) {
    for (const char* what : {"show", "hide"})
      game_.scene.Optional(SubtitleTimer(what, subtitles_)).Delete();
  }
}

// --- texts that write themselves

void TimedText::PrintText(const std::string& object, const std::string& text, double seconds,
                          Callback end) {
  const size_t letters = engine::Length(game_.engine.strings.Find(text));
  if (letters == 0) seconds = 0;
  print_[object] = {text, seconds / static_cast<double>(std::max<size_t>(letters, 1)),
                    std::move(end)};
  game_.scene.Optional(WritingTimer(object)).Delete();
  Object& writing = game_.scene.Create(WritingTimer(object), engine::Kind::kTimer);
  writing.AttachTo(game_.scene[object]);
  writing.StartTimer(seconds, [this, object] { ShowText(object); });
  if (seconds <= 0) return;
  game_.scene.Create(LetterTimer(object), engine::Kind::kTimer).AttachTo(writing);
  Step(object);
}

/// A slow picture or a long text brings several letters at once.
void TimedText::Step(const std::string& object) {
  constexpr double kRounding = 1e-6;
  const Job& job = print_.at(object);
  const std::string& text = game_.engine.strings.Find(job.text);
  const double left = game_.scene[WritingTimer(object)].Remaining() / job.seconds;
  Object& shown = game_.scene[object];
  shown.disprawtext = true;
  shown.input = false;
  shown.text = engine::Cut(text, 0, engine::Length(text) - static_cast<size_t>(left - kRounding));
  game_.scene[LetterTimer(object)].StartTimer(job.seconds, [this, object] { Step(object); });
}

void TimedText::ShowText(const std::string& object) {
  const auto job = print_.extract(object);
  if (!job) return;
  game_.scene[WritingTimer(object)].Delete();
  game_.scene[object].disprawtext = false;
  game_.scene[object].text = job.mapped().text;
  if (job.mapped().end) job.mapped().end();
}

}  // namespace game
