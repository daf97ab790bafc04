#include "screens/ingame/ui_game_item.h"

#include "engine/core/patch.h"
#include "screens/ingame/ui_game.h"

namespace QV {

REGISTER(UIGameItem)

void UIGameItem::Init(UIGame& screen) { PATCHABLE(UIGameItem::Init, screen); }
void UIGameItem::InitTouch() { PATCHABLE(UIGameItem::InitTouch); }
void UIGameItem::Display(bool flag) { PATCHABLE(UIGameItem::Display, flag); }
void UIGameItem::RefreshItems() { PATCHABLE(UIGameItem::RefreshItems); }
void UIGameItem::ShowItemInMobile() { PATCHABLE(UIGameItem::ShowItemInMobile); }
void UIGameItem::UseItemOfId() { PATCHABLE(UIGameItem::UseItemOfId); }

}  // namespace QV
