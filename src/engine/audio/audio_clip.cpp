#include "engine/audio/audio_clip.h"

#include <sndfile.h>

#include "engine/assets/assets.h"

namespace engine {

// Lets libsndfile read the bytes of a clip.
struct SoundFile {
  std::shared_ptr<const AudioClip> clip;
  std::int64_t at = 0;
  SF_INFO info{};
  SNDFILE* handle;

  explicit SoundFile(std::shared_ptr<const AudioClip> from) : clip(std::move(from)) {
    static SF_VIRTUAL_IO memory{Length, Seek, Copy, nullptr, [](void* file) { return Get(file).at; }};
    handle = sf_open_virtual(&memory, SFM_READ, &info, this);
  }
  ~SoundFile() { sf_close(handle); }
  SoundFile(const SoundFile&) = delete;

 private:
  static SoundFile& Get(void* file) { return *static_cast<SoundFile*>(file); }
  static sf_count_t Length(void* file) { return static_cast<sf_count_t>(Get(file).clip->bytes_.size()); }
  static sf_count_t Seek(sf_count_t offset, int from, void* file) {
    const std::int64_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? Get(file).at : Length(file);
    return Get(file).at = std::clamp<std::int64_t>(start + offset, 0, Length(file));
  }
  static sf_count_t Copy(void* to, sf_count_t count, void* file) {
    SoundFile& f = Get(file);
    count = std::min(count, Length(file) - f.at);
    const auto read = static_cast<sf_count_t>(f.clip->bytes_.Read(
        static_cast<std::size_t>(f.at), static_cast<char*>(to), static_cast<std::size_t>(count)));
    f.at += read;
    return read;
  }
};

AudioReader::AudioReader(std::shared_ptr<const AudioClip> clip)
    : file_(std::make_unique<SoundFile>(std::move(clip))) {}
AudioReader::~AudioReader() = default;

std::size_t AudioReader::Read(std::span<std::int16_t> samples) {
  const auto read = sf_read_short(file_->handle, samples.data(), static_cast<sf_count_t>(samples.size()));
  return static_cast<std::size_t>(std::max<sf_count_t>(read, 0));
}

void AudioReader::Rewind() { sf_seek(file_->handle, 0, SEEK_SET); }

namespace {

std::shared_ptr<Asset> DecodeSound(const std::string&, const Bytes& bytes) {
  return AudioClip::Decode(bytes);
}
const assets::Decodes sounds[] = {{".wav", DecodeSound}, {".ogg", DecodeSound}, {".mp3", DecodeSound}};

}  // namespace

std::shared_ptr<AudioClip> AudioClip::Decode(const Bytes& bytes) {
  auto clip = std::make_shared<AudioClip>();
  clip->bytes_ = bytes;
  const SoundFile file(clip);
  const SF_INFO& info = file.info;
  if (!file.handle || info.frames < 1 || info.samplerate < 1 || info.channels < 1 || info.channels > 2)
    return nullptr;
  clip->frames_ = info.frames;
  clip->channels_ = info.channels;
  clip->rate_ = info.samplerate;
  return clip;
}

}  // namespace engine
