// The hero's refit weapons and the partner's skill graph, as tabs. The open tab hears everything that happens here.
#pragma once

#include "menus/equip/ui_equip.h"
#include "menus/equip/ui_skill.h"
#include "ui/menu/ui_tab_with_child.h"

namespace QV {

NAMED_ENUM(EUIRoleConfigChild, UIVadEquip = 0, UIDiruSkill, UIOrnamentCollection, UIPocket)

class UIRoleConfig : public UITabWithChild {
 public:
  UIEquip uiVadEquip;
  UISkill uiDiruSkill;
  RECORD(UIRoleConfig, uiVadEquip, uiDiruSkill)

  int yCount = 0;             // frames that Y has been held
  bool releaseYKeep = false;  // that was long enough to count as held

  void Init(const Value::List& data) override;
  void HandleKeys() override;
};

}  // namespace QV
