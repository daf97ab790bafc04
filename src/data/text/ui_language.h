// Shows the text of its key in the language of LanguageManager: on a label, or as a sprite's name. In the layout
// a label may hold its key instead of a text.
#pragma once

#include "framework/names.h"

namespace QVFw {

class UILanguage : public Component {
 public:
  std::string key;
  RECORD(UILanguage, key)

  // An empty text changes nothing. On the label of an input field it becomes the field's default text, and on
  // the picture of a button its normal sprite, too.
  void SetValue(const std::string& value);

  void OnStart() override;
  void OnEnable() override;
  void OnMessage(std::string_view name, const Value& argument) override;  // "OnLocalize"

 private:
  void OnLocalize();
  bool mStarted = false;
};

}  // namespace QVFw
