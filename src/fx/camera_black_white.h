// The look of stopped time: a print in gray dots that spreads over the picture from its middle.
#pragma once

#include "engine/core/object.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace engine {
class Material;
}

namespace QV {

// Spreads from the start whenever it is enabled.
class CameraBlackWhite : public Component {
 public:
  float DotSize = 0.15f;                          // 0: no dots
  float _SmoothStart = 0.02f, _SmoothEnd = 0.1f;  // range of saturation in which gray ends
  Color _Color{1, 0, 0, 1};                       // colour of the line that runs ahead of the print
  float thickness = 0;                            // of that line, in thousandths of the picture's height
  float _Radius = 0;                              // how far the print has spread, in hundredths
  float _Blur = 50;                               // how sharp the edge of the print is
  float time = 0.57f;                             // seconds of each phase; the last one is slower
  RECORD(CameraBlackWhite, DotSize, _SmoothStart, _SmoothEnd, _Color, thickness, _Radius, _Blur, time)

  void Show(Material& screen) const;
  void OnEnable() override;
  void OnDisable() override;

 private:
  Routine Spread();
  RoutineSlot spreading;
};

// While enabled, its camera draws only what has a shader marked "CanBeReplace", and draws it with this shader.
class TimeStopCameraNeed : public Component {
 public:
  std::string ReplacementShader;  // empty: nothing changes
  RECORD(TimeStopCameraNeed, ReplacementShader)

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace QV
