// The partner's skills on their buttons, for as long as the player drives her.
#pragma once

#include <map>

#include "actors/states/state.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

// The members' names are those of the buttons' objects, with "skill" and "skill/shade" below.
NAMED_ENUM(ESkillButtonType, None = 0, X技能, Y技能, B技能)

class UIGameSkill : public Component {
 public:
  RECORD(UIGameSkill)

  std::map<ESkillButtonType, Ref<SpriteWidget>> SkillSpriteDic, SkillShadeSpriteDic;

  static std::string PictureOf(ERoleState skill);  // the name of its picture

  void Init();
  void SkillRefreshAll();  // as she has learned them
  void SkillRefreshSingle(ESkillButtonType button, ERoleState skill);
  void SkillFocus(ESkillButtonType button, ERoleState skill);  // she uses it; None: nothing
};

}  // namespace QV
