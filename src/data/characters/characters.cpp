#include <cmath>

#include "data/characters/attributes.h"
#include "data/characters/buffs.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(RoleAttribute, PlayerAttribute, BuffInfo, RoleInfo)

// --- Attributes

int RoleAttribute::GetATK() const {
  PATCHABLE(RoleAttribute::GetATK);
  return ATKBase + ATKAddition;
}

int RoleAttribute::CalculateATK(int atkValue, float defIncrease) const {
  PATCHABLE(RoleAttribute::CalculateATK, atkValue, defIncrease);
  const int left = engine::Value(std::nearbyint((1 - (DEFBase + defIncrease)) * atkValue)).As<int>();
  engine::Log("减伤伤害" + std::to_string(left) + "=伤害" + std::to_string(atkValue) + "*(1-(基础减伤" +
              engine::Value(DEFBase).ToText() + "+减伤加成" + engine::Value(defIncrease).ToText() + ")");
  return left;
}

bool RoleAttribute::IsHardStraight(int beATK, float toughnessIncrease, int totalMaxHp) const {
  PATCHABLE(RoleAttribute::IsHardStraight, beATK, toughnessIncrease, totalMaxHp);
  const float ratio = static_cast<float>(beATK) * 100 / static_cast<float>(totalMaxHp);
  const float total = ToughnessBase + toughnessIncrease;
  engine::Log("伤害比例" + engine::Value(ratio).ToText() + "%，技能附加韧性" +
              engine::Value(toughnessIncrease).ToText() + "%，总韧性" + engine::Value(total).ToText() + "%");
  return ratio >= total;
}

std::shared_ptr<PlayerAttribute> PlayerAttribute::Create(int characterId) {
  PATCHABLE_STATIC(PlayerAttribute::Create, characterId);
  auto attribute = std::make_shared<PlayerAttribute>();
  attribute->characterId = characterId;
  attribute->Level = 1;
  return attribute;
}

void PlayerAttribute::SetBaseValue(const PlayerLevelTable& row) {
  PATCHABLE(PlayerAttribute::SetBaseValue, row);
  HPBase = row.hp;
  MoveSpeedBase = row.moveSpeed;
  ATKBase = row.atk;
  ATKSpeedBase = row.atkSpeed;
  DEFBase = row.def;
  ToughnessBase = row.toughness;
  ShieldBase = row.shield;
  MissRateBase = row.avoidRate;
  GasBase = row.gas;
  KnifeBase = row.knife;
}

// --- Buffs

std::shared_ptr<BuffInfo> BuffInfo::Create(const BuffTable& row) {
  PATCHABLE_STATIC(BuffInfo::Create, row);
  auto buff = std::make_shared<BuffInfo>();
  buff->id = row.id;
  buff->leftTime = row.time;
  buff->table = std::make_shared<BuffTable>(row);
  buff->enable = true;
  return buff;
}

bool RoleInfo::HasBuff(EBuff eBuff) const {
  PATCHABLE(RoleInfo::HasBuff, eBuff);
  return GetBuffCount(eBuff) > 0;
}

int RoleInfo::GetBuffCount(EBuff eBuff) const {
  PATCHABLE(RoleInfo::GetBuffCount, eBuff);
  const auto* buffs = buffDic.find(static_cast<std::uint32_t>(eBuff));
  return buffs ? static_cast<int>(buffs->size()) : 0;
}

std::shared_ptr<BuffInfo> RoleInfo::GetBuff(EBuff eBuff) const {
  PATCHABLE(RoleInfo::GetBuff, eBuff);
  const auto* buffs = buffDic.find(static_cast<std::uint32_t>(eBuff));
  if (!buffs || buffs->size() != 1) return nullptr;
  const auto& only = buffs->begin()->value;
  return only && only->table && only->table->stackCount < 2 ? only : nullptr;
}

float RoleInfo::GetBuffAttack() const {
  PATCHABLE(RoleInfo::GetBuffAttack);
  float sum = 0;
  for (const auto& [id, buffs] : buffDic)
    for (const auto& [name, buff] : buffs)
      if (buff && buff->table) sum += buff->table->atkBuff;
  return sum;
}

}  // namespace QV
