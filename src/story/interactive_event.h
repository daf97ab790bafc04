// On an icon over a character: what happens when the player uses it.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class InteractiveEvent : public Component {
 public:
  RECORD(InteractiveEvent)
};

}  // namespace QV
