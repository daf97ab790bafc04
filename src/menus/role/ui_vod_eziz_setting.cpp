#include "menus/role/ui_vod_eziz_setting.h"

#include <algorithm>

#include "data/config/qv_config.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "data/tables/config_data.h"
#include "framework/helper/qv_helper.h"
#include "menus/bag/item_words.h"
#include "menus/role/ui_role.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "screens/ingame/ui_game_skill.h"
#include "ui/adapters/adapter_tip.h"
#include "ui/menu/row_list.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr int kSlots = 3;        // nodes per level
constexpr int kFirstColumn = 2;  // column of the tree, after the skills on X and Y
constexpr float kFocusScale = 1.2f;
constexpr std::uint32_t kAttributeNode = 2;  // nodeType

// Texts and limits of a node, from the tables.
struct Lesson {
  std::string about;  // name and description
  int maxLevel = 0;
};
template <class Table>
Lesson LessonOf(std::uint32_t id) {
  const auto* row = ConfigDataManager::GetDataById<Table>(id);
  if (!row) return {};
  return {Titled(Say(row->name), QVHelper::WrapLine(Say(row->describe))), static_cast<int>(row->maxCount)};
}
Lesson LessonOf(const UIInteractiveSkill& node) {
  return node.skill != ERoleState::None ? LessonOf<VodEzizSkillTable>(node.id)
                                        : LessonOf<VodEzizAttributeTable>(node.id);
}

}  // namespace

void UIVodEzizSetting::Init(UIBase& parent) {
  UITabChild::Init(parent);
  for (const auto& button : {strengthenBtn, resetBtn}) parent.RegisterMouseEvent(button.get());
  for (const auto& skill : {skillAuto, skillActive})
    if (auto* key = skill->FirstInChildren<AdapterTip>(true)) key->Init();
  if (Object* mask = panel->Child("bg/mask"))
    mask->GetOrAdd<PointerTarget>()->clicked = [this] { Backspacing(); };
}

void UIVodEzizSetting::OpenUI() {
  panel->SetActive(true);
  UITabChild::OpenUI();
  RefreshUI({});
}

void UIVodEzizSetting::CloseUI() {
  // They stay, unlike the nodes, and would still be marked when the tab opens again.
  for (const auto& skill : {skillAuto, skillActive}) EndPickOn(skill.get());
  UITabChild::CloseUI();
  panel->SetActive(false);
}

void UIVodEzizSetting::Backspacing() { Parent<UIRole>().CloseTab(); }

void UIVodEzizSetting::RefreshUI(const Value::List& data) {
  InitInfo();
  RefreshPoint();
  const bool stays = !data.empty() && data[0].As<bool>() && selectedItem;
  const Ref<UIInteractive> node = selectedItem;
  parentUI->InteractiveUIInit(skillInteractives, !stays);
  if (stays) parentUI->HandleUIInteractive(node.get());
}

void UIVodEzizSetting::RefreshPoint() {
  skillPoint->text = QVHelper::BoldText(std::to_string(skillInfo ? skillInfo->leftPoint : 0));
  parentUI->ActiveButton(resetBtn.get(), skillInfo && skillInfo->totalPoint > 0, true);
}

std::string UIVodEzizSetting::GetSkillName(ERoleState skillState) const {
  const auto* player = Parent<UIRole>().nowPlayerInteractive.get();
  if (player && player->playerId == EPlayerId::红莲)
    return nameOf(static_cast<RoleStateHongLian>(skillState));
  if (player && player->playerId == EPlayerId::浮叶) return nameOf(static_cast<RoleStateFuYe>(skillState));
  return "";
}

// --- The tree

