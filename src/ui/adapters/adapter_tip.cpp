#include "ui/adapters/adapter_tip.h"

#include "data/config/qv_config.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(AdapterTip)

void AdapterTip::Init() {
  PATCHABLE(AdapterTip::Init);
  for (Object* hint : std::vector(object().children())) hint->SetActive(false);
  nowHandlerActive = QVConfig::handlerActive;
  inited = true;
  Object* shown = object().Find(QVConfig::IsTouchMode() ? "触控" : nowHandlerActive ? "手柄" : "键鼠");
  if (!shown) return;
  shown->SetActive(true);
  tipGo = shown;
}

void AdapterTip::OnUpdate() {
  PATCHABLE(AdapterTip::OnUpdate);
  if (inited && !QVConfig::IsTouchMode() && nowHandlerActive != QVConfig::handlerActive) Init();
}

}  // namespace QV
