// What scripts reach of what stands over the fight, of tips and lists.
#include "actors/role_character.h"
#include "data/tables/items.h"
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "engine/graphics/camera.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/adapters/size_adapters.h"
#include "ui/hud/hp_shield_slider.h"
#include "ui/hud/hud_manager.h"
#include "ui/hud/hud_text.h"
#include "ui/hud/operation_progress.h"
#include "ui/hud/qte.h"
#include "ui/hud/ui_boss.h"
#include "ui/hud/ui_buff.h"
#include "ui/menu/ui_frame.h"
#include "ui/menu/ui_tab_no_child.h"
#include "ui/menu/ui_tab_with_child.h"
#include "ui/radar/radar.h"
#include "ui/radar/radar_mesh.h"
#include "ui/screen/ui_base.h"
#include "ui/screen/ui_interactive.h"
#include "ui/screen/ui_option.h"
#include "ui/screen/ui_service.h"
#include "ui/tips/float_tip.h"
#include "ui/tips/global_proxy.h"
#include "ui/tips/global_tip.h"
#include "ui/tips/msg_box.h"
#include "ui/tips/net_waiting.h"
#include "ui/tips/tip_records.h"

namespace QV {

REACHABLE(AdapterTip, tipGo, inited, nowHandlerActive)
REACHABLE(AdapterUITexture, uiTexture, textureWidth, textureHeight)
REACHABLE(HPShieldSlider, hpRoutine, hpDelayRoutine, shieldRoutine, shieldDelayRoutine)
REACHABLE(HudManager, texts, MCamera)
REACHABLE(HudText, m_Color, movement, Xcountervail, Ycountervail, m_Size, m_Speed, m_text, m_Transform,
          Yquickness, YquicknessScaleFactor)
REACHABLE(OperationProgress, bCount, bCountMax, allowLeaving, leaveClicked, opTip, allowLeavingGo, opBar)
REACHABLE(QTE, qteType, bar, describe, describeLeft, describeRight, describeIcon, maskPanel, needStopGame,
          touchFlag)
REACHABLE(UIBoss, boss)
REACHABLE(UIBuff, buffInfo, roleCharacter, timeLabel)
REACHABLE(UIFrame, halfTopHeight, sideHeight, tabGrid, frameGo, framBg, topParent, rightParent, centerParent,
          leftGridParent, rightGridParent)
REACHABLE(UITabNoChild, nowTabIndex, chooseNum, maxMakingNum, numSlider, minusBtn, plusBtn, numLabel,
          numTitle, crossTime, touchOffset)
REACHABLE(RadarBig, nowCharacterStyle, TopFigureMesh, BottomFigureMesh, TopUpMesh, BottomUpMesh, JieTou_Num,
          LiXing_Num, ReXue_Num, TouQie_Num, GanZhi_Num, JiaoYi_Num, JieTou_Icon, LiXing_Icon, ReXue_Icon,
          TouQie_Icon, GaneZhi_Icon, JiaoYi_Icon, wordBlueAnimation, wordRedAnimation)
REACHABLE(UIRadar, showFlag, smallRadar, bigRadar)
REACHABLE(RadarMesh, FigureFactor, UpFactor)
REACHABLE(UIBase, interactiveUIMap, timeCountX, timeCountY)
REACHABLE(UIInteractive, pitchOn, use, endPitchOn)
REACHABLE(UIInteractiveDiruSkill, available, unlocked)
REACHABLE(UIInteractiveEquip, equiped, choosable)
REACHABLE(UIInteractiveItem, itemType, exchanging, choosed, itemTable)
REACHABLE(UIInteractiveSkill, available, strengthenable, unlocked)
REACHABLE(UIInteractiveStrenthen, isEquip, isStrenthen)
REACHABLE(UIOption, itemList, maxBorderWidth)
REACHABLE(UIService, _NetWaiting, CacheUI, fixDepth, popDepth, fonts)
REACHABLE(UIFloatTip, desLabel, tweenPos)
REACHABLE(UIGlobalMediator, _Proxy)
REACHABLE(UIGlobalModel, Desc, BtnDesc, actName)
REACHABLE(UIGlobalTip, fonttitle, btnConfirm, btnCancle, cancle, confirm)
REACHABLE(UIMsgBox, mb)
REACHABLE(UINetWaiting, sprite, mask, animation, netLabel, count)
REACHABLE(MsgBoxPara, _desc, _s1, _s2, _tipType, _confirm, _cancle)
REACHABLE(TextInfo, text, size, bgStyle)

MAKEABLE(TextInfo)
MAKEABLE(MsgBoxPara)

}  // namespace QV
