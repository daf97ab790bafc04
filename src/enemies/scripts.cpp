// What scripts reach of enemies.
#include "enemies/aimed_shot.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "enemies/thrown.h"
#include "enemies/thunder.h"
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/sprite_renderer.h"
#include "ui/hud/hp_shield_slider.h"
#include "ui/hud/ui_buff.h"

namespace QV {

REACHABLE(Enemy, movePoint, level, hpKeRate, ignoreCounting, buffPosX, miniMapIconPath, info, phase,
          beHarmCount, isSwitchTarget, useNianZhu, harmList, beLocked, KeDEF, beLockedGo, beLockedIcon,
          beLockedLine, enemyBuff, hpShieldSlider)
REACHABLE(EnemyService, allowLockEnemy, enemyList, goldenSnitchList, totalEnemyCout, deadEnemyCount,
          attackTargets, governorNormal, mantaHuman, diruAtkTargetIndex, vadAtkTargetIndex, enemyDic, config)
REACHABLE(EnemyAIPolicy, enemy, aiSetting, aiType, attackInterval, allowNear, allowWander, isFindTarget)
REACHABLE(EnemyAttackAIPolicy, timeSwichLowHpPlayer)
REACHABLE(EnemyAIWander, center, circleRange, randomInterval, timeCheckMove)
REACHABLE(EnemyStateFrozen, frozenEndHarmRate)
REACHABLE(EnemyStateAimedShot, indicatorGo)
REACHABLE(Boss, changeMapMotion)

REACHABLE(ThrowProp, callBack, targetPos, scale)
REACHABLE(EnemyBomb, enemySkill, thrower, mainSpriteTrans, hightLightSprite, explodeRange, meshGo)
REACHABLE(MedicalBottle, enemySkill)
REACHABLE(EnemyWinePot, harmTime)
REACHABLE(ThunderBall, trackTarget, trackTargetPos, moveSpeed, updateTrackTime, trackTimeInterval,
          protectCount, protectMax)

MAKEABLE_AS(AIPolicy, EnemyAttackAIPolicy)
MAKEABLE_AS(AIPolicy, EnemyPacedAIPolicy, EAIBehaviour)
MAKEABLE_AS(AIPolicy, EnemyTurretAIPolicy)
MAKEABLE_AS(AIPolicy, EnemySupportAIPolicy)

}  // namespace QV
