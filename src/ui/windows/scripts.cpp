// What scripts reach of windows.
#include "engine/core/reachable.h"
#include "ui/windows/guide.h"
#include "ui/windows/messages.h"
#include "ui/windows/window_manager.h"
#include "ui/windows/wrap_grid.h"

namespace Lodra {

REACHABLE(GuideGroup, _name, _priority, _minLevel, _maxLevel, _gameStartCheck, _begin_trigger_type,
          _begin_trigger_para, _guideSteps, _curStep, _isActive)
REACHABLE(GuideStep, _id, _guideShowName, _step_para, _end_trigger_type, _end_trigger_para, _guideArrowPos,
          _arrow_tip_text, _guideView, _isActive)
REACHABLE(AutoHideMsgBox, _instance)
REACHABLE(NetWaiting, _instance, _tp1, _tp2, _curTextId, _textTime)
REACHABLE(CacheWinInfo, _winType, _cacheWinStateInfo, _resume)
REACHABLE(UIObject, _openTa, _openTs)
REACHABLE(UIWindow, windowName, IsReadyToHide, _showBeginTime, visible_)
REACHABLE(UIWindowManager, _tempParentUI, _loadList, _destroyWinCount, UISystem_, uiRoot_, windowList_,
          mainUIPanel_, mainUIWindow_, commonUIAnchor_, loginUIAnchor_, moviePanel_, instance_,
          cacheWinInfos_)
REACHABLE(WindowLoadingData, name, path, layer, ui_type, resName)
REACHABLE(UIWrapGrid, mPanel, mHorizontal, mChildren)

}  // namespace Lodra
