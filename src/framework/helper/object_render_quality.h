// Shows an effect only on devices that can draw it well, with as many particles as they bear.
#pragma once

#include "framework/names.h"

namespace QV {

struct ParticleConfig {
  float _emissionRate = 0;  // a second
  int _maxParticles = 0;    // either 0: as the effect was made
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

  void setRender();                   // as the level is now; what it hides stays hidden
  void setScriptEnable(bool enable);  // everything on its object, this too
  void OnCreate() override;

 private:
  void setParticle(const ParticleConfig& config);
  ParticleConfig _orgParticleConfig;
};

}  // namespace QV