void UIVodEzizSetting::InitInfo() {
  const UIRole& role = Parent<UIRole>();
  skillInfo = role.nowRoleInfo ? role.nowRoleInfo->skill : nullptr;
  const std::uint32_t before = selectedItem ? selectedItem->id : 0;  // its cell is created anew
  skillInteractives.clear();
  DestroyChildren(levelGrid->object());
  if (!skillInfo) return;
  styleSprite->spriteName = nameOf(skillInfo->skillStyle) + "字样";
  InitSkill(*skillAuto, skillInfo->xSkill, 0);
  InitSkill(*skillActive, skillInfo->ySkill, 1);

  const auto playerId = static_cast<std::uint32_t>(role.nowRoleInfo->playerId);
  auto rows = ConfigDataManager::GetDataArrByName<VodEzizTreeTable>();
  std::erase_if(rows, [&](const VodEzizTreeTable* row) {
    return row->playerId != playerId || QVHelper::IsActiveSkill(static_cast<int>(row->id));
  });
  std::ranges::stable_sort(rows, {}, [](const auto* row) { return std::pair(row->open, row->slot); });
  selectedItem = nullptr;
  levels_.clear();
  // The first level is in the row of the X and Y skills; else no key would reach it.
  std::uint32_t level = rows.empty() ? 0 : rows.front()->open;
  int group = 0, column = kFirstColumn;
  for (const VodEzizTreeTable* row : rows) {
    if (row->open != level) ++group, column = kFirstColumn;
    level = row->open;
    Object* place = NodePlace(*row);
    if (!place) continue;
    auto* node = place->GetOrAdd<UIInteractiveSkill>();
    node->id = row->id;
    node->x = column++;
    node->y = group;
    if (row->nodeType == kAttributeNode) {
      node->attribute = static_cast<EVodEzizAttribute>(row->id);
      place->name = nameOf(node->attribute);
    } else {
      node->skill = static_cast<ERoleState>(row->id);
      place->name = GetSkillName(node->skill);
    }
    InitSkillNode(*node, role.nowRoleInfo->attr.Level >= static_cast<int>(row->open));
    if (node->id == before) selectedItem = node;
    parentUI->RegisterAllEvent(node);
    skillInteractives.emplace_back(node);
  }
  levelGrid->Reposition();
  for (const auto& [open, nodes] : levels_) nodes->Reposition();
  scrollView->ResetPosition();
}

void UIVodEzizSetting::InitSkill(Object& item, ERoleState skill, int column) {
  item.name = GetSkillName(skill);
  if (auto* picture = item.Find<SpriteWidget>("icon")) picture->spriteName = UIGameSkill::PictureOf(skill);
  SetText(&item, "name", Say(item.name));
  auto* cell = item.GetOrAdd<UIInteractiveSkill>();
  cell->id = static_cast<std::uint32_t>(skill);
  cell->skill = skill;
  cell->x = column;
  if (!cell->use.component) parentUI->RegisterAllEvent(cell);
  skillInteractives.emplace_back(cell);
}

// Creates the node's level, if this is its first node.
Object* UIVodEzizSetting::NodePlace(const VodEzizTreeTable& row) {
  if (row.slot < 1 || row.slot > kSlots) return nullptr;
  Ref<Grid>& nodes = levels_[row.open];
  if (!nodes) {
    Object* level = CloneEntry(*levelTemplate, &levelGrid->object());
    level->name = std::to_string(row.open);
    SetText(level, "levelNum", QVHelper::BoldText(level->name));
    nodes = level->Find<Grid>("skillGrid");
    if (!nodes) return nullptr;
    nodes->skipInactive = false;  // empty slots keep their places
    for (int i = 0; i < kSlots; ++i) CloneEntry(*skillTemplate, &nodes->object(), false);
  }
  Object* place = nodes->object().children()[row.slot - 1];
  place->SetActive(true);
  return place;
}

int UIVodEzizSetting::LevelOf(const UIInteractiveSkill& node) const {
  const auto learned = skillInfo ? skillInfo->GetStrengthen(static_cast<int>(node.id)) : nullptr;
  return learned ? learned->equipTime : 0;
}

void UIVodEzizSetting::InitSkillNode(UIInteractiveSkill& node, bool unlocked) {
  const int level = LevelOf(node), most = LessonOf(node).maxLevel;
  node.available = level > 0;
  node.unlocked = !node.available && unlocked;
  node.strengthenable = node.available ? level < most : unlocked;
  const bool isSkill = node.skill != ERoleState::None;
  const char* shape = !isSkill ? "方形" : QVHelper::IsActiveSkill(node.skill) ? "菱形" : "圆形";
  Ref<SpriteWidget> icon, box, state, pickOn;
  Ref<Label> time;
  BindChildren(node.object(),
               {{"icon", icon}, {"box", box}, {"state", state}, {"pickOn", pickOn}, {"time", time}});
  if (!icon || !box || !state || !pickOn || !time) return;
  icon->spriteName = isSkill ? UIGameSkill::PictureOf(node.skill) : nameOf(node.attribute);
  icon->color = node.unlocked ? QVConfig::uiDiableColor : QVConfig::uiNormalColor;
  box->spriteName = std::string(shape) + "框";
  pickOn->spriteName = std::string("选中_") + shape;
  state->spriteName = std::string("未解锁_") + shape;
  state->object().SetActive(!node.available && !unlocked);
  time->text = node.available ? std::to_string(level) + "/" + std::to_string(most) : "";
}

