#include "pack/sound.h"

#include <nlohmann/json.hpp>

#include "engine/math/vector.h"
#include "engine/types/enum.h"

namespace pack {

NAMED_ENUM(Wave, sine, triangle, square, saw, noise, pluck)

// One voice. Without notes it sounds once, at its pitch. Notes take a beat each, "A3 . C4+E4 -": "." is silence,
// "-" holds the last note, "+" joins notes to a chord, and "|" has no effect. They are repeated until the sound ends.
struct Layer {
  Wave wave = Wave::sine;
  std::vector<float> pitch{440};        // Hz, gliding from the first to the last
  float at = 0;                         // seconds from the beginning of the sound
  float attack = 0.002f, decay = 0.2f;  // seconds to its peak, and from there to a thousandth of it
  float volume = 1;
  float low = 0;  // Hz: higher frequencies are dampened; 0 dampens none
  std::vector<std::string> notes;
  float beat = 0.25f;  // seconds
  RECORD(Layer, wave, pitch, at, attack, decay, volume, low, notes, beat)
};

struct SoundSource {
  float seconds = 1;
  bool loop = false;    // tones that last beyond the end go on at the beginning
  float volume = 0.8f;  // of the loudest moment
  int rate = 44100;
  std::vector<Layer> layers;
  RECORD(SoundSource, seconds, loop, volume, rate, layers)
};

REGISTER(Layer, SoundSource)

namespace {

using Samples = std::vector<float>;

// Returns the frequency of a note in Hz: 440 for "A4". "#" raises a note by half a tone, "b" lowers it: "C#4", "Bb3".
float PitchOf(const std::string& note) {
  constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // half tones from C up to A, B, C, D, E, F, G
  const std::size_t last = note.size() - 1;
  if (note.size() < 2 || note[0] < 'A' || note[0] > 'G' || note[last] < '0' || note[last] > '9')
    throw engine::DataError("there is no note " + note);
  const int sharp = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
  const int key = (note[last] - '0') * 12 + kSteps[note[0] - 'A'] + sharp;
  return 440 * std::pow(2.0f, static_cast<float>(key - 57) / 12);
}

class Mixer {
 public:
  explicit Mixer(const SoundSource& source)
      : source_(source), samples_(static_cast<std::size_t>(source.seconds * source.rate)) {}

  void Add(const Layer& layer) {
    if (layer.notes.empty()) return Sound(layer, layer.at, layer.pitch.front(), layer.pitch.back(), 0);
    std::vector<std::string> beats;
    for (const std::string& line : layer.notes) {
      std::istringstream notes(line);
      for (std::string beat; notes >> beat;)
        if (beat != "|") beats.push_back(beat);
    }
    if (beats.empty() || layer.beat < 0.01f)
      throw engine::DataError("notes need beats of at least 0.01 seconds");
    const auto count =
        static_cast<std::size_t>(std::max(std::lround((source_.seconds - layer.at) / layer.beat), 0L));
    const auto beat = [&](std::size_t i) -> const std::string& { return beats[i % beats.size()]; };
    for (std::size_t i = 0; i < count; ++i) {
      if (beat(i) == "." || beat(i) == "-") continue;
      std::size_t end = i + 1;
      while (end < count && beat(end) == "-") ++end;
      std::istringstream chord(beat(i));
      for (std::string note; std::getline(chord, note, '+');)
        Sound(layer, layer.at + layer.beat * i, PitchOf(note), PitchOf(note), layer.beat * (end - i - 1));
    }
  }

  const Samples& Mixed() const { return samples_; }

