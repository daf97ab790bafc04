// The maps, and what stands on them.
#pragma once

#include "data/enums/names.h"

namespace QV {

MEMBERS_OF(EMapRange, None = 0, 城镇, 下水道, 海岛, 陆珊瑚, 红杉林, 暗道, 沼泽, 竹林副本, 总督府副本, 雪山塔,
           小游戏)

MEMBERS_OF(EMapType, None = 0, 主城, 副本)
MEMBERS_OF(EMapMotion, None = 0, 水已消失, 水消失动画, 夜晚, 水已注满, 水注满动画, 战损1, 战损2, 战损3)

// --- The screens that show maps: the world's regions, sheets of rooms, and islands

MEMBERS_OF(EGlobalMap, None = 0, 阿斯特拉大陆, 酒桶岛)
MEMBERS_OF(EMiniMap, None = 0, 生活区关卡1层, 生活区关卡2层)
MEMBERS_OF(EMiniMapType, None = 0, 镜头, 图片)
MEMBERS_OF(ESecondMapType, None = 0, 陆珊瑚, 红杉林, 沼泽)
MEMBERS_OF(EMapResourceType, None = 0, 出入口, 地图房间, 宝箱, 电梯, 机关)
MEMBERS_OF(EMapMarkPointType, normal = 0, special, boss)

// --- Places to gather, open or break

MEMBERS_OF(EResourceType, None = 0, 宝箱, 可破坏点, 采集点, 提示点, 陷阱)
MEMBERS_OF(EResourceDirection, 默认 = 0, 背面)
MEMBERS_OF(EBoxMaterial, None = 0, 宝箱, 光点)
MEMBERS_OF(ECollectionMaterial, None = 0, 绿水晶, 紫水晶, 草药, 金贼巢穴, 红水晶)
MEMBERS_OF(EBrokenMaterial, None = 0, 空木箱方, 关卡1_7门, 空木箱圆顶, 空木箱叠, 酒桶群, 空木箱尖顶)
MEMBERS_OF(EBombBarrelType, 单个 = 0, 多个)
MEMBERS_OF(ETrapType, None = 0, 地刺, 炸药桶, 赤纹陷阱)
MEMBERS_OF(EResourceOpenType, None = 0, 隐藏显示, 上锁解锁)
MEMBERS_OF(EResourceShowCondition, None = 0, 感知属性)

}  // namespace QV
