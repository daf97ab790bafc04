// Fits screens that were laid out for 1280 × 960 to the player's display, when the program starts.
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
  void FitScreens();
  void LowerResolution();
  application::Resolution resolution_;  // what this component set; 0 × 0 if nothing
};

}  // namespace QV
