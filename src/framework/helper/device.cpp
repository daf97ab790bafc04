/*
 * Keeps the player's settings and the build's configuration in static fields, and derives quality
 * levels from what the device reports. SystemConfig::init fills the fields from the stored
 * preferences and the configuration file; the getters then answer from memory. Each setter changes
 * its field before anything else, so callbacks and quality switches already work with the new
 * value. Device turns the texts that it receives into numbers, on which the default quality
 * depends together with the machine's memory.
 */
#include "framework/helper/device.h"

#include <pugixml.hpp>

#include "engine/assets/assets.h"
#include "engine/graphics/texture_quality.h"
#include "engine/platform/machine.h"
#include "engine/platform/preferences.h"
#include "framework/helper/text.h"

namespace QV {

// --- SystemConfig

const PerRun SystemConfig::perRun_(soundSwich_, musicSwith_, netPlayerShowSwith_, renderquality_,
                                   _callbackSound, _callbackMusic, ServerEnv, configs_);

void SystemConfig::init() {
  // A switch that was never stored is written as 1, so it starts switched on. Any stored value
  // other than 1 counts as off.
  const auto read = [](const char* name) {
    if (!preferences::Has(name)) preferences::Set(name, 1);
    return preferences::Int(name) == 1;
  };
  soundSwich_ = read("SoundSwich");
  musicSwith_ = read("MusicSwich");
  netPlayerShowSwith_ = read("NetPlayerShowSwich");
  // The default is not stored here, unlike that of the switches: isUserSetRenderQuality has to
  // stay false until SetRenderquality is called.
  renderquality_ =
      static_cast<Renderquality>(preferences::Int("Renderquality", static_cast<int>(renderquality_)));
  setSceneDetail();
  // Has to come before getConfig, which looks only at the entries loaded so far.
  loadConf();
  ServerEnv = getConfig("ServerEnv");
}

bool SystemConfig::soundSwich() { return soundSwich_; }

void SystemConfig::SetSoundSwich(bool on) {
  soundSwich_ = on;
  // The callback runs after the field has changed, so it can ask soundSwich() for the new state,
  // but before the preference is stored.
  if (_callbackSound) _callbackSound();
  preferences::Set("SoundSwich", on);
}

bool SystemConfig::musicSwich() { return musicSwith_; }

void SystemConfig::SetMusicSwich(bool on) {
  musicSwith_ = on;
  if (_callbackMusic) _callbackMusic();
  preferences::Set("MusicSwich", on);
}

Renderquality SystemConfig::renderquality() { return renderquality_; }

void SystemConfig::SetRenderquality(Renderquality quality) {
  renderquality_ = quality;
  preferences::Set("Renderquality", static_cast<int>(quality));
  setAnisotropicFilter();
  setSceneDetail();
}

bool SystemConfig::isUserSetRenderQuality() { return preferences::Has("Renderquality"); }

void SystemConfig::setAnisotropicFilter() {
  // Applies to High and VeryHigh; it relies on the order of the enum's values.
  TextureQuality::anisotropic = renderquality_ >= Renderquality::High;
}

// At low quality, 3D scenes are drawn with about a third of the pixels.
void SystemConfig::setSceneDetail() {
  // A factor of 0.6 on both width and height leaves 0.36 of the pixels.
  TextureQuality::depthScale = renderquality_ == Renderquality::Low ? 0.6f : 1;
}

bool SystemConfig::IsNeedSaveMemory() { return Device::_isMemoryNotMuch; }

// The second file is tried only if the first cannot be loaded; without either, configs_ stays as
// it is. Reading stops at the first repeated name, keeping its earlier value and the entries
// before it. The map therefore has to be empty beforehand: loading the same file again would stop
// at its first entry.
void SystemConfig::loadConf() {
  auto text = assets::Load<TextAsset>("Config/SysConf.txt");
  if (!text) text = assets::Load<TextAsset>("Config/SysConfEditor.txt");
  if (!text) return;
  pugi::xml_document xml;
  if (const auto result = xml.load_string(text->bytes.c_str()); !result)
    return LogError(text->path + ": " + result.description());
  for (const pugi::xml_node value : xml.document_element().children()) {
    const std::string name = value.attribute("name").value();
    if (!configs_.emplace(name, value.attribute("val").value()).second)
      return LogError(text->path + ": " + name + " occurs twice");
  }
}

std::string SystemConfig::getConfig(const std::string& name) {
  const auto found = configs_.find(name);
  return found == configs_.end() ? "" : found->second;
}

// --- Device

static const PerRun perRun(Device::CPUfreq_, Device::ProcessMem, Device::_isMemoryNotMuch,
                           TextureQuality::anisotropic, TextureQuality::halfSize, TextureQuality::depthScale);

// Megabytes of main and graphics memory together: phones have one memory for everything.
static int Memory() { return machine::Get().memory + machine::Get().graphicsMemory; }

// A text that is not a number is logged and leaves the old value in place.
static void Report(const std::string& text, const char* name, int& to) {
  if (const auto number = ParseNumber<int>(text))
    to = *number;
  else
    Log(name + (" = " + text));
}

void Device::onGetMaxCpuFreq(const std::string& freq) { Report(freq, "cpu freq", CPUfreq_); }

void Device::onGetMemory(const std::string& memory) { Report(memory, "RSSMemory_", ProcessMem); }

// Both limits for Low are inclusive, and either one suffices: a frequency of 1,800,000 gives
// Normal with 2048 MB but Low with 512 MB. Until a frequency has been reported it is 0, which also
// gives Low. VeryHigh is never chosen here.
Renderquality Device::getAndroidDefaultRenderQuality() {
  if (CPUfreq_ <= 1'500'000 || Memory() <= 512) return Renderquality::Low;
  return CPUfreq_ <= 2'000'000 ? Renderquality::Normal : Renderquality::High;
}

Renderquality Device::getRenderQualityLevle() { return SystemConfig::renderquality(); }

void Device::setTextureQuality() { TextureQuality::halfSize = Memory() <= 1024; }

float Device::GetBatteryLevel() { return machine::Battery(); }

// --- ApplicationVer

std::string ApplicationVer::StringVersion() {
  // With a short version of 2.3, a BuildVer of 45 gives 2.3.45, and a missing one gives 2.3.1. The
  // configuration has to be loaded before.
  const std::string build = SystemConfig::getConfig("BuildVer");
  return ShortStringVersion() + "." + (build.empty() ? "1" : build);
}

}  // namespace QV
