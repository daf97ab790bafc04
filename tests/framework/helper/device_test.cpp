/*
 * Checks that settings survive a restart, and how a reported processor speed becomes a render
 * quality. The first test moves the data and save folders to a temporary one and puts them back at
 * the end, since they hold for the whole process.
 */
#include "framework/helper/device.h"

#include <filesystem>

#include "engine/assets/assets.h"
#include "engine/platform/preferences.h"

using namespace QV;

TEST(SystemConfig, KeepsItsSwitches) {
  const std::string data = assets::DataFolder(), save = assets::SaveFolder();
  const std::string folder = testing::TempDir() + "system_config";
  assets::SetFolders(folder, folder);

  SystemConfig::init();
  EXPECT_EQ(preferences::Int("NetPlayerShowSwich"), 1);
  int calls = 0;
  SystemConfig::_callbackSound = [&] { ++calls; };
  SystemConfig::SetSoundSwich(false);
  SystemConfig::SetRenderquality(Renderquality::High);
  // Just the sound switch calls this callback; setting the quality does not.
  EXPECT_EQ(calls, 1);
  // Plays the restart: the switch falls back to its initial true, until init reads the saved
  // false.
  ResetAll();
  EXPECT_TRUE(SystemConfig::soundSwich());
  SystemConfig::init();
  EXPECT_FALSE(SystemConfig::soundSwich());
  EXPECT_TRUE(SystemConfig::musicSwich());
  EXPECT_EQ(Device::getRenderQualityLevle(), Renderquality::High);

  assets::SetFolders(data, save);
  std::filesystem::remove_all(folder);
}

TEST(Device, JudgesPhonesByTheirReports) {
  Device device;
  // The limits belong to the lower quality, so 1500000 is still Low. A report that is no number
  // gives Normal.
  const std::pair<const char*, Renderquality> kCases[] = {{"1500000", Renderquality::Low},
                                                          {"1500001", Renderquality::Normal},
                                                          {"fast", Renderquality::Normal},
                                                          {"2000001", Renderquality::High}};
  for (const auto& [report, quality] : kCases) {
    device.onGetMaxCpuFreq(report);
    EXPECT_EQ(Device::getAndroidDefaultRenderQuality(), quality);
  }
}
