#include "menus/equip/ui_skill.h"

#include <cmath>

#include "data/characters/skills.h"
#include "data/config/qv_config.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/players.h"
#include "data/tables/config_data.h"
#include "engine/ui/scroll_view.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {

constexpr std::uint32_t kPassiveSkill = 3;  // skillType of skills for the passive slots
constexpr float kScrollSeconds = 0.3f;
constexpr float kTipDistance = 72, kTipMargin = 14;
constexpr Color kUnlockedColor{0.5f, 0.5f, 0.5f, 1};

std::uint32_t IdOf(const UIInteractiveDiruSkill& node) {
  return node.skill != RoleStateHongLian::None ? static_cast<std::uint32_t>(node.skill)
                                               : static_cast<std::uint32_t>(node.attribute);
}
UIInteractiveDiruSkill* NodeOf(const Object* obj) {
  return obj ? obj->Get<UIInteractiveDiruSkill>() : nullptr;
}
template <class Table>
std::string DescriptionOf(const UIInteractiveDiruSkill& node) {
  const auto* row = ConfigDataManager::GetDataById<Table>(IdOf(node));
  return row ? row->describe : "";
}
bool IsPassiveSlot(const Object* obj) { return obj && obj->name == "setting"; }

}  // namespace

void UISkill::Init(UIBase& parent) {
  UITabChild::Init(parent);
  const auto info = parent.sceneProxy ? parent.sceneProxy->GetPlayerInfo(EPlayerId::红莲) : nullptr;
  skillInfo = info ? info->skill : nullptr;
  scrollView = panel->Find<ScrollView>("panel/ScrollView");
  for (auto* node : panel->InChildren<UIInteractiveDiruSkill>(true)) InitSkillNode(*node);
  for (const auto& button : buttonPassiveList) parent.RegisterAllEvent(button.get());
  if (QVConfig::IsTouchMode() || !QVConfig::handlerActive)
    changeStyle->GetOrAdd<PointerTarget>()->clicked = [this] { OnYUp(); };
  InitLink();
}

void UISkill::InitSkillNode(UIInteractiveDiruSkill& node) {
  skillInteractives.emplace_back(&node);
  if (IdOf(node)) skillInteractiveDic[IdOf(node)] = &node;
  parentUI->RegisterAllEvent(&node);
}

void UISkill::OpenUI() {
  UITabChild::OpenUI();
  for (const auto& cell : skillInteractives)
    if (auto* node = dynamic_cast<UIInteractiveDiruSkill*>(cell.get())) RefreshSkillNode(*node);
  RefreshPassiveSkill();
  RefreshPoint();
  parentUI->InteractiveUIInit(skillInteractives, true);
}

void UISkill::RefreshPassiveSkill() {
  for (const char* icon : {"info/passiveSkill1/icon", "info/passiveSkill2/icon"})
    ShowPart(panel.get(), icon, false);
}

void UISkill::RefreshPoint() {
  SetText(panel.get(), "info/skillPoint", std::to_string(skillInfo ? skillInfo->leftPoint : 0));
}

// --- The graph

void UISkill::InitLink() {
  for (const auto* row : ConfigDataManager::GetDataArrByName<DiruSkillTreeTable>()) {
    const auto node = skillInteractiveDic.find(row->id);
    if (node == skillInteractiveDic.end()) continue;
    node->second->id = row->id;
    for (const std::string_view text : Split(row->child, ',')) {
      const auto child = skillInteractiveDic.find(ParseNumber<std::uint32_t>(text).value_or(0));
      if (child != skillInteractiveDic.end()) node->second->children.push_back(child->second);
    }
  }
  for (const auto& [id, node] : skillInteractiveDic)
    for (const auto& child : node->children) {
      const Object *one = &node->object(), *other = &child->object();
      if (linkedSet.insert(std::minmax(one, other)).second)
        DrawLine(one->localPosition(), other->localPosition());
    }
}

void UISkill::DrawLine(Vec3 start, Vec3 end) {
  auto* line = CloneEntry(linkLine->object(), linkParent.get())->Get<SpriteWidget>();
  const Vec3 way = end - start;
  line->object().SetLocalPosition((start + end) * 0.5f);
  line->object().SetLocalRotation(Quat::AboutZ(std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>));
  line->SetHeight(std::ceil(way.Length()));
}

bool UISkill::IsLearned(const UIInteractiveDiruSkill& node) const {
  return skillInfo && skillInfo->GetStrengthen(static_cast<int>(IdOf(node)));
}

bool UISkill::CheckSkillUnlock(const UIInteractiveDiruSkill& node) const {
  if (node.children.empty()) return false;
  const auto* row = ConfigDataManager::GetDataById<DiruSkillTreeTable>(IdOf(node));
  const auto learned = [this](const auto& child) { return child && IsLearned(*child); };
  return row && row->openAfterChild == 1 ? std::ranges::all_of(node.children, learned)
                                         : std::ranges::any_of(node.children, learned);
}

