// Components that do one small thing each.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QVFw {

// Destroys its object after some seconds of game time.
class DestroySelf : public Component {
 public:
  int _destroySelfType = 0;  // 0: in any case; else only while the object stays active
  float _destroySelfTime = 1;
  RECORD(DestroySelf, _destroySelfType, _destroySelfTime)

  void OnStart() override;
  void InvokeDestroySelf();  // at once

 private:
  Routine DelayedDestroySelf();
};

}  // namespace QVFw

// Marks the targets of the shooting game.
class BaZi : public engine::Component {
 public:
  RECORD(BaZi)
};
