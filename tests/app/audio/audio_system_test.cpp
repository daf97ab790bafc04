#include "app/audio/audio_system.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "app/audio/focus_sound.h"
#include "app/resources/bundle_system.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/save/save_service.h"
#include "data/tables/config_data.h"
#include "data/tables/world.h"
#include "pack/bundle_list.h"
#include "pack/sound.h"

using namespace QV;

namespace {

constexpr float kFrame = 0.05f;

// Sounds 1 to 3 last a second each and have volume 0.6.
struct AudioSystemTest : testing::Test {
  const std::string folder = testing::TempDir() + "audio";
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  World& world = World::Get();
  AssetBundleSystem bundles;
  AudioSystem audio;
  SettingData& settings = *SaveService::Instance()->settingData;

  AudioSystemTest() {
    assets::SetFolders(folder, folder);
    const std::string second = pack::MakeSound({{"seconds", 1}, {"layers", {{{"wave", "noise"}}}}});
    ConfigDataManager::Rows rows;
    std::vector<pack::ListedBundle> list;
    for (const char* name : {"a", "b", "c"}) {
      const std::string path = std::string("Audio/Bgm/") + name + ".wav";
      const std::string file = assets::BundleName(std::string(assets::kRoot) + path);
      WriteFile(folder + "/AssetBundles/" + file, Bundle::Encode({{path, ".wav", {}, second}}));
      list.push_back({path, file, "", {}});
      auto row = std::make_shared<AudioTable>();
      row->id = static_cast<std::uint32_t>(rows.size() + 1);
      row->name = name;
      row->pathPrefix = "Bgm";
      row->fileType = "wav";
      row->defaultVolume = 0.6f;
      rows.push_back(row);
    }
    ConfigDataManager::addConfigData(&AudioTable::description(), rows);
    bundles.Init(pack::BinaryList(list));
    audio.init();
    settings.volumeBgm = settings.volumeEffect = settings.volumeDialog = 0.5f;
  }
  ~AudioSystemTest() override {
    std::filesystem::remove_all(folder);
    assets::SetFolders(data, save);
  }

  void Pass(float seconds) {
    for (long frames = std::lround(seconds / kFrame); frames > 0; --frames) {
      world.Step(kFrame);
      audio.update(FrameTime());
    }
  }
  // "1 0.30" for each music that plays, with its volume.
  std::string Music() {
    std::string music;
    for (const Object* object : world.Find("Audio/bgm")->children())
      if (const auto* source = object->Get<AudioSource>(); source->playing()) {
        char volume[16];
        std::snprintf(volume, sizeof volume, " %.1f ", source->volume);
        music += object->name + volume;
      }
    return music;
  }
  AudioSource* Effect(float duration, EAudioType type = EAudioType::音效) {
    return audio.PlayClipByVolumePercent(1, 0.5f, false, type, duration);
  }
};

}  // namespace

TEST_F(AudioSystemTest, MusicFollowsMusic) {
  audio.UpdateBgm(1, 0);
  EXPECT_EQ(Music(), "1 0.0 ") << "at once, when nothing plays";
  Pass(1.6f);
  EXPECT_EQ(Music(), "1 0.3 ");

  audio.UpdateBgm(2, 0.2f);
  Pass(0.7f);
  EXPECT_EQ(Music(), "1 0.2 ");
  Pass(0.1f);
  EXPECT_EQ(Music(), "1 0.1 2 0.0 ");
  Pass(1.6f);
  EXPECT_EQ(Music(), "2 0.4 ");

  audio.UpdateBgm(2, 0.4f);  // the same, but louder
  Pass(1.6f);
  EXPECT_EQ(Music(), "2 0.5 ");
  audio.UpdateBgm(2, -0.2f);  // a lower volume has no effect
  Pass(2.6f);
  EXPECT_EQ(Music(), "2 0.5 ");
  EXPECT_EQ(audio.GetCurrentBgm()->audioId, 2u);
  audio.UpdateBgm(99, 0);  // there is no such music
  Pass(3);
  EXPECT_EQ(Music(), "");
  EXPECT_FALSE(audio.GetCurrentBgm());
}

