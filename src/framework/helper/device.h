// Quality settings, facts about the device, and the version of the game.
#pragma once

#include <functional>
#include <string>
#include <unordered_map>

#include "engine/core/component.h"
#include "engine/core/run.h"
#include "framework/names.h"

namespace QV {

NAMED_ENUM(Renderquality, Low = 0, Normal, High, VeryHigh)

NAMED_ENUM(BuildArgsEnum, First = 10, ApplicationVer, ServerId, SDK, BuildTarget, IsDevMode, IsBuildAB,
           BundleId, Package_Filename, ServerEnv, BuildVer, IsCreateResUpdatePackage, LastResVer,
           IsUpdateTest)

// Settings that are stored on this machine, and the configuration of the build. Setters store the new value.
class SystemConfig {
 public:
  static void init();  // reads the settings; before that they have their defaults

  static bool soundSwich();
  static void SetSoundSwich(bool on);
  static bool musicSwich();
  static void SetMusicSwich(bool on);
  static Renderquality renderquality();
  static void SetRenderquality(Renderquality quality);
  static bool isUserSetRenderQuality();
  static void setAnisotropicFilter();
  static void setSceneDetail();
  static bool IsNeedSaveMemory();

  static inline std::function<void()> _callbackSound, _callbackMusic;  // called after a change

  static inline std::string ServerEnv = "prd";
  static void loadConf();
  static std::string getConfig(const std::string& name);  // empty when there is none

 private:
  static inline bool soundSwich_ = true, musicSwith_ = true, netPlayerShowSwith_ = true;
  static inline Renderquality renderquality_ = Renderquality::Normal;
  static inline std::unordered_map<std::string, std::string> configs_;
  static const PerRun perRun_;
};

class Device : public Component {
 public:
  RECORD(Device)

  static inline int CPUfreq_ = 0, ProcessMem = 0;  // as the phone reports them
  static inline bool _isMemoryNotMuch = false;

  void onGetMaxCpuFreq(const std::string& freq);
  void onGetMemory(const std::string& memory);

  static Renderquality getAndroidDefaultRenderQuality();
  static Renderquality getRenderQualityLevle();
  static void setTextureQuality();
  static float GetBatteryLevel();  // 0..1; 1 when unknown
};

struct ApplicationVer {
  static constexpr std::uint64_t UInt64Ver = 1;
  static std::string ShortStringVersion();  // as shipped, see setup_config.cpp; empty when it cannot be read
  static std::string StringVersion();       // with the number of the build
};

}  // namespace QV
