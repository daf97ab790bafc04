// What scripts reach of roles, their states and what they think with.
#include "actors/ai/behaviours.h"
#include "actors/attack_listener.h"
#include "actors/be_attack_param.h"
#include "actors/camp_attack.h"
#include "actors/character_model.h"
#include "actors/prop_service.h"
#include "actors/role_character.h"
#include "actors/skill_range.h"
#include "actors/states/moving_states.h"
#include "actors/states/shared_states.h"
#include "data/characters/weapons.h"
#include "data/save/setting_data.h"
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

REACHABLE(BasicAttack, nowCooldownDuration, showChart)
REACHABLE(Character, modelParent, modelHead, modelChart, modelBottom, modelFollow, bottomShadow, miniMapIcon,
          characterModel, animator, bottomCollider, headPos, sceneProxy, roleSortingOrder, directionX,
          motionTime, trackLog)
REACHABLE(RoleCharacter, sequentState, sequentStateHandler, lastSkill, lastHitFlag, stateConcurrentList,
          aiState, aiBehaviour, aiPolicy, ATKTarget, SupportTarget, followRole, currentDirection, moveTarget,
          pathPoints, pathTarget, pathIndex, invincible, isDead, headGrid, expressGo, weaponConfigBasic,
          weaponConfigRefit, weaponInfoBasic, weaponInfoRefit, stateSequentDic, aiDic, buffObjDic,
          buffDisplayDic)
REACHABLE(CharacterModel, modelScale, animator, mainSprite, modelCollider, roleShadow, customMaterial,
          defaultMaterial, character)
REACHABLE(PropCharacter, liveTime, liveTimeCount, angleSpeed, beAttackParam, validFlag, model, propRigidbody,
          hitTargets, stopTimeHarmEffect, stopTimeHarmRemain)
REACHABLE(PropService, propList)
REACHABLE(CampAttack, timeCount)
REACHABLE(RangeAttack, beAttackParam)
REACHABLE(AttackListener, DiruAttackEvent)

REACHABLE(StateSequent, roleCharacter, sceneProxy, settingData, currentState, lastState, nextState, timeCount,
          freezeFrame, skillMeshGo, effectSoundId, effectSound, effectVolumnOffset, effectVolumnDefault)
REACHABLE(StateConcurrent, roleCharacter, sceneProxy, currentState, attackData, attackRange, timeCount, stop,
          skillMeshGo)
REACHABLE(StateCombat, attackData, weaponMode, enableCombat, skillTimeCount, attackRange, attackAngle,
          dashFrame, hitSoundId, resetCoolDown, showDebugInfo, skillRange, initAttackData)
REACHABLE(StateMoving, moveSpeed, calculateCount)
REACHABLE(StateDizzy, dizzyTime)
REACHABLE(StateDead, attackerId)
REACHABLE(StateBeAttack, beAttackParam)

REACHABLE(AIPolicy, aiRole, sceneProxy, attackRange, timer, timeBar, changeTargetInterval, autoStatic)
REACHABLE(AIBehaviour, aiRole, behaviour, timeCount)
REACHABLE(AINear, aiType, closeFlag)
REACHABLE(AIFollow, moveInterval, followStart, followStop, pathTimer, pathWaiting)
REACHABLE(AIConfront, keepDistance, timeInterval)
REACHABLE(AIPosition, runningTime, runningInterval, runningFlag)
REACHABLE(AttackParam, damageTime, attackBuff, beAttackedMove, effectType, distanceBuff, distance,
          attackEnemyDebuff, critRate, critDamageRateBasic, critDamageRateBuff)
REACHABLE(Dash, seconds, speed, passes, strikes, idleAfter, idleAtWalls, flies)
REACHABLE(Motion, number, direction)
REACHABLE(SkillRange, skillArrow, skillArrowHead, skillArrowBody, skillTarget, skillCircle, skillTargetScale,
          skillCircleScale, initiated)

MAKEABLE(AttackParam)
MAKEABLE(Dash)
MAKEABLE(Motion)

}  // namespace QV
