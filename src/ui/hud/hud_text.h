// A text of a HudManager: the object that it follows, and how far it has drifted.
#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/ui/label.h"
#include "framework/names.h"

namespace QV {

// The direction in which a text drifts.
NAMED_ENUM(HudGuidance, Up = 0, Down, Left, Right, LeftUp, RightUp, LeftDown, RightDown)

class HudText : public Component {
 public:
  Ref<Panel> LayoutRoot;  // fades with the text; may be null
  Ref<Label> m_Text;
  RECORD(HudText, LayoutRoot, m_Text)

  Color m_Color;
  HudGuidance movement = HudGuidance::Up;
  float Xcountervail = 0, Ycountervail = 0;  // pixels
  int m_Size = 0;
  float m_Speed = 0;  // as requested; not used, the manager has its own speed
  std::string m_text;
  Ref<Object> m_Transform;
  float Yquickness = 0, YquicknessScaleFactor = 0;  // vertical speed, and its growth per second
};

}  // namespace QV
