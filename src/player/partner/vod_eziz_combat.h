// Base of the partner's attacks and skills. During time stop, the player aims them.
#pragma once

#include "actors/states/state_combat.h"

namespace QV {

class VodEziz;

Vec3 HandsOf(const Character& role);  // where blows and knives start, and the point they aim at

class VodEzizStateCombat : public StateCombat {
 public:
  VodEziz* vodEziz = nullptr;
  float attackLen = 0;  // reach in the direction of the attack during time stop
  float backTime = 0;   // seconds that an attack during time stop goes on after the button was released

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void OnStart() override;
  void OnStop() override;
  void HideIndicator() override;  // hides it at once

  virtual bool IsReplayed() const;  // true: when started again during time stop, only the motion restarts
  void ResetBackTime();
  void ClearBackTime();
  bool CountBack();         // counts one step; true when the attack is over
  void ProtectForAWhile();  // makes her invincible for the time in the skill's row
  // Harms the targets `damageTime` times.
  void JiFengAttack(const std::vector<Character*>& hitTargetList, int damageTime);

 private:
  void FaceInTimeStop();
};

}  // namespace QV
