// A book with its reader. Scripts open it.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class UIAnimationBook : public UIBase {
 public:
  Ref<Object> male, female;
  RECORD(UIAnimationBook, male, female)

  // data: whether the reader is male (default: true), and 0 to stay hidden.
  void Init(const Value::List& data) override;
};

}  // namespace QV
