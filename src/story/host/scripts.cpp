// What scripts reach of event scripts and of what they are told by the player.
#include "actors/character.h"
#include "data/tables/texts.h"
#include "engine/core/reachable.h"
#include "story/dialogue/bubble_dialog.h"
#include "story/dialogue/dialogue_box.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/flow/movie_converter.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/interaction/scene_trigger_event.h"
#include "story/missions/track_mission.h"
#include "story/npc/npc.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/hud/hud_manager.h"

namespace QV {

REACHABLE(SubMgr, sceneProxy)
REACHABLE(SceneProxy, saveData, flowData, missionData)
REACHABLE(RunNeed, action)
REACHABLE(EventMgr, runningList, runState, needBroke, skipMovie, playSelected, IsDialogMovieRun)
REACHABLE(InteractiveEvent, sceneTriggerEvent, pe, isExecuted, character)
REACHABLE(SceneTriggerEvent, mapId, characterId, icon, mapArrow)
REACHABLE(PlayerEventListener, observers, currentEvent, showDiruEventTip, diruEventList)
REACHABLE(GameFacade, instance, allMgr)
REACHABLE(TrackMgr, trackFlow, trackMission, timeCount, firstMissionNeedLoad)
REACHABLE(MovieConverter, soundEffectDic, Isinit)
REACHABLE(TrackFlow, tempTaskIdStart, newTaskId, taskDic, taskMonitorDic, tasks, currentTask, taskNextList)
REACHABLE(TrackMission, sceneProxy, missions, nowMainMission, nowBranchMission, finishedGroup,
          groupMissionDic, dialogInMainSet, dialogInBranchSet)
REACHABLE(ExpressMgr, murmurExpressionDic)
REACHABLE(DialogueMgr, murmurConditionDic, murmurRandomList, hudManager)
REACHABLE(DialogInfo, dialogTable)
REACHABLE(MurmurRandomInfo, table)
REACHABLE(BubbleDialog, roleCharacter)
REACHABLE(DialogueBox, characterId, init, characterTransform, now)
REACHABLE(NPC, autoFaceHero, moveSpeed, currentMissionGo)
REACHABLE(ObjectEvent, doorTask)

}  // namespace QV
