// Lightning from its own object to a target.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// Stretches and turns the particles below it; their names are in electro_line.cpp.
class ElectroLine : public Component {
 public:
  RECORD(ElectroLine)
  Ref<Object> target;
  void OnFixedUpdate() override;
};

}  // namespace QV
