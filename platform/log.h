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
  /// With the file of the game that is missing or broken, where that is the reason.
  void Write(std::string line, const std::string& asset = "");
  /// A fault that would come back every update.
  void WriteOnce(std::string line, const std::string& asset = "");

  const std::deque<std::string>& lines() const { return lines_; }
  int Count(std::string_view part) const;  // kept lines that hold the text

  std::function<void(const std::string&)> sink;  // besides keeping: a terminal, a file

  /// For somebody who only plays: gets each missing or broken file once, those so far included.
  void ShowBrokenAssets(std::function<void(const std::string& asset)> show);

 private:
  static constexpr size_t kKept = 20000;
  std::deque<std::string> lines_;
  std::set<std::string> once_, broken_;
  std::function<void(const std::string&)> show_broken_;
};

}  // namespace engine
