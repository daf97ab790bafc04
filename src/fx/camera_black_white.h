// The look of stopped time: a print in gray dots that spreads over the picture from its middle.
#pragma once

#include "engine/core/object.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Material;
}

namespace QV {

// Spreads anew whenever it is switched on. Lengths are hundredths of the picture's height.
class CameraBlackWhite : public Component {
 public:
  float DotSize = 0.15f;                          // 0: no dots
  float _SmoothStart = 0.02f, _SmoothEnd = 0.1f;  // how much colour something may have to count as gray
  Color _Color{1, 0, 0, 1};                       // of the line that runs ahead
  float thickness = 0;                            // of that line
  float _Radius = 0;                              // how far it has come
  float _Blur = 50;                               // how sharp its end is
  float time = 0.57f;                             // seconds of each part of its way
  RECORD(CameraBlackWhite, DotSize, _SmoothStart, _SmoothEnd, _Color, thickness, _Radius, _Blur, time)

  void Show(Material& screen) const;
  void OnEnable() override;
  void OnDisable() override;

 private:
  Routine Spread();
  RoutineSlot spreading;
};

// While it is enabled, its camera draws with that shader, and only what has a shader marked "CanBeReplace".
class TimeStopCameraNeed : public Component {
 public:
  std::string ReplacementShader;  // empty: nothing changes
  RECORD(TimeStopCameraNeed, ReplacementShader)

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace QV
