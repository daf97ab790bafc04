// The maps, and what stands on them.
#pragma once

#include "engine/types/enum.h"

namespace QV {

NAMED_ENUM(EMapRange, None = 0, 城镇, 下水道, 海岛, 陆珊瑚, 红杉林, 暗道, 沼泽, 竹林副本, 总督府副本, 雪山塔,
           小游戏)

// A member's name is the map's asset and names its files.
NAMED_ENUM(EGameMap, None = 0, 生活区, 关卡1_1 = 11, 关卡1_2, 关卡1_3, 关卡1_4, 关卡1_5, 关卡1_6, 关卡1_7,
           关卡1_9 = 19, 关卡1_10, 关卡2_1 = 31, 关卡2_2, 关卡2_3, 关卡2_4, 关卡2_5, 关卡2_6, 关卡2_7,
           关卡2_8, 关卡2_9, 关卡2_10, 关卡3_1 = 51, 下水道码头, 城镇广场 = 101, 码头, 岚烟街, 海滩,
           平民区战斗场景, 墓地, 平民区, 海滩战斗场景, 墓地战斗场景, 广场战斗场景, 岚烟街战斗场景,
           港口战斗场景 = 114, 星陨桥, 政府街, 羚羊街, 总督花园, 悬崖底, 酒馆 = 131, 工坊, 工坊二楼,
           诊所 = 135, 雉的住所 = 137, 鬣狗公会一楼, 鬣狗公会二楼, 酒馆二楼, 酒馆战斗场景, 平民区室内,
           岚烟街室内, 总督办公室, 饰品店, 羚羊大厅, 羚羊大厅战斗场景, 羚羊侧室, 总督府酒窖, 射击场地 = 201,
           海岛营地 = 251, 鬣狗船头, 海岛营地战斗场景, 陆珊瑚关卡1 = 301, 陆珊瑚关卡2, 陆珊瑚关卡3,
           陆珊瑚关卡4, 陆珊瑚关卡5, 陆珊瑚关卡6, 陆珊瑚关卡7, 陆珊瑚关卡8, 陆珊瑚关卡9, 陆珊瑚关卡10,
           陆珊瑚关卡11, 陆珊瑚关卡12, 陆珊瑚关卡13, 陆珊瑚关卡14, 陆珊瑚关卡15, 陆珊瑚关卡16, 陆珊瑚关卡17,
           红杉林关卡1 = 351, 红杉林关卡2, 红杉林关卡3, 红杉林关卡4, 红杉林关卡5, 红杉林关卡6, 红杉林关卡7,
           红杉林关卡8, 红杉林关卡9, 红杉林关卡10, 红杉林关卡11, 红杉林关卡12, 红杉林关卡13, 红杉林关卡14,
           红杉林关卡15, 红杉林关卡16, 红杉林关卡17, 红杉林关卡18, 红杉林关卡19, 红杉林关卡20, 红杉林关卡21,
           沼泽关卡01 = 401, 沼泽关卡02, 沼泽关卡03, 沼泽关卡04, Boss关卡下水道 = 501, Boss关卡陆珊瑚,
           Boss关卡罗贝尔, Boss关卡巨鼠, Boss关卡沼泽, Boss关卡竹林, Boss关卡总督府, 暗道关卡01 = 601,
           暗道关卡02, 暗道关卡03, 暗道关卡04, 暗道关卡05, 暗道关卡06, 暗道关卡07, 暗道关卡08, 暗道关卡09,
           暗道关卡10, 暗道关卡11, 暗道关卡12, 暗道关卡13, 暗道关卡14, 暗道关卡15, 暗道关卡16, 暗道关卡17,
           暗道关卡18, 暗道关卡19, 暗道关卡20, 暗道关卡21, 竹林关卡01 = 651, 竹林关卡02, 竹林关卡03,
           竹林关卡04, 总督府关卡01 = 701, 总督府关卡02, 总督府关卡03, 总督府关卡04, 总督府关卡05,
           塔战斗房 = 751, 塔休息房, 初始房间 = 1001)

NAMED_ENUM(EMapType, None = 0, 主城, 副本)
NAMED_ENUM(EMapMotion, None = 0, 水已消失, 水消失动画, 夜晚, 水已注满, 水注满动画, 战损1, 战损2, 战损3)

// --- The screens that show maps: the world's regions, sheets of rooms, and islands

NAMED_ENUM(EGlobalMap, None = 0, 阿斯特拉大陆, 酒桶岛)
NAMED_ENUM(EMiniMap, None = 0, 生活区关卡1层, 生活区关卡2层)
NAMED_ENUM(EMiniMapType, None = 0, 镜头, 图片)
NAMED_ENUM(ESecondMapType, None = 0, 陆珊瑚, 红杉林, 沼泽)
NAMED_ENUM(EMapResourceType, None = 0, 出入口, 地图房间, 宝箱, 电梯, 机关)
NAMED_ENUM(EMapMarkPointType, normal = 0, special, boss)

// --- Places to gather, open or break

NAMED_ENUM(EResourceType, None = 0, 宝箱, 可破坏点, 采集点, 提示点, 陷阱)
NAMED_ENUM(EResourceDirection, 默认 = 0, 背面)
NAMED_ENUM(EBoxMaterial, None = 0, 宝箱, 光点)
NAMED_ENUM(ECollectionMaterial, None = 0, 绿水晶, 紫水晶, 草药, 金贼巢穴, 红水晶)
NAMED_ENUM(EBrokenMaterial, None = 0, 空木箱方, 关卡1_7门, 空木箱圆顶, 空木箱叠, 酒桶群, 空木箱尖顶)
NAMED_ENUM(EBombBarrelType, 单个 = 0, 多个)
NAMED_ENUM(ETrapType, None = 0, 地刺, 炸药桶, 赤纹陷阱)
NAMED_ENUM(EResourceOpenType, None = 0, 隐藏显示, 上锁解锁)
NAMED_ENUM(EResourceShowCondition, None = 0, 感知属性)

}  // namespace QV
