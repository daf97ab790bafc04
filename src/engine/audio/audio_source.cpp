#include "engine/audio/audio_source.h"

#include <AL/al.h>
#include <AL/alc.h>
#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>
#include <alsa/asoundlib.h>

#include <chrono>
#include <deque>
#include <limits>

#include "engine/core/run.h"
#include "engine/core/world.h"

namespace engine {

namespace {
std::map<std::string, int, std::less<>> timesPlayed;
const PerRun perRun(timesPlayed);
}  // namespace

// Plays one clip: a queue of short pieces, refilled while it plays.
class AudioSource::Voice {
 public:
  explicit Voice(const AudioSource& owner);
  ~Voice() { Leave(); }

  // Connect it to the current device, or disconnect it. Queued pieces are lost.
  void Enter(), Leave();
  void Pause() {
    if (std::exchange(paused_, true)) return;
    alSourcef(source_, AL_GAIN, 0);
    pausedAt_ = World::Get().FrameCount();
  }
  void Resume() {
    if (std::exchange(paused_, false) && State() == AL_PAUSED) alSourcePlay(source_);
  }
  bool Playing() const { return !paused_ && State() == AL_PLAYING; }
  float Time() const;
  bool BeginsNow(const AudioClip& clip) const {
    return clip_.get() == &clip && began_ == World::Get().FrameCount();
  }
  // Refills the queue and updates the volume. Returns false when the clip has ended.
  bool Continue();
  // True when the device has had the time to fade it out after Pause(): a sound that breaks off clicks.
  bool HasFaded() const { return World::Get().FrameCount() >= pausedAt_ + kFadeFrames; }

 private:
  static constexpr float kMaxVolume = 2;  // of a loud sound when the player has turned it up
  static constexpr float kPieceSeconds = 0.2f;
  static constexpr std::size_t kMaxPieces = 7;  // over a second: where a hidden window may draw only once a second
  static constexpr std::uint64_t kFadeFrames = 4;

  ALint State() const { return Get(AL_SOURCE_STATE); }
  ALint Get(ALenum what) const {
    ALint value = 0;
    alGetSourcei(source_, what, &value);
    return value;
  }
  void DropPlayed();
  void AddPiece();

  const AudioSource& owner_;
  const std::shared_ptr<const AudioClip> clip_;
  const std::uint64_t began_ = World::Get().FrameCount();
  AudioReader reader_;
  ALuint source_ = 0;
  std::deque<std::size_t> queued_;  // samples in each piece
  std::size_t played_ = 0;          // samples that have left the queue
  bool readAll_ = false, paused_ = false;
  std::uint64_t pausedAt_ = 0;  // the frame
};

// The sound device, and all sources that play on it.
class Mixer {
 public:
  static Mixer& Get() {
    static Mixer mixer;
    return mixer;
  }

  ~Mixer() {
    for (AudioSource* source : std::vector(playing)) source->Stop();
    Use(nullptr, nullptr);
  }

  void OpenDevice() {
    // ALSA's configuration tells it whether to use a sound server. It is read again, since one may have started.
    snd_config_update_free_global();
    // The limiter turns the mix down where several sounds are too loud together. Otherwise, some devices distort them.
    // HRTF would imitate a room around headphones, and make everything shrill.
    constexpr ALCint kAttributes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, ALC_HRTF_SOFT, ALC_FALSE, 0};
    const auto begun = std::chrono::steady_clock::now();
    ALCdevice* device = alcOpenDevice(nullptr);
    // A sound server that hangs stops the game for half a minute at each attempt: this one is the last.
    const bool hangs = !device && std::chrono::steady_clock::now() - begun > std::chrono::seconds(5);
    if (device) {
      Use(device, kAttributes);
      Log("Sound device: " + std::string(alcGetString(device, ALC_ALL_DEVICES_SPECIFIER)));
    } else if (!unheard_) {
      UseNone();
    }
    if (!device && !lost_) Log("There is no sound device; sounds play unheard.");
    lost_ = unheard_ = !device;
    constexpr float kRetrySeconds = 3;
    wait_ = hangs ? std::numeric_limits<float>::infinity() : kRetrySeconds;
  }

