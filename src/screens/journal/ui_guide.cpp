#include "screens/journal/ui_guide.h"

#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "enemies/enemy_service.h"
#include "framework/timer_service.h"
#include "screens/journal/guide_picture.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

void UIGuide::Init(const Value::List& data) {
  UIBase::Init(data);
  eGameGuide = data.empty() ? EGameGuide::None : data[0].As<EGameGuide>();
  if (eGameGuide == EGameGuide::None) return;
  forPad_ = QVConfig::handlerActive;
  hasPicture_ = ShowGuide(*guideTexture, eGameGuide);
  if (SaveData* save = SceneProxy::CurrentSave()) save->openData.AddGuideOpened(eGameGuide);
}

void UIGuide::InitTip() {
  UIBase::InitTip();
  if (QVConfig::IsTouchMode() || !adapterTip) return;
  for (Object* hint : adapterTip->object().children()) RegisterMouseEvent(hint);  // the device may change
}

void UIGuide::Show() {
  UIBase::Show();
  if (eGameGuide != EGameGuide::None && !hasPicture_) return UIService::Instance()->CloseUI(this);
  auto* shade = mask ? mask->Get<Panel>() : nullptr;
  if (shade && basePanel) shade->depth = basePanel->depth - 1;
}

// Pauses the game only once the room is there: the change of rooms needs running time.
void UIGuide::OnUpdate() {
  UIBase::OnUpdate();
  if (IsClosed()) return;
  const bool isOther = std::exchange(forPad_, QVConfig::handlerActive) != QVConfig::handlerActive;
  if (isOther && hasPicture_) ShowGuide(*guideTexture, eGameGuide);
  if (holdsGame || TimerService::IsPause || !MapMgr::MapIsValid || AnyEventRuns()) return;
  if (!EnemyService::Instance()->CheckEnemyAllDead()) HoldGame();
}

void UIGuide::HandleKeys() {
  if (InputService::CheckHandleKBMouseCancel() || InputService::CheckHandleKBOK()) Close(nullptr);
}

// A tap that comes too early doesn't light the button either: it would stay lit, and look pressed.
void UIGuide::OnPress(Object* obj) {
  if (CanBeAnswered()) UIBase::OnPress(obj);
}

void UIGuide::OnClick(Object* obj) {
  if (CheckClickEffective()) Close(nullptr);
}

void UIGuide::Close(Object* go) {
  if (IsClosed() || !CanBeAnswered()) return;  // the player may still press the buttons of a fight
  UIBase::Close(go);
  if (eGameGuide == EGameGuide::料理 && sceneProxy) sceneProxy->CheckAndOpenGuide(EGameGuide::零食);
}

}  // namespace QV
