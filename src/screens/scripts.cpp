// What scripts reach of the screens of the running game: what they hold beside the fields of their templates.
#include "actors/role_character.h"
#include "data/tables/texts.h"
#include "data/tables/world.h"
#include "engine/core/reachable.h"
#include "engine/graphics/camera.h"
#include "screens/ingame/ui_game.h"
#include "screens/ingame/ui_game_info.h"
#include "screens/ingame/ui_game_item.h"
#include "screens/ingame/ui_game_role.h"
#include "screens/ingame/ui_game_skill.h"
#include "screens/ingame/ui_game_stop_time.h"
#include "screens/ingame/ui_game_touch.h"
#include "screens/journal/ui_guide.h"
#include "screens/journal/ui_guide_info.h"
#include "screens/journal/ui_mission_info.h"
#include "screens/maps/second_map_view.h"
#include "screens/maps/ui_drag_scroll_view2.h"
#include "screens/maps/ui_map.h"
#include "screens/maps/ui_mini_map.h"
#include "screens/maps/ui_second_map.h"
#include "screens/misc/ui_game_over.h"
#include "screens/misc/ui_loading.h"
#include "screens/misc/ui_shooting_game.h"
#include "screens/misc/ui_timer.h"
#include "screens/misc/ui_weather.h"
#include "screens/story/ui_custom.h"
#include "screens/story/ui_dialog.h"
#include "screens/story/ui_dialog_option.h"
#include "screens/story/ui_elevator.h"
#include "screens/story/ui_instruction.h"
#include "screens/story/ui_text.h"
#include "story/missions/track_mission.h"

namespace QV {

REACHABLE(UIGame, showBattle, maskInfoDic, bulletCD)
REACHABLE(UIGameInfo, lastMissionMain, lastMissionBranch, missionFlag, leftInfoTime, loadingTipTextDatas)
REACHABLE(UIGameItem, CurrentItemIndex, selectedItemId, uiGame, ItemPosFixed, ItemShowSet, isOnClik, time)
REACHABLE(UIGameRole, uiGame, currentDiruState, attributeUpTips)
REACHABLE(UIGameSkill, SkillSpriteDic, SkillShadeSpriteDic)
REACHABLE(UIGameStopTime, hitCount, uiGame, slotLQPos, stopTimeSound, replaceShaderlistmap)
REACHABLE(UIGameTouch, touchControlFlag, uiGame)
REACHABLE(UIGuide, eGameGuide)
REACHABLE(UIGuideInfo, guideDic)
REACHABLE(UIMissionInfo, focusGroupId, itemUIList, missionNumber, optionPosY, optionItemHeight, allGroupDic,
          optionScrollView, logScrollView, trackMission)
REACHABLE(SecondMapLineView, secondMapLine, uItexture, pathtexture, bg, oldalpha, oldDepth)
REACHABLE(SecondMapNodeMaskView, secondMapNodeMask, cloudObj, cloudTexture)
REACHABLE(SecondMapNodeView, secondMapNode, nodetexture, clickFlag, line)
REACHABLE(SecondMapView, uiSecondMap, isSelect, mpos, ishover, selected)
REACHABLE(UIDragScrollView2, map, dampingfactor, fixeddamping, t, uiSecondMap, minsize, maxsize, enable)
REACHABLE(UIMap, missionMainTemplate, missionBranchTemplate, doorOpenTemplate, doorLockTemplate, boxTemplate,
          liftTemplate, gearTemplate, bossTemplate, playerTemplate)
REACHABLE(UIMapChild, mapDic)
REACHABLE(UIMiniMap, mapDic, mapCenter, mapParent, miniMapTrans, minimapCamera, renderTexture, minX, maxX,
          minY, maxY)
REACHABLE(UISecondMap, mapConfig, dragScrollView, content, playerIcon, isLine, DrawMode, showUILine, showMask)
REACHABLE(GameOverInfo, title, titleFontSize, titleAlignment, content, contentFontSize, alphaTime)
REACHABLE(UIGameOver, clickFlag)
REACHABLE(UILoading, HLoading, VLoading, IsVertical, lblTest, lbltttt)
REACHABLE(UILoadingMediator, _Proxy)
REACHABLE(UILoadingProxy, _NifiName, Model)
REACHABLE(UIShootingGame, zhunXing, zhunXingAnimator, baZi, vadRole, vanessaRole, startGame, ready, readying,
          gameOver, hasShowGameOver, shooting, nowCD, aiShootingCD, scoreVad, scoreVanessa)
REACHABLE(UITimer, task, waitTime, stopFlag)
REACHABLE(UIWeather, dayGo, nightGo)
REACHABLE(UICustom, imageSprite, uiOperation, closeTime)
REACHABLE(UIDialog, dialogTargetCharacter, dialogInfo, showLog, dialogBox, chatWindowp, chatWindow,
          scrollView, logHeight, firstDialog, bindHeroAtClose, showRewardBox, nextAction, rewardItems,
          dialogMovieSet)
REACHABLE(UIDialogOption, allOptionList, optionList, currentOptionIndex, defaultDloseOptionIndex, optionGo)
REACHABLE(UIElevator, doorTask, currentLevel, tableList)
REACHABLE(UIInstruction, instructionType, skipTip, hideTimeCount)
REACHABLE(UIText, textBox)

}  // namespace QV
