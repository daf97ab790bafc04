// The states of characters.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Each character adds states of its own: skills from 41 to 80 and 201 to 400, others from 101.
MEMBERS_OF(ERoleState, None = 0, 闲置, 行走, 奔跑, 眩晕, 倒地, 旋转 = 7, 死亡, 抛掷 = 12, 倒退 = 14,
           技能1 = 41, 技能2, 技能3, 技能4, 技能5, 闪避, 攻击1 = 81, 攻击2, 攻击3, 攻击4, 攻击5, 射击 = 91,
           冰冻 = 97, 束缚, 被攻击)

}  // namespace QV
