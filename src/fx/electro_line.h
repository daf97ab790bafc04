// A flicker of lightning from its own object to a target.
#pragma once

#include "engine/core/object.h"
#include "engine/core/patch.h"
#include "framework/names.h"

namespace QV {

class ElectroLine : public Component {
 public:
  RECORD(ElectroLine)
  Ref<Object> target;
  void OnFixedUpdate() override;  // bends the line on its object anew
};

}  // namespace QV
