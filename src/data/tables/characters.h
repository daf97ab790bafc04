// Characters, levels, buffs and skills.
#pragma once

#include "data/tables/row.h"

// A character's name, by its number.
TABLE(CharacterTable, Text(characterName), UInt(LanguageKey))
TABLE(NPCTable, UInt(moveSpeed))

// One level of one player. Each has its levels in order, from 1, without a gap.
TABLE(PlayerLevelTable, UInt(level), Int(expNeed), UInt(characterId), UInt(hp), UInt(moveSpeed), UInt(atk),
      UInt(atkSpeed), UInt(shield), Float(toughness), Float(def), UInt(gas), UInt(knife), Float(avoidRate),
      UInt(skillPoint))

// An enemy at level 1, and what each further level adds. The ids are the enemies' numbers.
TABLE(EnemyTable, UInt(blood), UInt(ke), UInt(attackDamage), UInt(moveSpeed), Float(resilient),
      Text(fightingType), UInt(kePoint), Float(damageReduce), UInt(exp), UInt(keReturnInterval))
TABLE(EnemyLevelTable, UInt(hpAdd), UInt(keAdd), UInt(atkAdd), Float(moveSpeedAdd), Float(resilientAdd),
      UInt(kePointAdd), Float(detAdd), UInt(expAdd), Float(keReturnIntervalReduce))

// An enemy's values at some level, computed from both tables.
struct EnemyTableFix {
  EnemyTableFix(const EnemyTable& enemyTable, const EnemyLevelTable& levelTable, int level);

  int level;
  std::uint32_t id, blood, ke, attackDamage;
  float moveSpeed, resilient;
  std::string fightingType;
  std::uint32_t kePoint;
  float damageReduce;
  std::uint32_t exp;
  float keReturnInterval;
};

// buffType, time, stackCount and atkBuff work for every buff; the other numbers only for those that code names (EBuff).
// The picture is the one in Atlas/status that is named by the buff's id.
TABLE(BuffTable, Text(name), Int(buffType), Float(time), Int(stackCount), Float(hpRate), Int(hp),
      Float(interval), Float(strengthenInterval), Float(strengthenRate), Float(strengthenCount),
      Float(atkBuff), Float(harmBuff), Float(speedBuff), Float(scaleRate), Float(missRateBuff),
      Float(critDamangeBuff))

// The nodes of the partner's skill tree.
TABLE(VodEzizAttributeTable, Text(name), UInt(playerId), Float(gain), UInt(maxCount), Text(describe),
      UInt(LanguageKey))
TABLE(VodEzizSkillTable, Text(name), UInt(skillType), UInt(playerId), Float(gain), UInt(maxCount),
      Text(describe), UInt(LanguageKey))
TABLE(VodEzizTreeTable, UInt(nodeType), UInt(playerId), UInt(pointConsume), UInt(open), UInt(slot))

// The skills of her first style as a graph. child lists the nodes to learn before, separated by commas: one of them, or
// all when openAfterChild is 1.
TABLE(DiruAttributeTable, Text(name), UInt(skillStyle), Float(gain), UInt(maxCount), Text(describe),
      UInt(LanguageKey))
TABLE(DiruSkillTable, Text(name), UInt(skillType), UInt(skillStyle), Text(describe), UInt(LanguageKey))
TABLE(DiruSkillTreeTable, UInt(nodeType), Text(child), UInt(root), UInt(openAfterChild), UInt(pointConsume),
      UInt(open))
