// What scripts reach of the player's characters.
#include "data/characters/weapons.h"
#include "enemies/enemy.h"
#include "engine/core/reachable.h"
#include "player/hero/doll.h"
#include "player/hero/doll_marks.h"
#include "player/hero/doll_throw.h"
#include "player/hero/gun_target.h"
#include "player/hero/nail_gun.h"
#include "player/hero/snipe_bullet.h"
#include "player/hero/sniper.h"
#include "player/hero/vad.h"
#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"
#include "player/player_states.h"
#include "player/weapon_mgr.h"
#include "world/stairs.h"

namespace QV {

REACHABLE(Player, info, stairPosX, xingYingPoint, allAttacks)
REACHABLE(PlayerService, Hero, VodEziz, characterControlled, keMax, reloadMurmur)
REACHABLE(PlayerStateRunning, dustWordCount, buffTimeCount)
REACHABLE(PlayerStateBound, boundTime)
REACHABLE(StateRotation, clockwise, diruRotate)
REACHABLE(WeaponMgr, forbiddenChain, chainAttacking, bulletReloadTimeRefit)
REACHABLE(ChainAttack, isActive)

REACHABLE(Hero, nowStair, hasFuYeShield, fuYeShiledList)
REACHABLE(Vad, leftBulletReloadTime)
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

REACHABLE(VodEziz, xSkill, ySkill, passiveSkills, attacksConfigured, autoIdleOnRestEnd)
REACHABLE(VodEzizStateCombat, vodEziz, attackLen, backTime)

}  // namespace QV
