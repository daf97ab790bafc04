#include "menus/equip/ui_role_config.h"

#include "app/input/input_service.h"
#include "app/input/input_sources.h"

namespace QV {

constexpr int kTapFrames = 20;  // Y held longer is not a tap

void UIRoleConfig::Init(const Value::List& data) {
  UITabWithChild::Init(data);
  AddPanels({&uiVadEquip, &uiDiruSkill, &uiOrnamentCollection});
}

void UIRoleConfig::HandleKeys() {
  if (nowPanelIndex == 0) uiVadEquip.FollowDevice();
  if (const float scroll = HandleInput::GetRightStickV(); scroll != 0) OnScroll(scroll);
  if (InputService::CheckUIHandleXDown()) OnXDown();
  if (InputService::CheckUIHandleYKeybordRDown()) {
    yCount = 0;
    releaseYKeep = false;
  }
  if (InputService::CheckUIHandleYKeybordRUp() && !releaseYKeep) OnYUp();
  if (InputService::CheckUIHandleYKeybordR() && !releaseYKeep && ++yCount > kTapFrames) {
    yCount = 0;
    releaseYKeep = true;
    OnYKeep();
  }
  UITabWithChild::HandleKeys();
}

void UIRoleConfig::Trigger(Object* obj) {
  if (UITabChild* panel = ChildAt(nowPanelIndex)) panel->Trigger(obj);
}

}  // namespace QV
