#include "platform/store.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <set>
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

std::string ReadText(const fs::path& file) {
  std::error_code ignored;
  if (!fs::is_regular_file(file, ignored)) return "";
  std::ifstream stream(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(stream), {}};
}

/// Nothing when the text holds no record.
std::optional<Value> Parsed(const std::string& text) {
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

/// Changes with every single byte.
std::string Sum(std::string_view text) {
  uint64_t sum = 0xcbf29ce484222325;
  for (const char each : text) sum = (sum ^ static_cast<unsigned char>(each)) * 0x100000001b3;
  std::array<char, 17> digits{};
  std::snprintf(digits.data(), digits.size(), "%016llx", static_cast<unsigned long long>(sum));
  return digits.data();
}

constexpr std::string_view kSum = "{\"sum\":\"";
constexpr size_t kSumLength = 16;

/// With the sum of all that follows it as first field. Whoever edits a file takes that out.
std::string Sealed(const Value& record) {
  const std::string rest = (record.empty() ? "\"" : "\",") + Serialised(record).substr(1);
  return std::string(kSum) + Sum(rest) + rest;
}

struct Stored {
  std::optional<Value> record;  // nothing when there is no file or no sense in it
  bool whole = false;
};

/// Older files have no sum and are whole when they can be read.
Stored ReadSealed(const fs::path& file) {
  Stored stored;
  const std::string text = ReadText(file);
  stored.record = Parsed(text);
  const size_t end = kSum.size() + kSumLength;
  const bool sealed = text.starts_with(kSum) && text.size() > end;
  stored.whole =
      stored.record && (!sealed || text.compare(kSum.size(), kSumLength,
                                                Sum(std::string_view(text).substr(end))) == 0);
  if (stored.record) stored.record->erase("sum");
  return stored;
}

fs::path Before(const fs::path& file) { return fs::path(file) += ".before"; }

/// Where the file isn't whole, the one before it counts, or else what can be read of either.
Stored ReadTable(const fs::path& file) {
  Stored stored = ReadSealed(file);
  if (stored.whole) return stored;
  Stored before = ReadSealed(Before(file));
  if (before.whole || !stored.record) stored.record = std::move(before.record);
  return stored;
}

constexpr const char* kPlayer = "player";  // in his table

}  // namespace

