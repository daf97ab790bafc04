#include "menus/role/ui_role.h"

#include "app/input/input_service.h"
#include "app/resources/resource_mgr.h"
#include "data/config/qv_config.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/tables/characters.h"
#include "engine/assets/template.h"
#include "engine/ui/tween.h"
#include "framework/helper/qv_helper.h"
#include "fx/frame_animations.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr EPlayerId kPartners[] = {EPlayerId::红莲, EPlayerId::浮叶};
constexpr EPlayerId kHeroes[] = {EPlayerId::瓦德, EPlayerId::凯夏, EPlayerId::None, EPlayerId::None};

constexpr int kFigureSize = 240, kFigureDepth = 4;
constexpr Color kUnknownColor{0, 0, 0, 0.6f};
constexpr float kUnfocusedBorderAlpha = 0.6f;

// Starts or stops the animation of a figure.
void PlayFigure(const Object* figure, bool moves) {
  if (!figure) return;
  for (TextureArrayAnimation* frames : figure->InChildren<TextureArrayAnimation>(true))
    moves ? frames->Play() : frames->Pause();
  for (Tween* tween : figure->InChildren<Tween>(true)) tween->SetEnabled(moves);
}

// Adds the character's figure to a cell; null when there is none.
TextureWidget* AddFigure(Object& cell, EPlayerId id) {
  const auto figure = ResourceMgr::Load<Template>("Animation\\UI\\角色动画\\" + nameOf(id) + "正下闲置");
  if (!figure) return nullptr;
  Object* made = figure->Make(&cell);
  made->name = "Role";
  made->SetLocalPosition({});
  SetScale(*made, 1);
  PlayFigure(made, false);
  auto* picture = made->FirstInChildren<TextureWidget>(true);
  if (!picture) return nullptr;
  picture->depth = kFigureDepth;
  picture->SetSize(kFigureSize, kFigureSize);
  return picture;
}

// Returns whether the player knows the character. 浮叶 is the partner's second style, and needs her first.
bool IsKnown(const SaveData* save, EPlayerId id) {
  const auto isOpen = [save](EPlayerId who) {
    return save && save->openData.CheckCharacterOpen(static_cast<int>(who));
  };
  return isOpen(id) && (id != EPlayerId::浮叶 || isOpen(EPlayerId::红莲));
}

UIInteractiveEquip* SlotOf(const Object* obj) { return obj ? obj->Get<UIInteractiveEquip>() : nullptr; }

}  // namespace

// --- Opening and closing

void UIRole::Init(const Value::List& data) {
  UIFrame::Init(data);
  for (UITabChild* tab : {Tab(kItems), Tab(kSkills)}) {
    tab->Init(*this);
    tab->panel->SetActive(false);
  }
  RegisterMouseEvent(vodEzizSetting.labelBut.get());
}

void UIRole::Show() {
  UIFrame::Show();
  if (Object* shade = mask ? mask->Find("mask") : nullptr)
    shade->GetOrAdd<PointerTarget>()->clicked = [this] { CloseTab(); };
  RegisterMouseEvent(battleBtn.get());
  InitRadar();
  InitPlayerList();
}

void UIRole::Close(Object* go) {
  if (UITabChild* tab = Tab(nowPanelIndex)) return tab->Backspacing();
  if (uiRadar.showFlag) return DisplayRadar();
  UIFrame::Close(go);
}

// --- The hero's style values

void UIRole::InitRadar() {
  uiRadar.Init();
  if (uiRadar.smallRadar) {
    smallRadarInteractive = uiRadar.smallRadar->object().GetOrAdd<UIInteractive>();
    smallRadarInteractive->x = 0;
    smallRadarInteractive->y = 3;
    RegisterAllEvent(smallRadarInteractive.get());
  }
  if (Object* shade = uiRadar.bigRadarTrans ? uiRadar.bigRadarTrans->Child("mask") : nullptr)
    shade->GetOrAdd<PointerTarget>()->clicked = [this] { DisplayRadar(); };
}

void UIRole::DisplayRadar() { uiRadar.ShowBigRadar(); }

// --- The characters

void UIRole::InitPlayerList() {
  playerInteractiveList.clear();
  const auto list = [this](const auto& ids, const Ref<Grid>& grid, bool isVodEziz) {
    DestroyChildren(grid->object());
    for (const EPlayerId id : ids)
      InitPlayerGridItem(id, *grid, isVodEziz, static_cast<int>(playerInteractiveList.size()));
    grid->Reposition();
  };
  list(kPartners, vodEzizGrid, true);
  list(kHeroes, playerGrid, false);
  nowPlayerIndex = -1;
  if (!playerInteractiveList.empty()) SwitchPlayerByIndex(0);
}

