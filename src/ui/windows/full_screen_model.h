// Fits a model that fills the screen to the screen's shape.
#pragma once

#include "framework/names.h"

namespace Lodra {

// Takes its size when it is first shown. Screens here keep their layout whatever the window's shape is, so its width
// goes from that for 4:3 to that for 16:9, and the rest is that for 960 × 640.
class FullScreenModelResorutionAdapter : public Component {
 public:
  Vec3 _scaleof_960_640{1, 1, 1}, _scaleof_1136_640{1, 1, 1}, _scaleof_1024_768{1, 1, 1};
  RECORD(FullScreenModelResorutionAdapter, _scaleof_960_640, _scaleof_1136_640, _scaleof_1024_768)

  void setScale();
  void OnStart() override;
};

}  // namespace Lodra
