#include "actors/be_attack_param.h"

#include "actors/character.h"
#include "engine/core/random.h"

namespace QV {

void AttackParam::SetCrit(float rate, float damageRateBasic, float damageRateBuff) {
  critRate += rate;
  critDamageRateBasic += damageRateBasic;
  critDamageRateBuff += damageRateBuff;
}

std::shared_ptr<BeAttackParam> BeAttackParam::Create(Character* attacker, int attackValue,
                                                     float beAttackedMove, EBeAttackEffect effectType) {
  auto hit = std::make_shared<BeAttackParam>();
  hit->attacker = attacker;
  hit->attackValue = attackValue;
  hit->beAttackedMove = beAttackedMove;
  hit->effectType = effectType;
  return hit;
}

void BeAttackParam::SetCrit(float critRate, float damageRate) {
  hitCrit = Random(0.0f, 1.0f) < critRate;
  critDamageRate = damageRate;
}

int BeAttackParam::GetAttackerId() const { return attacker ? attacker->CharacterId() : 0; }

std::string BeAttackParam::GetAttackerGoName() const { return attacker ? attacker->object().name : ""; }

}  // namespace QV