bool UIRole::InitPlayerGridItem(EPlayerId id, Grid& grid, bool isVodEziz, int index) {
  Object* cell = CloneEntry(*playerTemplate, &grid.object());
  cell->name = nameOf(id);
  TextureWidget* figure = id == EPlayerId::None ? nullptr : AddFigure(*cell, id);
  const SaveData* save = SceneProxy::CurrentSave();
  if (!IsKnown(save, id)) {
    cell->GetOrAdd<PointerTarget>()->SetEnabled(false);
    SetPictureColor(cell->Child("border"), QVConfig::uiDiableColor);
    ShowPart(cell, "unOpen", true);
    if (!figure) return false;
    figure->color = kUnknownColor;  // a dark figure shows in place of the lock
    if (auto* plate = cell->Find<Widget>("unOpen")) plate->SetEnabled(false);
    return false;
  }
  const auto info = sceneProxy->GetPlayerInfo(id);
  SetText(cell, "lv", QVHelper::BoldText("Lv" + std::to_string(info ? info->attr.Level : 1)));
  ShowPart(cell, "team", save->CheckInTeam(id));
  auto* player = cell->GetOrAdd<UIInteractivePlayer>();
  player->playerId = id;
  player->isVodEziz = isVodEziz;
  player->x = index;
  RegisterAllEvent(player);
  playerInteractiveList.emplace_back(player);
  SetPlayerFocus(index, false);
  if (nowPlayerInteractive && nowPlayerInteractive->playerId == id) nowPlayerInteractive = player;
  return true;
}

void UIRole::SwitchPlayerByOffset(int offset) {
  const int count = static_cast<int>(playerInteractiveList.size());
  if (offset != 0 && count > 0) SwitchPlayerByIndex((nowPlayerIndex + offset + count) % count);
}

void UIRole::SwitchPlayerByIndex(int index) {
  if (index == nowPlayerIndex || index < 0 || index >= std::ssize(playerInteractiveList)) return;
  SetPlayerFocus(nowPlayerIndex, false);
  nowPlayerIndex = index;
  SetPlayerFocus(index, true);
  nowPlayerInteractive = dynamic_cast<UIInteractivePlayer*>(playerInteractiveList[index].get());
  if (!nowPlayerInteractive) return;
  nowRoleInfo = sceneProxy->GetPlayerInfo(nowPlayerInteractive->playerId);
  ShowPlayerInfo(nowPlayerInteractive->playerId);
  if (nowPanelIndex == kSheet) return;
  // The open tab continues with this character, if it has something to show.
  if (nowPanelIndex == kItems ? static_cast<bool>(nowEquipInteractive) : nowPlayerInteractive->isVodEziz)
    Tab(nowPanelIndex)->RefreshUI({});
  else
    CloseTab();
}

void UIRole::SetPlayerFocus(int index, bool focus) {
  if (index < 0 || index >= std::ssize(playerInteractiveList)) return;
  const auto* player = dynamic_cast<UIInteractivePlayer*>(playerInteractiveList[index].get());
  if (!player) return;
  Object& cell = player->object();
  DisableSprite(&cell, !focus);
  DisableLabel(&cell, !focus);
  if (Object* figure = cell.Child("Role")) {
    PlayFigure(figure, focus);
    FocusScale(figure, focus, true);
  }
  ShowPart(&cell, "bgPickOn", focus);
  if (!focus) return;
  vodEzizSetting.labelBut->SetActive(player->isVodEziz);
  ShowPart(rootTip.get(), "手柄/X", player->isVodEziz);  // skill tab, for the partner only
  ShowBattleButton(!sceneProxy->saveData->CheckInTeam(player->playerId));
}

void UIRole::ShowBattleButton(bool shown) {
  battleBtn->SetActive(shown);
  for (const char* key : {"手柄/Y", "键鼠/R"}) ShowPart(rootTip.get(), key, shown);
  if (tabGrid) tabGrid->Reposition();
}

// --- Cells of the sheet

void UIRole::SetRootInteractive(bool focus) {
  auto cells = equipedInteractiveList;
  auto* skills = vodEzizSetting.labelBut->GetOrAdd<UIInteractive>();  // above the first row of slots
  if (!skills->use.component) RegisterHandleEvent(skills);
  skills->x = -1;
  skills->down = cells.empty() ? nullptr : cells.front();
  for (const auto& slot : cells)
    if (slot->y == 0) slot->up = skills;
  cells.emplace_back(skills);
  if (smallRadarInteractive) cells.push_back(smallRadarInteractive);
  InteractiveUIInit(cells, focus);
}

// --- Tabs

UITabChild* UIRole::Tab(int index) {
  if (index == kItems) return &playerSetting;
  return index == kSkills ? &vodEzizSetting : nullptr;
}

