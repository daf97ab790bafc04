// What the partner has learned in one of her styles. Skills go by their states, attributes by their numbers.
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

  SkillInfo() = default;  // files are read without the other one
  explicit SkillInfo(ESkillStyle skillStyle, ERoleState xSkill = {}, ERoleState ySkill = {});
  bool CheckSkillOpen(ERoleState roleState) const;
  bool CheckAttributeOpen(EVodEzizAttribute attribute) const;
  std::shared_ptr<SkillStrengthen> GetStrengthen(int skillOrAttributeId) const;  // null when not learned
  void AddStrengthen(int skillOrAttributeId, float gain);  // one level more; the first one's gain stays
  int GetSkillLevel(ERoleState roleState) const;
  void AddPoint(int point);
  std::vector<ERoleState> GetPassiveSkills() const;  // in the order in which they were learned
};

}  // namespace QV
