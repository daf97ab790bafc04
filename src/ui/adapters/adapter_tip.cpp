#include "ui/adapters/adapter_tip.h"

#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "engine/ui/label.h"
#include "engine/ui/pointer.h"

namespace QV {

void AdapterTip::Init() {
  for (Object* hint : std::vector(object().children())) hint->SetActive(false);
  nowHandlerActive = QVConfig::handlerActive;
  inited = true;
  Object* shown = object().Find(QVConfig::IsTouchMode() ? "触控" : nowHandlerActive ? "手柄" : "键鼠");
  if (!shown) return;
  shown->SetActive(true);
  tipGo = shown;
  NameButtons();
}

// Renames the buttons for a PS4 pad: the texts name those of an Xbox pad. A change of language brings the old names
// back, so this is repeated.
void AdapterTip::NameButtons() {
  if (!HandleInput::isPS4 || !nowHandlerActive || !tipGo) return;
  for (Label* label : tipGo->InChildren<Label>()) label->text = HandleInput::NameButtons(label->text);
}

void AdapterTip::OnUpdate() {
  if (!inited || QVConfig::IsTouchMode()) return;
  const auto* button = tipGo ? tipGo->Get<PointerTarget>() : nullptr;
  if (button && button->IsPressed()) return;  // else the click that changes the device would be lost
  nowHandlerActive != QVConfig::handlerActive ? Init() : NameButtons();
}

}  // namespace QV
