// Switches between Chinese and English.
#pragma once

#include "framework/names.h"

namespace QV {

class LanguageButton : public Component {
 public:
  RECORD(LanguageButton)
  void OnCreate() override;
};

}  // namespace QV
