// Lists the player's ornaments. Recasting is not part of the game yet: scripts can replace Restruct and DoRestruct.
#pragma once

#include "ui/menu/row_list.h"
#include "ui/menu/ui_frame.h"

namespace QV {

class UIAccessoryPro : public UIFrame {
 public:
  Ref<Object> startMaking;
  Ref<RowList> accessoryGrid;
  RECORD(UIAccessoryPro, startMaking, accessoryGrid)

  void Init(const Value::List& data) override;
  void HandleKeys() override;
  void OnClick(Object* go) override;  // does nothing

  void CreateAccessoriesList();
  void Restruct();
  void DoRestruct();
};

}  // namespace QV
