// What scripts reach of event scripts and of what they are told by the player.
#include "actors/character.h"
#include "engine/core/reachable.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/world/scene_proxy.h"

namespace QV {

REACHABLE(SubMgr, sceneProxy)
REACHABLE(SceneProxy, saveData, flowData)
REACHABLE(RunNeed, action)
REACHABLE(EventMgr, runningList, runState, needBroke, skipMovie, playSelected, IsDialogMovieRun)
REACHABLE(InteractiveEvent, sceneTriggerEvent, pe, isExecuted, character)
REACHABLE(SceneTriggerEvent, mapId, characterId, icon)
REACHABLE(PlayerEventListener, observers, currentEvent)

}  // namespace QV
