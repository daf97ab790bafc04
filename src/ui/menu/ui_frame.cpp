#include "ui/menu/ui_frame.h"

#include "app/input/input_service.h"
#include "engine/assets/template.h"
#include "engine/ui/scroll_view.h"
#include "framework/helper/qv_helper.h"
#include "story/host/game_facade.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"

namespace QV {

static const engine::CanBeEmpty optionalAreas(UIFrame::description(),
                                              {"tabTrans", "rightTransArr", "centerTransArr",
                                               "leftGridTransArr", "rightGridTransArr"});

constexpr float kTitleX = 300;
constexpr Color kBackgroundWithoutScene{1, 1, 1, 0.75f};

void UIFrame::Init(const Value::List& data) {
  hasMask = true;
  if (MapMgr::MapIsValid && GameFacade::Get()) cameraBlur = true;
  UIBase::Init(data);
  halfTopHeight = static_cast<float>(uiTopHeight) * 0.5f;
  sideHeight = ScreenConfig::screenFullH - uiTopHeight - sideSpace;
  frameGo = UIService::Instance()->CreateFrame(&object());
  if (!frameGo) return;
  BindChildren(*frameGo, {{"bg", framBg},
                          {"Top", topParent},
                          {"Right", rightParent},
                          {"Center", centerParent},
                          {"LeftGrid", leftGridParent},
                          {"RightGrid", rightGridParent}});
  Hold(topParent.get(), Side::Top, {0, -halfTopHeight});
  Hold(centerParent.get(), Side::Center, {0, -halfTopHeight});
  InitLayoutW(uiSideWidth);
  InitTop();
  const auto move = [](const Parts& parts, const Ref<Object>& parent) {
    for (const Ref<Object>& part : parts)
      if (part) QVHelper::AddChildNodeToParentNode(parent.get(), part.get());
  };
  move(rightTransArr, rightParent);
  move(centerTransArr, centerParent);
  int index = 0;
  for (const Ref<Object>& list : leftGridTransArr) InitGridTrans(list.get(), leftGridParent.get(), index++);
  index = 0;
  for (const Ref<Object>& list : rightGridTransArr) InitGridTrans(list.get(), rightGridParent.get(), index++);
}

void UIFrame::InitTop() {
  if (!topParent) return;
  if (tabTrans) {
    QVHelper::AddChildNodeToParentNode(topParent.get(), tabTrans.get());
    tabGrid = tabTrans->GetOrAdd<Grid>();
    tabGrid->cellWidth = static_cast<float>(tabSpace);
    tabGrid->cellHeight = static_cast<float>(uiTopHeight);
    tabGrid->vertical = false;
    tabGrid->pivot = {0.5f, 0.5f};
    tabGrid->skipInactive = true;
    tabGrid->Reposition();
    // Thumbs also hit a tab a little below the bar.
    for (PointerTarget* tab : tabTrans->InChildren<PointerTarget>(true))
      tab->size = {tabGrid->cellWidth, tabGrid->cellHeight * 1.5f};
  }
  Ref<Widget> bar;
  Ref<Object> title;
  BindChildren(*topParent, {{"bg", bar}, {"title", title}});
  if (bar) bar->SetHeight(static_cast<float>(uiTopHeight));
  if (!title) return;
  Hold(title.get(), Side::TopLeft, {kTitleX, -halfTopHeight});
  SetText(title.get(), "label", QVHelper::BoldText(Say(frameName)));
  auto* icon = title->Find<SpriteWidget>("icon");
  if (!icon || frameIcon.empty()) return;
  icon->spriteName = frameIcon;
  if (frameAtlas) icon->atlas = frameAtlas;
  icon->object().SetActive(true);
}

void UIFrame::Show() {
  UIBase::Show();
  if (cameraBlur) return;  // the game shows through
  if (auto* shade = mask ? mask->Find<Widget>("mask") : nullptr) shade->color = ScreenConfig::uiNormalColor;
  if (framBg) framBg->color = kBackgroundWithoutScene;
}

bool UIFrame::SwitchTab(int index) {
  InitLayoutW(SideWidth(index));
  for (const Parts* parts : {&centerTransArr, &rightTransArr, &leftGridTransArr}) {
    int tab = 0;
    for (const Ref<Object>& part : *parts) {
      if (part) part->SetActive(tab == index);
      ++tab;
    }
  }
  return true;
}

int UIFrame::SideWidth(int index) const {
  return index >= 0 && index < static_cast<int>(sideWidths.size()) ? sideWidths[index] : uiSideWidth;
}

void UIFrame::InitLayoutW(int sideWidth) {
  const float half = static_cast<float>(sideWidth) * 0.5f, space = static_cast<float>(sideSpace);
  const float listY = -(halfTopHeight + space * 0.5f);
  Hold(rightParent.get(), Side::Center, {half, -halfTopHeight});
  Hold(leftGridParent.get(), Side::Left, {half + space, listY});
  Hold(rightGridParent.get(), Side::Right, {-(half + space), listY});
}

void UIFrame::Hold(Object* part, Side side, Vec2 offset) {
  if (!part) return;
  Anchor* anchor = part->GetOrAdd<Anchor>();
  anchor->side = side;
  anchor->offset = offset;
  anchor->Apply();
}

void UIFrame::InitGridTrans(Object* item, Object* parent, int index) {
  if (!item || !parent) return;
  QVHelper::AddChildNodeToParentNode(parent, item);
  const float space = static_cast<float>(sideSpace), width = static_cast<float>(uiSideWidth);
  const auto height = static_cast<float>(sideHeight);
  for (ScrollView* view : item->InChildren<ScrollView>(true))
    if (auto* panel = view->object().Get<Panel>()) {
      panel->clipCenter = {};
      panel->clipSize = {width + 2 * space, height};
    }
  for (ScrollBar* bar : item->InChildren<ScrollBar>(true)) {
    bar->object().SetLocalPosition({static_cast<float>(SideWidth(index)) * 0.5f + space, 0, 0});
    for (SpriteWidget* sprite : bar->object().InChildren<SpriteWidget>(true)) sprite->SetHeight(height);
  }
  for (DragsView* drag : item->InChildren<DragsView>(true)) {
    auto* target = drag->object().GetOrAdd<PointerTarget>();
    target->size = {width - space, height};
    target->offset = {};
  }
}

void ShowTab(Object* tab, bool isFocus) {
  if (!tab) return;
  ShowPart(tab, "PickOn", isFocus);
  SetScale(*tab, isFocus ? ScreenConfig::tabFocusScale : 1);
  for (SpriteWidget* sprite : tab->InChildren<SpriteWidget>(true))
    sprite->color = ScreenConfig::uiNormalColor;
}

int TabAfterKeys(int now, int last) {
  if (InputService::CheckLBShiftDown()) now = now <= 0 ? last : now - 1;
  if (InputService::CheckRBAltDown()) now = now >= last ? 0 : now + 1;
  return now;
}

}  // namespace QV
