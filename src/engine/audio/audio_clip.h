// A recorded sound.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/types/asset.h"
#include "engine/types/bytes.h"

namespace engine {

struct SoundFile;

class AudioClip final : public Asset {
 public:
  // Reads a WAV, OGG or MP3 file, mono or stereo; null for anything else. Playing decodes it piece by piece.
  static std::shared_ptr<AudioClip> Decode(const Bytes& bytes);

  float length() const { return static_cast<float>(frames_) / static_cast<float>(rate_); }  // seconds
  int channels() const { return channels_; }                                                // 1 or 2
  int rate() const { return rate_; }  // sample frames a second

 private:
  friend struct SoundFile;
  Bytes bytes_;
  std::int64_t frames_ = 0;
  int channels_ = 1, rate_ = 1;
};

// Decodes a clip piece by piece.
class AudioReader {
 public:
  explicit AudioReader(std::shared_ptr<const AudioClip> clip);
  ~AudioReader();

  // Fills `samples`, channels interleaved, and returns how many were read: fewer at the end of the clip.
  std::size_t Read(std::span<std::int16_t> samples);
  void Rewind();

 private:
  std::unique_ptr<SoundFile> file_;
};

}  // namespace engine
