// The base of the hero's attack states, and the numbers of states that other code starts.
#pragma once

#include "actors/states/shared_states.h"
#include "data/enums/names.h"

namespace QV {

class Hero;

inline constexpr auto kClimbing = static_cast<ERoleState>(102);
inline constexpr auto kGuardianOath = static_cast<ERoleState>(101);
inline constexpr auto kSpecialAttack = static_cast<ERoleState>(202);

// Base of all his attacks. With a sword equipped, blows get other effects and can be charged.
class HeroStateCombat : public StateCombat {
 public:
  Hero* hero = nullptr;
  bool chargeFinished = false;
  bool hasForward = false;  // AttackMove() was called for this blow

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void OnStart() override;
  void SetChargeFinished() override;
  void HandleHarm(const std::vector<Character*>& targets) override;
  float CaculateAttackBuff() override;
  bool HandleVadHit();  // strikes a blow; true when somebody was hit
  void AttackMove();    // steps forward, once per blow
  // Called when X is pressed or held. Returns true when the state has handled it.
  virtual bool OnAttackButton(bool pressed);
};

}  // namespace QV
