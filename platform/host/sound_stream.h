#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <span>

struct OggVorbis_File;

namespace engine {

/// An Ogg file that is unpacked while it is heard: as a whole, a minute of music would take 6 MB.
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
  SoundStream(std::unique_ptr<OggVorbis_File> file, bool loop);

  std::unique_ptr<OggVorbis_File> file_;
  const bool loop_;
  std::atomic<bool> ended_ = false;
};

}  // namespace engine
