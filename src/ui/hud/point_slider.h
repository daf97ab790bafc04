// Bars that show their picture once for each point.
#pragma once

#include <array>

#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class PointSlider : public TextureWidget {
 public:
  float length = 100;  // width when full, in layout units
  float maxValue = 1;  // points when full
  RECORD(PointSlider, length, maxValue)

  void UpdateValue(int point);

 protected:
  void OnCreate() override;
  void SetValue(float value);

 private:
  float value_ = 0;
};

// The partner's knives.
class KnifeSlider : public PointSlider {
 public:
  RECORD(KnifeSlider)
  void UpdateValue(int max, int num);
};

NAMED_ENUM(HPSliderType, 头顶 = 0, UI长条)

// A bar of life, whose colour shows how much is left.
class HPSlider : public PointSlider {
 public:
  HPSliderType sliderType = HPSliderType::头顶;
  bool hasBorder = false;
  bool hasSection = false;  // false: always red
  RECORD(HPSlider, sliderType, hasBorder, hasSection)

  void Init();  // fills the bar, and sizes it for its kind
  void UpdateValue(float ratio);

 protected:
  void OnCreate() override;

 private:
  std::array<std::shared_ptr<Texture>, 3> pictures_;  // for little, half and much life
};

}  // namespace QV