  void Pause(bool paused) {
    if (!unheard_) (paused ? alcDevicePauseSOFT : alcDeviceResumeSOFT)(device_);
  }

  void Frame(float seconds) {
    LookForDevice(seconds);
    if (!unheard_) return Continue();
    // Without a device, renders as much sound as the frame lasts and discards it, in steps that are shorter
    // than the voices' queues.
    constexpr float kStepSeconds = 0.1f;
    for (; seconds > 0 && !(playing.empty() && stopped_.empty()); seconds -= kStepSeconds) {
      rest_ += std::min(seconds, kStepSeconds) * kUnheardRate;
      const auto frames = static_cast<ALCsizei>(rest_);
      rest_ -= static_cast<float>(frames);
      std::int16_t nowhere[static_cast<int>(kStepSeconds * kUnheardRate) + 2];
      alcRenderSamplesSOFT(device_, nowhere, frames);
      Continue();
    }
  }

  // True when a source has started that clip in this frame. The same sound twice at once is only louder, and
  // from a whole crowd it would be distorted.
  bool BeginsNow(const AudioClip& clip) const {
    return std::ranges::any_of(playing, [&](const AudioSource* one) { return one->voice_->BeginsNow(clip); });
  }

  void Stop(AudioSource* source) {
    source->voice_->Pause();
    stopped_.push_back(std::move(source->voice_));
    std::erase(playing, source);
  }

  std::vector<AudioSource*> playing;

 private:
  static constexpr int kUnheardRate = 8000;
  static constexpr float kMasterVolume = 1.7f;  // two loudspeakers play a mono sound at 0.6 each

  Mixer() { UseNone(); }

  void UseNone() {
    constexpr ALCint kAttributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                                      ALC_MONO_SOFT,
                                      ALC_FORMAT_TYPE_SOFT,
                                      ALC_SHORT_SOFT,
                                      ALC_FREQUENCY,
                                      kUnheardRate,
                                      0};
    Use(alcLoopbackOpenDeviceSOFT(nullptr), kAttributes);
  }

  void Use(ALCdevice* device, const ALCint* form) {
    stopped_.clear();
    for (AudioSource* source : playing) source->voice_->Leave();
    ALCcontext* old = alcGetCurrentContext();
    alcMakeContextCurrent(device ? alcCreateContext(device, form) : nullptr);
    if (device) alListenerf(AL_GAIN, kMasterVolume);
    if (old) alcDestroyContext(old);
    if (device_) alcCloseDevice(device_);
    device_ = device;
    for (AudioSource* source : playing) source->voice_->Enter();
  }

  // Looks for another device when the last one was disconnected, as headphones can be, and again every few
  // seconds until there is one or the sound server hangs.
  void LookForDevice(float seconds) {
    ALCint isThere = true;
    alcGetIntegerv(device_, ALC_CONNECTED, 1, &isThere);
    if (isThere && !lost_) return;
    wait_ -= seconds;
    if (!isThere || wait_ <= 0) OpenDevice();
  }

  void Continue() {
    for (AudioSource* source : std::vector(playing))
      if (!source->voice_->Continue()) source->Stop();
    std::erase_if(stopped_, [](const auto& voice) { return voice->HasFaded(); });
  }

  std::vector<std::unique_ptr<AudioSource::Voice>> stopped_;  // fading out
  ALCdevice* device_ = nullptr;
  bool unheard_ = true;  // sounds are not played on a device
  bool lost_ = false;    // there was none when it was last looked for
  float rest_ = 0, wait_ = 0;
};

namespace {

const Token eachFrame =
    World::Get().Join(Phase::Draw, [] { Mixer::Get().Frame(World::Get().RealFrameTime()); });

}  // namespace

// --- Voice

AudioSource::Voice::Voice(const AudioSource& owner) : owner_(owner), clip_(owner.clip), reader_(owner.clip) {
  Enter();
}

void AudioSource::Voice::Enter() {
  alGenSources(1, &source_);
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(source_, AL_MAX_GAIN, kMaxVolume);
  Continue();
}

