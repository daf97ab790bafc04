// The size of buttons in developer panels, large enough for a finger.
#pragma once

#include <string>

#include "engine/math/vector.h"
#include "engine/types/type.h"
#include "framework/names.h"

namespace QV {

struct PanelStyle : Record {
  std::string name;  // of the copied style
  int fontSize = 0;
  RECORD(PanelStyle, name, fontSize)
};

class MyDebug {
 public:
  // Both getters return new values at each call; the setters do nothing.
  static std::shared_ptr<PanelStyle> btn();
  static void SetBtn(const std::shared_ptr<PanelStyle>& style);
  static Vec2 size();
  static void SetSize(Vec2 size);
};

}  // namespace QV
