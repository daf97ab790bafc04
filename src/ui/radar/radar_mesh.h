// The filled shape of a chart with a few axes. Each axis leads from the centre to a pivot; a factor says how far along it
// the shape reaches, from 0 to 1.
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

  Ref<RadarOutLine> OutLine;  // may be none
  RECORD(RadarMesh, OutLine)

  std::vector<float> FigureFactor = std::vector<float>(arraySize);  // as it is drawn
  std::vector<float> UpFactor = std::vector<float>(arraySize);      // what a rise adds in each frame

  void Init(const std::vector<float>& Factor);
  void Rise(const std::vector<float>& Factor);  // from where it stands, in place of a rise that still runs

  void On_SetFactorSignal(int index, float curFactor);
  void On_SetFactorAll(const std::vector<float>& Factor);
  void On_SetFactorAdd(const std::vector<float>& Factor);
  std::vector<float> On_UpFactor(const std::vector<float>& Factor);

 private:
  Routine UpEeffect(std::vector<float> Factor);
  RoutineSlot rise_;
};

}  // namespace QV
