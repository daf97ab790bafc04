// What characters wear and learn. The members of skills and attributes name their pictures.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Kinds of slots; None is the basic weapon.
MEMBERS_OF(EEquipType, None = 0, 改装武器, 口袋, 饰品)

// The partner's skills in her first style: active from 201, passive from 303.
MEMBERS_OF(RoleStateHongLian, None = 0, 飞燕 = 201, 时停攻击, 疾风, 回避反击 = 303, 回避回血, 红刃, 暴击回血,
           嗜血代码, 刻收集, 满刻爆发)

// The same in her second style: active from 231, passive from 331.
MEMBERS_OF(RoleStateFuYe, None = 0, 指令守护 = 231, 指令进攻, 时停射击, 拾取回刻 = 331, 八方飞叶, 爆炸粉尘,
           匕首插怪, 回血雾气, 致盲, 一分为三)

}  // namespace QV
