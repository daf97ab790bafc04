// Shows the text of its key in the language of LanguageManager: on a label, or as a sprite's name. Without a key, the
// label's text in the layout is the key.
#pragma once

#include "framework/names.h"

namespace QVFw {

class UILanguage : public Component {
 public:
  std::string key;
  RECORD(UILanguage, key)

  // Sets the text or the sprite; ignores an empty value. For an input field's label, sets the field's default text; for
  // a button's picture, also sets the button's normal sprite.
  void SetValue(const std::string& value);

  void OnStart() override;
  void OnEnable() override;
  void OnMessage(std::string_view name, const Value& argument) override;  // "OnLocalize"

 private:
  void OnLocalize();
  bool mStarted = false;
};

}  // namespace QVFw
