// Finds what the player clicks in the world. It works once it is registered with the host.
#pragma once

#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QV {

class RaycastObject : public Singleton<RaycastObject>, public IGameSubSystem {
 public:
  static RaycastObject* GetInstance();

  static inline bool _checkMove = false;  // while set, clicks mean nothing here
  Ref<Collider> hit;                      // under the last click on the world; may be nothing

  void update(float time) override;

 private:
  static const PerRun perRun_;
};

}  // namespace QV
