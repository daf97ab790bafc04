// Functions of characters, skills and weapons that need the game's tables and data.
#include "data/characters/attributes.h"
#include "data/characters/skills.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/items/strengthening.h"
#include "data/tables/characters.h"
#include "engine/core/log.h"
#include "engine/core/value.h"
#include "framework/helper/qv_helper.h"

namespace QV {

void RoleAttribute::LogInfo(const std::string& info) {
  if (QVConfig::LogCalculationEnable) Log(info);
}

void PlayerAttribute::InitLevelAttribute(int newLevel) {
  Level = newLevel;
  const PlayerLevelTable* row = QVConfig::GetPlayerLevelTable(characterId, newLevel);
  if (!row) {
    LogOnce("character " + std::to_string(characterId) + " has no level " + std::to_string(newLevel));
    return;
  }
  const PlayerAttribute old = *this;
  SetBaseValue(*row);
  const auto note = [&](const char* label, auto member) {
    LogInfo(label + Value(this->*member).ToText() + "，变化值" + Value(this->*member - old.*member).ToText());
  };
  note("血量", &PlayerAttribute::HPBase);
  note("气槽", &PlayerAttribute::GasBase);
  note("移动速度", &PlayerAttribute::MoveSpeedBase);
  note("攻击速度", &PlayerAttribute::ATKSpeedBase);
  note("韧性", &PlayerAttribute::ToughnessBase);
  note("攻击力", &PlayerAttribute::ATKBase);
  note("护盾值", &PlayerAttribute::ShieldBase);
  note("回避率", &PlayerAttribute::MissRateBase);
  note("减伤", &PlayerAttribute::DEFBase);
}

std::vector<ERoleState> SkillInfo::GetPassiveSkills() const {
  std::vector<ERoleState> skills;
  for (const auto& [id, entry] : strengthenDic)
    if (QVHelper::IsPassiveSkill(id)) skills.push_back(static_cast<ERoleState>(id));
  return skills;
}

std::shared_ptr<EquipStrengthenConfig> WeaponInfo::GetStrengthenConfig() const {
  return QVConfig::strengthenData ? QVConfig::strengthenData->GetConfig(weaponItemId) : nullptr;
}

}  // namespace QV
