// The partner's skills on their buttons, while the player controls her.
#pragma once

#include <map>

#include "actors/states/state.h"
#include "data/enums/screens.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class UIGameSkill : public Component {
 public:
  RECORD(UIGameSkill)

  std::map<ESkillButtonType, Ref<SpriteWidget>> SkillSpriteDic, SkillShadeSpriteDic;

  static std::string PictureOf(ERoleState skill);  // name of the skill's picture

  void Init();
  void SkillRefreshAll();  // shows the skills that she has learned
  void SkillRefreshSingle(ESkillButtonType button, ERoleState skill);
  void SkillFocus(ESkillButtonType button, ERoleState skill);  // the skill in use is marked; None: no skill
};

}  // namespace QV
