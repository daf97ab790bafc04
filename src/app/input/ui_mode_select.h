// Lowers the resolution on phones whose display is too large to be drawn in time.
#pragma once

#include "engine/core/component.h"
#include "engine/platform/application.h"
#include "framework/names.h"

namespace QV {

class UIModeSelect : public Component {
 public:
  RECORD(UIModeSelect)

  void OnStart() override;
  // Restores the resolution, which the system may have changed.
  void OnPause(bool paused) override;

 private:
  void LowerResolution();
  application::Resolution resolution_;  // what this component set; 0 × 0 if nothing
};

}  // namespace QV
