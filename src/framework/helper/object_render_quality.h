// Shows an effect only at the quality levels that allow it, with a number of particles for each level.
#pragma once

#include "framework/names.h"

namespace QV {

struct ParticleConfig {
  float _emissionRate = 0;  // particles per second
  int _maxParticles = 0;    // when either is 0, the effect keeps its present values
  RECORD(ParticleConfig, _emissionRate, _maxParticles)
};

class ObjectRenderQuality : public Component {
 public:
  bool _RenderInLowMode = false, _RenderInNormalMode = false, _RenderInHighMode = true,
       _RenderInVeryHighMode = true;
  ParticleConfig _particleConfigInLowMode, _particleConfigInNormalMode, _particleConfigInHighMode,
      _particleConfigInVeryHighMode;
  RECORD(ObjectRenderQuality, _RenderInLowMode, _RenderInNormalMode, _RenderInHighMode, _RenderInVeryHighMode,
         _particleConfigInLowMode, _particleConfigInNormalMode, _particleConfigInHighMode,
         _particleConfigInVeryHighMode)

  void setRender();                   // applies the current quality level; hidden effects stay hidden
  void setScriptEnable(bool enable);  // all components of its object, this one too
  void OnCreate() override;

 private:
  void setParticle(const ParticleConfig& config);
  ParticleConfig _orgParticleConfig;
};

}  // namespace QV
