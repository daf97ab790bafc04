#include "player/player.h"

#include "actors/character_model.h"
#include "actors/states/shared_states.h"
#include "app/input/input_service.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "engine/ui/picture.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "player/player_service.h"
#include "player/player_states.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(Player)

const StateTable Player::kBaseStates = {
    RoleCharacter::kBaseStates,
    {8, "死亡", New<PlayerStateDead>, Motion::Always(EMotion::死亡)},
    {81, "攻击1", New<PlayerStateAttack>, Motion::ByFacing(41)},
};

// --- Who it is

int Player::CharacterId() const {
  PATCHABLE(Player::CharacterId);
  return static_cast<int>(playerId);
}

std::string Player::CharacterName() const {
  PATCHABLE(Player::CharacterName);
  return nameOf(playerId);
}

std::string Player::GetModelPath() const {
  PATCHABLE(Player::GetModelPath);
  return "Animation\\角色\\Player\\" + CharacterName() + "\\vantri";
}

const StateTable& Player::States() const { return kBaseStates; }

std::shared_ptr<BasicAttack> Player::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  PATCHABLE(Player::GetAttackData, state, weaponMode);
  const auto item = QVConfig::GetPlayerConfigItem(CharacterId());
  if (!item) return nullptr;
  if (const auto attack = data::FindBy(item->physics, &PlayerPhysics::roleState, state)) return attack;
  return item->GetSkill(state);
}

void Player::OnAwake() {
  PATCHABLE(Player::OnAwake);
  RoleCharacter::OnAwake();
  if (characterModel) characterModel->object().tag = "Player";
}

void Player::InitAI() { PATCHABLE(Player::InitAI); }

void Player::InitAttribute() {
  PATCHABLE(Player::InitAttribute);
  if (sceneProxy && sceneProxy->saveData)
    info = data::Lookup(sceneProxy->saveData->playerData.infoDic, playerId);
}

void Player::ChangeStateDirection(float angle, bool executeMotion) {
  PATCHABLE_OVERLOAD(void(Player::*)(float, bool), Player::ChangeStateDirection, angle, executeMotion);
  using enum EDirection;
  constexpr EDirection kWays[] = {向右, 上右, 向上, 上左, 向左, 下左, 向下, 下右, 向右};
  const float whole = std::fmod(angle + 360, 360.0f);
  const float way = std::max(0.0f, std::ceil((whole - 22.5f) / 45));  // in this order, 0 for no number
  ChangeStateDirection(kWays[static_cast<int>(way)], executeMotion);
}

// --- What it is worth

int Player::GetMaxHp() const {
  PATCHABLE(Player::GetMaxHp);
  return info && sceneProxy->saveData ? info->GetMaxHp(sceneProxy->saveData->weaponData) : 0;
}

float Player::GetMoveSpeed() const {
  PATCHABLE(Player::GetMoveSpeed);
  const auto lame = info ? info->GetBuff(EBuff::瘸腿) : nullptr;
  return RoleCharacter::GetMoveSpeed() * (lame ? lame->table.speedBuff : 1);
}

RoleAttribute* Player::GetAttribute() const {
  PATCHABLE(Player::GetAttribute);
  return info ? &info->attr : nullptr;
}

RoleInfo* Player::GetInfo() const {
  PATCHABLE(Player::GetInfo);
  return info.get();
}

bool Player::IsDefend() const {
  PATCHABLE(Player::IsDefend);
  return false;
}

void Player::UpdateRadarAttribute(EAttributeType attributeType) {
  PATCHABLE(Player::UpdateRadarAttribute, attributeType);
  constexpr float kAbove = 0.1f, kScale = 0.015f, kStays = 3;
  Object* icon = headGrid ? GoCacheService::Instance()->GetAttributeUp() : nullptr;
  if (!icon) return;
  icon->SetActive(true);
  icon->SetParent(&headGrid->object());
  icon->SetLocalPosition({0, kAbove, 0});
  icon->SetLocalScale({kScale, kScale, kScale});
  if (auto* picture = QVHelper::FindChildNodeComponent<SpriteWidget>(icon, "属性"))
    picture->spriteName = nameOf(attributeType);
  ResortHeadGrid();
  After(kStays, icon, [icon = Ref<Object>(icon), role = Ref<Player>(this)] {
    icon->SetActive(false);
    if (role) role->ResortHeadGrid();
  });
}

// --- Fighting

void Player::OnUpdate() {
  PATCHABLE(Player::OnUpdate);
  if (!allowControl || InputService::DisablePlayerInput()) return;
  if (InputService::CheckHandleKBOK()) InteractiveResource();
  if (QVConfig::stopTimeSign || MapMgr::currentMapType != EMapType::副本) return;
  if (IsFree() && PlayerService::Instance()->CheckControllable() && InputService::CheckXDown())
    SetSequentState(ERoleState::攻击1);
}

void Player::InteractiveResource() {
  PATCHABLE(Player::InteractiveResource);
  if (!PlayerEventListener::HasCurrentEvent() || !PlayerService::Instance()->CheckControllable()) return;
  PlayerEventListener::TriggerCurrentEvent();
  if (sequentState == ERoleState::奔跑) StartIdle();
}

void Player::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(Player::BeATK, hit);
  if (!info || CheckInvicible() || sequentState == ERoleState::死亡) return;
  const int harm = std::max(info->attr.CalculateATK(hit->attackValue, CalculateDef()), 0);
  ReduceHP(harm);
  hit->beAttackedDirection = GetBeAttackedDirection(hit->attacker.get());
  hit->beHarm = harm;
  HandleHardStraight(hit);
  Log("被" + hit->GetAttackerGoName() + "攻击");
  ExpressMgr* faces = QVHelper::IsEnemy(hit->GetAttackerId()) ? GameFacade::GetExpressMgr() : nullptr;
  if (faces && hit->attacker)
    faces->HitMurmurExpress(EMurmurExpressOpenType::怪物造成伤害时,
                            {hit->GetAttackerId(), &hit->attacker->object()});
}

void Player::DirectHarm(int atkValue, int attackId) {
  PATCHABLE(Player::DirectHarm, atkValue, attackId);
  ReduceHP(atkValue);
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (words && SaveService::Instance()->settingData->showHarm)
    words->ShowNumbers(atkValue, GetTipPos(), EBloodColor::红色, 1, 0);
  CheckDie(nullptr);
}

std::shared_ptr<BeAttackParam> Player::CalculateHarm(const AttackParam& attackParam) {
  PATCHABLE(Player::CalculateHarm, attackParam);
  const auto hit = RoleCharacter::CalculateHarm(attackParam);
  AttackParam attack = attackParam;
  const Crit skill = GetCurrentCrit(true);
  const auto buff = info ? info->GetBuff(EBuff::暴击伤害) : nullptr;
  attack.SetCrit(skill.rate, skill.damage, buff ? buff->table.critDamangeBuff : 0);
  const float factor = (1 + attack.critDamageRateBasic) * (1 + attack.critDamageRateBuff);
  hit->SetCrit(attack.critRate, factor);
  Log(FormatText("暴击伤害加成{0}=(1+装备技能基础暴击加成{1})*(1+强化和Buff暴击加成{2})",
                 {factor, attack.critDamageRateBasic, attack.critDamageRateBuff}));
  return hit;
}

}  // namespace QV
