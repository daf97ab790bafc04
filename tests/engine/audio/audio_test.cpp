/*
 * Plays generated tones in a world that is stepped by hand, so that most tests can tell exactly
 * where a sound should be without waiting in real time. Tone writes and decodes a clip, Play
 * starts it on a new object, and Pass runs frames. The last two tests open a device, each in a
 * child process that reports through its exit code.
 */
#include <sndfile.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "engine/assets/assets.h"
#include "engine/audio/audio_source.h"
#include "engine/core/world.h"

using namespace engine;

namespace {

std::shared_ptr<AudioClip> Tone(float seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16,
                                int rate = 22050, std::size_t left = 0) {
  const std::string file = testing::TempDir() + "tone" + std::to_string(getpid());
  SF_INFO info{};
  info.samplerate = rate;
  info.channels = 1;
  info.format = format;
  std::vector<float> samples(static_cast<std::size_t>(seconds * static_cast<float>(rate)));
  // At the default rate, 0.1 radian per sample gives 22050 * 0.1 / 2π, about 351 Hz. Halving keeps
  // the peaks at 0.5.
  for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = std::sin(static_cast<float>(i) * 0.1f) / 2;
  SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
  sf_write_float(out, samples.data(), static_cast<sf_count_t>(samples.size()));
  sf_close(out);
  auto clip = AudioClip::Decode(OpenFile(file));
  // The cut comes after Decode, so the clip has already read a header that promises the full
  // length. EndsWhereItsFileWasCutShort leaves 22050 bytes of 16-bit samples at 22050 Hz: about
  // half a second out of 3.
  if (left > 0) std::filesystem::resize_file(file, left);
  std::filesystem::remove(file);
  if (clip) clip->name = "tone";
  return clip;
}

AudioSource* Play(std::shared_ptr<AudioClip> clip, bool loop = false) {
  auto* source = NewObject("sound")->Add<AudioSource>();
  source->clip = std::move(clip);
  source->loop = loop;
  source->Play();
  return source;
}

void Pass(double seconds) {
  // The small tolerance keeps a rounding remainder from adding a frame: 0.7 makes 14 steps. Other
  // times are rounded up to whole frames.
  for (; seconds > 1e-6; seconds -= 0.05) World::Get().Step(0.05);
}

}  // namespace

TEST(Audio, KindsOfFiles) {
  for (const int format : {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                           SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III}) {
    const auto clip = Tone(0.5f, format);
    ASSERT_TRUE(clip) << std::hex << format;
    EXPECT_NEAR(clip->length(), 0.5f, 0.06f) << std::hex << format;
    AudioSource* source = Play(clip);
    Pass(0.7);
    EXPECT_FALSE(source->playing()) << std::hex << format;
  }
  EXPECT_FALSE(AudioClip::Decode(Bytes("no sound")));
}

TEST(Audio, EndsWhereItsFileWasCutShort) {
  AudioSource* source = Play(Tone(3, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 22050, 22050));
  Pass(0.4);
  EXPECT_TRUE(source->playing());
  Pass(0.2);
  EXPECT_FALSE(source->playing());
}

// Of 100 starts of one clip within a frame, only one is heard. A looping source is exempt, and so
// is another clip, even one with the same name. After a frame the clip may start again.
TEST(Audio, ACrowdSoundsLikeOne) {
  const auto clip = Tone(1);
  int heard = 0;
  for (int i = 0; i < 100; ++i) heard += Play(clip)->playing();
  EXPECT_EQ(heard, 1);
  EXPECT_TRUE(Play(clip, true)->playing());
  EXPECT_TRUE(Play(Tone(1))->playing());
  Pass(0.05);
  EXPECT_TRUE(Play(clip)->playing());
}

TEST(Audio, PlaysByTheGamesRealClock) {
  const int before = audio::TimesPlayed("tone");
  AudioSource* source = Play(Tone(3));
  EXPECT_EQ(audio::TimesPlayed("tone"), before + 1);
  World::Get().SetTimeScale(0);  // a paused game does not stop it
  Pass(1);
  EXPECT_TRUE(source->playing());
  EXPECT_NEAR(source->time(), 1, 0.01);

  source->Pause();
  Pass(0.2);  // it fades out
  const float waits = source->time();
  Pass(1);
  EXPECT_FALSE(source->playing());
  EXPECT_NEAR(source->time(), waits, 0.01);
  source->Resume();
  // Playback goes on from `waits`, so this ends near 2.9 of the 3 seconds, and the next 0.2 pass
  // the end.
  Pass(2.9 - waits);
  EXPECT_TRUE(source->playing());
  Pass(0.2);
  EXPECT_FALSE(source->playing());
}

TEST(Audio, LoopsUntilItsObjectIsSwitchedOff) {
  AudioSource* source = Play(Tone(0.3f), true);
  World::Get().Step(1);  // a long frame does not interrupt it
  EXPECT_TRUE(source->playing());
  // One second in a loop of 0.3 is three full rounds and 0.1 more.
  EXPECT_NEAR(source->time(), 0.1, 0.01);
  source->object().SetActive(false);
  EXPECT_FALSE(source->playing());
  source->Play();
  EXPECT_FALSE(source->playing());
  source->playOnEnable = true;
  source->object().SetActive(true);
  EXPECT_TRUE(source->playing());
}

TEST(Audio, IsSilentInTheBackground) {
  const auto run = [] {
    setenv("ALSOFT_DRIVERS", "null", 1);  // a device that plays in real time, unheard
    audio::OpenDevice();
    const AudioSource* source = Play(Tone(10));
    const auto advances = [&] {
      const float before = source->time();
      for (int i = 0; i < 10; ++i) {
        World::Get().Step(0.02);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
      }
      return source->time() > before;
    };
    const bool atFirst = advances();
    audio::Pause(true);
    const bool meanwhile = advances();
    audio::Pause(false);
    // The last advances() runs only if the first two results were right, and by then the pause is
    // over. The sleeps inside it matter because the device plays in real time.
    _exit(atFirst && !meanwhile && advances() ? EXIT_SUCCESS : EXIT_FAILURE);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // other tests have already chosen the driver
  EXPECT_EXIT(run(), testing::ExitedWithCode(EXIT_SUCCESS), "");
}

TEST(Audio, FindsADeviceThatComesLater) {
  const auto run = [] {
    std::filesystem::current_path(testing::TempDir());  // ALSA would end its name at a space
    setenv("ALSOFT_DRIVERS", "alsa", 1);
    setenv("ALSA_CONFIG_PATH", "devices", 1);
    WriteFile("devices", "");
    audio::OpenDevice();
    const AudioSource* source = Play(Tone(1), true);
    WriteFile("devices", "pcm.default { type null }");
    // Frames give the engine time to notice the new device. After that no frame runs: a source on
    // a device uses up what was queued and stops, while one without a device would still count as
    // playing, which is the failure.
    Pass(4);
    // Only a device goes on without frames, until it has played what they left.
    for (int i = 0; i < 200 && source->playing(); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    _exit(source->playing() ? EXIT_FAILURE : EXIT_SUCCESS);
  };
  GTEST_FLAG_SET(death_test_style, "threadsafe");  // other tests have already chosen the driver
  EXPECT_EXIT(run(), testing::ExitedWithCode(EXIT_SUCCESS), "");
}
