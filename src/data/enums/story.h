// The story: chapters and days, tasks, missions, murmurs, and the operations of event scripts.
#pragma once

#include "engine/types/enum.h"

namespace QV {

NAMED_ENUM(EChapter, 序章 = 0, 第一章, 第二章, 第三章)
NAMED_ENUM(ETimePeriod, None = 0, 白天, 夜晚)

// Beware: "on" and "allowed" are 0.
NAMED_ENUM(EOnOff, 开启 = 0, 关闭)
NAMED_ENUM(EAllow, 允许 = 0, 禁止)
NAMED_ENUM(EControl, None = 0, 暂停, 继续)

// --- Tasks

NAMED_ENUM(ETaskType, None = 0, 流程, 对话, 通用, 互动)
NAMED_ENUM(EFlowCondition, None = 0, 怪物全部死亡, 第一次进入生活区, 第一次进入副本, 好感度, 完成任务,
           获得物品, 第一次进入Boss关卡下水道, 及时进入Boss关卡下水道, 迪鲁可以离开, 允许离开关卡5,
           Boss支线12开启, Boss支线3开启, 小游戏, 时间, 离开剧情战斗, 第一次进入工坊 = 21,
           第一次进入Boss关卡鼠洞, 第一次从工坊二楼下楼, 第一次从鬣狗公会下楼, 第一次进入鬣狗公会二楼,
           所在场景, 允许门互动)
NAMED_ENUM(EOperator, 等于 = 0, 大于, 小于, 大于等于, 小于等于)
NAMED_ENUM(WaitTimeType, 有操作就打断 = 0, 不受操作影响)
NAMED_ENUM(EMiniGameType, None = 0, 狙击)

// What a player does to a character that a task waits for.
NAMED_ENUM(EPlayerEvent, None = 0, 碰撞开始, 碰撞离开, 鼠标移入, 鼠标移出, 按键点击, 关闭, Length)
NAMED_ENUM(EPlayerEvtLifeRange, None = 0, 当前时间点, 当前场景)
NAMED_ENUM(EInteractiveIconType, None = 0, 小表情)

// What makes a character say something to itself.
NAMED_ENUM(EMurmurOpenType, None = 0, 破坏资源, 互动资源, 获得道具, 靠近角色触发朝向, 与角色对话离开,
           怪物使用技能, 怪物创建, BOSS猪人第二次使用攻击4 = 101, 迪鲁切换攻击目标, 迪鲁使用回天, 迪鲁呼巴掌,
           迪鲁血量低害怕, 迪鲁见蛇害怕, 凯夏入场进入玩家镜头, 房间里有怪物导致无法使用功能,
           迪鲁被雇佣剑客乾坤一掷命中, 雇佣剑客进入大招蓄力状态, 任务1000触发后, 序章从练功场下来后靠进比陶,
           与上锁的门互动, 序章离开武器工坊后触发, 任务完成后靠近角色, 鬣狗公会一楼瓦德上楼触发,
           迪鲁抱头时和门互动, 与需要完成任务的门互动)

// --- Missions

NAMED_ENUM(EMissionType, None = 0, 主线, 支线, 互动)
NAMED_ENUM(EMissionCondition, None = 0, 单NPC对话, 获得物品, 击杀全部怪物, 资源交互, 进入地图, 时间切换,
           等级升级, 强化武器, 持有金钱, 离开地图, 击杀某个怪物, 当前地图, 多NPC对话, 当前时间)
NAMED_ENUM(EDialogType, None = 0, 对话, 对话选项)
NAMED_ENUM(EMissionReward, None = 0, 经验, 物品, 金钱, 属性, 好感度, Hp)
NAMED_ENUM(EConsumeType, None = 0, 物品, 金钱, Hp)
NAMED_ENUM(EVaryOperation, None = 0, 增加, 删除)

// --- Event scripts: the families of operations, then each family's own

NAMED_ENUM(MyEventType, None = 0, 场景, 角色, 相机, 文字, 音频, UI, 系统)
NAMED_ENUM(EDefaultOperation, None = 0)

NAMED_ENUM(EMapOperation, None = 0, 创建场景, 场景动画)

NAMED_ENUM(EActorOperation, None = 0, 创建角色, 创建互动角色, 角色控制, 角色朝向, 角色显示, 角色跟随,
           角色缩放, 角色销毁, 角色变身, 释放技能, 角色动画, 移动到角色, 移动到位置, 移动一段距离, 小表情,
           木头人, 角色碰撞, 角色状态, 动画控制)
NAMED_ENUM(EMoveType, 不动 = 0, 跑步, 走路)
NAMED_ENUM(EMoveMode, 匀速 = 0, 瞬时)

NAMED_ENUM(ECameraOperation, 屏幕遮罩 = 0, 镜头特效, 移动到位置, 匀速移动, 移动一段距离, 跟随角色, 移动到角色)
NAMED_ENUM(MotionMask, 淡入 = 0, 淡出, 立即黑屏, 立即淡出, 黑屏闪烁, 雪花屏打开, 雪花屏关闭)
NAMED_ENUM(ECameraEffect, Blue_bloom = 0, Blood, Blood_hit, Waterdrop, Blurhole, Blur_blurry, Blur_noise,
           Blur_steam, Broken_screen, Classic, Film_grain, Drawing_cellshading, FX_spot, FX_glitch1,
           Newglitch3, Glow_glow_color, Tv_50s, Tv_chromatical, Atmosphere_rain, Tv_80s, Blur_movie)

NAMED_ENUM(EDialogOperation, 对白 = 0, 屏幕文字 = 3)
NAMED_ENUM(ELabelArrange, 横排 = 0, 竖排)
NAMED_ENUM(ETextShowType, 逐字显示 = 0, 全部显示)
NAMED_ENUM(ETextCloseType, 自动关闭 = 0, 手动关闭)
NAMED_ENUM(ELabelEffect, None = 0, 阴影, 描边 = 3)

NAMED_ENUM(EAudioFade, 淡入 = 0, 淡出)

NAMED_ENUM(EUIOperation, None = 0, 图片, 动画, QTE = 4, 首页背景, 打开关闭UI, 显示隐藏UI)
NAMED_ENUM(ECoverType, None = 0, 遮住立绘, 遮住对话)
NAMED_ENUM(EUIFunction, None = 0, 显示幕布, 隐藏幕布)
NAMED_ENUM(Hint, None = 0, 第一次提示, 第二次提示, 第三次提示)
NAMED_ENUM(MotionPicture, None = 0, CG01)
NAMED_ENUM(EPicShowType, 立即显示 = 0, 淡入)
NAMED_ENUM(EPicCloseType, 立即关闭 = 0, 淡出)
NAMED_ENUM(EInstructionType, None = 0, 跳过)
NAMED_ENUM(EDisplay, None = 0, 显示, 隐藏)
NAMED_ENUM(EQTEType, None = 0, 时停开始)

NAMED_ENUM(ESystemOperation, None = 0, 进入下一章, 时停, 获得物品, 设置天气时段, 开放时停技能)

}  // namespace QV
