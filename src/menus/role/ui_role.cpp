#include "menus/role/ui_role.h"

#include "app/input/input_service.h"
#include "app/resources/resource_mgr.h"
#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/players.h"
#include "data/tables/characters.h"
#include "data/tables/config_data.h"
#include "data/tables/table_service.h"
#include "engine/assets/template.h"
#include "engine/core/patch.h"
#include "engine/math/rounded.h"
#include "engine/ui/tween.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/item_words.h"
#include "player/bag/bag_mgr.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

REGISTER(UIRole)

namespace {

constexpr EPlayerId kPartners[] = {EPlayerId::红莲, EPlayerId::浮叶};
constexpr EPlayerId kHeroes[] = {EPlayerId::瓦德, EPlayerId::凯夏, EPlayerId::None, EPlayerId::None};

constexpr int kFigureSize = 240, kFigureDepth = 4;
constexpr Color kUnknown{0, 0, 0, 0.6f};
constexpr float kBorderAlpha = 0.6f;  // of who does not have the focus

struct Portrait {
  EPlayerId who;
  const char *variant, *forAudit;  // null: a still picture
  float animatedY, stillY;
};
constexpr Portrait kPortraits[] = {
    {EPlayerId::瓦德, "西德基础", "西德基础", -400, -430},
    {EPlayerId::红莲, "不过审\\迪鲁短马甲", "过审\\迪鲁和谐", -350, -350},
    {EPlayerId::凯夏, "凯夏", "凯夏", -300, -430},
    {EPlayerId::浮叶, nullptr, nullptr, -300, -400},
};
constexpr float kAnimatedX = -40;

void Empty(const Ref<Grid>& grid) {
  if (grid) DestroyChildren(grid->object());
}

std::string Percent(float share) { return Value(share * 100).ToText() + "%"; }

// The figure moves, or stands still.
void Move(const Object* figure, bool moves) {
  if (!figure) return;
  for (FrameAnimation* frames : figure->InChildren<FrameAnimation>(true))
    moves ? frames->Play(frames->frame()) : frames->Pause();
  for (Tween* tween : figure->InChildren<Tween>(true)) tween->SetEnabled(moves);
}

UIInteractiveEquip* SlotOf(const Object* obj) { return obj ? obj->Get<UIInteractiveEquip>() : nullptr; }

void Mark(const UIInteractiveEquip* slot, bool shown) {
  if (Object* mark = slot ? slot->object().Find("pickOn") : nullptr) mark->SetActive(shown);
}

}  // namespace

// --- Its life

void UIRole::Init(const Value::List& data) {
  PATCHABLE(UIRole::Init, data);
  frameName = Say("角色");
  frameIcon = "标题角色";
  hasOpenSound = false;
  UIFrame::Init(data);
  for (UITabChild* tab : {Tab(0), Tab(1)}) {
    tab->Init(*this);
    if (tab->labelBut) RegisterMouseEvent(tab->labelBut.get());
    if (tab->panel) tab->panel->SetActive(false);
  }
}

void UIRole::Show() {
  PATCHABLE(UIRole::Show);
  UIFrame::Show();
  if (Object* shade = mask ? mask->Find("mask") : nullptr)
    shade->GetOrAdd<PointerTarget>()->clicked = [this] { CloseTab(); };
  RegisterMouseEvent(battleBtn.get());
  InitRadar();
  InitPlayerList();
}

void UIRole::Close(Object* go) {
  PATCHABLE(UIRole::Close, maybe(go));
  if (UITabChild* tab = Tab(nowPanelIndex)) return tab->Backspacing();
  if (uiRadar.showFlag) return DisplayRadar();
  UIFrame::Close(go);
}

// --- The ways of the hero

