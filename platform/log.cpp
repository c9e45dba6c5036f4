#include "platform/log.h"

#include <algorithm>

namespace engine {

void Log::Write(std::string line) {
  if (sink) sink(line);
  lines_.push_back(std::move(line));
  if (lines_.size() > kKept) lines_.pop_front();
}

void Log::WriteOnce(std::string line) {
  if (once_.insert(line).second) Write(std::move(line));
}

int Log::Count(std::string_view part) const {
  return static_cast<int>(std::count_if(lines_.begin(), lines_.end(), [&](const std::string& line) {
    return line.find(part) != std::string::npos;
  }));
}

}  // namespace engine
