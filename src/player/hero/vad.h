// The game's hero: shoots with his nail gun and with the weapon that he chose, and strikes while he has nothing to shoot.
#pragma once

#include "player/hero/hero.h"
#include "player/hero/hero_states.h"

namespace QV {

class Vad : public Hero {
 public:
  RECORD(Vad)

  static const StateTable kStates;
  const StateTable& States() const override;
  void InitSkill() override;

  float leftBulletReloadTime = 0;     // seconds until the nail gun is loaded
  void FullBasicBullet();             // loads it when it is empty, which takes its time
  bool FullBasicBulletImmediately();  // what is being loaded is; false when nothing was

  void OnAwake() override;

 private:
  Routine LoadBasic(float seconds);
  RoutineSlot loading_;
  Ref<Object> modelBullet, reloadMark;  // below him; the mark turns while he loads
};

}  // namespace QV
