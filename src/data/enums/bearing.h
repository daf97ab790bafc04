// Facing, posture and expression of characters.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Where a character faces, counterclockwise from up.
MEMBERS_OF(EDirection, None = 0, 向上, 上左, 向左, 下左, 向下, 下右, 向右, 上右)

MEMBERS_OF(EModelPosture, 站立 = 0, 坐姿, 倒地, 蹲姿, 跪姿, 站靠)

// The small pictures over a character's head.
MEMBERS_OF(ECharacterExpress, 默认 = 0, 开心, 嫌弃, 受伤, 省略号, 眩晕, 打哈欠, 得意, 失落, 鬼脸吐舌头,
           舒一口气, 蛇, 害怕, 疑惑, 感叹号黑, 冒汗, 零食, 感叹号红, 流汗, 头上有包, 皱眉, 舔刀, 慌张, 唱歌,
           醉酒, 升级 = 26)

}  // namespace QV