void UIRole::InitRadar() {
  PATCHABLE(UIRole::InitRadar);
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

void UIRole::DisplayRadar() {
  PATCHABLE(UIRole::DisplayRadar);
  uiRadar.ShowBigRadar();
}

// --- The characters

void UIRole::InitPlayerList() {
  PATCHABLE(UIRole::InitPlayerList);
  Empty(vodEzizGrid);
  Empty(playerGrid);
  playerInteractiveList.clear();
  const auto list = [this](const auto& ids, const Ref<Grid>& grid, bool isVodEziz) {
    if (!grid) return;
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
  PATCHABLE(UIRole::InitPlayerGridItem, id, grid, isVodEziz, index);
  if (!playerTemplate) return false;
  Object* cell = CloneEntry(*playerTemplate, &grid.object());
  cell->name = nameOf(id);
  auto* target = cell->GetOrAdd<PointerTarget>();
  Object* lock = cell->Child("unOpen");
  if (auto* border = QVHelper::FindChildNodeComponent<Widget>(cell, "border"))
    border->color = QVConfig::uiDiableColor;
  if (id == EPlayerId::None) {
    if (lock) lock->SetActive(true);
    target->SetEnabled(false);
    return false;
  }
  const auto figure = ResourceMgr::Load<Template>("Animation\\UI\\角色动画\\" + nameOf(id) + "正下闲置");
  TextureWidget* picture = nullptr;
  if (figure) {
    Object* made = figure->Make(cell);
    made->name = "Role";
    made->SetLocalPosition({});
    made->SetLocalScale({1, 1, 1});
    Move(made, false);
    picture = made->FirstInChildren<TextureWidget>(true);
  }
  if (picture) {
    picture->depth = kFigureDepth;
    picture->SetSize(kFigureSize, kFigureSize);
  }
  const SaveData* save = sceneProxy ? sceneProxy->saveData.get() : nullptr;
  const auto isOpen = [save](EPlayerId who) {
    return save && save->openData.CheckCharacterOpen(static_cast<int>(who));
  };
  if (!isOpen(id) || (id == EPlayerId::浮叶 && !isOpen(EPlayerId::红莲))) {
    if (picture) picture->color = kUnknown;
    if (lock) {
      if (auto* plate = lock->Get<Widget>()) plate->SetEnabled(false);
      lock->SetActive(true);
    }
    target->SetEnabled(false);
    return false;
  }
  const auto info = sceneProxy->GetPlayerInfo(id);
  if (auto* level = QVHelper::FindChildNodeComponent<Label>(cell, "lv"))
    level->text = QVHelper::BoldText("Lv" + std::to_string(info ? info->attr.Level : 1));
  if (Object* team = cell->Child("team")) team->SetActive(save->CheckInTeam(id));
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
  PATCHABLE(UIRole::SwitchPlayerByOffset, offset);
  const int count = static_cast<int>(playerInteractiveList.size());
  if (offset != 0 && count > 0) SwitchPlayerByIndex((nowPlayerIndex + offset + count) % count);
}

void UIRole::SwitchPlayerByIndex(int index) {
  PATCHABLE(UIRole::SwitchPlayerByIndex, index);
  if (index == nowPlayerIndex || index < 0 || index >= std::ssize(playerInteractiveList)) return;
  SetPlayerFocus(nowPlayerIndex, false);
  nowPlayerIndex = index;
  SetPlayerFocus(index, true);
  nowPlayerInteractive = dynamic_cast<UIInteractivePlayer*>(playerInteractiveList[index].get());
  if (!nowPlayerInteractive) return;
  nowRoleInfo = sceneProxy->GetPlayerInfo(nowPlayerInteractive->playerId);
  ShowPlayerInfo(nowPlayerInteractive->playerId);
  if (nowPanelIndex < 0) return;
  // The open tab goes on with this character, if it has something for her.
  if (nowPanelIndex == 0 ? static_cast<bool>(nowEquipInteractive) : nowPlayerInteractive->isVodEziz)
    Tab(nowPanelIndex)->RefreshUI({});
  else
    CloseTab();
}

void UIRole::SetPlayerFocus(int index, bool focus) {
  PATCHABLE(UIRole::SetPlayerFocus, index, focus);
  if (index < 0 || index >= std::ssize(playerInteractiveList)) return;
  const auto* player = dynamic_cast<UIInteractivePlayer*>(playerInteractiveList[index].get());
  if (!player) return;
  Object& cell = player->object();
  DisableSprite(&cell, !focus);
  DisableLabel(&cell, !focus);
  if (Object* figure = cell.Child("Role")) {
    Move(figure, focus);
    FocusScale(figure, focus, true);
  }
  if (Object* mark = cell.Child("bgPickOn")) mark->SetActive(focus);
  if (!focus) return;
  for (UITabChild* tab : {Tab(0), Tab(1)})
    if (tab->labelBut) tab->labelBut->SetActive(player->isVodEziz && tab == &vodEzizSetting);
  ShowBattleButton(!sceneProxy->saveData->CheckInTeam(player->playerId));
}

void UIRole::ShowBattleButton(bool shown) {
  PATCHABLE(UIRole::ShowBattleButton, shown);
  if (battleBtn) battleBtn->SetActive(shown);
  for (const char* key : {"手柄/Y", "键鼠/R"})
    if (Object* hint = rootTip ? rootTip->Find(key) : nullptr) hint->SetActive(shown);
  if (tabGrid) tabGrid->Reposition();
}

// --- One character

void UIRole::ShowPlayerInfo(EPlayerId id) {
  PATCHABLE(UIRole::ShowPlayerInfo, id);
  ShowPortrait(id);
  if (playerDescribe) playerDescribe->SetActive(nowRoleInfo != nullptr);
  if (!nowRoleInfo) return;
  const PlayerAttribute& attr = nowRoleInfo->attr;
  const auto* row = ConfigDataManager::GetDataById<CharacterTable>(static_cast<std::uint32_t>(id));
  if (auto* name = QVHelper::FindChildNodeComponent<Label>(playerDescribe.get(), "name"))
    name->text = QVHelper::BoldText(row ? Say(row->characterName) : nameOf(id));
  if (auto* exp = QVHelper::FindChildNodeComponent<Label>(playerDescribe.get(), "exp"))
    exp->text = Say("升级经验：") + std::to_string(attr.NowExp) + "/" + std::to_string(attr.LevelExp);
  const int most = sceneProxy->GetPlayerMaxHp(id);
  if (hPNum) hPNum->text = QVHelper::BoldText(std::to_string(attr.HP) + "/" + std::to_string(most));
  if (hP) hP->SetValue(most > 0 ? static_cast<float>(attr.HP) / static_cast<float>(most) : 0, false);

  Empty(leftAttributeGrid);
  InitAttributeEntry(Say("攻击力：") + std::to_string(attr.GetATK()));
  InitAttributeEntry(Say("韧性：") + Value(attr.ToughnessBase).ToText() +
                     "%");  // the table counts in percent
  if (QVHelper::IsDiru(id)) {
    using enum EVodEzizAttribute;
    const PlayerInfo& who = *nowRoleInfo;
    InitAttributeEntry(Say("回避率：") + Percent(attr.MissRateBase + who.GetLearned(回避率)));
    InitAttributeEntry(Say("暴击率：") + Percent(sceneProxy->GetPlayerAttributeCrit(id)));
    InitAttributeEntry(
        id == EPlayerId::浮叶
            ? Say("匕首数：") + std::to_string(attr.KnifeBase + Rounded(who.GetLearned(匕首最大数量)))
            : Say("气槽：") + std::to_string(attr.GasBase + Rounded(who.GetLearned(气槽最大值1) +
                                                                    who.GetLearned(气槽最大值2))));
  }
  if (leftAttributeGrid) leftAttributeGrid->Reposition();
  InitEquipInfo();
  if (nowPanelIndex < 0) SetRootInteractive(true);
}

void UIRole::ShowPortrait(EPlayerId id) {
  PATCHABLE(UIRole::ShowPortrait, id);
  if (nowAnimatedPortrait) nowAnimatedPortrait->SetActive(false);
  nowAnimatedPortrait = nullptr;
  const auto* known = std::ranges::find(kPortraits, id, &Portrait::who);
  const Portrait how = known == std::end(kPortraits) ? Portrait{id, nullptr, nullptr, -400, -430} : *known;
  const char* variant = QVConfig::setupConfig->forAudit ? how.forAudit : how.variant;
  Ref<Object>& animated = animatedPortraitDic[id];
  if (!animated && variant && animatedPortraitParent)
    if (const auto asset = ResourceMgr::Load<Template>("Prefabs\\立绘\\" + nameOf(id) + "\\" + variant)) {
      animated = asset->Make(animatedPortraitParent.get());
      animated->SetLocalPosition({kAnimatedX, how.animatedY, 0});
      animated->SetLocalScale({1, 1, 1});
    }
  nowAnimatedPortrait = animated;
  if (animated) animated->SetActive(true);
  if (!portrait) return;
  portrait->object().SetActive(!animated);
  if (animated) return;
  portrait->texture =
      TextureService::Instance()->LoadTextureFullPath("Texture\\立绘表情\\" + nameOf(id) + ".png");
  portrait->object().SetLocalPosition({0, how.stillY, 0});
}

void UIRole::InitAttributeEntry(const std::string& text) {
  PATCHABLE(UIRole::InitAttributeEntry, text);
  if (!attributeTemplate || !leftAttributeGrid) return;
  if (auto* line = CloneEntry(*attributeTemplate, &leftAttributeGrid->object())->Get<Label>())
    line->text = text;
}

void UIRole::InitEquipInfo() {
  PATCHABLE(UIRole::InitEquipInfo);
  for (const auto& grid : {equipGrid, pocketGrid, ornamentGrid}) Empty(grid);
  equipedInteractiveList.clear();
  if (!nowRoleInfo || !equipGrid || !pocketGrid || !ornamentGrid) return;
  const EPlayerId id = nowRoleInfo->playerId;
  CreateItem(*equipGrid, EEquipType::None, 0, nowRoleInfo->weaponId, EItemType::装备);
  if (QVHelper::IsHero(id))
    CreateItem(*equipGrid, EEquipType::改装武器, 0, nowRoleInfo->refitId, EItemType::装备);
  const BagMgr* bag = GameFacade::GetBagMgr();
  const bool partner = QVHelper::IsDiru(id);
  PocketInfo& pocket = nowRoleInfo->pocket;
  for (int i = 0; i < std::min<int>(3, std::ssize(pocket.idList)); ++i) {
    if (pocket.idList[i] && bag && !bag->HasItem(pocket.idList[i], 0)) pocket.RemovePocket(i);
    CreateItem(*pocketGrid, EEquipType::口袋, i, pocket.idList[i],
               partner ? EItemType::料理 : EItemType::消耗);
  }
  const auto& worn = nowRoleInfo->ornament.idList;
  for (int i = 0; i < std::min<int>(4, std::ssize(worn)); ++i)
    CreateItem(*ornamentGrid, EEquipType::饰品, i, worn[i], EItemType::饰品);
  for (const auto& grid : {equipGrid, pocketGrid, ornamentGrid}) grid->Reposition();
  if (pocketText) pocketText->text = QVHelper::BoldText(Say(partner ? "零食" : "口袋"));
}

UIInteractiveEquip* UIRole::CreateItem(Grid& grid, EEquipType type, int slotId, std::uint32_t itemId,
                                       EItemType kind) {
  PATCHABLE(UIRole::CreateItem, grid, type, slotId, itemId, kind);
  if (!itemCellTemplate) return nullptr;
  Object* cell = CloneEntry(*itemCellTemplate, &grid.object());
  if (auto* icon = QVHelper::FindChildNodeComponent<TextureWidget>(cell, "icon"))
    icon->texture = QVConfig::GetItemTexture(itemId);
  auto* slot = cell->GetOrAdd<UIInteractiveEquip>();
  slot->id = itemId;
  slot->slotId = slotId;
  slot->itemType = kind;
  slot->equipType = type;
  slot->choosable = type != EEquipType::None;
  slot->itemTable = itemId ? TableService::GetItemTable(itemId) : nullptr;
  slot->x = type == EEquipType::改装武器 ? 1 : slotId;
  slot->y = std::max(static_cast<int>(type) - 1, 0);
  RegisterAllEvent(slot);
  equipedInteractiveList.emplace_back(slot);
  if (chosenType_ == type && chosenSlot_ == slotId) {
    nowEquipInteractive = slot;
    Mark(slot, nowPanelIndex == 0);
  }
  return slot;
}

void UIRole::SetRootInteractive(bool focus) {
  PATCHABLE(UIRole::SetRootInteractive, focus);
  auto cells = equipedInteractiveList;
  if (Object* tab = vodEzizSetting.labelBut.get()) {  // above the first row of slots
    auto* skills = tab->GetOrAdd<UIInteractive>();
    if (!skills->use.component) RegisterHandleEvent(skills);
    skills->x = -1;
    skills->down = cells.empty() ? nullptr : cells.front();
    for (const auto& slot : cells)
      if (slot && slot->y == 0) slot->up = skills;
    cells.emplace_back(skills);
  }
  if (smallRadarInteractive) cells.push_back(smallRadarInteractive);
  InteractiveUIInit(cells, focus);
}

// --- Tabs

UITabChild* UIRole::Tab(int index) {
  PATCHABLE(UIRole::Tab, index);
  return index == 0 ? static_cast<UITabChild*>(&playerSetting) : index == 1 ? &vodEzizSetting : nullptr;
}

// It gets the focus back when the tab closes.
void UIRole::Choose(UIInteractiveEquip* slot) {
  PATCHABLE(UIRole::Choose, maybe(slot));
  if (!slot) return;
  nowEquipInteractive = slot;
  chosenType_ = slot->equipType;
  chosenSlot_ = slot->slotId;
}

void UIRole::OpenTab(int index) {
  PATCHABLE(UIRole::OpenTab, index);
  UITabChild* tab = Tab(index);
  if (index == nowPanelIndex || !tab) return;
  const auto open = [this, tab, index] {
    if (index != 0 && nowUIInteractive) Choose(SlotOf(&nowUIInteractive->object()));  // else one was chosen
    nowUIInteractive = nullptr;  // the slot keeps its mark
    InteractiveUIInit({}, false);
    if (UITabChild* old = Tab(nowPanelIndex)) old->CloseUI();
    nowPanelIndex = index;
    if (rootTip) rootTip->SetActive(false);
    tab->OpenUI();
  };
  if (index == 0) return open();
  AnimaButton(tab->labelBut.get(), open);
}

void UIRole::CloseTab() {
  PATCHABLE(UIRole::CloseTab);
  UITabChild* tab = Tab(nowPanelIndex);
  if (!tab) return;
  PlayUISound(kCloseSound);
  tab->CloseUI();
  nowPanelIndex = -1;
  if (rootTip) rootTip->SetActive(true);
  if (nowPlayerInteractive) ShowPlayerInfo(nowPlayerInteractive->playerId);  // she may have learned something
  SetRootInteractive(false);
  UIInteractive* last = nowEquipInteractive.get();
  HandleUIInteractive(last ? last : interactiveUIMap.First());
}

// --- The party

void UIRole::SetBattle() {
  PATCHABLE(UIRole::SetBattle);
  if (!battleBtn || !battleBtn->active() || !nowPlayerInteractive) return;
  PlayUISound(kChooseSound);
  AnimaButton(battleBtn.get(), [this] {
    if (nowPlayerInteractive) ChangeParty(nowPlayerInteractive->playerId);
  });
}

void UIRole::ChangeParty(EPlayerId id) {
  PATCHABLE(UIRole::ChangeParty, id);
  if (!Party::Replace(id)) return PlayUISound(kRefusalSound);
  ShowBattleButton(false);
  InitPlayerList();
}

// --- Events

void UIRole::HandleKeys() {
  PATCHABLE(UIRole::HandleKeys);
  if (InputService::CheckUICancel()) return Close(nullptr);
  if (uiRadar.showFlag) return;
  if (InputService::CheckLBShiftDown()) SwitchPlayerByOffset(-1);
  if (InputService::CheckRBAltDown()) SwitchPlayerByOffset(1);
  UITabChild* tab = Tab(nowPanelIndex);
  if (InputService::CheckUIHandleXDown()) {
    if (tab) return tab->OnXDown();
    if (nowPlayerInteractive && nowPlayerInteractive->isVodEziz) return OpenTab(1);
  }
  if (InputService::CheckUIHandleYKeybordRDown()) return tab ? tab->OnYDown() : SetBattle();
  UIFrame::HandleKeys();
}

void UIRole::OnClick(Object* obj) {
  PATCHABLE(UIRole::OnClick, maybe(obj));
  if (!obj || !CheckClickEffective()) return;
  if (uiRadar.smallRadar && obj == &uiRadar.smallRadar->object()) return Trigger(obj);
  if (obj == vodEzizSetting.labelBut.get()) return OpenTab(1);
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
  PATCHABLE(UIRole::Trigger, maybe(obj));
  if (!obj) return;
  if (uiRadar.smallRadar && obj == &uiRadar.smallRadar->object()) return DisplayRadar();
  if (obj == vodEzizSetting.labelBut.get()) return OpenTab(1);
  if (UIInteractiveEquip* slot = SlotOf(obj)) {
    if (nowPanelIndex >= 0) return;
    Choose(slot);
    return OpenTab(0);
  }
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->Trigger(obj);
}

void UIRole::PickOn(Object* obj) {
  PATCHABLE(UIRole::PickOn, maybe(obj));
  if (const UIInteractiveEquip* slot = SlotOf(obj)) return Mark(slot, true);
  UIFrame::PickOn(obj);
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->PickOn(obj);
}

void UIRole::EndPickOn(Object* obj) {
  PATCHABLE(UIRole::EndPickOn, maybe(obj));
  if (const UIInteractiveEquip* slot = SlotOf(obj)) return Mark(slot, false);
  UIFrame::EndPickOn(obj);
  if (UITabChild* tab = Tab(nowPanelIndex)) tab->EndPickOn(obj);
}

void UIRole::FocusSprite(Object* obj, bool isFocus, bool pickOn) {
  PATCHABLE(UIRole::FocusSprite, maybe(obj), isFocus, pickOn);
  if (!obj || !obj->Get<UIInteractivePlayer>()) return UIFrame::FocusSprite(obj, isFocus, pickOn);
  auto* border = QVHelper::FindChildNodeComponent<Widget>(obj, "border");
  if (!border) return;
  border->color = isFocus && !pickOn ? QVConfig::uiFocusColor : QVConfig::uiNormalColor;
  border->color.a = isFocus && pickOn ? 1 : kBorderAlpha;
}

}  // namespace QV
