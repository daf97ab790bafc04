// A text that the story writes on the screen, letter by letter or all at once. It disappears after a while, or when the
// story removes it.
#pragma once

#include "data/text/word_box.h"
#include "ui/screen/ui_base.h"

namespace QV {

struct TextParam;

class UIText : public UIBase {
 public:
  Ref<TextBox> textBox;
  RECORD(UIText, textBox)

  void Init(const Value::List& data) override;  // data: a TextParam
  void TXTShow(const TextParam& text);
  Routine CloseAuto(float seconds);
};

}  // namespace QV
