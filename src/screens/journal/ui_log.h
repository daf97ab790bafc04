// The journal: missions, and the lessons that the player has had.
#pragma once

#include "screens/journal/ui_guide_info.h"
#include "screens/journal/ui_mission_info.h"
#include "ui/menu/ui_tab_with_child.h"

namespace QV {

class UILog : public UITabWithChild {
 public:
  UIMissionInfo uiMission;
  UIGuideInfo uiGuide;
  RECORD(UILog, uiMission, uiGuide)

  void Init(const Value::List& data) override;
  void HandleKeys() override;
};

}  // namespace QV
