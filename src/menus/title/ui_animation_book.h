// A book whose reader is shown. Scripts open it.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class UIAnimationBook : public UIBase {
 public:
  Ref<Object> male, female;
  RECORD(UIAnimationBook, male, female)

  // Given whether the reader is male, and 0 to stay hidden. Without them he is, and is seen.
  void Init(const Value::List& data) override;
};

}  // namespace QV
