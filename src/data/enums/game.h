// How the game runs, and what it counts.
#pragma once

#include "engine/types/enum.h"

namespace QV {

// Normal play, or the test of a story flow or of an event script.
NAMED_ENUM(ERunningMode, None = 0, 正常运行, 测试流程, 测试演出)
NAMED_ENUM(EServerEnv, Prd = 0, Dev)

// Which of a pad's buttons confirms, and which cancels.
NAMED_ENUM(EConfirmStyle, A确认B取消 = 0, B确认A取消)

// The table that holds an item's id gives its kind. Gold and experience have no items.
NAMED_ENUM(EItemType, None = 0, 消耗, 材料, 珍贵, 装备, 料理, 食谱, 饰品, 金币 = 11, 经验)

// Music, effects, voices, and the sounds of a place.
NAMED_ENUM(EAudioType, None = 0, 背景音, 音效, 配音, 环境音)

// Items with a meaning of their own.
NAMED_ENUM(EItemId, None = 0, 卡沙戒指 = 4, 红莲刀 = 7, 钉枪, 浮叶匕首, 凯夏武器, 盾牌改装 = 12, 气动改装,
           狙击改装, 娃娃改装, 烤栗子, 萌布朗 = 37, 失败的料理, 伤药 = 40, 穿洞绳 = 44, 守护之誓改装, 形, 影,
           鬣狗头巾, 星辰虾 = 59, 紫铜怀表 = 62, 僧人念珠, 断骨戒指, 霸王之卵 = 69, 熔心药剂 = 75,
           好伤药 = 90, 破碎的狐狸面具 = 99, 红杉果 = 125, 神蕴药剂 = 129, 毒息药剂 = 131, 烤蘑菇 = 137)

}  // namespace QV
