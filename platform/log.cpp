/*
 * Keeps the newest log lines in memory for reading back, passes each to an optional sink, and
 * reports every broken asset once to an optional listener.
 */
#include "platform/log.h"

#include <algorithm>

namespace engine {

void Log::Write(std::string line, const std::string& asset) {
  if (!asset.empty() && broken_.insert(asset).second && show_broken_) show_broken_(asset);
  if (sink) sink(line);
  lines_.push_back(std::move(line));
  if (lines_.size() > kKept) lines_.pop_front();
}

void Log::WriteOnce(std::string line, const std::string& asset) {
  // Remembers the full text for good, so a line stays silent even after it has dropped out of the
  // kept ones.
  if (once_.insert(line).second) Write(std::move(line), asset);
}

void Log::ShowBrokenAssets(std::function<void(const std::string& asset)> show) {
  show_broken_ = std::move(show);
  for (const std::string& asset : broken_) show_broken_(asset);
}

int Log::Count(std::string_view part) const {
  return static_cast<int>(std::count_if(lines_.begin(), lines_.end(), [&](const std::string& line) {
    return line.find(part) != std::string::npos;
  }));
}

}  // namespace engine
