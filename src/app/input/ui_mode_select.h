// Lowers the resolution of displays that a phone cannot draw in time.
#pragma once

#include "engine/core/component.h"
#include "engine/platform/application.h"
#include "framework/names.h"

namespace QV {

class UIModeSelect : public Component {
 public:
  RECORD(UIModeSelect)

  void OnStart() override;
  // The system may have changed the resolution meanwhile.
  void OnPause(bool paused) override;

 private:
  void LowerResolution();
  application::Resolution resolution_;  // what this component set; 0 × 0 if nothing
};

}  // namespace QV
