#include "ui/hud/qte.h"

#include "app/host/game.h"
#include "app/input/input_service.h"
#include "app/input/input_sources.h"
#include "data/config/qv_config.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/timer_service.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game_touch.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"

namespace QV {

constexpr int kFrontDepth = 2000, kTouchDepth = -5;

void QTE::OnCreate() {
  if (Object* mask = UIService::Instance()->CreateMask(&object())) maskPanel = mask->GetOrAdd<Panel>();
}

void QTE::Init(EQTEType type) {
  qteType = type;
  needStopGame = type == EQTEType::时停开始;
  describe->SetActive(needStopGame);
  if (maskPanel) maskPanel->depth = kFrontDepth;
  if (!needStopGame) return;
  PlayerService& players = *PlayerService::Instance();
  players.AddKe(static_cast<float>(players.keMax));  // the player may have used some of it before

  if (QVConfig::IsTouchMode()) {  // the button must be seen, and pressed
    if (maskPanel) maskPanel->depth = kTouchDepth;
    SaveData* save = SceneProxy::CurrentSave();
    if (save && !std::exchange(save->openData.openTimeStop, true)) Notify(QVEventType::CV_VODEZIZ_UI_REFRESH);
    controls = UIService::Instance()->UiRoot()->FirstInChildren<UIGameTouch>();
    touchFlag = controls && controls->ShowsTimeStop();
    if (!touchFlag) Notify(QVEventType::CV_TOUCH_DISPLAY_QTECOPY, true);
    if (controls) controls->WaitForPrompt(true);
  }
  ShowHint();  // stays when the device changes: either one closes the prompt
  if (!HidesBehindScreen()) TimerService::Instance()->GamePause(true);  // a talk takes no keys during a pause
}

void QTE::ShowHint() {
  const auto say = [](const char* text) { return QVHelper::BoldText(Say(text)); };
  const bool keys = !QVConfig::IsTouchMode() && !QVConfig::handlerActive;
  const bool isDrawn = QVConfig::IsTouchMode() || keys || !HandleInput::isPS4;  // else the text names it
  describeIcon->object().SetActive(isDrawn);
  describeLeft->text = say(QVConfig::IsTouchMode() ? "点击" : keys ? "按下左" : "按下");
  if (!isDrawn) describeLeft->text += " " + HandleInput::NameButtons("LB");
  describeRight->text = say("开启时停");
  describeIcon->spriteName = QVConfig::IsTouchMode() ? "时停" : keys ? "shift" : "LB";
  describeIcon->SetWidth(keys ? 60 : 45);
}

void QTE::OnUpdate() {
  if (qteType != EQTEType::时停开始 || HidesBehindScreen()) return;
  if (!TimerService::IsPause) TimerService::Instance()->GamePause(true);  // it waited behind a screen
  if (!QVConfig::IsTouchMode()) {
    if (InputService::CheckLBShiftDown()) Close();
  } else if (TouchInput::GetLBDown()) {
    if (!touchFlag) Notify(QVEventType::CV_TOUCH_DISPLAY_QTECOPY, false);
    Close();
  }
}

// Hides the prompt while a screen holds the player, such as a lesson or the menu: nobody could follow it. Returns true
// when it is hidden.
bool QTE::HidesBehindScreen() {
  const bool hidden = UIService::Instance()->HasFuntionUIOpened();
  SetScale(object(), hidden ? 0 : 1);
  return hidden;
}

void QTE::Refresh(float rate) { bar->SetValue(rate); }

void QTE::Close() {
  object().SetActive(false);
  End();
}

void QTE::OnDestroy() { End(); }  // the room is removed with the prompt

void QTE::End() {
  if (!std::exchange(needStopGame, false)) return;
  if (controls) controls->WaitForPrompt(false);
  TimerService::Instance()->GamePause(false);
}

}  // namespace QV
