#include "ui/ui_service.h"

#include "app/config/qv_config.h"
#include "app/scenes/scene_loader.h"
#include "engine/core/log.h"
#include "engine/ui/gui.h"
#include "ui/uihm_utils.h"

namespace QV {

REGISTER(UIService)

namespace {

Routine ChangeSceneLater(std::shared_ptr<ISceneState> scene) {
  co_await EndOfFrame{};
  SceneLoader::Get()->ChangeScene(std::move(scene), nullptr, true);
}

}  // namespace

void UIService::Init() {
  PATCHABLE(UIService::Init);
  NotBuilt("UIService::Init");
}

void UIService::OpenUI(UIName name, const Value::List& data) {
  PATCHABLE_OVERLOAD(void(UIService::*)(UIName, const Value::List&), UIService::OpenUI, name, data);
  NotBuilt("UIService::OpenUI");
}

void UIService::OpenUI(UIName name, std::shared_ptr<ISceneState> scene, const Value::List& data) {
  PATCHABLE_OVERLOAD(void(UIService::*)(UIName, std::shared_ptr<ISceneState>, const Value::List&),
                     UIService::OpenUI, name, scene, data);
  Run(ChangeSceneLater(std::move(scene)));
  OpenUI(name, data);
}

void UIService::CloseUI(UIName name) {
  PATCHABLE(UIService::CloseUI, name);
  NotBuilt("UIService::CloseUI");
}

void UIService::ShowFloatText(const std::string& text, int uniqueId) {
  PATCHABLE(UIService::ShowFloatText, text, uniqueId);
  NotBuilt("UIService::ShowFloatText");
}

bool UIService::IsGlobalOpened() {
  PATCHABLE_STATIC(UIService::IsGlobalOpened);
  NotBuilt("UIService::IsGlobalOpened");
  return false;
}

bool UIService::CheckUIOver(Vec2 position) {
  PATCHABLE_STATIC(UIService::CheckUIOver, position);
  return gui::HasPointer() || (QVConfig::IsTouchMode() && UIHMUtils::isOverUI(position));
}

}  // namespace QV
