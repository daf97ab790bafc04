#include "screens/misc/ui_loading.h"

#include "app/host/game.h"
#include "app/scenes/scene_loader.h"
#include "framework/logger.h"

namespace QV {

namespace {
constexpr const char *kDesc = "updateDesc", *kProgress = "progress";
}

// --- The panel

void UILoading::OnCreate() {
  UIBase::OnCreate();
  Init({});
}

void UILoading::OnStart() {}

void UILoading::OnDestroy() {
  if (Game::Get() && CurMediator && Game::Get()->RetrieveMediator(CurMediator->name) == CurMediator.get())
    RemoveMediator(CurMediator->name);
  UIBase::OnDestroy();
}

void UILoading::Init(const Value::List& data) {
  HLoading->SetActive(true);
  CurMediator = std::make_shared<UILoadingMediator>(this);
  RegisterMediator(CurMediator);
}

void UILoading::DisPlay() {
  object().SetActive(true);
  SetTip("打开Loading");
  IsVertical = SceneLoader::haveInstance() && SceneLoader::Get()->SceenState == ScreenState::Vertical;
  HLoading->SetActive(!IsVertical);
  VLoading->SetActive(IsVertical);
}

void UILoading::Hiding() { object().SetActive(false); }

void UILoading::SetTip(const std::string& text) { lblTest->text = lbltttt->text = text; }

void UILoading::SetDesc(const std::string& text) {}
void UILoading::SetProgress(float value) {}

// --- Notifications

UILoadingMediator::UILoadingMediator(Component* view) : Mediator(NAME, view) {}

std::vector<std::string> UILoadingMediator::ListNotificationInterests() const { return {kDesc, kProgress}; }

void UILoadingMediator::HandleNotification(const Notification& notification) {
  UILoading* panel = _UILoading();
  if (!panel) return;
  if (notification.name == kDesc) panel->SetDesc(notification.body.As<std::string>());
  if (notification.name == kProgress) panel->SetProgress(notification.body.As<float>());
}

void UILoadingMediator::OnRegister() {
  _Proxy = Game::Get()->RetrieveProxy<UILoadingProxy>(UILoadingProxy::Name);
  if (!_Proxy) QVLogger::LogWarning("proxy == nul");
}

UILoading* UILoadingMediator::_UILoading() const { return View<UILoading>(); }

UILoadingProxy::UILoadingProxy() : Proxy(Name) {
  if (Game::Get()) Game::Get()->RegisterCommand<UILoadingCommand>(_NifiName);
}

const std::string& UILoadingProxy::LoadingDesc() const { return Model->Desc; }
void UILoadingProxy::SetLoadingDesc(const std::string& text) { Model->Desc = text; }
float UILoadingProxy::Progress() const { return Model->Progress; }
void UILoadingProxy::SetProgress(float value) { Model->Progress = value; }

void UILoadingCommand::Execute(const Notification& notification) {}
void UILoadingProgress::Execute(const Notification& notification) {}

}  // namespace QV
