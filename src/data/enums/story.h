// The story: chapters and days, tasks, missions, murmurs, and the operations of event scripts.
#pragma once

#include "data/enums/names.h"

namespace QV {

// Each chapter has a flow and a mission file in content/Data/Tasks. An event script with the operation 进入下一章 begins
// the next chapter. Let a talk play that script: games saved earlier get new talks, but no new tasks of the type 流程.
MEMBERS_OF(EChapter, 序章 = 0, 第一章, 第二章, 第三章)
MEMBERS_OF(ETimePeriod, None = 0, 白天, 夜晚)

// Beware: "on" and "allowed" are 0.
MEMBERS_OF(EOnOff, 开启 = 0, 关闭)
MEMBERS_OF(EAllow, 允许 = 0, 禁止)
MEMBERS_OF(EControl, None = 0, 暂停, 继续)

// --- Tasks

MEMBERS_OF(ETaskType, None = 0, 流程, 对话, 通用, 互动)
MEMBERS_OF(EFlowCondition, None = 0, 怪物全部死亡, 第一次进入生活区, 第一次进入副本, 好感度, 完成任务,
           获得物品, 第一次进入Boss关卡下水道, 及时进入Boss关卡下水道, 迪鲁可以离开, 允许离开关卡5,
           Boss支线12开启, Boss支线3开启, 小游戏, 时间, 离开剧情战斗, 第一次进入工坊 = 21,
           第一次进入Boss关卡鼠洞, 第一次从工坊二楼下楼, 第一次从鬣狗公会下楼, 第一次进入鬣狗公会二楼,
           所在场景, 允许门互动)
MEMBERS_OF(EOperator, 等于 = 0, 大于, 小于, 大于等于, 小于等于)
MEMBERS_OF(WaitTimeType, 有操作就打断 = 0, 不受操作影响)
MEMBERS_OF(EMiniGameType, None = 0, 狙击)

// What a player does to a character that a task waits for.
MEMBERS_OF(EPlayerEvent, None = 0, 碰撞开始, 碰撞离开, 鼠标移入, 鼠标移出, 按键点击, 关闭, Length)
MEMBERS_OF(EPlayerEvtLifeRange, None = 0, 当前时间点, 当前场景)
MEMBERS_OF(EInteractiveIconType, None = 0, 小表情)

// What makes a character say something to itself.
MEMBERS_OF(EMurmurOpenType, None = 0, 破坏资源, 互动资源, 获得道具, 靠近角色触发朝向, 与角色对话离开,
           怪物使用技能, 怪物创建, BOSS猪人第二次使用攻击4 = 101, 迪鲁切换攻击目标, 迪鲁使用回天, 迪鲁呼巴掌,
           迪鲁血量低害怕, 迪鲁见蛇害怕, 凯夏入场进入玩家镜头, 房间里有怪物导致无法使用功能,
           迪鲁被雇佣剑客乾坤一掷命中, 雇佣剑客进入大招蓄力状态, 任务1000触发后, 序章从练功场下来后靠进比陶,
           与上锁的门互动, 序章离开武器工坊后触发, 任务完成后靠近角色, 鬣狗公会一楼瓦德上楼触发,
           迪鲁抱头时和门互动, 与需要完成任务的门互动)

// --- Missions

MEMBERS_OF(EMissionType, None = 0, 主线, 支线, 互动)
MEMBERS_OF(EMissionCondition, None = 0, 单NPC对话, 获得物品, 击杀全部怪物, 资源交互, 进入地图, 时间切换,
           等级升级, 强化武器, 持有金钱, 离开地图, 击杀某个怪物, 当前地图, 多NPC对话, 当前时间)
MEMBERS_OF(EDialogType, None = 0, 对话, 对话选项)
MEMBERS_OF(EMissionReward, None = 0, 经验, 物品, 金钱, 属性, 好感度, Hp)
MEMBERS_OF(EConsumeType, None = 0, 物品, 金钱, Hp)
MEMBERS_OF(EVaryOperation, None = 0, 增加, 删除)

// --- Event scripts: the families of operations, then each family's own

MEMBERS_OF(MyEventType, None = 0, 场景, 角色, 相机, 文字, 音频, UI, 系统)
MEMBERS_OF(EDefaultOperation, None = 0)

MEMBERS_OF(EMapOperation, None = 0, 创建场景, 场景动画)

MEMBERS_OF(EActorOperation, None = 0, 创建角色, 创建互动角色, 角色控制, 角色朝向, 角色显示, 角色跟随,
           角色缩放, 角色销毁, 角色变身, 释放技能, 角色动画, 移动到角色, 移动到位置, 移动一段距离, 小表情,
           木头人, 角色碰撞, 角色状态, 动画控制)
MEMBERS_OF(EMoveType, 不动 = 0, 跑步, 走路)
MEMBERS_OF(EMoveMode, 匀速 = 0, 瞬时)

MEMBERS_OF(ECameraOperation, 屏幕遮罩 = 0, 镜头特效, 移动到位置, 匀速移动, 移动一段距离, 跟随角色, 移动到角色)
MEMBERS_OF(MotionMask, 淡入 = 0, 淡出, 立即黑屏, 立即淡出, 黑屏闪烁, 雪花屏打开, 雪花屏关闭)
MEMBERS_OF(ECameraEffect, Blue_bloom = 0, Blood, Blood_hit, Waterdrop, Blurhole, Blur_blurry, Blur_noise,
           Blur_steam, Broken_screen, Classic, Film_grain, Drawing_cellshading, FX_spot, FX_glitch1,
           Newglitch3, Glow_glow_color, Tv_50s, Tv_chromatical, Atmosphere_rain, Tv_80s, Blur_movie)

MEMBERS_OF(EDialogOperation, 对白 = 0, 屏幕文字 = 3)
MEMBERS_OF(ELabelArrange, 横排 = 0, 竖排)
MEMBERS_OF(ETextShowType, 逐字显示 = 0, 全部显示)
MEMBERS_OF(ETextCloseType, 自动关闭 = 0, 手动关闭)
MEMBERS_OF(ELabelEffect, None = 0, 阴影, 描边 = 3)

MEMBERS_OF(EAudioFade, 淡入 = 0, 淡出)

MEMBERS_OF(EUIOperation, None = 0, 图片, 动画, QTE = 4, 首页背景, 打开关闭UI, 显示隐藏UI)
MEMBERS_OF(ECoverType, None = 0, 遮住立绘, 遮住对话)
MEMBERS_OF(EUIFunction, None = 0, 显示幕布, 隐藏幕布)
MEMBERS_OF(Hint, None = 0, 第一次提示, 第二次提示, 第三次提示)
MEMBERS_OF(MotionPicture, None = 0, CG01)
MEMBERS_OF(EPicShowType, 立即显示 = 0, 淡入)
MEMBERS_OF(EPicCloseType, 立即关闭 = 0, 淡出)
MEMBERS_OF(EInstructionType, None = 0, 跳过)
MEMBERS_OF(EDisplay, None = 0, 显示, 隐藏)
MEMBERS_OF(EQTEType, None = 0, 时停开始)

MEMBERS_OF(ESystemOperation, None = 0, 进入下一章, 时停, 获得物品, 设置天气时段, 开放时停技能)

}  // namespace QV