void UIRole::OpenTab(int index) {
  UITabChild* tab = Tab(index);
  if (index == nowPanelIndex || !tab) return;
  const auto open = [this, tab, index] {
    // Remembers the focused slot, which gets the focus back when the tab closes. A chosen slot is set already, and
    // stays marked.
    if (index != kItems && nowUIInteractive) nowEquipInteractive = SlotOf(&nowUIInteractive->object());
    nowUIInteractive = nullptr;
    InteractiveUIInit({}, false);
    if (UITabChild* old = Tab(nowPanelIndex)) old->CloseUI();
    nowPanelIndex = index;
    rootTip->SetActive(false);
    tab->OpenUI();
  };
  if (index == kItems) return open();
  AnimaButton(tab->labelBut.get(), open);
}

void UIRole::CloseTab() {
  UITabChild* tab = Tab(nowPanelIndex);
  if (!tab) return;
  PlayUISound(kCloseSound);
  tab->CloseUI();
  nowPanelIndex = kSheet;
  rootTip->SetActive(true);
  if (nowPlayerInteractive) ShowPlayerInfo(nowPlayerInteractive->playerId);  // she may have learned more
  SetRootInteractive(false);
  UIInteractive* last = nowEquipInteractive.get();
  if (!last && tab == &vodEzizSetting && tab->labelBut->active()) last = tab->labelBut->Get<UIInteractive>();
  HandleUIInteractive(last ? last : interactiveUIMap.First());
}

// --- The party

void UIRole::SetBattle() {
  if (!battleBtn->active() || !nowPlayerInteractive) return;
  PlayUISound(kChooseSound);
  AnimaButton(battleBtn.get(), [this] {
    if (nowPlayerInteractive) ChangeParty(nowPlayerInteractive->playerId);
  });
}

void UIRole::ChangeParty(EPlayerId id) {
  if (!Party::Replace(id)) return PlayUISound(kRefusalSound);
  ShowBattleButton(false);
  InitPlayerList();
}

// --- Events

void UIRole::OnUpdate() {
  if (nowRoleInfo) ShowLife();  // the partner may be resting
  UIFrame::OnUpdate();
}

void UIRole::HandleKeys() {
  if (InputService::CheckUICancel()) return Close(nullptr);
  if (uiRadar.showFlag) return;
  if (InputService::CheckLBShiftDown()) SwitchPlayerByOffset(-1);
  if (InputService::CheckRBAltDown()) SwitchPlayerByOffset(1);
  UITabChild* tab = Tab(nowPanelIndex);
  if (InputService::CheckUIHandleXDown()) {
    if (tab) return tab->OnXDown();
    if (nowPlayerInteractive && nowPlayerInteractive->isVodEziz) return OpenTab(kSkills);
  }
  if (InputService::CheckUIHandleYKeybordRDown()) return tab ? tab->OnYDown() : SetBattle();
  UIFrame::HandleKeys();
}

void UIRole::OnClick(Object* obj) {
  if (!obj || !CheckClickEffective()) return;
  if (uiRadar.smallRadar && obj == &uiRadar.smallRadar->object()) return Trigger(obj);
  if (obj == vodEzizSetting.labelBut.get()) return OpenTab(kSkills);
  if (obj == battleBtn.get()) return SetBattle();
  if (const auto* player = obj->Get<UIInteractivePlayer>()) return SwitchPlayerByIndex(player->x);
  if (SlotOf(obj)) {
    UIFrame::OnClick(obj);
    return AnimaClick(obj, [this, cell = Ref(obj)] {
      if (cell) Trigger(cell.get());
    });
  }
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->OnClick(obj);
}

void UIRole::Trigger(Object* obj) {
  if (!obj) return;
  if (uiRadar.smallRadar && obj == &uiRadar.smallRadar->object()) return DisplayRadar();
  if (obj == vodEzizSetting.labelBut.get()) return OpenTab(kSkills);
  if (UIInteractiveEquip* slot = SlotOf(obj)) {
    if (nowPanelIndex != kSheet) return;
    nowEquipInteractive = slot;
    return OpenTab(kItems);
  }
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->Trigger(obj);
}

void UIRole::PickOn(Object* obj) {
  if (SlotOf(obj)) return ShowPart(obj, "pickOn", true);
  UIFrame::PickOn(obj);
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->PickOn(obj);
}

void UIRole::EndPickOn(Object* obj) {
  if (SlotOf(obj)) return ShowPart(obj, "pickOn", false);
  UIFrame::EndPickOn(obj);
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->EndPickOn(obj);
}

void UIRole::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  if (!obj || !obj->Get<UIInteractivePlayer>()) return UIFrame::FocusSprite(obj, isFocus, pickOn);
  auto* border = obj->Find<Widget>("border");
  if (!border) return;
  border->color = isFocus && !pickOn ? QVConfig::uiFocusColor : QVConfig::uiNormalColor;
  border->color.a = isFocus && pickOn ? 1 : kUnfocusedBorderAlpha;
}

}  // namespace QV
