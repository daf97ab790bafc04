// A short list of named options, made from a pattern. Its child "border" grows with it.
#pragma once

#include <string>
#include <vector>

#include "ui/screen/ui_interactive.h"

namespace QV {

class UIOption : public Component {
 public:
  Ref<Object> itemTemplate;  // one option: a cell with a label "name"
  Ref<Object> itemParent;
  RECORD(UIOption, itemTemplate, itemParent)

  std::vector<Ref<Object>> itemList;
  int maxBorderWidth = 0;  // width of the widest option

  // Returns the option's cell, for the screen to register its events. When the pattern has no cell, it logs that and
  // returns null.
  UIInteractive* CreateOption(const std::string& name);
  void ArrangeOption();
  void Clear();
};

}  // namespace QV
