// Changes between Chinese and English, for everything that is shown.
#pragma once

#include "framework/names.h"

namespace QV {

class LanguageButton : public Component {
 public:
  RECORD(LanguageButton)
  void OnCreate() override;
};

}  // namespace QV
