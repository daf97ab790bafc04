// The sniper's rifle: a sight that snaps to enemies, and one shot when the button is let go. The sight's own clip says
// when the shot is a critical one. Once its maker has learned to, it fires by itself whenever the sight is charged.
#pragma once

#include "player/hero/shooting.h"

namespace QV {

class VadStateJuJi : public VadStateAim {
 public:
  bool allowQuickShooting = false;                   // it fires by itself
  bool quickShooting = false;                        // the sight was charged when it was looked at last
  float nowQuickDuration = 0, quickDurationMax = 0;  // seconds until the next one, and between two

  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
  void AimMotion(bool motionEnd) override;
  void CreateTarget() override;
  void EnableTargetIcon() override;
  void DrawMotion() override;
  void AimTarget(bool active) override;
  void AimShooting() override;
  void AimChange() override;

 private:
  void FollowTargetEnemy();
  void PutAway();
  void StartShooting();
  std::vector<Character*> FindTargets(Vec3 place);  // and the enemy that he aims at
  Routine BulletShooting(int shootingCount, Vec3 targetPos, std::vector<Ref<Character>> hitList,
                         std::shared_ptr<AttackParam> attackParam);
};

}  // namespace QV
