// Tabs for the hero's refit weapons, the partner's skill graph and the ornaments of both. The open tab gets all input
// of this screen.
#pragma once

#include "menus/equip/ui_equip.h"
#include "menus/equip/ui_skill.h"
#include "menus/making/ui_ornament_collection.h"
#include "ui/menu/ui_tab_with_child.h"

namespace QV {

NAMED_ENUM(EUIRoleConfigChild, UIVadEquip = 0, UIDiruSkill, UIOrnamentCollection, UIPocket)

class UIRoleConfig : public UITabWithChild {
 public:
  UIEquip uiVadEquip;
  UISkill uiDiruSkill;
  UIOrnamentCollection uiOrnamentCollection;
  RECORD(UIRoleConfig, uiVadEquip, uiDiruSkill, uiOrnamentCollection)

  int yCount = 0;             // frames that Y was held
  bool releaseYKeep = false;  // Y was held long enough: its release is not a tap

  void Init(const Value::List& data) override;
  void HandleKeys() override;
  void Trigger(Object* obj) override;  // the open tab plays its own sounds
};

}  // namespace QV
