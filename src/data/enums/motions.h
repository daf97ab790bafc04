// The motions of the characters.
#pragma once

#include "data/enums/names.h"

namespace QV {

// The hundreds digit is the facing: 0 up, 1 up and sideways, 2 sideways, 3 down and sideways, 4 down. Left and right
// share one picture, mirrored. Numbers from 501 on have no facing.
#define MOTIONS(facing, first, firstSkill)                                                             \
  facing##闲置 = first, facing##行走, facing##奔跑, facing##被攻击, facing##坐姿, facing##蹲姿,        \
  facing##倒地, facing##死亡, facing##技能1 = firstSkill, facing##技能2, facing##技能3, facing##技能4, \
  facing##技能5
// MOTIONS(斜上, 101, 141) makes 斜上闲置 101, 斜上行走 102 and so on to 斜上死亡 108, then 斜上技能1 to 斜上技能5 as 141
// to 145. The enumerations of single characters below repeat these numbers by hand: UPDOWN(奔跑, 03)
// is 103 and 303, and their 死亡 = 508 is the eighth member counted from 501 here. A member inserted
// in the middle would shift the later ones away from them, so append instead. Keep both digits in
// UPDOWN and AROUND, since 1 joined to 1 gives 11, not 101. AROUND also uses the number alone,
// where a leading zero means octal: 01 works, but 08 and 09 do not compile.
MEMBERS_OF(EMotion, None = 0, MOTIONS(正上, 1, 41), MOTIONS(斜上, 101, 141), MOTIONS(左右, 201, 241),
           MOTIONS(斜下, 301, 341), MOTIONS(正下, 401, 441), 倒地闲置 = 501, 倒地, 蹲防, 眩晕, 被攻击,
           旋转顺时针, 旋转逆时针, 死亡, 束缚)
#undef MOTIONS

// --- Motions of single characters. The number has two digits: UPDOWN(闪避, 10) is 110 and 310.

#define UPDOWN(motion, number) 斜上##motion = 1##number, 斜下##motion = 3##number
#define AROUND(motion, number) \
  正上##motion = number, UPDOWN(motion, number), 左右##motion = 2##number, 正下##motion = 4##number
#define FIGHTER None = 0, UPDOWN(闲置, 01), UPDOWN(奔跑, 03), UPDOWN(被攻击, 04), 死亡 = 508

NAMED_ENUM(MotionHero, None = 0, AROUND(闪避, 10), 爬楼梯 = 511)
NAMED_ENUM(MotionVad, None = 0, AROUND(射击出枪, 11), AROUND(射击瞄准, 12), AROUND(射击击发, 13),
           AROUND(射击收枪, 14), AROUND(狙击出枪, 15), AROUND(狙击瞄准, 16), AROUND(狙击击发, 17),
           AROUND(狙击收枪, 18), AROUND(娃娃出枪, 19), AROUND(娃娃瞄准, 20), AROUND(娃娃收枪, 21),
           AROUND(盾牌出盾, 22), AROUND(盾牌防御, 23), AROUND(盾牌受击, 24), AROUND(盾牌射击, 25),
           AROUND(盾牌收盾, 26), 守护之誓 = 490)
NAMED_ENUM(MotionVodEziz, None = 0)
NAMED_ENUM(MotionHongLian, None = 0, AROUND(飞鸟, 41), AROUND(疾风, 44))
NAMED_ENUM(MotionFuYe, None = 0, AROUND(指令守护, 45), AROUND(指令进攻, 46))
NAMED_ENUM(MotionFuYeKnife, None = 0, AROUND(闲置, 01), AROUND(进攻, 41), 守护启动 = 521)

NAMED_ENUM(MotionBister, None = 0)
NAMED_ENUM(MotionHyenaMember, None = 0, 跪姿 = 511)
NAMED_ENUM(MotionHyenaDenis, None = 0)
NAMED_ENUM(MotionOldJom, None = 0, 站靠 = 511, 跪姿)
NAMED_ENUM(MotionPeco, None = 0)
NAMED_ENUM(MotionZhi, None = 0)
NAMED_ENUM(MotionGovernorNpc, None = 0)
NAMED_ENUM(MotionCat, None = 0)

NAMED_ENUM(MotionCrab, FIGHTER)
NAMED_ENUM(MotionSmugglerShield, FIGHTER, UPDOWN(闲置举盾, 11), UPDOWN(技能1, 41), UPDOWN(技能2, 42),
           眩晕 = 504)
NAMED_ENUM(MotionTuanZi, FIGHTER)
NAMED_ENUM(MotionGangsterPool, None = 0, UPDOWN(出水闲置, 01), UPDOWN(被攻击, 04), UPDOWN(水下闲置, 11),
           UPDOWN(沉入水中, 12), UPDOWN(浮出水面, 13), UPDOWN(技能1, 41), 死亡 = 508)
NAMED_ENUM(MotionGovernorGuard, FIGHTER)
NAMED_ENUM(MotionMiniSlimer, FIGHTER)

NAMED_ENUM(MotionSwordMan, FIGHTER)
NAMED_ENUM(MotionRobel, FIGHTER, UPDOWN(无心受击, 11), UPDOWN(时停, 12), UPDOWN(虚弱, 13),
           UPDOWN(无心防御, 14), UPDOWN(无心入防, 41), UPDOWN(无心反击, 42), UPDOWN(三角, 43),
           UPDOWN(花流, 44), UPDOWN(半月, 45), 持剑 = 511, 威胁, 后退)
NAMED_ENUM(MotionMantaBoss, None = 0, 斜下闲置 = 301, 斜下被攻击 = 304, 斜下岩突闲置 = 311, 斜下雷雨 = 341,
           斜下岩突, 斜下声波, 斜下风压, 斜下激光, 倒地闲置 = 501, 倒地, 死亡 = 508)
NAMED_ENUM(MotionSaijia, FIGHTER, UPDOWN(喘气, 11), UPDOWN(爪击, 41), UPDOWN(挥击, 42), 受伤移动 = 511)
NAMED_ENUM(MotionKian, FIGHTER, UPDOWN(崩山击起跳, 41), UPDOWN(崩山击下落, 42), UPDOWN(崩山击触地, 43),
           UPDOWN(斩击, 44), UPDOWN(锁链拉取, 45), UPDOWN(锁链顺劈, 46), 大风车开始 = 511, 大风车移动,
           大风车结束)
NAMED_ENUM(MotionSohei, FIGHTER, UPDOWN(顺劈, 41), UPDOWN(环斩, 42), UPDOWN(吸引开始, 43),
           UPDOWN(吸引持续, 44))
NAMED_ENUM(MotionBito, FIGHTER, UPDOWN(闪避, 10), UPDOWN(锁敌, 11), UPDOWN(设陷, 12), UPDOWN(射击, 41),
           乱射 = 511)
NAMED_ENUM(MotionMantaHuman, FIGHTER, UPDOWN(浮空闲置, 10), UPDOWN(浮空, 11), UPDOWN(落地, 12),
           UPDOWN(雷击, 41), UPDOWN(雷球, 42))
NAMED_ENUM(MotionGovernorNormal, FIGHTER)
NAMED_ENUM(MotionGovernorSpear, FIGHTER)

NAMED_ENUM(MotionWaterControl, None = 0)
NAMED_ENUM(MotionStair, None = 0)
NAMED_ENUM(MotionStarControl, None = 0)

#undef FIGHTER
#undef AROUND
#undef UPDOWN

}  // namespace QV
