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

  void FullBasicBullet();             // loads the empty nail gun, which takes its time
  bool FullBasicBulletImmediately();  // what is being loaded is; false when nothing was

  void OnAwake() override;

 private:
  float Loading() const;
  Routine ShowLoading(float seconds);
  Ref<Object> modelBullet, reloadMark;  // below him; the mark turns while he loads
};

// One blow after the other, each with a step forward. Another press of the button during a blow leads to the next one.
class VadStateAttack : public HeroStateCombat {
 public:
  void OnStart() override;
  void MyUpdate() override;
  bool HandleHit() override;
  void OnStop() override;
  void NextState() override;
  bool OnAttackButton(bool pressed) override;
  void GoOn();  // with the next blow, once this one is over

 private:
  bool cameraReset = false;  // the last blow drew the camera near
};

}  // namespace QV