void AudioSource::Voice::Leave() {
  alSourceStop(source_);
  while (!queued_.empty()) DropPlayed();
  alDeleteSources(1, &source_);
}

float AudioSource::Voice::Time() const {
  const auto frames =
      static_cast<float>(played_ / clip_->channels()) + static_cast<float>(Get(AL_SAMPLE_OFFSET));
  return std::fmod(frames / static_cast<float>(clip_->rate()), clip_->length());
}

bool AudioSource::Voice::Continue() {
  if (!paused_)
    alSourcef(source_, AL_GAIN, std::max(owner_.volume, 0.0f));
  else if (HasFaded())
    alSourcePause(source_);
  if (paused_ && State() != AL_PLAYING) return true;  // keeps its place, also when its queue has run out
  const ALint played = Get(AL_BUFFERS_PROCESSED);
  for (ALint i = 0; i < played; ++i) DropPlayed();
  // Replaces what was played since the last frame, which can have been long. Each frame adds one piece more, until
  // the queue is full: this way, starting a sound is cheap.
  for (ALint i = 0; i <= played && queued_.size() < kMaxPieces; ++i) AddPiece();
  if (queued_.empty()) return false;
  if (const ALint now = State(); !paused_ && (now == AL_INITIAL || now == AL_STOPPED)) alSourcePlay(source_);
  return true;
}

void AudioSource::Voice::DropPlayed() {
  ALuint buffer = 0;
  alSourceUnqueueBuffers(source_, 1, &buffer);
  alDeleteBuffers(1, &buffer);
  played_ += queued_.front();
  queued_.pop_front();
}

void AudioSource::Voice::AddPiece() {
  const auto frames = static_cast<std::size_t>(kPieceSeconds * static_cast<float>(clip_->rate())) + 1;
  std::vector<std::int16_t> samples(frames * clip_->channels());
  std::size_t filled = 0;
  for (bool rewound = false; filled < samples.size() && !readAll_;) {
    const std::size_t read = reader_.Read(std::span(samples).subspan(filled));
    filled += read;
    if (read > 0) continue;
    readAll_ = !owner_.loop || std::exchange(rewound, true);
    reader_.Rewind();
  }
  if (filled == 0) return;
  ALuint buffer = 0;
  alGenBuffers(1, &buffer);
  alBufferData(buffer, clip_->channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
               static_cast<ALsizei>(filled * sizeof(std::int16_t)), clip_->rate());
  alSourceQueueBuffers(source_, 1, &buffer);
  queued_.push_back(filled);
}

// --- Component

AudioSource::AudioSource() = default;
AudioSource::~AudioSource() { Stop(); }

void AudioSource::Play() {
  Stop();
  if (!clip || !Active()) return;
  ++timesPlayed[clip->name];
  Mixer& mixer = Mixer::Get();  // creates the sound context that a Voice needs
  if (!loop && mixer.BeginsNow(*clip)) return;
  voice_ = std::make_unique<Voice>(*this);
  mixer.playing.push_back(this);
}

void AudioSource::Stop() {
  if (voice_) Mixer::Get().Stop(this);
}

void AudioSource::Pause() {
  if (voice_) voice_->Pause();
}

void AudioSource::Resume() {
  if (voice_) voice_->Resume();
}

bool AudioSource::playing() const { return voice_ && voice_->Playing(); }
float AudioSource::time() const { return voice_ ? voice_->Time() : 0; }

void AudioSource::OnEnable() {
  if (playOnEnable) Play();
}

void AudioSource::OnDisable() { Stop(); }

namespace audio {

static void IgnoreError(const char*, int, const char*, int, const char*, ...) {}

void OpenDevice() {
  // OpenAL and ALSA would report every attempt to find a device. The mixer logs only the first.
  setenv("ALSOFT_LOGLEVEL", "0", false);
  snd_lib_error_set_handler(IgnoreError);
  Mixer::Get().OpenDevice();
}

void Pause(bool paused) { Mixer::Get().Pause(paused); }
int TimesPlayed(std::string_view clip) {
  const auto found = timesPlayed.find(clip);
  return found == timesPlayed.end() ? 0 : found->second;
}

}  // namespace audio
}  // namespace engine
