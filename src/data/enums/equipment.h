// What characters wear and learn. The members of skills and attributes name their pictures.
#pragma once

#include "engine/types/enum.h"

namespace QV {

// Kinds of slots; None is the basic weapon.
NAMED_ENUM(EEquipType, None = 0, 改装武器, 口袋, 饰品)

// The partner's skills in her first style: active from 201, passive from 303.
NAMED_ENUM(RoleStateHongLian, None = 0, 飞燕 = 201, 时停攻击, 疾风, 回避反击 = 303, 回避回血, 红刃, 暴击回血,
           嗜血代码, 刻收集, 满刻爆发)

}  // namespace QV
