/*
 * Parses files of "key = value" lines and finds files by name in a folder tree. ReadLines does the
 * parsing for both ReadPairs, which drops the line numbers, and Config::Load, which keeps them so
 * that Number can name a faulty line later. A pair is handed on only when the next one begins or
 * the file ends, because continuation lines may still add to it.
 */
#include "platform/config.h"

#include <algorithm>
#include <fstream>

#include "platform/log.h"
#include "platform/value.h"

namespace engine {
namespace {

// The result is a view into the given text. "\r" counts as a blank because files are opened as
// binary and may have Windows line ends.
std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r";
  const size_t first = text.find_first_not_of(kBlanks);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}

std::string Origin(const std::string& file, int line) { return file + ":" + std::to_string(line); }

bool ReadLines(const std::string& file, Log& log,
               const std::function<void(std::string key, std::string value, int line)>& take) {
  std::ifstream in(file, std::ios::binary);
  if (!in) {
    log.Write("ERROR: " + file + ": can't be read", file);
    return false;
  }
  std::string line, key, value;
  int first = 0;  // line of the pair
  // An empty key means that no pair has begun or that its line was faulty; continuations of a
  // faulty line are dropped here with it.
  const auto finish = [&] {
    if (!key.empty()) take(std::move(key), std::move(value), first);
    key.clear();
    value.clear();
  };
  for (int number = 1; std::getline(in, line); ++number) {
    if (number == 1 && line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);  // byte order mark
    const std::string_view text = Trimmed(line);
    // Blank and comment lines don't end a pair, so a continuation may follow them. An indented "#"
    // is no comment but part of the value.
    if (text.empty() || line.front() == '#') continue;
    // "a = one" followed by an indented "two" gives "one two". Before the first pair there is
    // nothing to continue, and an indented line is read as a pair.
    if (first > 0 && (line.front() == ' ' || line.front() == '\t')) {
      if (!value.empty()) value += ' ';
      value += text;
      continue;
    }
    finish();
    first = number;
    // Only the first sign divides: "a = b = c" gives the key "a" and the value "b = c".
    const size_t equals = text.find('=');
    if (equals != text.npos) {
      key = Trimmed(text.substr(0, equals));
      value = Trimmed(text.substr(equals + 1));
    }
    if (key.empty()) log.Write(Origin(file, number) + ": \"key = value\" expected", file);
  }
  finish();
  return true;
}

}  // namespace

bool ReadPairs(const std::string& file, Log& log,
               const std::function<void(std::string key, std::string value)>& take) {
  return ReadLines(file, log, [&](std::string key, std::string value, int) {
    take(std::move(key), std::move(value));
  });
}

std::vector<std::filesystem::path> FilesNamed(std::string_view name,
                                              const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files, folders;
  std::error_code ignored;
  for (const auto& entry : std::filesystem::directory_iterator(folder, ignored)) {
    if (entry.is_directory(ignored)) {
      folders.push_back(entry.path());
    } else if (entry.path().filename() == name) {
      files.push_back(entry.path());
    }
  }
  // A directory is listed in no particular order; sorting makes the result repeatable.
  std::sort(folders.begin(), folders.end());
  for (const auto& below : folders) {
    for (auto& file : FilesNamed(name, below)) files.push_back(std::move(file));
  }
  return files;
}

// A key that comes again replaces the earlier one, also across files. The log is kept by pointer
// and must outlive this object.
bool Config::Load(const std::string& file, Log& log) {
  log_ = &log;
  return ReadLines(file, log, [&](std::string key, std::string value, int line) {
    values_[std::move(key)] = {std::move(value), Origin(file, line)};
  });
}

std::string Config::Text(std::string_view key) const {
  const auto found = values_.find(key);
  return found == values_.end() ? "" : found->second.text;
}

double Config::Number(std::string_view key, double fallback) const {
  const auto found = values_.find(key);
  if (found == values_.end() || found->second.text.empty()) return fallback;
  const auto& [text, origin] = found->second;
  const auto number = AsNumber(text);
  // Values from Set have no origin and fall back silently. The test also guards log_, which is
  // null until Load has run.
  if (!number && !origin.empty())
    log_->WriteOnce(origin + ": " + found->first + " must be a number");
  return number.value_or(fallback);
}

}  // namespace engine
