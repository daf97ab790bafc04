// The hero's refit weapons, the partner's skill graph and the ornaments of both, as tabs. The open tab hears everything
// that happens here.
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

  int yCount = 0;             // frames that Y has been held
  bool releaseYKeep = false;  // that was long enough to count as held

  void Init(const Value::List& data) override;
  void HandleKeys() override;
  void Trigger(Object* obj) override;  // the tab has sounds of its own
};

}  // namespace QV
