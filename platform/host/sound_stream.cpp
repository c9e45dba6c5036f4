#include "platform/host/sound_stream.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <bit>

namespace engine {

std::unique_ptr<SoundStream> SoundStream::Open(const std::filesystem::path& file, bool loop) {
  auto ogg = std::make_unique<OggVorbis_File>();
  if (ov_fopen(file.c_str(), ogg.get()) != 0) return nullptr;
  const vorbis_info& format = *ov_info(ogg.get(), 0);
  const bool fits = format.rate == kRate && format.channels == kChannels &&
                    ov_streams(ogg.get()) == 1 && ov_pcm_total(ogg.get(), 0) > 0;
  std::unique_ptr<SoundStream> stream(new SoundStream(std::move(ogg), loop));
  return fits ? std::move(stream) : nullptr;
}

SoundStream::SoundStream(std::unique_ptr<OggVorbis_File> file, bool loop)
    : file_(std::move(file)), loop_(loop) {}

SoundStream::~SoundStream() { ov_clear(file_.get()); }

void SoundStream::Read(std::span<char> bytes) {
  const auto next = [&] {
    constexpr bool kBigEndian = std::endian::native == std::endian::big, kSigned = true;
    return ov_read(file_.get(), bytes.data(), static_cast<int>(bytes.size()), kBigEndian, 2,
                   kSigned, nullptr);
  };
  while (!bytes.empty() && !ended_) {
    long read = next();
    if (read == 0 && loop_ && ov_pcm_seek(file_.get(), 0) == 0) read = next();
    if (read > 0) {
      bytes = bytes.subspan(static_cast<size_t>(read));
    } else {
      ended_ = true;
    }
  }
}

}  // namespace engine
