#pragma once

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>

namespace engine {

class Log;

/// Brings files to the disk, one after the other. Each replaces the old one only when it is there
/// as a whole, so a kill or a full disk leaves one of the two.
class Writer {
 public:
  explicit Writer(Log& log) : log_(log) {}
  ~Writer();  // everything given is on the disk, or has failed
  Writer(const Writer&) = delete;

  /// From now on Write doesn't wait for the disk. For a host whose frames somebody sees.
  void UseThread();

  struct File {
    std::filesystem::path path;
    std::string content;
    std::filesystem::path before = {};  // where the file that it replaces is kept
  };
  /// Makes the folder when there is none, and does nothing when the file holds this already. What
  /// still waits for the same path is given up. What has failed before is tried again with it.
  void Write(File file);
  /// Waits for all of them. False when what was last given for this path, or for any, has failed.
  bool Finish(const std::filesystem::path& path = {});
  /// Once after each time that nothing waits any more: whether everything is on the disk.
  std::optional<bool> Settled();

  /// These wait for the files that were given before.
  void Remove(const std::filesystem::path& path);
  /// Renames a file that can't be read to a free name beside it. Nothing happens without a file.
  void PutAside(const std::filesystem::path& path);

 private:
  void WriteAll(std::unique_lock<std::mutex>& lock);
  void LogFaults();

  Log& log_;  // of the game's thread
  std::thread thread_;
  std::mutex mutex_;  // of all below
  std::condition_variable changed_;
  std::deque<File> waiting_, failed_;  // each path once
  bool writing_ = false, settled_ = false, ending_ = false;
  std::set<std::string> faults_;  // each once, however often it was tried before they are logged
};

/// A free name beside a damaged file.
std::filesystem::path Aside(const std::filesystem::path& file);

}  // namespace engine
