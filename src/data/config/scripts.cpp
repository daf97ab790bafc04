// What scripts reach of the game's switches: QV.QVConfig.showDebug = true.
#include "data/characters/character_config.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/items/strengthening.h"
#include "data/story/event_data.h"
#include "data/story/flow_data.h"
#include "data/story/mission_data.h"
#include "data/story/npc_data.h"
#include "data/tables/characters.h"
#include "data/tables/items.h"
#include "data/tables/world.h"
#include "data/world/map_data.h"
#include "data/world/second_map_data.h"
#include "engine/core/reachable.h"

namespace QV {

// The lists name members one by one, so a new member of QVConfig stays out of scripts' reach until
// it is added to one of them. Scripts use the spelling of the C++ name, so renaming a member, even
// an odd one such as settingVesion, changes what scripts must write. Members that QVConfig
// inherits are listed under QVConfig as well: screenFullW comes from ScreenConfig, yet scripts
// find it beside showDebug. The constexpr members, such as FrameRate and saveTime, are fixed at
// compile time and can only be read. The lists for types such as WeaponConfig need the full
// definitions, which qv_config.h only forward-declares, hence the includes above.
REACHABLE(QVConfig, screenFullW, screenFullH, screenWindowW, screenWindowH, screenRatioStandard, FrameRate,
          cameraDeg, mapZ, miniCameraZ, elevatorFrom, elevatorTo)
REACHABLE(QVConfig, ovalLWTextureRatio, ovalLWColliderRatio, range2spiteRatio, ItemCollectRange,
          blockTagMapAI, blockTagMap, blockTagRole, blockTagAll, triggerTagIgnore)
REACHABLE(QVConfig, commonSkillStart, commonSkillActiveEnd, commonSkillPassiveEnd, commonStateEnd,
          roleSkillStart, roleSkillActiveEnd, roleSkillPassiveEnd)
REACHABLE(QVConfig, runningMode, isNewGame, flowFileName, missionFileName, IsInReadingDialog, leavingClick,
          showFightingTip, saveTime, settingVesion, doorTo, trackLogList, allowRefreshData, WeatherTime)
REACHABLE(QVConfig, handlerActive, touchControlsFlag, JoystickThreashold, CrossThreashold, TriggerThreashold,
          JoystickCrossCount)
REACHABLE(QVConfig, stopTimeSign, stopTimeForce, stopTimeExtra, cameraTimeStopLock, cameraLock, chatSign,
          diruHpLevelYellow, diruHpLevelRed, chuXingRate, AttackDetectTme)
REACHABLE(QVConfig, showDebug, chartEnable, pathEnable, LogCalculationEnable, heroUndead, edittingMap,
          edittingSecondMap, generatingCellBlock, edittingSkill, edittingNpc, generatingMap, logNpcPosVary)
REACHABLE(QVConfig, setupConfig, mapData, characterData, strengthenData, npcData, secondMapData)
REACHABLE(Task, IsHide, flowType)
REACHABLE(Mission, IsHide)
REACHABLE(SecondMapNode, Father, Obj)
REACHABLE(SecondMapNodeMask, Father, Obj)
REACHABLE(SecondMapLine, Obj)
REACHABLE(ColorInfo, color, inited)
REACHABLE(NpcInfo, npcConfig)
REACHABLE(WeaponConfig, itemTable, equipTable)
REACHABLE(PlayerConfigItem, playerLevelTables)
REACHABLE(EnemyConfigItem, enemyTable)

}  // namespace QV
