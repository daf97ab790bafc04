// What event scripts do with words, screens and the game's own state.
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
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

void DialogOperation::ShowDialogue() { GameFacade::GetDialogueMgr()->ShowDialog(*this); }

// Fills a new TextParam for each call, so two texts on show never share their settings.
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
  // The number is carried over unchanged, so both sides have to number their effects alike.
  text->wordEffect = static_cast<TextEffect>(event.textEffect);
  text->effectSize = event.textEffectSize;
  text->effectColorStr = event.textEffectColor.colorStr;
  return text;
}

void DialogOperation::ShowText() {
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  // Closing needs no textId. A value that is neither 关闭 nor 开启 does nothing.
  if (onOff == EOnOff::关闭) return words->CloseText();
  if (onOff == EOnOff::开启) words->ShowText(static_cast<std::uint32_t>(textId), TextOf(*this));
}

// --- Screens

// Moves and closing go to the screen that shows the picture.
void UIOperation::ShowTexture() {
  if (ImageName.empty()) return;
  // Tested before onOff: an event that moves a picture neither opens nor closes one, whatever
  // onOff says.
  if (movable) return Notify(QVEventType::UI_CUSTOM_MOVE, this);
  if (onOff == EOnOff::关闭) return Notify(QVEventType::UI_CUSTOM_CLOSE, this);
  if (onOff != EOnOff::开启) return;
  Log("打开UI图片：" + ImageName);
  UIService::Instance()->OpenUI(UIName::UICustom, {this});
}

void UIOperation::PlayMotion() {
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  // Other motions leave the camera as it is.
  if (motion == EUIFunction::显示幕布) camera->FlatView();
  if (motion == EUIFunction::隐藏幕布) camera->UnFlatView();
}

void UIOperation::DisplayQTE() {
  Object* prompt = GoCacheService::Instance()->GetQTE();
  if (!prompt) return;
  prompt->SetActive(true);
  // The object from the cache must carry a QTE component; its absence is not tested, unlike that
  // of the object itself.
  prompt->Get<QTE>()->Init(qteType);
}

void UIOperation::SaveMainBG() {}

void UIOperation::OpenUI() {
  UIService& screens = *UIService::Instance();
  // The event doesn't tell whether the name belongs to a screen or a pop-up, so both kinds are
  // asked to close.
  if (onOff == EOnOff::关闭) {
    screens.CloseUI(uiName);
    return screens.ClosePop(uiName);
  }
  if (onOff != EOnOff::开启) return;
  // CheckAndOpenGuide shows a lesson once and remembers it. It returns at once in the mode 测试演出,
  // so there the lesson is opened directly below, as often as the script asks.
  if (uiName == UIName::UIGuide && QVConfig::runningMode != ERunningMode::测试演出)
    return SceneProxy::Get()->CheckAndOpenGuide(eGameGuide);
  // Stays empty for screens that need nothing to start with.
  Value::List data;
  if (uiName == UIName::UISave) data = {ESaveUIMode::存档};
  if (uiName == UIName::UIGuide) data = {eGameGuide};
  if (uiName == UIName::UIInstruction) data = {eInstructionType};
  UIBase* screen = screens.OpenUI(uiName, data);
  const bool pausesTalks = uiName == UIName::UIMenu || uiName == UIName::UISetUp;
  if (screen && !pausesTalks) screen->ofMenu = false;  // the next talk may be about it
}

void UIOperation::DisplayUI() {
  // Hides by scaling to zero, so the screen stays open and can be shown again without being built
  // anew. Showing sets the scale to 1, not to an earlier value. A screen that isn't found is
  // skipped.
  if (UIBase* screen = UIService::Instance()->GetUIBaseByName(uiName))
    screen->object().SetLocalScale(display == EDisplay::隐藏 ? Vec3{} : Vec3{1, 1, 1});
}

// --- The game's own state

static SaveData& Save() { return *SceneProxy::Get()->saveData; }

void SystemOperation::NextChapter() {
  // Counts by number, for example from 2 to 3, so the chapters must be numbered without gaps. It
  // comes first because LoadNewChapter gets no argument: the new chapter has to be in the save by
  // then.
  Save().currentChapter = static_cast<EChapter>(static_cast<int>(Save().currentChapter) + 1);
  GameFacade::GetTrackMgr()->LoadNewChapter();
}

void SystemOperation::TimeStop() {
  // An unset onOff must not count as 关闭, or it would let time run again.
  if (onOff == EOnOff::开启 || onOff == EOnOff::关闭)
    PlayerService::Instance()->StopTime(onOff == EOnOff::开启, true);
}

void SystemOperation::GetItem() {
  GameFacade::GetBagMgr()->IncreaseItemInBag(static_cast<std::uint32_t>(itemId), 1, itemType);
}

void SystemOperation::SetTimePeriod() {
  // None moves the clock on without changing day or night by itself. With 500 seconds played and a
  // timeAdd of 120 the count is 620, past the default range of 600, so the next CheckTimePeriod
  // makes the change. A named period is set at once.
  if (timePeriod == ETimePeriod::None)
    Save().timePeriodCount += static_cast<float>(timeAdd);
  else
    SceneProxy::Get()->SetTimePeriod(timePeriod);
}

void SystemOperation::OpenTimeStop() {
  // Set before the notification, so that listeners already find the skill open.
  Save().openData.openTimeStop = true;
  Notify(QVEventType::CV_VODEZIZ_UI_REFRESH);
}

}  // namespace QV
