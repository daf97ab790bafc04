/*
 * Looks up the key on start, on each later enabling and on "OnLocalize", then writes the result to
 * the object's label or, without one, to its sprite.
 */
#include "data/text/ui_language.h"

#include "data/text/language_manager.h"
#include "engine/ui/controls.h"

namespace QVFw {

void UILanguage::OnStart() {
  mStarted = true;
  OnLocalize();
}

void UILanguage::OnEnable() {
  // Leaves the first lookup to OnStart.
  if (mStarted) OnLocalize();
}

void UILanguage::OnMessage(std::string_view name, const Value&) {
  if (name == "OnLocalize") OnLocalize();
}

void UILanguage::OnLocalize() {
  const auto* label = object().Get<Label>();
  // Must be saved before SetValue overwrites the label, or the next change of language would look
  // up a translated text.
  if (key.empty() && label) key = label->text;
  if (!key.empty()) SetValue(LanguageManager::Get(key));
}

void UILanguage::SetValue(const std::string& value) {
  if (value.empty()) return;
  if (auto* label = object().Get<Label>()) {
    auto* input = object().InParents<TextInput>();
    (input && input->label.get() == label ? input->defaultText : label->text) = value;
  } else if (auto* picture = object().Get<SpriteWidget>()) {
    auto* button = object().InParents<Button>();
    if (button && button->picture.get() == picture) button->normalSprite = value;
    picture->spriteName = value;
    picture->SetNaturalSize();
  }
}

}  // namespace QVFw
