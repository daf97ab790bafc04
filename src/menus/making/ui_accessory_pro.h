// The ornaments that the player owns, where they will be cast anew one day. It is only a list so far: scripts may replace
// Restruct and DoRestruct.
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