// --- Events

void UIVodEzizSetting::PickOn(Object* obj) {
  auto* node = obj ? obj->Get<UIInteractiveSkill>() : nullptr;
  if (!node) return;
  SetScale(*obj, kFocusScale);
  PlayUISound(kMoveSound);
  selectedItem = QVHelper::IsActiveSkill(node->skill) ? nullptr : node;
  ShowPart(obj, "pickOn", true);
  parentUI->ActiveButton(strengthenBtn.get(), selectedItem && selectedItem->strengthenable, true);
  describeLabel->text = LessonOf(*node).about;
  if (selectedItem) ScrollToShow(*obj);
}

void UIVodEzizSetting::EndPickOn(Object* obj) {
  if (!obj || !obj->Get<UIInteractiveSkill>()) return;
  SetScale(*obj, 1);
  ShowPart(obj, "pickOn", false);
}

void UIVodEzizSetting::OnClick(Object* obj) {
  if (!parentUI->CheckClickEffective()) return;
  if (obj == strengthenBtn.get()) return OnXDown();
  if (obj == resetBtn.get()) return OnYDown();
  UITabChild::OnClick(obj);
}

void UIVodEzizSetting::OnXDown() {
  parentUI->AnimaButton(strengthenBtn.get(), [this] { StrengthenSkill(); });
}

void UIVodEzizSetting::OnYDown() {
  parentUI->AnimaButton(resetBtn.get(), [this] {
    if (!skillInfo || skillInfo->totalPoint <= 0) return;
    if (!std::exchange(resetConfirm, false)) return ResetSkillPoint();
    UIService::Instance()->ShowGlobalTip(Say("重置确认"), Say("是否重置技能点"),
                                         WhileThere(parentUI, [this] { ResetSkillPoint(); }), [] {});
  });
}

// --- Learning and resetting

void UIVodEzizSetting::StrengthenSkill() {
  const Ref<UIInteractiveSkill> node = selectedItem;
  if (!node || !skillInfo || Parent<UIRole>().nowPanelIndex != UIRole::kSkills) return;
  if (LevelOf(*node) >= LessonOf(*node).maxLevel) return;
  const auto* row = ConfigDataManager::GetDataById<VodEzizTreeTable>(node->id);
  if (!row || !node->strengthenable) return;
  const auto refuse = [](const std::string& title, const std::string& text) {
    UIService::Instance()->ShowGlobalTip(title, text, [] {});
    PlayUISound(kRefusalSound);
  };
  if (row->open == 0) return refuse(Say("提示"), Say("尚未开放！"));
  const int cost = static_cast<int>(row->pointConsume);
  if (skillInfo->leftPoint < cost)
    return refuse(Say("学习技能失败"), Say("剩余技能点数不足，所需技能点") + std::to_string(cost));
  skillInfo->leftPoint -= cost;
  const auto* attribute = node->skill == ERoleState::None
                              ? ConfigDataManager::GetDataById<VodEzizAttributeTable>(node->id)
                              : nullptr;
  skillInfo->AddStrengthen(static_cast<int>(node->id), attribute ? attribute->gain : 0);
  ApplyChange();
}

void UIVodEzizSetting::ApplyChange() {
  if (VodEziz* partner = PlayerService::Instance()->VodEziz.get()) partner->Settle();
  PlayUISound(kChangeSound);
  RefreshUI({true});
}

void UIVodEzizSetting::ResetSkillPoint() {
  if (!skillInfo || skillInfo->totalPoint <= 0) return PlayUISound(kRefusalSound);
  skillInfo->strengthenDic.clear();
  skillInfo->leftPoint = skillInfo->totalPoint;
  ApplyChange();
}

}  // namespace QV
