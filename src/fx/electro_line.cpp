#include "fx/electro_line.h"

#include "engine/core/random.h"
#include "engine/graphics/line_renderer.h"

namespace QV {

REGISTER(ElectroLine)

namespace {
constexpr int kBends = 12;
constexpr float kAside = 0.18f;
}  // namespace

void ElectroLine::OnFixedUpdate() {
  PATCHABLE(ElectroLine::OnFixedUpdate);
  auto* line = object().Get<LineRenderer>();
  if (!line || !target) return;
  const Vec3 from = object().position(), to = target->position();
  line->worldSpace = true;
  line->points = {from};
  for (int i = 1; i < kBends; ++i)
    line->points.push_back(Lerp(from, to, static_cast<float>(i) / kBends) +
                           Vec3{Random(-kAside, kAside), Random(-kAside, kAside), 0});
  line->points.push_back(to);
}

}  // namespace QV
