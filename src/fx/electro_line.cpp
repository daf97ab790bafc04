#include "fx/electro_line.h"

#include "engine/graphics/particle_system.h"

namespace QV {

namespace {

constexpr float kStripWidth = 0.2f;  // sparks fly there

// The particles below it. In their own space the target lies to the left.
struct Part {
  const char* name;
  bool isBand;      // one particle is as long as the way; else particles come anywhere on it,
  float share = 1;  // or on this much of it
};
constexpr Part kParts[] = {{"Electro_Line_01 (1)", true}, {"Electro_Side_lt2_01", true},
                           {"Electro_Side_lt3_01", true}, {"Electro_p2_glow2_01", false, 0.5f},
                           {"Electro_p4_sp_01", false},   {"Electro_p5_sp_02", false},
                           {"Electro_p6_sp_02", false}};
constexpr const char* kTargetGlow = "Electro_p2_glow_01";

}  // namespace

void ElectroLine::OnFixedUpdate() {
  if (!target) return;
  const Vec3 from = object().position(), to = target->position();
  if (Object* glow = object().Find(kTargetGlow)) glow->SetPosition(to);
  const float way = Distance(from, to);
  for (const Part& part : kParts) {
    auto* particles = object().Find<ParticleSystem>(part.name);
    if (!particles) continue;
    particles->shapePosition = {-way / 2, 0};
    if (part.isBand)
      particles->size.x = way;
    else
      particles->shapeScale = {way * part.share, kStripWidth};
  }
  object().SetAngle(AngleOf((to - from).XY()) - 90);  // the parts themselves are turned by another -90°
}

}  // namespace QV