TEST_F(AudioSystemTest, MusicThatBeganUnheardEndsLikeAnyOther) {
  for (const bool alreadyEnding : {false, true}) {
    settings.volumeBgm = 0;
    audio.UpdateBgm(1, 0);
    Pass(3);
    if (alreadyEnding) audio.UpdateBgm(2, 0);
    settings.volumeBgm = 1;
    audio.UpdateBgmVolum();
    EXPECT_EQ(Music(), "1 0.6 ");
    if (!alreadyEnding) audio.UpdateBgm(2, 0);
    Pass(1.6f);
    EXPECT_EQ(Music().substr(0, 2), "2 ");
  }
}

TEST_F(AudioSystemTest, MusicFadesAsLongAfterAChangeOfVolume) {
  for (const float volume : {0.5f, 2.0f}) {
    settings.volumeBgm = 1;
    audio.UpdateBgm(1, 0);
    Pass(2);
    settings.volumeBgm = volume;
    audio.UpdateBgmVolum();
    audio.StopAllBgm();
    Pass(1.4f);
    EXPECT_NE(Music(), "");
    Pass(0.2f);
    EXPECT_EQ(Music(), "");
  }
}

TEST_F(AudioSystemTest, TheLastWishForMusicCounts) {
  audio.UpdateBgm(1, 0);
  Pass(1.6f);
  audio.UpdateBgm(2, 0);
  Pass(0.3f);
  audio.UpdateBgm(3, 0);
  Pass(3);
  EXPECT_EQ(Music(), "3 0.3 ");

  audio.UpdateBgm(1, 0);
  Pass(0.3f);
  audio.UpdateBgm(3, 0);  // back to the music that is fading out
  Pass(3);
  EXPECT_EQ(Music(), "3 0.3 ");

  audio.UpdateBgm(1, 0);
  audio.StopAllBgm();
  Pass(3);
  EXPECT_EQ(Music(), "");
}

TEST_F(AudioSystemTest, MusicThatWasLostWithItsSceneStartsAgain) {
  audio.UpdateBgm(1, 0);
  Pass(0.5f);
  world.DestroyScene();
  EXPECT_NE(Music(), "") << "it stands outside the scenes";
  Destroy(world.Find("Audio"));
  Pass(0.1f);
  audio.UpdateBgmVolum();
  audio.PauseAllBgm();
  audio.init();
  audio.UpdateBgm(1, 0);
  EXPECT_EQ(Music(), "1 0.0 ");
}

// The story replaces the music of a room, and stopped time silences both.
TEST_F(AudioSystemTest, MusicWaitsForOther) {
  audio.UpdateBgm(1, 0);
  Pass(2);
  audio.PauseAllBgm();
  audio.PlayClipByVolumePercent(2, 1, true, EAudioType::背景音, 0);
  Pass(7);
  EXPECT_EQ(Music(), "2 0.3 ");
  audio.SilenceBgm(true);
  Pass(0.1f);
  EXPECT_EQ(Music(), "");
  audio.SilenceBgm(false);
  Pass(0.1f);
  EXPECT_EQ(Music(), "2 0.3 ");
  audio.UpdateBgm(1, 0);  // the next room has the same music
  Pass(2);
  EXPECT_EQ(Music(), "2 0.3 ");
  audio.StopBgm("Bgm\\b.wav");
  audio.ResumeAllBgm();
  Pass(3.5f);
  EXPECT_EQ(Music(), "1 0.3 ");
}

TEST_F(AudioSystemTest, MusicPlayedAsASoundIsNotTheCurrentOne) {
  AudioSource* source = audio.PlayClipByVolumePercent(2, 1, true, EAudioType::背景音, 0);
  Pass(2);
  EXPECT_NEAR(source->volume, 0.1f, 0.002f);
  EXPECT_FALSE(audio.GetCurrentBgm());
  EXPECT_EQ(audio.PlayClipByVolumePercent(2, 1, true, EAudioType::背景音, 0), source);
  audio.StopBgm("Bgm\\b.wav");
  Pass(1.1f);
  EXPECT_EQ(Music(), "");
}

