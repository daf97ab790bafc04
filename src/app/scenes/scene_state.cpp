/*
 * Gives scene states their default steps: all are empty except OnLoadEnd, which tells listeners
 * that loading has ended.
 */
#include "app/scenes/scene_state.h"

#include "app/host/game.h"
#include "framework/event_types.h"

namespace QV {

REGISTER(EmptyScene, MainScene, GameScene)

void ISceneState::OnReqEnter() {}
void ISceneState::OnEnter() {}
void ISceneState::OnUpdate() {}
void ISceneState::OnExit() {}

void ISceneState::OnLoadEnd() { Notify(QVEventType::SCENE_LOAD_END); }

}  // namespace QV
