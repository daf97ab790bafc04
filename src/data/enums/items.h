// Separate, so that a new item recompiles only the code that names items.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Items that code refers to.
MEMBERS_OF(EItemId, None = 0, 卡沙戒指 = 4, 红莲刀 = 7, 钉枪, 浮叶匕首, 凯夏武器, 盾牌改装 = 12, 气动改装,
           狙击改装, 娃娃改装, 烤栗子, 萌布朗 = 37, 失败的料理, 伤药 = 40, 穿洞绳 = 44, 守护之誓改装, 形, 影,
           鬣狗头巾, 星辰虾 = 59, 紫铜怀表 = 62, 僧人念珠, 断骨戒指, 霸王之卵 = 69, 熔心药剂 = 75,
           好伤药 = 90, 破碎的狐狸面具 = 99, 红杉果 = 125, 神蕴药剂 = 129, 毒息药剂 = 131, 烤蘑菇 = 137)

// Tables and saves hold plain numbers.
constexpr bool operator==(std::uint32_t id, EItemId item) { return id == static_cast<std::uint32_t>(item); }

}  // namespace QV
