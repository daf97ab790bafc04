// The filled shape of a chart with several axes. Each axis leads from the centre to a pivot; a factor from 0 to 1 says
// how far along the axis the shape reaches.
#pragma once

#include <vector>

#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class RadarShape : public MeshWidget {
 public:
  Ref<Object> Center;
  std::vector<Ref<Object>> Pivot;
  RECORD(RadarShape, Center, Pivot)

  static Vec3 Sample(const Object& start, const Object& end, float factor);  // in their parent's space

 protected:
  void WriteMesh(const std::vector<float>& factors);
};

// A darker shape behind the chart, whose pivots stand a little farther out.
class RadarOutLine : public RadarShape {
 public:
  std::vector<float> mmFactor;
  RECORD(RadarOutLine, mmFactor)

  void Init();
  void SetValues(int index, float Value);
};

class RadarMesh : public RadarShape {
 public:
  static constexpr int arraySize = 3;    // axes
  static constexpr int upInterval = 40;  // frames that a rise takes

  Ref<RadarOutLine> OutLine;  // may be null
  RECORD(RadarMesh, OutLine)

  std::vector<float> FigureFactor = std::vector<float>(arraySize);  // as drawn
  std::vector<float> UpFactor = std::vector<float>(arraySize);      // what a rise adds in each frame

  void Init(const std::vector<float>& Factor);
  void Rise(const std::vector<float>& Factor);  // grows from the current shape, in place of another rise

  void On_SetFactorSignal(int index, float curFactor);
  void On_SetFactorAll(const std::vector<float>& Factor);
  void On_SetFactorAdd(const std::vector<float>& Factor);
  std::vector<float> On_UpFactor(const std::vector<float>& Factor);

 private:
  Routine UpEeffect(std::vector<float> Factor);
  RoutineSlot rise_;
};

}  // namespace QV
