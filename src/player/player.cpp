#include "player/player.h"

#include "actors/character_model.h"
#include "actors/states/shared_states.h"
#include "app/input/input_service.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "player/player_service.h"
#include "player/player_states.h"
#include "story/interaction/player_event_listener.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(Player)

namespace {

const StateTable kStates = {
    {8, "死亡", New<PlayerStateDead>, Motion::Always(EMotion::死亡)},
    {99, "被攻击", New<PlayerStateBeAttack>, Motion::Always(EMotion::被攻击)},
    {81, "攻击1", New<PlayerStateAttack>, Motion::ByFacing(41)},
};

}  // namespace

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

const StateTable& Player::States() const { return kStates; }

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
  const float way = std::max(std::ceil((whole - 22.5f) / 45), 0.0f);
  ChangeStateDirection(kWays[static_cast<int>(way)], executeMotion);
}

// --- What it is worth

int Player::GetMaxHp() const {
  PATCHABLE(Player::GetMaxHp);
  return info && sceneProxy->saveData ? info->GetMaxHp(sceneProxy->saveData->weaponData) : 0;
}

float Player::GetHpRate() const {
  PATCHABLE(Player::GetHpRate);
  return GetMaxHp() > 0 ? static_cast<float>(info->attr.HP) / GetMaxHp() : 0;
}

float Player::GetMoveSpeed() const {
  PATCHABLE(Player::GetMoveSpeed);
  if (!info) return 0;
  float speed = info->attr.MoveSpeedBase;
  for (const EBuff buff : {EBuff::瘸腿, EBuff::减速})
    if (const auto slow = info->GetBuff(buff)) speed *= slow->table.speedBuff;
  return speed;
}

int Player::GetAttackValue() const {
  PATCHABLE(Player::GetAttackValue);
  return info ? info->attr.GetATK() : 0;
}

float Player::GetBuffAttackAddition() const {
  PATCHABLE(Player::GetBuffAttackAddition);
  return info ? info->GetBuffAttack() : 0;
}

RoleInfo* Player::Book() {
  PATCHABLE(Player::Book);
  return info.get();
}

bool Player::CheckInvicible() const {
  PATCHABLE(Player::CheckInvicible);
  return invincible || (info && info->HasBuff(EBuff::无敌));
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
}

bool Player::IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(Player::IntoHardStraight, hit);
  const bool staggers = info->attr.IsHardStraight(hit->beHarm, hit->toughnessIncrease, GetMaxHp());
  if (staggers)
    SetSequentState(ERoleState::被攻击, {hit});
  else
    CheckDie(nullptr);
  return staggers;
}

void Player::ReduceHP(int harm) {
  PATCHABLE(Player::ReduceHP, harm);
  if (harm <= 0) return;
  info->attr.HP -= harm;
  Log("失血" + std::to_string(harm) + "，剩余血量" + std::to_string(info->attr.HP));
  UpdateHP();
}

void Player::FullHP() {
  PATCHABLE(Player::FullHP);
  if (!info) return;
  info->attr.HP = GetMaxHp();
  UpdateHP();
}

bool Player::CheckDie(Character* attacker) {
  PATCHABLE(Player::CheckDie, attacker);
  if (!info || info->attr.HP > 0 || sequentState == ERoleState::死亡) return false;
  Die(attacker ? attacker->CharacterId() : 0);
  return true;
}

}  // namespace QV
