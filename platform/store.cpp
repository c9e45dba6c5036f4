#include "platform/store.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <tuple>

#include "platform/log.h"
#include "platform/strings.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

bool Exists(const fs::path& file) {
  std::error_code ignored;
  return fs::exists(file, ignored);
}

/// Nothing when the file can't be read or holds no record.
std::optional<Value> ReadRecord(const fs::path& file) {
  std::error_code ignored;
  if (!fs::is_regular_file(file, ignored)) return std::nullopt;
  std::ifstream stream(file, std::ios::binary);
  const std::string text{std::istreambuf_iterator<char>(stream), {}};
  // Values are copied by recursion, so a file could be nested deeper than the stack is.
  constexpr int kDeepest = 64;
  bool too_deep = false;
  const auto watch = [&too_deep](int depth, Value::parse_event_t, Value&) {
    too_deep = too_deep || depth > kDeepest;
    return !too_deep;
  };
  Value record = Value::parse(text, watch, false);
  if (too_deep || !record.is_object()) return std::nullopt;
  return record;
}

/// Numbers keep every bit. Bytes that are no UTF-8 can't be stored and become a replacement sign.
std::string Serialised(const Value& record) {
  return record.dump(-1, ' ', false, Value::error_handler_t::replace);
}

/// A free name beside a damaged file.
fs::path Aside(const fs::path& file) {
  fs::path aside;
  int number = 1;
  do {
    aside = fs::path(file) += ".damaged-" + std::to_string(number++);
  } while (Exists(aside));
  return aside;
}

bool WriteNew(const fs::path& file, std::string_view content) {
  const int to = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (to < 0) return false;
  while (!content.empty()) {
    const ssize_t count = write(to, content.data(), content.size());
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) break;
    content.remove_prefix(static_cast<size_t>(count));
  }
  const bool written = content.empty() && fsync(to) == 0;
  const int error = errno;
  close(to);
  errno = error;
  return written;
}

}  // namespace

