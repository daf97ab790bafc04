// The base of the partner's attacks and skills. While time stands still, the player aims them.
#pragma once

#include "actors/states/state_combat.h"

namespace QV {

class VodEziz;

Vec3 HandsOf(const Character& role);  // where blows and knives come from, and go to

class VodEzizStateCombat : public StateCombat {
 public:
  VodEziz* vodEziz = nullptr;
  float attackLen = 0;  // how far it reaches there, with time stopped
  float backTime = 0;   // seconds that an attack in stopped time goes on without the button

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void OnStart() override;
  void OnStop() override;
  void HideIndicator() override;  // at once

  virtual bool Replays() const;  // released again in stopped time, it only begins its motion anew
  void ResetBackTime();
  void ClearBackTime();
  void ProtectForAWhile();  // nothing hurts her, as long as her row says
  void JiFengAttack(const std::vector<Character*>& hitTargetList, int damageTime);  // so many hits

 private:
  void FaceInTimeStop();
};

}  // namespace QV
