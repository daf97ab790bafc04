// Covers a scripted scene that can be skipped. Any key, button or touch shows for a moment how to skip; doing so skips
// to the entry that closes this screen.
#pragma once

#include "data/enums/names.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIInstruction : public UIBase {
 public:
  Ref<AdapterTip> skipTip;
  RECORD(UIInstruction, skipTip)

  EInstructionType instructionType = {};
  float hideTimeCount = 0;  // seconds that the hint has been shown

  void Init(const Value::List& data) override;  // data: an EInstructionType
  void OnUpdate() override;
  void OnClick(Object* obj) override;  // a touch on the hint
  void SkipMovie();

 private:
  void ShowHint(bool shown);
};

}  // namespace QV
