#include "enemies/enemy_states.h"

#include "actors/camp_attack.h"
#include "actors/character_model.h"
#include "app/input/input_service.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_missile.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/material.h"
#include "engine/math/rounded.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/bag/bag_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kMaxSkillSeconds = 10;  // longer skills are ended
constexpr float kMinLunge = 0.1f;       // units that a lunge needs
constexpr float kLeapHeight = 3, kLandingGap = 0.6f;
}  // namespace

// --- Moving

void EnemyStateRunning::MyUpdate() {
  moveSpeed = roleCharacter->GetMoveSpeed();
  StateRunning::MyUpdate();
}

void EnemyStateBacking::MyUpdate() {
  moveSpeed = roleCharacter->GetMoveSpeed();
  StateBacking::MyUpdate();
}

// --- Skills

void EnemyStateSkill::OnStart() {
  action = 0;
  clipTime = 0;
  StateCombat::OnStart();
  if (!row->rules.unturned) FaceAttackTarget();
}

void EnemyStateSkill::MyUpdate() {
  StateCombat::MyUpdate();
  if (!roleCharacter->StandsStill()) clipTime += kFixedStep;
  if (clipTime < kMaxSkillSeconds || row->rules.endless) return;
  LogOnce("没有结束的技能：" + roleCharacter->CharacterName() + StateName());
  NextState();
}

void EnemyStateSkill::OnMotion() {
  if (action)
    PlayMotion({action, row->motion.direction});
  else
    StateCombat::OnMotion();
}

void EnemyStateSkill::Show(int next) {
  action = next;
  OnMotion();
}

void EnemyStateSkill::ShowPart(const std::string& part) {
  const CharacterModel* model = roleCharacter->characterModel.get();
  if (Object* node = model ? model->object().Find(part) : nullptr) node->SetActive(true);
}

const EnemySkill EnemyStateSkill::kNoSkill;

void EnemyStateSkill::SetAttackData() {
  StateCombat::SetAttackData();
  if (const auto* row = dynamic_cast<const EnemySkill*>(attackData.get())) skill = row;
  if (!hitSoundId) hitSoundId = static_cast<const Enemy*>(roleCharacter)->hitSound;
}

std::shared_ptr<BeAttackParam> EnemyStateSkill::Harm() const {
  return roleCharacter->CalculateHarm(
      {.attackBuff = skill->attackBuff, .beAttackedMove = skill->beAttackedMove});
}

std::shared_ptr<BeAttackParam> EnemyStateSkill::FixedHarm() const {
  return BeAttackParam::Create(roleCharacter, skill->harm, skill->beAttackedMove);
}

void EnemyStateSkill::Shoot(Object* missile, Vec3 from, float angle,
                            const std::shared_ptr<BeAttackParam>& hit) {
  auto* flies = missile ? missile->Get<EnemyMissile>() : nullptr;
  if (!flies) return;
  missile->SetPosition(from);
  missile->SetActive(true);
  Sound();
  flies->Shooting(angle, skill->propSpeed, skill->stayTime, hit);
}

Object* EnemyStateSkill::Blast(Object* effect, Vec3 place, float angle, float size) {
  if (!ShowAt(effect, place, angle, size)) return effect;
  effect->GetOrAdd<RangeAttack>()->Init(Harm());
  Sound();
  return effect;
}

void EnemyStateSkill::Sound() {
  const double now = World::Get().GameTime();
  if (std::exchange(soundedAt, now) != now) PlayHitSound();
}

Vec3 EnemyStateSkill::PartPlace(const std::string& part) const {
  const CharacterModel* model = roleCharacter->characterModel.get();
  const Object* node = model ? model->object().Find(part) : nullptr;
  if (!node)
    LogOnce(roleCharacter->CharacterName() + "'s model has no part " + part + ": its feet take the place");
  return (node ? *node : roleCharacter->object()).position();
}

Vec3 EnemyStateSkill::TargetPlace() const {
  return roleCharacter->GetTargetPos().value_or(roleCharacter->object().position());
}

Vec3 EnemyStateSkill::ShortOfTarget(float gap) const {
  const auto target = roleCharacter->GetTargetPos();
  return target ? *target - roleCharacter->Towards(*target) * gap : roleCharacter->object().position();
}

float EnemyStateSkill::FreeWay() const {
  return QVGraphic::GetDistanceThroughable(roleCharacter, roleCharacter->object().position().XY(),
                                           attackRange, attackAngle);
}

bool EnemyStateSkill::Lunge(Dash how) {
  const float way = FreeWay();
  if (way < kMinLunge) {
    Idle();
    return false;
  }
  how.passes = how.strikes = true;
  DashTo(roleCharacter->object().position() + Vec3(Direction(attackAngle) * way), how);
  return true;
}

void EnemyStateSkill::Recover() {
  auto* enemy = static_cast<Enemy*>(roleCharacter);
  if (!enemy->info || enemy->isDead) return;
  enemy->info->attr.FullKe();
  enemy->UpdateKe(enemy->info->attr.GetKeRatio());
  enemy->AddHP(skill->hpIncrease, true);
}

