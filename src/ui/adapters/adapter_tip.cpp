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
// back, and another pad may come, so this is repeated.
void AdapterTip::NameButtons() {
  if (!nowHandlerActive || !tipGo || (!HandleInput::isPS4 && shown_.empty())) return;
  const auto labels = tipGo->InChildren<Label>(true);
  forXbox_.resize(labels.size());
  shown_.resize(labels.size());
  for (std::size_t i = 0; i < labels.size(); ++i) {
    if (labels[i]->text != shown_[i]) forXbox_[i] = labels[i]->text;
    labels[i]->text = shown_[i] = HandleInput::NameButtons(forXbox_[i]);
  }
}

void AdapterTip::OnUpdate() {
  if (!inited || QVConfig::IsTouchMode()) return;
  const auto* button = tipGo ? tipGo->Get<PointerTarget>() : nullptr;
  if (button && button->IsPressed()) return;  // else the click that changes the device would be lost
  nowHandlerActive != QVConfig::handlerActive ? Init() : NameButtons();
}

}  // namespace QV
