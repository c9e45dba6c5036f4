#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <span>
#include <string>

struct OggVorbis_File;

namespace engine {

/// An Ogg file, read whole and unpacked while it is heard: a minute of music takes 6 MB unpacked,
/// and a slow disk must not make a gap in it.
class SoundStream {
 public:
  static constexpr int kRate = 24000, kChannels = 2;  // of the orchestra's files, and of the mixer

  /// None when it is no Ogg file of that format.
  static std::unique_ptr<SoundStream> Open(const std::filesystem::path& file, bool loop);
  ~SoundStream();

  /// The next samples, of 16 bits. What lies behind the end, or behind a fault, is left as it is.
  void Read(std::span<char> bytes);
  bool ended() const { return ended_; }  // for any thread

 private:
  SoundStream(std::string packed, bool loop);

  const std::string packed_;
  std::unique_ptr<OggVorbis_File> file_;  // reads from there
  const bool loop_;
  std::atomic<bool> ended_ = false;
};

}  // namespace engine
