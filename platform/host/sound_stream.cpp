/*
 * Unpacks Ogg Vorbis data held in memory into 16-bit samples of the machine's byte order. Open
 * loads the bytes, lets the constructor set up the decoder over them, and hands the stream out
 * only if its format fits. Read then moves the decoder forward with each call and sets ended_ for
 * good at the end or at a fault.
 */
#include "platform/host/sound_stream.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <bit>
#include <cstdio>
#include <fstream>
#include <iterator>

namespace engine {

std::unique_ptr<SoundStream> SoundStream::Open(const std::filesystem::path& file, bool loop) {
  std::ifstream in(file, std::ios::binary);
  std::string packed{std::istreambuf_iterator<char>(in), {}};
  std::unique_ptr<SoundStream> stream(new SoundStream(std::move(packed), loop));
  OggVorbis_File* ogg = stream->file_.get();
  // The decoder is zeroed at first and cleared again when ov_open fails, so a null source means
  // failure.
  if (!ogg->datasource) return nullptr;
  const vorbis_info& format = *ov_info(ogg, 0);
  const bool fits = format.rate == kRate && format.channels == kChannels && ov_streams(ogg) == 1 &&
                    ov_pcm_total(ogg, 0) > 0;
  return fits ? std::move(stream) : nullptr;
}

SoundStream::SoundStream(std::string packed, bool loop)
    : packed_(std::move(packed)), file_(std::make_unique<OggVorbis_File>()), loop_(loop) {
  std::FILE* bytes = fmemopen(const_cast<char*>(packed_.data()), packed_.size(), "rb");
  // Only a successful ov_open takes over the handle, which ov_clear later closes.
  if (bytes && ov_open(bytes, file_.get(), nullptr, 0) != 0) std::fclose(bytes);
}

SoundStream::~SoundStream() { ov_clear(file_.get()); }

void SoundStream::Read(std::span<char> bytes) {
  const auto next = [&] {
    constexpr bool kBigEndian = std::endian::native == std::endian::big, kSigned = true;
    return ov_read(file_.get(), bytes.data(), static_cast<int>(bytes.size()), kBigEndian, 2,
                   kSigned, nullptr);
  };
  while (!bytes.empty() && !ended_) {
    long read = next();
    // One retry per round: if even the start yields nothing, the stream ends instead of looping
    // here forever.
    if (read == 0 && loop_ && ov_pcm_seek(file_.get(), 0) == 0) read = next();
    if (read > 0) {
      bytes = bytes.subspan(static_cast<size_t>(read));
    } else {
      ended_ = true;
    }
  }
}

}  // namespace engine