TEST_F(AudioSystemTest, EffectsLastAsLongAsTheyAreMeantTo) {
  const Ref<AudioSource> once = Effect(0), repeated = Effect(2), endless = Effect(-1);
  Pass(0.9f);
  EXPECT_TRUE(once && repeated && endless);
  Pass(0.2f);
  EXPECT_FALSE(once);
  EXPECT_TRUE(repeated->playing());
  Pass(1);
  EXPECT_FALSE(repeated);
  EXPECT_TRUE(endless);
  audio.StopAllAudio();
  EXPECT_FALSE(endless);
  EXPECT_FALSE(audio.PlayClip(0, "nothing.wav", 1, false, EAudioType::音效, 0));
  EXPECT_EQ(audio.GetClipTime("nothing.wav"), -1);
  EXPECT_FLOAT_EQ(audio.GetClipTime("Bgm/a.wav"), 1);
}

TEST_F(AudioSystemTest, APauseSilencesEffectsOnly) {
  const AudioSource *effect = Effect(-1), *voice = Effect(0, EAudioType::配音),
                    *place = Effect(0, EAudioType::环境音);
  EXPECT_FLOAT_EQ(effect->volume, 0.15f);
  EXPECT_FLOAT_EQ(place->volume, 0.3f);
  settings.playSpeed = 1.5f;
  TimerService::Instance()->GamePause(true);
  audio.UpdateEffectVolum();  // the player moves the slider
  EXPECT_EQ(effect->volume, 0);
  EXPECT_FLOAT_EQ(Effect(0)->volume, 0.15f) << "of a menu";
  EXPECT_EQ(Effect(-1)->volume, 0) << "of the room";
  EXPECT_FLOAT_EQ(voice->volume, 0.15f);
  TimerService::Instance()->GamePause(false);
  EXPECT_FLOAT_EQ(effect->volume, 0.15f);
  EXPECT_EQ(world.timeScale(), 1.5f);
  settings.volumeDialog = 1;
  audio.UpdateDialogVolum();
  EXPECT_FLOAT_EQ(voice->volume, 0.3f);
}

TEST_F(AudioSystemTest, ALineIsReadWhileItsVoiceIsHeard) {
  settings.playSpeed = 2;
  TimerService::Instance()->SetTimeScale(2);
  EXPECT_TRUE(audio.CheckAuidoDestroy());
  Effect(0, EAudioType::配音);
  QVConfig::IsInReadingDialog = true;
  audio.StopAllAudio();
  Pass(0.9f);
  EXPECT_FALSE(audio.CheckAuidoDestroy());
  Pass(0.2f);
  EXPECT_TRUE(audio.CheckAuidoDestroy());
  EXPECT_FALSE(QVConfig::IsInReadingDialog);
}

TEST_F(AudioSystemTest, AMenusCursorClicksWhenItMoves) {
  Object *menu = NewObject("menu"), *cursor = world.Create("cursor", menu, false);
  auto* sound = cursor->Add<AudioSource>();
  sound->clip = assets::Load<AudioClip>("Audio/Bgm/a.wav");
  cursor->Add<FocusSound>()->ancestor = menu;
  cursor->SetActive(true);
  const auto clicks = [&](float x) {
    cursor->SetLocalPosition({x, 0, 0});
    const int before = audio::TimesPlayed("a");
    Pass(0.1f);
    return audio::TimesPlayed("a") - before;
  };
  EXPECT_EQ(clicks(0.05f), 0);
  EXPECT_EQ(clicks(0.2f), 1);
  menu->SetLocalScale({0, 0, 0});
  EXPECT_EQ(clicks(5), 0);
  EXPECT_EQ(cursor->localPosition(), Vec3{});
}
