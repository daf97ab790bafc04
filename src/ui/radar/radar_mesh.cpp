#include "ui/radar/radar_mesh.h"

#include <algorithm>

#include "engine/assets/template.h"

namespace QV {

static const engine::CanBeEmpty optional(RadarMesh::description(), {"OutLine"});

constexpr float kShade = 0.85f;

static bool IsAxis(int index) { return index >= 0 && index < RadarMesh::arraySize; }
static int AxesOf(const std::vector<float>& factors) {
  return std::min(static_cast<int>(factors.size()), RadarMesh::arraySize);
}

Vec3 RadarShape::Sample(const Object& start, const Object& end, float factor) {
  const Vec3 from = start.localPosition();
  return from + (end.localPosition() - from) * std::clamp(factor, 0.0f, 1.0f);
}

void RadarShape::WriteMesh(const std::vector<float>& factors) {
  vertices.clear();
  triangles.clear();
  const std::size_t axes = std::min(Pivot.size(), factors.size());
  for (std::size_t i = 0; i < axes; ++i) {
    const float shade = i == 0 ? 1 : kShade;  // the light falls from above
    const std::uint32_t tone = Color{color.r * shade, color.g * shade, color.b * shade, color.a}.Packed();
    const auto add = [&](Vec3 place) {
      triangles.push_back(static_cast<std::uint16_t>(vertices.size()));
      vertices.push_back({place, {}, tone});
    };
    add(Center->localPosition());
    for (const std::size_t axis : {i, (i + 1) % axes}) add(Sample(*Center, *Pivot[axis], factors[axis]));
  }
}

// --- Outline

void RadarOutLine::Init() { object().SetActive(true); }

void RadarOutLine::SetValues(int index, float Value) {
  if (!IsAxis(index)) return;
  mmFactor.resize(RadarMesh::arraySize);
  mmFactor[index] = Value;
  WriteMesh(mmFactor);
}

// --- Figure

void RadarMesh::Init(const std::vector<float>& Factor) {
  if (OutLine) OutLine->Init();
  object().SetActive(true);
  On_SetFactorAll(Factor);
}

void RadarMesh::On_SetFactorSignal(int index, float curFactor) {
  if (!IsAxis(index)) return;
  FigureFactor[index] = curFactor;
  if (OutLine) OutLine->SetValues(index, curFactor);
  WriteMesh(FigureFactor);
}

void RadarMesh::On_SetFactorAll(const std::vector<float>& Factor) {
  for (int i = 0; i < AxesOf(Factor); ++i) On_SetFactorSignal(i, Factor[i]);
}

void RadarMesh::On_SetFactorAdd(const std::vector<float>& Factor) {
  for (int i = 0; i < AxesOf(Factor); ++i) On_SetFactorSignal(i, FigureFactor[i] + Factor[i]);
}

std::vector<float> RadarMesh::On_UpFactor(const std::vector<float>& Factor) {
  for (int i = 0; i < AxesOf(Factor); ++i) UpFactor[i] = (Factor[i] - FigureFactor[i]) / upInterval;
  return UpFactor;
}

void RadarMesh::Rise(const std::vector<float>& Factor) { rise_.Run(this, UpEeffect(Factor)); }

Routine RadarMesh::UpEeffect(std::vector<float> Factor) {
  On_UpFactor(Factor);
  for (int left = upInterval; left > 1; --left) {
    On_SetFactorAdd(UpFactor);
    co_await NextFrame{};
  }
  On_SetFactorAll(Factor);
}

}  // namespace QV
