/*
 * Runs words on timers. A list of subtitles becomes numbered "show" and "hide" timers, and
 * subtitles_ counts them so that a stop can find them by name. A text that writes itself has one
 * timer named after its object, and ShowText ends it, whether that timer or another caller asks
 * for it.
 */
#include "game/levels/common/speech/timed_text.h"

#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

std::string SubtitleTimer(const char* what, size_t number) {
  return std::string("tmr_video_subtitle_voc_") + what + "_" + std::to_string(number);
}

std::string WritingTimer(const std::string& object) { return "tmr_" + object; }

}  // namespace

// --- subtitles

void TimedText::VideoSubtitleVocStart(const std::vector<Subtitle>& list) {
  // The old timers go first, which also brings the count back to 0 for the new names.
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

// A line without an end has no "hide" timer, hence the optional lookup.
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
  // An empty or unknown text has nothing to write, so its end comes without the wait.
  if (letters == 0) seconds = 0;
  print_[object] = std::move(end);
  Object& written = game_.scene[object];
  written.text = text;
  written.disprawtext = written.input = false;
  written.Animate("letters", {{.a = 1}, {.time = seconds, .a = 1.0 + double(letters)}});
  // The timer of an earlier text in the same object would otherwise finish this one too soon. The
  // earlier callback has been replaced and doesn't run.
  game_.scene.Optional(WritingTimer(object)).Delete();
  Object& writing = game_.scene.Create(WritingTimer(object), engine::Kind::kTimer);
  writing.AttachTo(written);
  writing.StartTimer(seconds, [this, object] { ShowText(object); });
}

void TimedText::ShowText(const std::string& object) {
  // The job is taken out before anything else, so a second call does nothing and the callback runs
  // once.
  const auto job = print_.extract(object);
  if (!job) return;
  game_.scene[WritingTimer(object)].Delete();
  game_.scene[object].StopAnimation("letters");
  game_.scene[object].letters = 0;
  if (job.mapped()) job.mapped()();
}

}  // namespace game
