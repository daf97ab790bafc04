// Separate, so that a new enemy recompiles only the code that names enemies.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Enemies: 1000 to 2999, bosses from 2000.
MEMBERS_OF(EEnemyId, None = 0, 木头人 = 1000, 老鼠, 剑鱼, 寄居蟹, 蛇, 水管走私犯, 木盾走私犯, 炸弹走私犯,
           支援走私犯, 米斯特走私犯, 团子, 小刀混混 = 1014, 手弩混混, 水池混混, 小蝠鲼, 史莱姆, 毒莱姆,
           金色小偷, 兔子, 蜘蛛, 蜘蛛卵, 羚羊男打手, 羚羊女打手, 总督警卫, 迷你史莱姆 = 1501, 雷云,
           迷你毒莱姆, 巨鼠 = 2001, 雇佣剑客, 罗贝尔, 大蝠鲼, 赛佳, 奇恩, 哈德温, 僧兵, 比陶, 蝠鲼人形,
           普通总督, 长枪总督)

}  // namespace QV