bool EnemyStateDash::HandleHit() {
  EnableCombat(false);
  return EnemyStateSkill::HandleHit();
}

// --- A leap

void EnemyStateLeap::OnStart() {
  EnemyStateSkill::OnStart();
  up = down = false;
  roleCharacter->EnableCollider(false);
}

void EnemyStateLeap::OnStop() {
  EnemyStateSkill::OnStop();
  if (roleCharacter->characterModel) roleCharacter->characterModel->object().SetLocalPosition({});
  roleCharacter->EnableCollider(true);
}

void EnemyStateLeap::MotionMove() {
  if (!std::exchange(up, true)) return TakeOff();
  if (!std::exchange(down, true)) Fall();
}

void EnemyStateLeap::TakeOff() {
  EnableCombat(true);
  Run(Rise(kLeapHeight, 2 / QVConfig::FrameRate));
}

void EnemyStateLeap::Fall() {
  constexpr float kFallSeconds = 1 / QVConfig::FrameRate;
  Run(Rise(0, kFallSeconds));
  if (roleCharacter->ATKTarget) DashTo(ShortOfTarget(kLandingGap), {.seconds = kFallSeconds, .flies = true});
}

Routine EnemyStateLeap::Rise(float height, float seconds) {
  const Ref<CharacterModel> model = roleCharacter->characterModel;
  const float from = model ? model->object().localPosition().y : 0;
  for (float elapsed = 0; elapsed < seconds;) {
    co_await FixedStep{};
    if (!model) co_return;
    elapsed += kFixedStep;
    model->object().SetLocalPosition({0, Lerp(from, height, elapsed / seconds), 0});
  }
}

// --- Effects on players

std::vector<RoleCharacter*> PlayersAround(Vec3 place, float radius) {
  return QVGraphic::GetColliderRoleInOval(place, radius, radius / QVConfig::ovalLWColliderRatio, {"Player"});
}

void Stun(RoleCharacter& role, float seconds) {
  if (role.sequentState == ERoleState::被攻击 && role.sequentStateHandler)
    role.sequentStateHandler->nextState = ERoleState::眩晕;
  else
    role.SetSequentState(ERoleState::眩晕, {seconds});
}

void Afflict(Character& character, EBuff buff) {
  auto* player = dynamic_cast<RoleCharacter*>(&character);
  RoleInfo* book = player && QVHelper::IsPlayer(character.CharacterId()) ? player->GetInfo() : nullptr;
  if (book) book->AddBuff(buff, *player, true);
}

void EnemyStateBeAttack::OnMotion() {
  PlayMotion(row->motion);
  if (roleCharacter->StandsStill()) return;
  BeAttackedMove();
  if (beAttackParam && QVHelper::IsHero(beAttackParam->GetAttackerId())) InputService::Instance()->Viberate();
}

// --- Death

void EnemyStateDead::OnStart() {
  if (roleCharacter->isDead) return;
  StateDead::OnStart();
  const auto config = QVConfig::GetEnemyConfigItem(roleCharacter->CharacterId());
  const MapMgr* map = GameFacade::GetMapMgr();
  if (BagMgr* bag = GameFacade::GetBagMgr(); bag && map && config)
    bag->DropItems(map->nowMapTrans.get(), config->dropConfigs, roleCharacter->object().position(), {});
  for (const Ref<Object>& part :
       {roleCharacter->modelHead, roleCharacter->modelBottom, roleCharacter->miniMapIcon})
    if (part) part->SetActive(false);
  roleCharacter->EnableCollider(false);
  roleCharacter->SetSpriteOrder(roleCharacter->modelParent.get(), -1);
  roleCharacter->isDead = true;
  roleCharacter->SetEnabled(false);
}

// --- Frozen

void EnemyStateFrozen::OnStart() {
  StateSequent::OnStart();
  CharacterModel* model = roleCharacter->characterModel.get();
  if (!model) return;
  model->Hold(CharacterModel::Halt::Ice);
  model->Wear(CharacterModel::Look::Ice, Material::Plain("ice"));
}

void EnemyStateFrozen::OnParam(const StartData& data) { Take(data, 0, frozenEndHarmRate); }

void EnemyStateFrozen::OnStop() {
  StateSequent::OnStop();
  if (CharacterModel* model = roleCharacter->characterModel.get()) {
    model->Hold(CharacterModel::Halt::Ice, false);
    model->Wear(CharacterModel::Look::Ice, nullptr);
  }
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const RoleAttribute* attr = roleCharacter->GetAttribute();
  if (!hero || !attr || attr->HP <= 0) return;
  const float thaw = (frozenEndHarmRate + 1) * hero->GetAttackValue();
  roleCharacter->DirectHarm(Rounded(thaw), hero->CharacterId());
}

}  // namespace QV
