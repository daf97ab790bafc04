#include "screens/journal/ui_log.h"

#include "app/input/input_service.h"
#include "app/input/input_sources.h"

namespace QV {

void UILog::Init(const Value::List& data) {
  UIFrame::Init(data);
  AddPanels({&uiMission, &uiGuide});
}

void UILog::HandleKeys() {
  UITabWithChild::HandleKeys();
  if (IsClosed()) return;
  if (const float turn = HandleInput::GetRightStickV(); turn != 0) OnScroll(turn);
  if (InputService::CheckUIHandleYKeybordRDown()) OnYDown();
}

}  // namespace QV
