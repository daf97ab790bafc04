// Deactivates the children of its object while they lie outside the scroll panel around it. Call InitGrid again after
// adding children.
#pragma once

#include <vector>

#include "engine/ui/scroll_view.h"
#include "framework/names.h"

namespace Lodra {

class UIWrapGrid : public Component {
 public:
  RECORD(UIWrapGrid)
  void InitGrid();
  void WrapContent();
  virtual void OnMove(Panel& panel);
  void OnStart() override;
  void OnDestroy() override;

 private:
  Ref<Panel> mPanel;
  bool mHorizontal = false;
  std::vector<Ref<Object>> mChildren;  // sorted by name
  Token moved_;
};

}  // namespace Lodra