 private:
  // Adds a tone that glides between two frequencies. `held`: seconds at its peak before it fades.
  void Sound(const Layer& layer, float at, float from, float to, float held) {
    const float rate = static_cast<float>(source_.rate), length = layer.attack + held + layer.decay;
    const auto count = static_cast<std::size_t>(length * rate), start = static_cast<std::size_t>(at * rate);
    const float dampening = layer.low > 0 ? 1 - std::exp(-2 * engine::kPi * layer.low / rate) : 1;
    float phase = 0, dampened = 0;
    for (std::size_t i = 0; i < count; ++i) {
      const float t = static_cast<float>(i) / rate, k = t / length;
      const float step = from * std::pow(to / from, k) / rate;
      phase += step;
      phase -= std::floor(phase);
      const float swell = std::min(t / std::max(layer.attack, 1e-4f), 1.0f);
      const float dying = std::pow(0.001f, std::max(t - layer.attack - held, 0.0f) / layer.decay);
      dampened += dampening * (Shape(layer.wave, phase, step, t) - dampened);
      std::size_t place = start + i;
      if (source_.loop) place %= samples_.size();
      if (place < samples_.size()) samples_[place] += dampened * swell * dying * layer.volume;
    }
  }

  // Rounds off a jump by 2 at the beginning of a period. Sharp jumps would add tones that are out of tune, since they
  // fall between two samples.
  static float Rounding(float phase, float step) {
    const float t = phase < step ? phase / step - 1 : phase > 1 - step ? (phase - 1) / step + 1 : 0;
    return t * std::abs(t);
  }

  // `step`: how much of a period passes from sample to sample.
  float Shape(Wave wave, float phase, float step, float t) {
    switch (wave) {
      case Wave::sine:
        return std::sin(2 * engine::kPi * phase);
      case Wave::triangle:
        return 4 * std::abs(phase - 0.5f) - 1;
      case Wave::square:
        return phase < 0.5f ? 1 + Rounding(phase, step) - Rounding(phase + 0.5f, step)
                            : Rounding(phase, step) - Rounding(phase - 0.5f, step) - 1;
      case Wave::saw:
        return 2 * phase - 1 - Rounding(phase, step);
      case Wave::noise:
        return Noise();
      case Wave::pluck: {  // a string: its higher overtones fade sooner
        float sum = 0;
        for (int tone = 1; tone <= 6; ++tone)
          sum += std::sin(2 * engine::kPi * phase * tone) / tone * std::exp(-t * (2 * tone - 1));
        return sum;
      }
    }
    return 0;
  }

  float Noise() {
    seed_ = seed_ * 1664525 + 1013904223;
    return static_cast<float>(seed_ >> 8) / (1 << 23) - 1;
  }

  const SoundSource& source_;
  Samples samples_;
  std::uint32_t seed_ = 1;
};

std::string WavFile(const Samples& samples, int rate, float volume) {
  float peak = 1e-6f;
  for (const float s : samples) peak = std::max(peak, std::abs(s));
  std::string bytes;
  const auto put = [&](auto number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); };
  const auto size = static_cast<std::uint32_t>(samples.size() * 2);
  const auto frames = static_cast<std::uint32_t>(rate);
  bytes += "RIFF";
  put(size + 36);
  bytes += "WAVEfmt ";
  put(std::uint32_t{16});
  put(std::uint16_t{1});  // uncompressed
  put(std::uint16_t{1});  // one channel
  put(frames);
  put(frames * 2);
  put(std::uint16_t{2});
  put(std::uint16_t{16});
  bytes += "data";
  put(size);
  for (const float s : samples) put(static_cast<std::int16_t>(std::lround(s / peak * volume * 32767)));
  return bytes;
}

}  // namespace

std::string MakeSound(const engine::Json& json) {
  SoundSource source;
  engine::JsonFiller().Fill(SoundSource::description(), &source, json);
  if (source.seconds <= 0 || source.seconds > 300 || source.rate < 8000 || source.rate > 48000)
    throw engine::DataError("expected up to 300 seconds at 8000 to 48000 samples a second");
  Mixer mixer(source);
  for (const Layer& layer : source.layers) mixer.Add(layer);
  return WavFile(mixer.Mixed(), source.rate, source.volume);
}

}  // namespace pack
