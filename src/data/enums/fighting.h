// Weapons, attacks and what they leave behind.
#pragma once

#include "data/enums/names.h"

namespace QV {

MEMBERS_OF(EWeaponType, 没有武器 = 0, 刀, 枪, 盾, 剑, 瓶)
MEMBERS_OF(EWeaponMode, None = 0, 基础武器, 改装武器)

// The shape in which an attack hits.
MEMBERS_OF(AttackRangeType, None = 0, 扇形, 方形)
MEMBERS_OF(ESkillAoeOrSingle, 单体攻击 = 0, 范围攻击)
MEMBERS_OF(ThrowType, None = 0, 炸弹, 药瓶, 弓箭, 酒壶, 水管, 匕首, 钳子, 雷球, 蛛丝, 回旋镖, 剑气, 子弹)

// The ids of the buff table.
MEMBERS_OF(EBuff, None = 0, 烤栗子 = 1, 无敌, 影, 加伤 = 5, 致盲, 减速, 钳制, 冰冻, 束缚, 剧毒, 中毒, 出血,
           瘸腿, 裂伤, 毒雾, 微毒免疫, 一次性毒, 巨大化, 红杉果, 暴击伤害, 暴击几率, 萌布朗, 烤肉干)

// What the partner can learn, besides skills. A member's name is that of its picture.
MEMBERS_OF(ESkillStyle, 红莲 = 0, 浮叶)
MEMBERS_OF(EVodEzizAttribute, None = 0, 回避率, 刻最大值, 暴击率, 气槽最大值1, 气槽最大值2, 匕首最大数量 = 11,
           一型强化, 二型强化, 三型强化, 匕首攻击间隔缩短, 金属1 = 21, 金属2, 金属3, 金属4)

}  // namespace QV
