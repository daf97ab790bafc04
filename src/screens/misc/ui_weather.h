// Shows for three seconds that night has fallen or day has broken. Event scripts wait meanwhile.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class UIWeather : public UIBase {
 public:
  Ref<Object> dayGo, nightGo;
  RECORD(UIWeather, dayGo, nightGo)

  void CountsAsOpen(bool open) override;
  void Show() override;
  Routine Banner();
};

}  // namespace QV
