// What the partner has learned in one of her styles. The ids are states for skills, and EVodEzizAttribute for
// attributes.
#pragma once

#include "data/enums/names.h"
#include "engine/types/type.h"

namespace QV {

struct SkillStrengthen : engine::Record {
  int skillOrAttributeId = 0;
  int equipTime = 0;          // its level
  float strengthenValue = 0;  // what each level gives
  RECORD(SkillStrengthen, skillOrAttributeId, equipTime, strengthenValue)

  float GetStrengthenValue() const;
};

struct SkillInfo : engine::Record {
  ESkillStyle skillStyle = {};
  ERoleState xSkill = {}, ySkill = {};
  engine::Dictionary<int, std::shared_ptr<SkillStrengthen>> strengthenDic;
  int leftPoint = 0, totalPoint = 0;
  RECORD(SkillInfo, skillStyle, xSkill, ySkill, strengthenDic, leftPoint, totalPoint)

  SkillInfo() = default;  // for reading files
  explicit SkillInfo(ESkillStyle skillStyle, ERoleState xSkill = {}, ERoleState ySkill = {});
  bool CheckSkillOpen(ERoleState roleState) const;
  bool CheckAttributeOpen(EVodEzizAttribute attribute) const;
  std::shared_ptr<SkillStrengthen> GetStrengthen(int skillOrAttributeId) const;  // null when not learned
  // Adds a level. `gain` counts only for the first one.
  void AddStrengthen(int skillOrAttributeId, float gain);
  int GetSkillLevel(ERoleState roleState) const;
  void AddPoint(int point);
  std::vector<ERoleState> GetPassiveSkills() const;  // in the order in which they were learned
};

}  // namespace QV
