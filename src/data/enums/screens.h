// The screens. A member's name is the screen's class and template.
#pragma once

#include "data/enums/names.h"

namespace QV {

// 180 to 249 are the function screens: while one is open, the player's character stands still.
// UISleep has neither class nor template; its number stays reserved.
MEMBERS_OF(UIName, None = 0, UIMain = 1, UIGame = 2, UIAnimationSave = 101, UICustom, UIUpdateResource,
           UIBoss = 105, UISecondMap, UIMiniMap, UIShootingGame, UIInstruction, UIDialog = 181, UICooking,
           UIAlchemy, UIEquipStrenthen, UIDeal, UISave, UIGameOver, UIRoleConfig, UIMenu, UIIllustration,
           UIBag, UISetUp, UIMap, UIRole, UILog, UISleep, UIWeather, UIElevator, UIAccessoryPro,
           UIHouseDecorate, UIText = 204, UIGuide = 206, UIGlobalTip, UIFloatTip, UITimer, UIMsgBox)

// A screen's layer: one that replaces the others, one that stays beside them, one on top.
MEMBERS_OF(UIFormMode, InScene = 0, Fix, Pop)

// Whether the screen of the saves saves or loads.
MEMBERS_OF(ESaveUIMode, 存档 = 0, 读档)

// Lessons, by their titles.
MEMBERS_OF(EGameGuide, None = 0, 移动交互, 攻击闪避, 迪鲁对话, 按键操作, 迪鲁战斗, 迪鲁抱头蹲防, 性格, 道具,
           狙击, 炼金, 料理, 强化, 升级, 时停, 零食)

// The partner's skill buttons, named like their objects on the game's screen.
NAMED_ENUM(ESkillButtonType, None = 0, X技能, Y技能, B技能)

// Effects that colour the edges of the game's screen.
NAMED_ENUM(EMaskTyple, 受伤 = 0, 时停, 超时停, Length)

}  // namespace QV
