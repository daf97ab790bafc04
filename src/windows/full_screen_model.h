// Fits a model that fills the screen to the screen's shape.
#pragma once

#include "framework/names.h"

namespace Lodra {

// Sets its scale once, at the start. From a window of 4:3 to one of 16:9, the width goes from _scaleof_960_640 to
// _scaleof_1136_640; height and depth are always those of _scaleof_960_640.
class FullScreenModelResorutionAdapter : public Component {
 public:
  Vec3 _scaleof_960_640{1, 1, 1}, _scaleof_1136_640{1, 1, 1}, _scaleof_1024_768{1, 1, 1};
  RECORD(FullScreenModelResorutionAdapter, _scaleof_960_640, _scaleof_1136_640, _scaleof_1024_768)

  void setScale();
  void OnStart() override;
};

}  // namespace Lodra