// A name that the system gives back when the program ends. A file would go with the folder when
// that is removed while the game runs.
FolderLock::FolderLock(const fs::path& folder)
    : socket_(socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {
  std::error_code ignored;
  fs::path place = fs::weakly_canonical(fs::absolute(folder, ignored), ignored);
  if (!place.has_filename()) place = place.parent_path();  // it was named with a stroke at the end
  const std::string name = "hidden-hall " + Sum(place.string());
  sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
  name.copy(address.sun_path + 1, name.size());  // the zero before it keeps it out of all folders
  const auto size = socklen_t(offsetof(sockaddr_un, sun_path) + 1 + name.size());
  const auto* const bound = reinterpret_cast<const sockaddr*>(&address);
  if (socket_ < 0 || bind(socket_, bound, size) == 0 || errno != EADDRINUSE) return;
  close(socket_);
  throw std::runtime_error("it runs already, with the saves in " + folder.string());
}

FolderLock::~FolderLock() {
  if (socket_ >= 0) close(socket_);
}

Profiles::Profiles(fs::path folder, Writer& writer, Log& log)
    : folder_(std::move(folder)), writer_(writer), log_(log) {
  if (ReadList()) return;
  names_.clear();
  numbers_.clear();
  MakeList();
  if (!Exists(ListFile())) return;
  log_.Write("ERROR: " + ListFile().string() + " is damaged");
  damaged_list_ = true;
  mended = !names_.empty();
}

Profiles::State Profiles::state() const {
  if (!names_.empty()) return State::kReady;
  return damaged_list_ ? State::kDamagedList : State::kNone;
}

fs::path Profiles::FileOf(int number) const { return folder_ / (std::to_string(number) + ".json"); }

size_t Profiles::PlaceOf(int number) const {
  return static_cast<size_t>(std::ranges::find(numbers_, number) - numbers_.begin());
}

/// False when there is none, or when it is damaged.
bool Profiles::ReadList() {
  const Stored list = ReadSealed(ListFile());
  if (!list.whole) return false;
  const Value& profiles = Field(*list.record, "profiles");
  if (!profiles.is_array()) return false;
  for (const Value& profile : profiles) {
    const auto name = AsString(Field(profile, "name"));
    const Value& number = Field(profile, "number");
    if (!name || !number.is_number_unsigned()) return false;
    names_.push_back(*name);
    numbers_.push_back(number.get<int>());
  }
  if (names_.empty()) return true;
  const auto current = std::find(numbers_.begin(), numbers_.end(), Field(*list.record, "current"));
  current_ = current == numbers_.end() ? numbers_.front() : *current;
  return true;
}

/// From the tables that can be read. Who played last is current.
void Profiles::MakeList() {
  std::set<int> numbers;
  std::error_code ignored;
  for (const auto& entry : fs::directory_iterator(folder_, ignored)) {
    const int number = std::atoi(entry.path().filename().c_str());
    const fs::path file = FileOf(number);
    if (entry.path() == file || entry.path() == Before(file)) numbers.insert(number);
  }
  fs::file_time_type latest = fs::file_time_type::min();
  for (const int number : numbers) {
    const Stored table = ReadTable(FileOf(number));
    if (!table.record) continue;
    const std::string stored = AsString(Field(*table.record, kPlayer)).value_or("PLAYER");
    std::string name = stored;
    for (int next = 2; std::ranges::count(names_, name); ++next) {
      name = stored + " " + std::to_string(next);
    }
    names_.push_back(name);
    numbers_.push_back(number);
    const auto time = fs::last_write_time(FileOf(number), ignored);
    if (!current_ || time > latest) current_ = number;
    latest = std::max(latest, time);
  }
}

std::optional<std::string> Profiles::current() const {
  if (!current_) return std::nullopt;
  return names_[PlaceOf(*current_)];
}

bool Profiles::Add(const std::string& name) {
  if (name.empty() || Valid(name) != name || std::ranges::count(names_, name)) return false;
  // Files that no list names may be all that is left of somebody's game.
  int number = 1;
  while (Exists(FileOf(number)) || Exists(Before(FileOf(number))) ||
         std::ranges::count(numbers_, number)) {
    ++number;
  }
  names_.push_back(name);
  numbers_.push_back(number);
  if (!current_) current_ = number;
  return true;
}

bool Profiles::Delete(const std::string& name) {
  const auto found = std::ranges::find(names_, name);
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
  WriteList();
  if (!writer_.Finish(ListFile())) {
    std::tie(names_, numbers_, current_) = before;
    WriteList();  // else the one without him would be tried again
    return false;
  }
  if (owner_ == number) Disown();
  writer_.Remove(Before(FileOf(number)));
  writer_.Remove(FileOf(number));
  return true;
}

bool Profiles::Choose(const std::string& name) {
  const auto found = std::ranges::find(names_, name);
  if (found == names_.end()) return false;
  WriteTable();
  if (owner_ && !writer_.Finish(FileOf(*owner_))) return false;
  current_ = numbers_[static_cast<size_t>(found - names_.begin())];
  return true;
}

bool Profiles::LoadTable() {
  if (!current_) return false;
  if (owned()) return true;
  writer_.Finish();
  const fs::path file = FileOf(*current_);
  Stored stored = ReadTable(file);
  if (!stored.whole) {
    // Without a file the program was killed between the two steps of exchanging it.
    const bool damaged = Exists(file);
    writer_.PutAside(file);
    if (!stored.record) return false;
    mended = mended || damaged;
  }
  table = std::move(*stored.record);
  table.erase(kPlayer);
  owner_ = current_;
  return true;
}

void Profiles::Disown() { owner_.reset(); }

void Profiles::Own() { owner_ = current_; }

void Profiles::Save() {
  if (names_.empty()) return;
  WriteTable();
  // The list should name no profile without a file.
  if (owner_ && !Exists(FileOf(*owner_)) && !writer_.Finish(FileOf(*owner_))) return;
  WriteList();
}

bool Profiles::SaveAll() {
  Save();
  return writer_.Finish();
}

void Profiles::KeepAside() {
  if (owner_) writer_.Write({Aside(FileOf(*owner_)), Serialised(table)});
}

void Profiles::WriteTable() {
  if (!owner_) return;
  if (before_save) before_save();
  table[kPlayer] = names_[PlaceOf(*owner_)];
  writer_.Write({FileOf(*owner_), Sealed(table), Before(FileOf(*owner_))});
  table.erase(kPlayer);
}

void Profiles::WriteList() {
  if (std::exchange(damaged_list_, false)) writer_.PutAside(ListFile());
  Value profiles = Value::array();
  for (size_t i = 0; i < names_.size(); ++i) {
    profiles.push_back({{"name", names_[i]}, {"number", numbers_[i]}});
  }
  Value list = {{"profiles", profiles}};
  if (current_) list["current"] = *current_;
  writer_.Write({ListFile(), Sealed(list)});
}

Settings::Settings(fs::path file, Writer& writer) : file_(std::move(file)), writer_(writer) {
  if (auto stored = Parsed(ReadText(file_))) {
    values_ = std::move(*stored);
  } else {
    writer_.PutAside(file_);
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
  values_[std::string(name)] = value;
}

void Settings::Save() {
  if (!values_.empty()) writer_.Write({file_, Serialised(values_)});
}

}  // namespace engine
