// A text that the story writes on the screen, letter by letter or all at once. It goes by itself after a while, or when
// the story takes it away.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class TextBox;
struct TextParam;

class UIText : public UIBase {
 public:
  RECORD(UIText)

  Ref<TextBox> textBox;

  void Init(const Value::List& data) override;  // given a TextParam
  void TXTShow(const TextParam& text);
  Routine CloseAuto(float seconds);
};

}  // namespace QV
