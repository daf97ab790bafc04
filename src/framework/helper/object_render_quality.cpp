/*
 * Fits an effect to the device's quality level, which picks a row with a visibility flag and a
 * particle setting. Where the flag is off, every component of the object is disabled and nothing
 * else happens. Otherwise the present particle values are stored before new ones are written,
 * because setParticle falls back on them.
 */
#include "framework/helper/object_render_quality.h"

#include "engine/graphics/particle_system.h"
#include "framework/helper/device.h"

namespace QV {

void ObjectRenderQuality::OnCreate() { setRender(); }

void ObjectRenderQuality::setRender() {
  // The order of the rows must follow the numbers of the quality levels, since the level serves as
  // the index.
  const struct {
    bool shown;
    const ParticleConfig& config;
  } levels[] = {{_RenderInLowMode, _particleConfigInLowMode},
                {_RenderInNormalMode, _particleConfigInNormalMode},
                {_RenderInHighMode, _particleConfigInHighMode},
                {_RenderInVeryHighMode, _particleConfigInVeryHighMode}};
  const auto level = static_cast<std::size_t>(Device::getRenderQualityLevle());
  if (level >= std::size(levels)) return;
  if (!levels[level].shown) return setScriptEnable(false);
  const auto* particles = object().Get<ParticleSystem>();
  if (!particles) return;
  _orgParticleConfig = {particles->rate, particles->maxParticles};
  setParticle(levels[level].config);
}

void ObjectRenderQuality::setScriptEnable(bool enable) {
  for (Component* part : object().components()) part->SetEnabled(enable);
}

void ObjectRenderQuality::setParticle(const ParticleConfig& config) {
  auto* particles = object().Get<ParticleSystem>();
  if (!particles) return;
  // One 0 discards the pair: a rate of 20 with a maximum of 0 brings back both stored values.
  const bool own = config._emissionRate == 0 || config._maxParticles == 0;
  const ParticleConfig& used = own ? _orgParticleConfig : config;
  particles->rate = used._emissionRate;
  particles->maxParticles = used._maxParticles;
}

}  // namespace QV
