/*
 * Runs one routine per hit that moves the object between two places while tinting all its sprites,
 * then puts both back. Begin ignores hits during a shake; a second routine could take the shifted
 * place for the resting one.
 */
#include "fx/be_attacked_effect.h"

#include <cmath>

#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"

namespace QV {

namespace {
constexpr int kHalfShakes = 6;
constexpr Vec3 kShakeOffset{0.01f, 0.01f, 0};
}  // namespace

bool BeAttackedEffect::IsShaking() const { return !shaking.Done(); }

void BeAttackedEffect::Begin() {
  if (shakeFrequence > 0 && !IsShaking()) shaking = Run(Shake());
}

Routine BeAttackedEffect::Shake() {
  const Vec3 place = object().localPosition();
  const auto paint = [this](const Color& color) {
    for (auto* picture : object().InChildren<SpriteRenderer>(true)) picture->color = color;
  };
  // At 25 half shakes a second, the 6 last 0.24 seconds; the odd ones are shifted.
  for (float time = 0; time * shakeFrequence < kHalfShakes; time += FrameTime()) {
    const bool away = static_cast<int>(time * shakeFrequence) % 2 == 1;
    object().SetLocalPosition(away ? place + kShakeOffset : place);
    const float flash = std::abs(std::fmod(time * tSpeed, 2.0f) - 1);  // 1, 0, 1 …
    paint({1, 1 - 0.5f * flash, 1 - 0.5f * flash, 1});
    co_await NextFrame{};
  }
  object().SetLocalPosition(place);
  paint({});
}

}  // namespace QV
