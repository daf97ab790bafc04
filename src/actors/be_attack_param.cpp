#include "actors/be_attack_param.h"

#include "actors/character.h"
#include "engine/core/random.h"

namespace QV {

REGISTER(BeAttackParam)

void AttackParam::SetCrit(float rate, float damageRateBasic, float damageRateBuff) {
  PATCHABLE(AttackParam::SetCrit, rate, damageRateBasic, damageRateBuff);
  critRate += rate;
  critDamageRateBasic += damageRateBasic;
  critDamageRateBuff += damageRateBuff;
}

std::shared_ptr<BeAttackParam> BeAttackParam::Create(Character* attacker, int attackValue,
                                                     float beAttackedMove, EBeAttackEffect effectType) {
  PATCHABLE_STATIC(BeAttackParam::Create, maybe(attacker), attackValue, beAttackedMove, effectType);
  auto hit = std::make_shared<BeAttackParam>();
  hit->attacker = attacker;
  hit->attackValue = attackValue;
  hit->beAttackedMove = beAttackedMove;
  hit->effectType = effectType;
  return hit;
}

void BeAttackParam::SetCrit(float critRate, float damageRate) {
  PATCHABLE(BeAttackParam::SetCrit, critRate, damageRate);
  hitCrit = Random(0.0f, 1.0f) < critRate;
  critDamageRate = damageRate;
}

int BeAttackParam::GetAttackerId() const {
  PATCHABLE(BeAttackParam::GetAttackerId);
  return attacker ? attacker->CharacterId() : 0;
}

std::string BeAttackParam::GetAttackerGoName() const {
  PATCHABLE(BeAttackParam::GetAttackerGoName);
  return attacker ? attacker->object().name : "";
}

}  // namespace QV
