// The operations of event scripts on words, screens and the game's own state.
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/bag/bag_mgr.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/qte.h"
#include "ui/screen/ui_service.h"

namespace QV {

// --- Words

static std::shared_ptr<TextParam> TextOf(const DialogOperation& event) {
  auto text = std::make_shared<TextParam>();
  text->wordArrange = event.textArrange;
  text->wordShowType = event.textShowType;
  text->wordCloseType = event.textCloseType;
  text->closeTime = event.textCloseTime;
  text->wordShowInterval = event.textShowInterval;
  text->offset = event.textOffset.V2();
  text->wordSize = event.textSize;
  text->wordSpace = event.textSpace.V2();
  text->wordColorStr = event.textColor.colorStr;
  text->wordEffect = static_cast<TextEffect>(event.textEffect);
  text->effectSize = event.textEffectSize;
  text->effectColorStr = event.textEffectColor.colorStr;
  return text;
}

void EventMgr::DialogEvt(const std::shared_ptr<DialogOperation>& evt) {
  PATCHABLE(EventMgr::DialogEvt, evt);
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (evt->eDialogOperation == EDialogOperation::对白) return words->ShowDialog(evt);
  if (evt->eDialogOperation != EDialogOperation::屏幕文字) return;
  if (evt->onOff == EOnOff::关闭) return words->CloseText();
  if (evt->onOff == EOnOff::开启) words->ShowText(static_cast<std::uint32_t>(evt->textId), TextOf(*evt));
}

// --- Screens

void EventMgr::UIEvt(const std::shared_ptr<UIOperation>& evt) {
  PATCHABLE(EventMgr::UIEvt, evt);
  switch (evt->eUIOperation) {
    case EUIOperation::图片:
      return ShowTexture(evt);
    case EUIOperation::动画:
      if (evt->motion == EUIFunction::显示幕布) GameFacade::GetCameraMgr()->FlatView();
      if (evt->motion == EUIFunction::隐藏幕布) GameFacade::GetCameraMgr()->UnFlatView();
      return;
    case EUIOperation::QTE:
      if (Object* prompt = GoCacheService::Instance()->GetQTE()) {
        prompt->SetActive(true);
        prompt->Get<QTE>()->Init(evt->qteType);
      }
      return;
    case EUIOperation::打开关闭UI:
      return OpenUI(*evt);
    case EUIOperation::显示隐藏UI:
      if (UIBase* screen = UIService::Instance()->GetUIBaseByName(evt->uiName))
        screen->object().SetLocalScale(evt->display == EDisplay::隐藏 ? Vec3{} : Vec3{1, 1, 1});
      return;
    case EUIOperation::None:
    case EUIOperation::首页背景:
      return;
  }
}

// The picture's own screen hears of moves and of its end.
void EventMgr::ShowTexture(const std::shared_ptr<UIOperation>& event) {
  PATCHABLE(EventMgr::ShowTexture, event);
  if (event->ImageName.empty()) return;
  if (event->movable) return Game::Get()->SendNotification(QVEventType::UI_CUSTOM_MOVE, event);
  if (event->onOff == EOnOff::关闭) return Game::Get()->SendNotification(QVEventType::UI_CUSTOM_CLOSE, event);
  if (event->onOff != EOnOff::开启) return;
  Log("打开UI图片：" + event->ImageName);
  UIService::Instance()->OpenUI(UIName::UICustom, {event});
}

void EventMgr::OpenUI(const UIOperation& event) {
  PATCHABLE(EventMgr::OpenUI, event);
  constexpr int kToSave = 0;
  UIService& screens = *UIService::Instance();
  if (event.onOff == EOnOff::关闭) {
    screens.CloseUI(event.uiName);
    return screens.ClosePop(event.uiName);
  }
  if (event.onOff != EOnOff::开启) return;
  if (event.uiName == UIName::UIGuide && QVConfig::runningMode != ERunningMode::测试演出) {
    if (sceneProxy) sceneProxy->CheckAndOpenGuide(event.eGameGuide);
    return;
  }
  Value::List data;
  if (event.uiName == UIName::UISave) data = {kToSave};
  if (event.uiName == UIName::UIGuide) data = {event.eGameGuide};
  if (event.uiName == UIName::UIInstruction) data = {event.eInstructionType};
  screens.OpenUI(event.uiName, data);
}

// --- The game's own state

void EventMgr::SystemEvt(const std::shared_ptr<SystemOperation>& evt) {
  PATCHABLE(EventMgr::SystemEvt, evt);
  if (!sceneProxy || !sceneProxy->saveData) return;
  SaveData& save = *sceneProxy->saveData;
  switch (evt->eSystemOperation) {
    case ESystemOperation::进入下一章:
      save.currentChapter = static_cast<EChapter>(static_cast<int>(save.currentChapter) + 1);
      return GameFacade::GetTrackMgr()->LoadNewChapter();
    case ESystemOperation::时停:
      if (evt->onOff == EOnOff::开启 || evt->onOff == EOnOff::关闭)
        PlayerService::Instance()->StopTime(evt->onOff == EOnOff::开启, true);
      return;
    case ESystemOperation::获得物品:
      return GameFacade::GetBagMgr()->IncreaseItemInBag(static_cast<std::uint32_t>(evt->itemId), 1,
                                                        evt->itemType);
    case ESystemOperation::设置天气时段:
      if (evt->timePeriod == ETimePeriod::None)
        save.timePeriodCount += static_cast<float>(evt->timeAdd);
      else
        sceneProxy->SetTimePeriod(evt->timePeriod);
      return;
    case ESystemOperation::开放时停技能:
      save.openData.openTimeStop = true;
      return Game::Get()->SendNotification(QVEventType::CV_VODEZIZ_UI_REFRESH);
    case ESystemOperation::None:
      return;
  }
}

}  // namespace QV
