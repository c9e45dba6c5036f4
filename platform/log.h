#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>
#include <string_view>

namespace engine {

/// The debug log. The player never sees it; tests and tools read the last lines back.
class Log {
 public:
  void Write(std::string line);
  void WriteOnce(std::string line);  // a fault that would come back every update

  const std::deque<std::string>& lines() const { return lines_; }
  int Count(std::string_view part) const;  // kept lines that hold the text

  std::function<void(const std::string&)> sink;  // besides keeping: a terminal, a file

 private:
  static constexpr size_t kKept = 20000;
  std::deque<std::string> lines_;
  std::set<std::string> once_;
};

}  // namespace engine
