#include "ui/hud/operation_progress.h"

#include "engine/core/patch.h"
#include "framework/helper/qv_helper.h"

namespace QV {

REGISTER(OperationProgress)

void OperationProgress::OnCreate() {
  PATCHABLE(OperationProgress::OnCreate);
  opTip = QVHelper::FindChildNode(&object(), "操作提示");
  opBar = QVHelper::FindChildNodeComponent<Slider>(&object(), "Slider");
}

void OperationProgress::DisplayOperationProgress(bool flag, EOPType opType) {
  PATCHABLE(OperationProgress::DisplayOperationProgress, flag, opType);
  object().SetActive(flag);
  if (!flag) return;
  if (opTip)
    for (Object* hint : opTip->children()) hint->SetActive(hint->name == nameOf(opType));
  RefreshOperationProgress(0);
}

void OperationProgress::RefreshOperationProgress(float rate) {
  PATCHABLE(OperationProgress::RefreshOperationProgress, rate);
  if (!opBar) return;
  opBar->SetValue(rate);
  opBar->object().SetActive(rate != 0);
}

}  // namespace QV
