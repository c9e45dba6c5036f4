/*
 * Saves files by writing a new one beside the old and renaming it into place. Write queues a file,
 * and WriteAll empties the queue, either on the thread or, without one, inside Write itself. The
 * mutex guards the queues and flags but is released during disk work, so the game can queue more
 * meanwhile. Faults are collected and reach the log from Finish or Settled, on the caller's
 * thread.
 */
#include "platform/writer.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <iterator>
#include <string_view>
#include <utility>

#include "platform/log.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

auto Is(const fs::path& path) {
  return [&path](const Writer::File& file) { return file.path == path; };
}

bool Holds(const fs::path& file, const std::string& content) {
  std::error_code error;
  // The size is compared first, so that the content is read only when it could be equal.
  if (fs::file_size(file, error) != content.size() || error) return false;
  std::ifstream stream(file, std::ios::binary);
  return std::string{std::istreambuf_iterator<char>(stream), {}} == content;
}

bool WriteNew(const fs::path& file, std::string_view content) {
  const int to = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (to < 0) return false;
  // One write may take only part of the content, so the rest is offered again; a signal merely
  // interrupts it.
  while (!content.empty()) {
    const ssize_t count = write(to, content.data(), content.size());
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) break;
    content.remove_prefix(static_cast<size_t>(count));
  }
  // The data must be on the disk before the rename, or a crash could leave the final name on an
  // incomplete file.
  const bool written = content.empty() && fsync(to) == 0;
  // close may change errno, from which Replace builds its message.
  const int error = errno;
  close(to);
  errno = error;
  return written;
}

/// What went wrong, or nothing.
std::string Replace(const Writer::File& file) {
  if (Holds(file.path, file.content)) return "";
  const fs::path parent = file.path.has_parent_path() ? file.path.parent_path() : ".";
  const fs::path fresh = fs::path(file.path) += ".new";
  std::error_code ignored;
  fs::create_directories(parent, ignored);

  const int folder = open(parent.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  bool written = folder >= 0;
  if (written) {
    flock(folder, LOCK_EX);  // two running games must not write into one new file
    written = WriteNew(fresh, file.content);
    // The result is ignored, because on a first save there is no old file to keep.
    if (written && !file.before.empty()) rename(file.path.c_str(), file.before.c_str());
    written = written && rename(fresh.c_str(), file.path.c_str()) == 0 &&
              (fsync(folder) == 0 || errno == EINVAL);  // some file systems can't, nor need it
  }
  // Built before the cleanup below, whose calls may overwrite errno.
  const std::string fault =
      written ? "" : file.path.string() + " could not be written: " + std::strerror(errno);
  if (!written) unlink(fresh.c_str());
  // This also releases the lock, so the new file is removed while other games are still kept out.
  if (folder >= 0) close(folder);
  return fault;
}

}  // namespace

Writer::~Writer() {
  if (!thread_.joinable()) return;
  {
    const std::lock_guard lock(mutex_);
    // Set under the mutex, so that the thread can't miss it between its check and its wait. It
    // leaves only once the queue is empty.
    ending_ = true;
  }
  changed_.notify_all();
  thread_.join();
}

void Writer::UseThread() {
  if (thread_.joinable()) return;
  thread_ = std::thread([this] {
    std::unique_lock lock(mutex_);
    while (true) {
      changed_.wait(lock, [this] { return !waiting_.empty() || ending_; });
      if (waiting_.empty()) return;
      WriteAll(lock);
    }
  });
}

void Writer::Write(File file) {
  std::unique_lock lock(mutex_);
  // Failed files go back into the queue first. The erase after it then drops an older content for
  // this path, whether it was waiting or had failed.
  std::ranges::move(failed_, std::back_inserter(waiting_));
  failed_.clear();
  std::erase_if(waiting_, Is(file.path));
  waiting_.push_back(std::move(file));
  if (!thread_.joinable()) return WriteAll(lock);
  changed_.notify_all();
}

void Writer::WriteAll(std::unique_lock<std::mutex>& lock) {
  writing_ = true;
  while (!waiting_.empty()) {
    File file = std::move(waiting_.front());
    waiting_.pop_front();
    lock.unlock();
    std::string fault = Replace(file);
    lock.lock();
    if (fault.empty()) continue;
    faults_.insert(std::move(fault));
    // If a newer content for this path was queued during the attempt, the failed one is outdated
    // and must not be kept for a retry.
    if (std::ranges::none_of(waiting_, Is(file.path))) failed_.push_back(std::move(file));
  }
  writing_ = false;
  settled_ = true;
  changed_.notify_all();
}

bool Writer::Finish(const fs::path& path) {
  std::unique_lock lock(mutex_);
  // An empty queue isn't enough, because the file being written has already left it.
  changed_.wait(lock, [this] { return waiting_.empty() && !writing_; });
  LogFaults();
  return path.empty() ? failed_.empty() : std::ranges::none_of(failed_, Is(path));
}

std::optional<bool> Writer::Settled() {
  const std::lock_guard lock(mutex_);
  // The flag is tested last, so it is used up only when nothing waits; the next call then gives
  // nothing until another round of writing ends.
  if (writing_ || !waiting_.empty() || !std::exchange(settled_, false)) return std::nullopt;
  LogFaults();
  return failed_.empty();
}

void Writer::LogFaults() {
  for (const std::string& fault : std::exchange(faults_, {})) log_.Write("ERROR: " + fault);
}

void Writer::Remove(const fs::path& path) {
  Finish();
  std::error_code ignored;
  fs::remove(path, ignored);
  const std::lock_guard lock(mutex_);
  // Otherwise the next Write would try the failed file again and bring the removed one back.
  std::erase_if(failed_, Is(path));
}

void Writer::PutAside(const fs::path& path) {
  Finish();
  std::error_code error;
  if (!fs::exists(path, error)) return;
  const fs::path aside = Aside(path);
  fs::rename(path, aside, error);
  log_.Write("ERROR: " + path.string() + " can't be read, " +
             (error ? "nor put aside: " + error.message() : "put aside as " + aside.string()));
}

fs::path Aside(const fs::path& file) {
  std::error_code ignored;
  fs::path aside;
  int number = 1;
  // Counts up from ".damaged-1" until a name is free, so earlier damaged files are kept.
  do {
    aside = fs::path(file) += ".damaged-" + std::to_string(number++);
  } while (fs::exists(aside, ignored));
  return aside;
}

}  // namespace engine
