#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Log;

/// Texts by key from a file of lines "key = value". A missing key gives "".
class Config {
 public:
  bool Load(const std::string& file, Log& log);
  std::string Text(std::string_view key) const;
  /// The fallback also for a text that is no number, and then its line is named in the log.
  double Number(std::string_view key, double fallback) const;
  void Set(std::string key, std::string value) { values_[std::move(key)] = {std::move(value)}; }

 private:
  struct Entry {
    std::string text;
    std::string origin;  // "FILE:LINE"
  };
  std::map<std::string, Entry, std::less<>> values_;
  Log* log_ = nullptr;
};

/// Reads "key = value" lines, the form of configuration and string tables: `#` begins a comment
/// line, a line that starts with blanks continues the one before. Faults are logged as
/// "FILE:LINE:".
bool ReadPairs(const std::string& file, Log& log,
               const std::function<void(std::string key, std::string value)>& take);

/// The files of this name in a folder and below it: its own first, then by the folders' names.
std::vector<std::filesystem::path> FilesNamed(std::string_view name,
                                              const std::filesystem::path& folder);

}  // namespace engine
