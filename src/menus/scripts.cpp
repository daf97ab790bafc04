// What scripts reach of the menus: what they hold beside the fields of their templates.
#include "actors/role_character.h"
#include "data/save/setting_data.h"
#include "engine/core/reachable.h"
#include "menus/bag/ui_bag.h"
#include "menus/equip/ui_equip.h"
#include "menus/equip/ui_equip_strenthen.h"
#include "menus/equip/ui_role_config.h"
#include "menus/equip/ui_skill.h"
#include "menus/illustration/ui_illustration.h"
#include "menus/making/ui_cooking.h"
#include "menus/making/ui_making.h"
#include "menus/pause/ui_menu.h"
#include "menus/role/ui_role.h"
#include "menus/role/ui_vod_eziz_setting.h"
#include "menus/save/save_item.h"
#include "menus/save/ui_save.h"
#include "menus/settings/ui_set_up.h"
#include "menus/title/ui_main.h"
#include "menus/trade/ui_deal.h"

namespace QV {

REACHABLE(UIBag, selectedItem, itemDatas)
REACHABLE(UIEquip, itemRightList, isDiruKnife)
REACHABLE(UIEquipStrenthen, equipData, currentEquipStrengthen, currentInteractiveLeft, hasAllMaterial,
          hasGold, maxTime, strenthenUIList, strengthenIdListed)
REACHABLE(UIRoleConfig, yCount, releaseYKeep)
REACHABLE(UISkill, skillInfo, scrollView, skillInteractives, skillInteractiveDic, selectedItem, linkedSet)
REACHABLE(UIIllustrationInfluence, nameArr)
REACHABLE(CookingAnimationController, uiCooking, isCooking, allowControl, isShine, itemData, cookingTime,
          startTime)
REACHABLE(UIMaking, makingResult)
REACHABLE(UIMenu, isFighting)
REACHABLE(UIRole, nowPlayerInteractive, nowEquipInteractive, nowRoleInfo, playerInteractiveList,
          equipedInteractiveList, nowPanelIndex, nowPlayerIndex, animatedPortraitDic, nowAnimatedPortrait,
          smallRadarInteractive)
REACHABLE(UIVodEzizSetting, skillInfo, skillInteractives, selectedItem, resetConfirm)
REACHABLE(SaveItem, has, hasnot, bg, selected, isNew, savetype, index, time, chapter, map, missionName,
          Inited)
REACHABLE(UISave, eSaveUIMode, topSave, currentSelection, itemUIList)
REACHABLE(UISetUp, settingData, hasChange)
REACHABLE(UIMain, button, coverControllerArr, btnNewClicked, lastTouchCount)
REACHABLE(UIDeal, nowBusinessMan, cost_Money_Wait, is_Deal, dealInfo, player_item, shangRen_item_wait,
          player_item_wait, selectedItemId, selectedCharacter, selectedItemIndex)

}  // namespace QV
