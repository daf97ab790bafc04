// Shows for a moment that the game is being saved.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class UIAnimationSave : public UIBase {
 public:
  RECORD(UIAnimationSave)

  void Init(const Value::List& data) override;

 private:
  Routine CloseSoon();
};

}  // namespace QV