void UISkill::RefreshSkillNode(UIInteractiveDiruSkill& node) {
  DestroyChildren(node.object());
  Object* look = CloneEntry(*skillIcon, &node.object());
  Ref<SpriteWidget> icon, box, state;
  Ref<Label> time;
  BindChildren(*look, {{"icon", icon}, {"box", box}, {"state", state}, {"time", time}});
  if (!icon || !box || !state || !time) return;
  const bool isSkill = node.skill != RoleStateHongLian::None;
  const bool isActive = QVHelper::IsActiveSkill(node.skill);
  node.available = IsLearned(node);
  node.unlocked = !node.available && CheckSkillUnlock(node);
  icon->spriteName = isSkill ? nameOf(node.skill) : nameOf(node.attribute);
  if (node.unlocked) icon->color = kUnlockedColor;
  box->spriteName = !isSkill ? "正方块" : isActive ? "方块" : "圈";
  state->spriteName = node.unlocked ? "已解锁" : !isSkill ? "正方形锁" : isActive ? "菱形锁" : "圆形锁";
  state->object().SetActive(!node.available);
  const auto* row = isSkill ? nullptr : ConfigDataManager::GetDataById<DiruAttributeTable>(IdOf(node));
  const auto learned = row && skillInfo ? skillInfo->GetStrengthen(static_cast<int>(IdOf(node))) : nullptr;
  time->object().SetActive(learned != nullptr);
  if (learned) time->text = std::to_string(learned->equipTime) + "/" + std::to_string(row->maxCount);
}

// --- Choosing

void UISkill::OnChooseSkill(UIInteractiveDiruSkill& node) {
  selectedItem = &node;
  const Vec3 at = node.object().localPosition();
  choosePickOn->SetActive(true);
  choosePickOn->SetLocalPosition(at);
  choosePickOn->SetLocalScale(node.object().localScale());
  const Panel* window = scrollView ? scrollView->object().Get<Panel>() : nullptr;
  if (window)
    scrolling_.Run(parentUI, MoveScroll(at.x / window->clipSize.x + 0.5f, 0.5f - at.y / window->clipSize.y));
}

Routine UISkill::MoveScroll(float targetX, float targetY) {
  const Vec2 start = scrollView->value(),
             end{std::clamp(targetX, 0.0f, 1.0f), std::clamp(targetY, 0.0f, 1.0f)};
  co_await Animate(Clock::Real, kScrollSeconds, [view = scrollView, start, end](float k) {
    if (view) view->ScrollTo(Lerp(start, end, k));
  });
}

void UISkill::Trigger(Object* obj) {
  if (!IsPassiveSlot(obj)) SkillTrigger(obj);
}

void UISkill::SkillTrigger(Object* obj) {
  const auto* node = NodeOf(obj);
  if (!node || !node->available || node->skill == RoleStateHongLian::None) return;
  const auto* row = ConfigDataManager::GetDataById<DiruSkillTable>(static_cast<std::uint32_t>(node->skill));
  const bool passive = row && row->skillType == kPassiveSkill;
  DisplayEquipedButton(passive);
  if (passive) parentUI->InteractiveUIInit(buttonPassiveList, true);
}

void UISkill::DisplayEquipedButton(bool flag) {
  for (const auto& button : buttonPassiveList) button->object().SetActive(flag);
}

void UISkill::Backspacing() {
  if (!selectedItem) return UITabChild::Backspacing();
  DisplayEquipedButton(false);
  parentUI->InteractiveUIInit(skillInteractives, false);
  parentUI->nowUIInteractive = selectedItem.get();
  selectedItem = nullptr;
}

void UISkill::OnYKeep() {
  UIService::Instance()->ShowGlobalTip(Say("重置提示"), Say("是否确定重置技能点"),
                                       WhileThere(parentUI, [this] { ResetSkillPoint(); }), [] {});
}

void UISkill::ResetSkillPoint() {}

// --- Events

void UISkill::ShowTip(const UIInteractiveDiruSkill& node) {
  const bool isSkill = node.skill != RoleStateHongLian::None;
  const std::string title = !IdOf(node) ? "" : isSkill ? nameOf(node.skill) : nameOf(node.attribute);
  const std::string about =
      isSkill ? DescriptionOf<DiruSkillTable>(node) : DescriptionOf<DiruAttributeTable>(node);
  if (about == "未开放") return skillTextObj->SetActive(false);
  auto* label = skillTextObj->Find<Label>("text");
  auto* ground = skillTextObj->Get<Widget>();
  if (label) label->text = Say(title) + "\n" + Say(about);
  if (label && ground) ground->SetHeight(label->Height() + 2 * kTipMargin);
  skillTextObj->SetLocalPosition(node.object().localPosition() - Vec3{0, kTipDistance, 0});
  skillTextObj->SetActive(true);
}

void UISkill::OnHoverOver(Object* obj) {
  if (const auto* node = NodeOf(obj)) return ShowTip(*node);
  if (!IsPassiveSlot(obj)) return;
  for (const auto& button : buttonPassiveList)
    if (&button->object() != obj) parentUI->OnFocus(&button->object(), false, true);
  PickOn(obj);
}

void UISkill::OnHoverOut(Object* obj) { skillTextObj->SetActive(false); }

void UISkill::PickOn(Object* obj) { OnFocus(obj, true, true); }

void UISkill::OnFocus(Object* obj, bool isFocus, bool pickOn) {
  if (IsPassiveSlot(obj)) {
    parentUI->OnFocus(obj, isFocus, pickOn);
    if (isFocus) PlayUISound(kMoveSound);
    return;
  }
  auto* node = NodeOf(obj);
  if (!node || !isFocus) return;
  if (choosePickOn->localPosition() != obj->localPosition()) PlayUISound(kMoveSound);
  OnChooseSkill(*node);
  ShowTip(*node);  // no hover event comes from keys, pads and fingers
}

void UISkill::OnClick(Object* obj) {
  if (!parentUI->CheckClickEffective()) return;
  if (IsPassiveSlot(obj)) {
    Trigger(obj);
    return PlayUISound(kChangeSound);
  }
  auto* node = NodeOf(obj);
  if (!node) return;
  if (node == selectedItem.get()) return OnXDown();
  parentUI->HandleUIInteractive(node);
  SkillTrigger(obj);
}

}  // namespace QV
