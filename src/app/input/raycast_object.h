// Finds what the player clicks in the world. Must be registered as a subsystem.
#pragma once

#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QV {

class RaycastObject : public Singleton<RaycastObject>, public IGameSubSystem {
 public:
  static RaycastObject* GetInstance();

  static inline bool _checkMove = false;  // ignores clicks while set
  Ref<Collider> hit;                      // under the latest click on the world; may be null

  void update(float time) override;

 private:
  static const PerRun perRun_;
};

}  // namespace QV
