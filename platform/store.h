// What stays when the program ends: profiles with one save table each, and the settings.
#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/value.h"
#include "platform/writer.h"

namespace engine {

/// One program holds a save folder as long as it runs, however it ends: a second one would write
/// its own, older state over what the first has saved.
class FolderLock {
 public:
  /// Throws std::runtime_error when another holds it.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  int socket_;
};

class Profiles {
 public:
  enum class State { kNone, kDamagedList, kReady };

  /// Reads the list in this folder, or makes it again from the tables, which hold the names too. A
  /// damaged one stays where it is until a new one is written: as long as there is nobody to put
  /// into it, the player is told at every start.
  Profiles(std::filesystem::path folder, Writer& writer, Log& log);

  State state() const;
  const std::vector<std::string>& names() const { return names_; }  // in the order they were added
  std::optional<std::string> current() const;

  /// Refuses a taken, empty or unreadable name. The first profile becomes current.
  bool Add(const std::string& name);
  /// At once, also in storage. After the current one the next, or else the one before, is current.
  /// False when the list can't be written: then nothing has changed.
  bool Delete(const std::string& name);
  /// Saves the table in memory first when it belongs to a profile, for the caller may replace it
  /// now. False when that fails or nobody has this name: then nothing has changed.
  bool Choose(const std::string& name);

  /// The table in memory. It is there from the start on, with or without a profile.
  Value table = Value::object();
  std::function<void()> before_save;  // brings the table up to date; only when it will be stored

  /// Makes the table in memory that of the current profile. When it is so already it is kept, since
  /// only memory holds what has happened since the last save. Storage is read after a start, a
  /// choice or Disown. A damaged file is put aside, and the one before it is read. False when there
  /// is no profile or nothing of its table can be read; the one in memory then stays.
  bool LoadTable();
  bool mended = false;  // something was damaged, and play goes on: the player should be told
  /// The table in memory belongs to nobody: the next load reads storage.
  void Disown();
  /// The table in memory belongs to the current profile from now on, whatever is stored.
  void Own();
  bool owned() const { return owner_.has_value() && owner_ == current_; }
  /// Stores the table as it stands beside the profile's file, for the next save would lose what the
  /// game can't read of it.
  void KeepAside();

  /// Stores the list and, when the table in memory belongs to a profile, that profile's file.
  void Save();
  /// Also waits until they are on the disk. False when they aren't.
  bool SaveAll();

 private:
  std::filesystem::path ListFile() const { return folder_ / "list.json"; }
  std::filesystem::path FileOf(int number) const;
  size_t PlaceOf(int number) const;
  bool ReadList();
  void MakeList();
  void WriteList();
  void WriteTable();

  std::filesystem::path folder_;
  Writer& writer_;
  Log& log_;
  std::vector<std::string> names_;
  std::vector<int> numbers_;  // of their files: a typed name never becomes a path
  std::optional<int> current_, owner_;
  bool damaged_list_ = false;
};

/// Volumes, screen modes and the like, apart from the profiles.
class Settings {
 public:
  Settings(std::filesystem::path file, Writer& writer);
  double Number(std::string_view name, double fallback) const;
  bool Flag(std::string_view name, bool fallback) const;
  void Set(std::string_view name, const Value& value);  // counts at once, and stays with Save
  void Save();

 private:
  std::filesystem::path file_;
  Writer& writer_;
  Value values_ = Value::object();
};

}  // namespace engine
