#include "app/scenes/scene_state.h"

#include "app/host/game.h"
#include "framework/event_types.h"

namespace QV {

REGISTER(ISceneState, EmptyScene, MainScene, GameScene)

void ISceneState::OnReqEnter() { PATCHABLE(ISceneState::OnReqEnter); }
void ISceneState::OnEnter() { PATCHABLE(ISceneState::OnEnter); }
void ISceneState::OnUpdate() { PATCHABLE(ISceneState::OnUpdate); }
void ISceneState::OnExit() { PATCHABLE(ISceneState::OnExit); }

void ISceneState::OnLoadEnd() {
  PATCHABLE(ISceneState::OnLoadEnd);
  Game::Get()->SendNotification(QVEventType::SCENE_LOAD_END);
}

}  // namespace QV