bool WriteFile(const fs::path& file, const std::string& content, Log& log) {
  const fs::path parent = file.has_parent_path() ? file.parent_path() : ".";
  const fs::path fresh = fs::path(file) += ".new";
  std::error_code ignored;
  fs::create_directories(parent, ignored);

  const int folder = open(parent.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  bool written = folder >= 0;
  if (written) {
    flock(folder, LOCK_EX);  // two running games must not write into one new file
    written = WriteNew(fresh, content) && rename(fresh.c_str(), file.c_str()) == 0 &&
              (fsync(folder) == 0 || errno == EINVAL);  // some file systems can't, nor need it
  }
  if (!written) {
    log.Write("ERROR: " + file.string() + " could not be written: " + std::strerror(errno));
    unlink(fresh.c_str());
  }
  if (folder >= 0) close(folder);
  return written;
}

void PutAside(const fs::path& file, Log& log) {
  if (!Exists(file)) return;
  const fs::path aside = Aside(file);
  std::error_code error;
  fs::rename(file, aside, error);
  log.Write("ERROR: " + file.string() + " can't be read, " +
            (error ? "nor put aside: " + error.message() : "put aside as " + aside.string()));
}

FolderLock::FolderLock(const fs::path& folder) {
  std::error_code ignored;
  fs::create_directories(folder, ignored);
  file_ = open((folder / "lock").c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
  if (file_ < 0 || flock(file_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  close(file_);
  throw std::runtime_error("it runs already, with the saves in " + folder.string());
}

FolderLock::~FolderLock() {
  if (file_ >= 0) close(file_);
}

Profiles::Profiles(fs::path folder, Log& log) : folder_(std::move(folder)), log_(log) {
  ReadList();
}

fs::path Profiles::FileOf(int number) const { return folder_ / (std::to_string(number) + ".json"); }

void Profiles::ReadList() {
  if (!Exists(ListFile())) return;
  const Value list = ReadRecord(ListFile()).value_or(Value());
  const Value& profiles = Field(list, "profiles");
  bool whole = profiles.is_array();
  for (const Value& profile : profiles) {
    const auto name = AsString(Field(profile, "name"));
    const Value& number = Field(profile, "number");
    whole = whole && name && number.is_number_unsigned();
    if (!whole) break;
    names_.push_back(*name);
    numbers_.push_back(number.get<int>());
  }
  if (!whole) {
    log_.Write("ERROR: " + ListFile().string() + " is damaged");
    names_.clear();
    numbers_.clear();
    state_ = State::kDamagedList;
    return;
  }
  if (names_.empty()) return;
  state_ = State::kReady;
  const auto current = std::find(numbers_.begin(), numbers_.end(), Field(list, "current"));
  current_ = current == numbers_.end() ? numbers_.front() : *current;
}

std::optional<std::string> Profiles::current() const {
  if (!current_) return std::nullopt;
  const auto found = std::find(numbers_.begin(), numbers_.end(), *current_);
  return names_[static_cast<size_t>(found - numbers_.begin())];
}

bool Profiles::Add(const std::string& name) {
  const bool taken = std::find(names_.begin(), names_.end(), name) != names_.end();
  if (taken || name.empty() || Valid(name) != name) return false;
  if (state_ == State::kDamagedList) PutAside(ListFile(), log_);
  // Files that no list names may be all that is left of somebody's game.
  int number = 1;
  while (Exists(FileOf(number)) || std::count(numbers_.begin(), numbers_.end(), number)) ++number;
  names_.push_back(name);
  numbers_.push_back(number);
  state_ = State::kReady;
  if (!current_) current_ = number;
  return true;
}

bool Profiles::Delete(const std::string& name) {
  const auto found = std::find(names_.begin(), names_.end(), name);
  if (found == names_.end()) return false;
  const auto place = found - names_.begin();
  const int number = numbers_[static_cast<size_t>(place)];
  const auto before = std::tuple(names_, numbers_, current_);
  names_.erase(found);
  numbers_.erase(numbers_.begin() + place);
  if (names_.empty()) {
    current_.reset();
  } else if (current_ == number) {
    current_ = numbers_[std::min(static_cast<size_t>(place), numbers_.size() - 1)];
  }
  if (!WriteList()) {
    std::tie(names_, numbers_, current_) = before;
    return false;
  }
  if (owner_ == number) Disown();
  if (names_.empty()) state_ = State::kNone;
  std::error_code ignored;
  fs::remove(FileOf(number), ignored);
  return true;
}

bool Profiles::Choose(const std::string& name) {
  const auto found = std::find(names_.begin(), names_.end(), name);
  if (found == names_.end() || !WriteTable()) return false;
  current_ = numbers_[static_cast<size_t>(found - names_.begin())];
  return true;
}

bool Profiles::LoadTable() {
  if (!current_) return false;
  if (owned()) return true;
  auto stored = ReadRecord(FileOf(*current_));
  if (!stored) {
    PutAside(FileOf(*current_), log_);
    return false;
  }
  table = std::move(*stored);
  owner_ = current_;
  return true;
}

void Profiles::Disown() { owner_.reset(); }

void Profiles::Own() { owner_ = current_; }

bool Profiles::SaveAll() {
  if (names_.empty()) return true;
  const bool table_written = WriteTable();  // first: the list should name no profile without a file
  return WriteList() && table_written;
}

void Profiles::KeepAside() {
  if (owner_) WriteFile(Aside(FileOf(*owner_)), Serialised(table), log_);
}

bool Profiles::WriteTable() {
  if (!owner_) return true;
  if (before_save) before_save();
  return WriteFile(FileOf(*owner_), Serialised(table), log_);
}

bool Profiles::WriteList() {
  Value profiles = Value::array();
  for (size_t i = 0; i < names_.size(); ++i) {
    profiles.push_back({{"name", names_[i]}, {"number", numbers_[i]}});
  }
  Value list = {{"profiles", profiles}};
  if (current_) list["current"] = *current_;
  std::string text = Serialised(list);
  if (text == stored_list_) return true;  // it seldom changes, and each write waits for the disk
  if (!WriteFile(ListFile(), text, log_)) return false;
  stored_list_ = std::move(text);
  return true;
}

Settings::Settings(fs::path file, Log& log) : file_(std::move(file)), log_(log) {
  if (!Exists(file_)) return;
  if (auto stored = ReadRecord(file_)) {
    values_ = std::move(*stored);
  } else {
    PutAside(file_, log_);
  }
}

double Settings::Number(std::string_view name, double fallback) const {
  return AsNumber(Field(values_, name)).value_or(fallback);
}

bool Settings::Flag(std::string_view name, bool fallback) const {
  const Value& value = Field(values_, name);
  return value.is_null() ? fallback : IsSet(value);
}

void Settings::Set(std::string_view name, const Value& value) {
  Value& place = values_[std::string(name)];
  if (place == value) return;
  place = value;
  changed_ = true;
}

bool Settings::Save() {
  if (changed_) changed_ = !WriteFile(file_, Serialised(values_), log_);
  return !changed_;
}

}  // namespace engine
