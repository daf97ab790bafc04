// What scripts reach of the player's characters.
#include "actors/skill_range.h"
#include "data/characters/weapons.h"
#include "enemies/enemy.h"
#include "engine/core/reachable.h"
#include "player/bag/ornament_mgr.h"
#include "player/hero/doll.h"
#include "player/hero/doll_marks.h"
#include "player/hero/doll_throw.h"
#include "player/hero/guardian.h"
#include "player/hero/gun_target.h"
#include "player/hero/nail_gun.h"
#include "player/hero/snipe_bullet.h"
#include "player/hero/sniper.h"
#include "player/hero/special_attack.h"
#include "player/hero/vad.h"
#include "player/partner/diru_skills.h"
#include "player/partner/diru_states.h"
#include "player/partner/fuye_knife.h"
#include "player/partner/fuye_states.h"
#include "player/partner/honglian.h"
#include "player/partner/honglian_states.h"
#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_ai.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"
#include "player/player_states.h"
#include "player/weapon_mgr.h"
#include "ui/hud/operation_progress.h"
#include "world/resource_character.h"
#include "world/stairs.h"

namespace QV {

REACHABLE(Player, info, stairPosX, xingYingPoint, allAttacks)
REACHABLE(PlayerService, Hero, VodEziz, characterControlled, keMax, reloadMurmur)
REACHABLE(PlayerStateRunning, dustWordCount, buffTimeCount)
REACHABLE(PlayerStateBound, boundTime)
REACHABLE(StateRotation, clockwise, diruRotate)
REACHABLE(WeaponMgr, forbiddenChain, chainAttacking, bulletReloadTimeRefit, chainLine, linePosList,
          linePosListSave)
REACHABLE(ChainAttack, isActive)

REACHABLE(Hero, nowStair, hasFuYeShield, fuYeShiledList, xCount, yCount, rStickCount, isYOn, rotationTime,
          rotationList)
REACHABLE(Vad, leftBulletReloadTime, modelBullet)
REACHABLE(HeroStateCombat, hero, chargeFinished, hasForward)
REACHABLE(VadStateShooting, weaponItemId, lastAimDirection, firstAimFinished)
REACHABLE(VadStateAim, targetEnemy, initAim, targetFocus, targetIcon, finishShooting, cameraPosOrigin,
          cameraOffset, hideUI, lastMousePos)
REACHABLE(VadStateNailGun, finishShooting, hasMotionShooting)
REACHABLE(VadStateJuJi, allowQuickShooting, quickShooting, nowQuickDuration, quickDurationMax)
REACHABLE(VadStateDoll, targetIconEnable)
REACHABLE(GunTarget, hitRange, fullFlag)
REACHABLE(SnipeBullet, attacker, hitList, isCrit, posEnd)
REACHABLE(Doll, dollIndex, usable, explodeFlag, hasFlash, activeTimeCount, hp, targetPos, attackData,
          weaponInfo, strengthenEquip, hasExplodeRemain, hasSnowStorm, hasFrozen, hasDropHarm, explodeRadiusX,
          explodeRadiusY, harmInterval, frozenInterval)
REACHABLE(DollMark, lifetimeMax, lifetime, isDie, CanBoomByPlayer)
REACHABLE(DollExplodeRemain, activeTime, timeCount, harmInterval, harm)

REACHABLE(VodEziz, xSkill, ySkill, passiveSkills, attacksConfigured, autoIdleOnRestEnd, tipGo,
          buffTimeInterval, crossYCount, xTime, buffTimeCount, crossYFlag, chatActive, operationProgress,
          hpEffectGo)
REACHABLE(VodEzizAIPolicy, vodEziz, timeSlap)
REACHABLE(DiruAIElud, vector3s)
REACHABLE(DiruAIFollow, murmurTimer, faceCount)
REACHABLE(DiruAIExplore, resourceCharacter, mapResourcePoint, targetPos, handleFlag, timeMax, pathTimeCount)
REACHABLE(DiruStateDefense, intoRestTime)
REACHABLE(DiruStateBoloGrenadet, dogeeTarget)
REACHABLE(DiruStateTransposition, cameraBindRole)
REACHABLE(DiruStateSanHua, enemyList, index)
REACHABLE(DiruStateHuiTian, waitTime, startFlag, skillRange)
REACHABLE(Dagger, HoverSign)
REACHABLE(VodEzizStateCombat, vodEziz, attackLen, backTime)

REACHABLE(HongLian, maxGas)
REACHABLE(HongLianStateFeiNiao, dashDistance)
REACHABLE(HongLianStateJiFeng, damageTime, lastJiFengEffect)
REACHABLE(HongLianStateTimeStopAttack, attackTime, hasAttack)
REACHABLE(FuYe, FuYeKnife, maxKnife, knifeSlot)
REACHABLE(FuYeAIPolicy, xSkillCount)
REACHABLE(FuYeStateStopTimeAttack, shootTime, animationTime, moveSpeed, circleEffect, bulletOffsetAngle)
REACHABLE(FuYeKnife, fuYe, playerInfo)
REACHABLE(FuYeKnifeArrow, knifeInfo, skillData, rolePosStart, needRecycle)
REACHABLE(FuYeKnifeObject, knifeInfo, liveTime, timeCount, recycleFlag)
REACHABLE(ShouHuZhiShi, effectGo, meshGo)
REACHABLE(EnegyCollect, targetCharacter, moveFrom, moveTo, hpCreate)
REACHABLE(OrnamentMgr, ornamentCombination, xingYingEffect)

}  // namespace QV
