#include <algorithm>

#include "data/characters/player_info.h"
#include "data/characters/weapons.h"
#include "data/enums/fighting.h"
#include "data/lookup.h"
#include "data/tables/items.h"
#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/math/rounded.h"

namespace QV {

REGISTER(RoleAttribute, PlayerAttribute, BuffInfo, RoleInfo, SkillStrengthen, SkillInfo)
REGISTER(PlayerInfo, PlayerData, CharacterStyle)

// --- Attributes

int RoleAttribute::GetATK() const { return ATKBase + ATKAddition; }

int RoleAttribute::CalculateATK(int atkValue, float defIncrease) const {
  const int left = engine::Rounded((1 - (DEFBase + defIncrease)) * static_cast<float>(atkValue));
  engine::Log("减伤伤害" + std::to_string(left) + "=伤害" + std::to_string(atkValue) + "*(1-(基础减伤" +
              engine::Value(DEFBase).ToText() + "+减伤加成" + engine::Value(defIncrease).ToText() + ")");
  return left;
}

bool RoleAttribute::IsHardStraight(int beATK, float toughnessIncrease, int totalMaxHp) const {
  const float ratio = static_cast<float>(beATK) * 100 / static_cast<float>(totalMaxHp);
  const float total = ToughnessBase + toughnessIncrease;
  engine::Log("伤害比例" + engine::Value(ratio).ToText() + "%，技能附加韧性" +
              engine::Value(toughnessIncrease).ToText() + "%，总韧性" + engine::Value(total).ToText() + "%");
  return ratio >= total;
}

void PlayerAttribute::SetBaseValue(const PlayerLevelTable& row) {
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
  auto buff = std::make_shared<BuffInfo>();
  buff->id = row.id;
  buff->leftTime = row.time;
  buff->table = row;
  buff->enable = true;
  return buff;
}

bool RoleInfo::HasBuff(EBuff eBuff) const { return GetBuffCount(eBuff) > 0; }

int RoleInfo::GetBuffCount(EBuff eBuff) const {
  const auto* buffs = buffDic.find(static_cast<std::uint32_t>(eBuff));
  return buffs ? static_cast<int>(buffs->size()) : 0;
}

std::shared_ptr<BuffInfo> RoleInfo::GetBuff(EBuff eBuff) const {
  const auto* buffs = buffDic.find(static_cast<std::uint32_t>(eBuff));
  if (!buffs || buffs->size() != 1) return nullptr;
  const auto& only = buffs->begin()->value;
  return only && only->table.stackCount < 2 ? only : nullptr;
}

float RoleInfo::GetBuffAttack() const {
  float sum = 0;
  for (const auto& [id, buffs] : buffDic)
    for (const auto& [name, buff] : buffs)
      if (buff) sum += buff->table.atkBuff;
  return sum;
}

// --- Skills

SkillInfo::SkillInfo(ESkillStyle skillStyle, ERoleState xSkill, ERoleState ySkill)
    : skillStyle(skillStyle), xSkill(xSkill), ySkill(ySkill) {}

float SkillStrengthen::GetStrengthenValue() const { return strengthenValue * static_cast<float>(equipTime); }

bool SkillInfo::CheckSkillOpen(ERoleState roleState) const {
  return strengthenDic.contains(static_cast<int>(roleState));
}

bool SkillInfo::CheckAttributeOpen(EVodEzizAttribute attribute) const {
  return strengthenDic.contains(static_cast<int>(attribute));
}

std::shared_ptr<SkillStrengthen> SkillInfo::GetStrengthen(int skillOrAttributeId) const {
  return data::Lookup(strengthenDic, skillOrAttributeId);
}

void SkillInfo::AddStrengthen(int skillOrAttributeId, float gain) {
  auto& entry = strengthenDic[skillOrAttributeId];
  if (!entry) {
    entry = std::make_shared<SkillStrengthen>();
    entry->skillOrAttributeId = skillOrAttributeId;
    entry->strengthenValue = gain;
  }
  ++entry->equipTime;
}

int SkillInfo::GetSkillLevel(ERoleState roleState) const {
  const auto entry = GetStrengthen(static_cast<int>(roleState));
  return entry ? entry->equipTime : 0;
}

void SkillInfo::AddPoint(int point) {
  leftPoint += point;
  totalPoint += point;
}

// --- Players

float PlayerInfo::GetLearned(EVodEzizAttribute attribute) const {
  const auto learned = skill ? skill->GetStrengthen(static_cast<int>(attribute)) : nullptr;
  return learned ? learned->GetStrengthenValue() : 0;
}

int PlayerInfo::MostGas() const {
  using enum EVodEzizAttribute;
  return attr.GasBase + engine::Rounded(GetLearned(气槽最大值1) + GetLearned(气槽最大值2));
}

int PlayerInfo::MostKnives() const {
  constexpr std::int64_t kLimit = 1000;  // for a damaged save or table: each takes memory
  const std::int64_t basic = attr.MAXKnife > 0 ? attr.MAXKnife : attr.KnifeBase;
  const int learned = engine::Rounded(GetLearned(EVodEzizAttribute::匕首最大数量));
  return static_cast<int>(std::clamp<std::int64_t>(basic + learned, 0, kLimit));
}

std::shared_ptr<PlayerInfo> PlayerInfo::Create(EPlayerId playerId) {
  auto info = std::make_shared<PlayerInfo>();
  info->playerId = playerId;
  info->attr.characterId = static_cast<int>(playerId);
  return info;
}

}  // namespace QV
