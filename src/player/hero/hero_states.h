// The base of what a hero does in a fight, and the states that others ask for.
#pragma once

#include "actors/states/shared_states.h"
#include "data/enums/names.h"

namespace QV {

class Hero;

inline constexpr auto kClimbing = static_cast<ERoleState>(102);
inline constexpr auto kGuardianOath = static_cast<ERoleState>(101);
inline constexpr auto kSpecialAttack = static_cast<ERoleState>(202);

// The base of all his attacks. A sword among his weapons changes what a blow does; it can be charged.
class HeroStateCombat : public StateCombat {
 public:
  Hero* hero = nullptr;
  bool chargeFinished = false;
  bool hasForward = false;  // the step that goes with the blow was made

  void Init(RoleCharacter& character, ERoleState roleState) override;
  void OnStart() override;
  void SetChargeFinished() override;
  void HandleHarm(const std::vector<Character*>& targets) override;
  float CaculateAttackBuff() override;
  bool HandleVadHit();  // of a blow; whether it hit anybody
  void AttackMove();    // once a blow
  // X is pressed, or held. True when the state knows what to do about that.
  virtual bool OnAttackButton(bool pressed);
};

}  // namespace QV
