#include "ui/screen/ui_base.h"

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "framework/timer_service.h"
#include "fx/scene_camera_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "ui/hud/over_fight.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

UIService& Screens() { return *UIService::Instance(); }

}  // namespace

bool UIBase::IsClosed() const { return closed_; }

bool UIBase::IsFuntionUI() const { return QVHelper::IsFuntionUI(_UIName); }

// --- Its life

void UIBase::Init(const Value::List& data) {
  if (holdsPlayer) hideInfoUI = true;
  if (hideInfoUI) DisplayInfoUI(false);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (cameraBlur && camera) camera->OpenBlur();
  if (FormMode == UIFormMode::Pop) resetDepth = true;
  InitTip();
  if (QVConfig::IsTouchMode()) InitMobile();
  if (!CurMediator) CurMediator = std::make_shared<Mediator>(nameOf(_UIName) + "Mediator", this);
  RegisterMediator(CurMediator);
}

// Completes the set-up after Init.
void UIBase::Begin() {
  Ask();
  if (!cellsGiven_) InitCells(!QVConfig::IsTouchMode());
  if (Object* back = object().Child("返回")) {
    RegisterClick(back, "Close");
    RegisterMouseHover(back);
  }
  if (useAlpha) SetAlpha(0);  // until Show
  const bool isInGame = MapMgr::MapIsValid && GameFacade::Get();
  if (std::exchange(holdsGame, false) && isInGame) HoldGame();
}

void UIBase::HoldGame() {
  holdsGame = true;
  TimerService::Instance()->GamePause(true);
}

void UIBase::InitTip() {
  adapterTip = object().Find<AdapterTip>("按键提示");
  InitHints(adapterTip.get());
}

void UIBase::InitHints(AdapterTip* tip) {
  if (!tip || tip->inited) return;
  tip->Init();
  if (!QVConfig::IsTouchMode() || !tip->tipGo) return;
  if (Object* back = tip->tipGo->Find("返回")) {
    RegisterPress(back, "OnPress");
    RegisterRelease(back, "Close");
  }
}

void UIBase::InitMobile() {}

void UIBase::OnStart() {
  if (!closed_) Show();
}

void UIBase::Show() {
  Ask();  // again: the frame that opened the screen may have taken long
  if (hasOpenSound && IsFuntionUI()) PlayUISound(kOpenSound);
  if (useAlpha) Run(AlphaUI(&object(), 0, 1, alphaTime, nullptr));
  if (useScale) Run(ScaleUI(&object(), nullptr));
  if (hasMask) mask = Screens().CreateMask(&object());
  if (mask && maskClose)  // not by a click that was meant for the game
    mask->Find("mask")->GetOrAdd<PointerTarget>()->clicked = [this] {
      if (CanBeAnswered()) Close(nullptr);
    };
  if (resetDepth) ResetPanel(&object());
}

void UIBase::Close(Object* go) {
  if (closed_) return;
  Screens().CloseUI(this);
  if (continuesStory) PlayerEventListener::TriggerCurrentEvent();
  if (IsFuntionUI()) PlayUISound(kCloseSound);
}

void UIBase::CountsAsOpen(bool open) {}

void UIBase::OnClosed() {}

void UIBase::OnDestroy() {
  if (UIService* service = service_.get()) service->CloseUI(this);
}

void UIBase::Exit() {
  closed_ = true;
  Facade* facade = Game::Get();
  if (CurMediator && facade && facade->RetrieveMediator(CurMediator->name) == CurMediator.get())
    RemoveMediator(CurMediator->name);  // another screen may have that name by now
  const UIBase* next = Screens().FindOpen(
      [](const UIBase& other) { return other.hasMask && other.useAlpha && !other.mask; });
  if (mask && next) Screens().FadeMask(*mask, basePanel->depth - 1, next->alphaTime);
  Destroy(&object());
  // Only when no other open screen needs the same.
  if (hideInfoUI && !Screens().FindOpen(&UIBase::hideInfoUI)) DisplayInfoUI(true);
  SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (cameraBlur && camera && !Screens().FindOpen(&UIBase::cameraBlur)) camera->CloseBlur();
  if (holdsGame && !Screens().FindOpen(&UIBase::holdsGame)) TimerService::Instance()->GamePause(false);
  OnClosed();
}

// --- Mediator

std::string UIBase::MediatorName(const std::string& prefix) {
  static int count = 0;
  return prefix + std::to_string(++count);
}

void UIBase::RegisterMediator(std::shared_ptr<Mediator> mediator) {
  PATCHABLE(UIBase::RegisterMediator, maybe(mediator));
  if (mediator && Game::Get()) Game::Get()->RegisterMediator(std::move(mediator));
}

void UIBase::RemoveMediator(const std::string& name) {
  if (Game::Get()) Game::Get()->RemoveMediator(name);
}

// --- Look

void UIBase::SetAlpha(float alpha) {
  if (basePanel) basePanel->alpha = alpha;
}

void UIBase::DisplayInfoUI(bool flag) {
  Notify(QVEventType::UI_GAME_INFO_DISPLAY, flag, OverFight::kScreens);
  if (!QVConfig::IsTouchMode()) Notify(QVEventType::UI_MINIMAP_DISPLAY, flag, OverFight::kScreens);
}

void UIBase::ResetPanel(Object* obj) {
  if (!obj) return;
  for (Panel* panel : obj->InChildren<Panel>(true))
    if (&panel->object() != obj) PanelList.push_back(panel);
  int next = basePanel ? basePanel->depth : 0;
  for (const Ref<Panel>& panel : PanelList) {
    ++next;
    if (panel && panel->object().name != "UIMask") panel->depth = next;
  }
}

void UIBase::SetPanelZ() {
  if (!basePanel) basePanel = object().Get<Panel>();
  if (basePanel) object().SetLocalPosition({0, 0, -0.01f * static_cast<float>(basePanel->depth)});
}

Routine UIBase::ScaleUI(Ref<Object> transform, std::function<void()> callback) {
  co_await Animate(Clock::Real, QVConfig::uiScaleTime, [transform](float k) {
    if (transform) SetScale(*transform, k);
  });
  if (callback) callback();
}

Routine UIBase::AlphaUI(Ref<Object> transform, float start, float end, float seconds,
                        std::function<void()> finish) {
  co_await Animate(Clock::Real, seconds,
                   [this, start, end](float k) { SetAlpha(k < 1 ? start + (end - start) * k : end); });
  if (end == 1) alphaEnd = true;
  if (finish) finish();
}

}  // namespace QV
