// What scripts reach of screens and their cells.
#include "engine/core/reachable.h"
#include "story/world/scene_proxy.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/screen/ui_base.h"
#include "ui/screen/ui_service.h"

namespace QV {

REACHABLE(UIBase, _UIName, sceneProxy, CurMediator, basePanel, PanelList, mask, adapterTip, alphaEnd,
          tabOpening, interactives, nowUIInteractive)
REACHABLE(UIInteractive, HasUse)
REACHABLE(UIService, IsDialogOpen, IsWeatherOpen, open_)

}  // namespace QV
