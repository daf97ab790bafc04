#include "app/audio/sound_player.h"

#include <nlohmann/json.hpp>

#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "framework/helper/device.h"
#include "pack/sound.h"

using namespace QV;

struct SoundPlayerTest : testing::Test {
  const std::string folder = testing::TempDir() + "sounds", data = assets::DataFolder(),
                    save = assets::SaveFolder();
  SoundPlayer* player = NewObject("sounds")->Add<SoundPlayer>();

  SoundPlayerTest() {
    assets::SetFolders(folder, folder);
    for (int i = 0; i < 12; ++i) {
      const std::string path = "Sound/" + std::to_string(i) + ".wav";
      WriteFile(
          folder + "/AssetBundles/" + assets::BundleName(std::string(assets::kRoot) + path),
          Bundle::Encode(
              {{path, ".wav", {}, pack::MakeSound({{"seconds", 1}, {"layers", {{{"wave", "noise"}}}}})}}));
    }
  }
  ~SoundPlayerTest() override {
    SystemConfig::SetSoundSwich(true);
    assets::SetFolders(data, save);
  }
  std::size_t Sources() { return player->object().InChildren<AudioSource>().size(); }
  void Pass(double seconds) {
    for (; seconds > 0; seconds -= 0.1) World::Get().Step(0.1);
  }
};

TEST_F(SoundPlayerTest, ShortSoundsOverlapAndReuseSources) {
  EXPECT_EQ(SoundPlayer::getInstance(), player);
  for (int i = 0; i < 3; ++i) {
    EXPECT_TRUE(player->playNoCacheSound("0.wav"));
    World::Get().Step(0.1);  // a sound plays only once per frame
  }
  EXPECT_EQ(Sources(), 3u);
  Pass(1.5);
  EXPECT_TRUE(player->playNoCacheSound("1.wav"));
  EXPECT_EQ(Sources(), 3u);
  Pass(1.5);
  for (int i = 2; i < 11; ++i) EXPECT_TRUE(player->playNoCacheSound(std::to_string(i) + ".wav"));
  Pass(1.5);
  EXPECT_EQ(Sources(), 9u);
  player->playNoCacheSound("11.wav");  // the cache was full: removes its sounds, and idle sources
  EXPECT_EQ(Sources(), 1u);
}

TEST_F(SoundPlayerTest, ChannelsPlayOneSoundEach) {
  EXPECT_TRUE(player->playInChannel("0.wav", "voice"));
  EXPECT_TRUE(player->playInChannel("1.wav", "voice"));
  EXPECT_TRUE(player->playInChannel("2.wav", "steps"));
  EXPECT_EQ(Sources(), 2u);
  player->unloadAllChnnel();
  EXPECT_EQ(Sources(), 0u);
  EXPECT_FALSE(player->playInChannel("none.wav", "voice"));
  SystemConfig::SetSoundSwich(false);
  EXPECT_FALSE(player->playInChannel("0.wav", "steps"));
  EXPECT_FALSE(player->playNoCacheSound("0.wav"));
  EXPECT_EQ(Sources(), 1u);
}
