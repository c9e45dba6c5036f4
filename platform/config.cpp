#include "platform/config.h"

#include <algorithm>
#include <fstream>

#include "platform/log.h"
#include "platform/value.h"

namespace engine {
namespace {

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r";
  const size_t first = text.find_first_not_of(kBlanks);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}

}  // namespace

bool ReadPairs(const std::string& file, Log& log,
               const std::function<void(std::string key, std::string value)>& take) {
  std::ifstream in(file, std::ios::binary);
  if (!in) {
    log.Write(file + ": can't be read");
    return false;
  }
  std::string line, key, value;
  const auto finish = [&] {
    if (!key.empty()) take(std::move(key), std::move(value));
    key.clear();
    value.clear();
  };
  for (int number = 1; std::getline(in, line); ++number) {
    if (number == 1 && line.starts_with("\xEF\xBB\xBF")) line.erase(0, 3);  // byte order mark
    const std::string_view text = Trimmed(line);
    if (text.empty() || line.front() == '#') continue;
    if (line.front() == ' ' || line.front() == '\t') {
      if (!value.empty()) value += ' ';
      value += text;
      continue;
    }
    finish();
    const size_t equals = text.find('=');
    if (equals != text.npos) {
      key = Trimmed(text.substr(0, equals));
      value = Trimmed(text.substr(equals + 1));
    }
    if (key.empty()) log.Write(file + ":" + std::to_string(number) + ": \"key = value\" expected");
  }
  finish();
  return true;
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
  std::sort(folders.begin(), folders.end());
  for (const auto& below : folders) {
    for (auto& file : FilesNamed(name, below)) files.push_back(std::move(file));
  }
  return files;
}

bool Config::Load(const std::string& file, Log& log) {
  return ReadPairs(file, log, [this](std::string key, std::string value) {
    values_[std::move(key)] = std::move(value);
  });
}

std::string Config::Text(std::string_view key) const {
  const auto found = values_.find(key);
  return found == values_.end() ? "" : found->second;
}

double Config::Number(std::string_view key, double fallback) const {
  return AsNumber(Text(key)).value_or(fallback);
}

}  // namespace engine
