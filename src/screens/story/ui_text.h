// A text that the story writes on the screen, letter by letter or all at once. It disappears after a while, or when the
// story removes it.
#pragma once

#include "ui/screen/ui_base.h"

namespace QV {

class TextBox;
struct TextParam;

class UIText : public UIBase {
 public:
  RECORD(UIText)

  Ref<TextBox> textBox;

  void Init(const Value::List& data) override;  // data: a TextParam
  void TXTShow(const TextParam& text);
  Routine CloseAuto(float seconds);
};

}  // namespace QV
