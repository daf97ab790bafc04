// What scripts reach of scenes.
#include "app/scenes/scene_loader.h"
#include "app/scenes/scene_manager.h"
#include "engine/core/reachable.h"

namespace QV {

REACHABLE(SceneLoader, CurrentScene, SceenState, HidingLoading, SceneList, SceneIndex, nextState)
REACHABLE(GameSceneManager, goCacheParent)

}  // namespace QV
