// How large developer panels draw their buttons, so that a finger hits them.
#pragma once

#include <string>

#include "engine/math/vector.h"
#include "engine/types/type.h"
#include "framework/names.h"

namespace QV {

struct PanelStyle : Record {
  std::string name;  // of the style that it is a copy of
  int fontSize = 0;
  RECORD(PanelStyle, name, fontSize)
};

class MyDebug {
 public:
  // New ones at every call; they cannot be replaced.
  static std::shared_ptr<PanelStyle> btn();
  static void SetBtn(const std::shared_ptr<PanelStyle>& style);
  static Vec2 size();
  static void SetSize(Vec2 size);
};

}  // namespace QV
