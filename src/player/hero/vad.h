// The game's hero: shoots with the nail gun and the chosen weapon, and strikes while the gun reloads.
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
  void FullBasicBullet();             // starts reloading the nail gun
  bool FullBasicBulletImmediately();  // ends a running reload; false when there is none

  void OnAwake() override;

 private:
  Routine LoadBasic(float seconds);
  RoutineSlot loading_;
  Ref<Object> modelBullet, reloadMark;  // below the hero; reloadMark turns while he reloads
};

}  // namespace QV
