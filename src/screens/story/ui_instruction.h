// Lies over a scripted scene that may be skipped. Any key, button or touch shows for a moment how; doing that skips to
// where the script closes this screen.
#pragma once

#include "data/enums/names.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIInstruction : public UIBase {
 public:
  RECORD(UIInstruction)

  EInstructionType instructionType = {};
  Ref<AdapterTip> skipTip;
  float hideTimeCount = 0;  // seconds that it has been shown

  void Init(const Value::List& data) override;  // given an EInstructionType
  void OnUpdate() override;
  void OnClick(Object* obj) override;  // a finger on the hint
  void SkipMovie();

 private:
  void ShowHint(bool shown);
};

}  // namespace QV
