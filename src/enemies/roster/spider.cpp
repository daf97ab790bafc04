// The spider: binds with its web who is far, and poisons who is near. Its eggs hatch unless somebody breaks them.
#include "actors/prop_character.h"
#include "actors/running_time.h"
#include "data/config/qv_config.h"
#include "data/enums/enemies.h"
#include "data/enums/fighting.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/reachable.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/player_service.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kWebSize = 2.5f, kWebRange = 0.5f;
constexpr float kWebBinds = 4 / QVConfig::FrameRate;  // seconds after it has landed
constexpr float kThere = 0.05f;
constexpr float kHatches = 15;
}  // namespace

class SpiderBall : public PropCharacter {
 public:
  RECORD(SpiderBall)
  void Shooting(Vec3 targetPos, float trackAngle, float moveSpeed);
  void Arrive();
  std::string GetModelPath() const override;
  void OnUpdate() override;

  // Only where it lands it does something.
  void DifferentCamp(Character& character) override;
  void Other(const std::string& tag, Object& node) override;

 private:
  Vec3 targetPos;
  float moveSpeed = 0;
};
REGISTER(SpiderBall)
REACHABLE(SpiderBall, moveSpeed, targetPos)

std::string SpiderBall::GetModelPath() const {
  PATCHABLE(SpiderBall::GetModelPath);
  return "Animation\\角色\\Prop\\" + CharacterName() + "\\model";
}

void SpiderBall::Shooting(Vec3 target, float trackAngle, float speed) {
  PATCHABLE(SpiderBall::Shooting, target, trackAngle, speed);
  liveTime = 0;
  targetPos = target;
  moveSpeed = speed;
  object().SetLocalRotation(Quat::AboutZ(trackAngle + 180));
}

void SpiderBall::OnUpdate() {
  PATCHABLE(SpiderBall::OnUpdate);
  PropCharacter::OnUpdate();
  if (StoppedTime::IsOn()) return;
  object().SetPosition(MoveToward(object().position(), targetPos, moveSpeed * FrameTime()));
  if (Distance(object().position(), targetPos) < kThere) Arrive();
}

static Routine Bind(Vec3 place) {
  co_await RunningTime(kWebBinds);
  for (RoleCharacter* player : QVGraphic::GetColliderRole(CastCircle(place.XY(), kWebRange), {"Player"}))
    player->SetSequentState(ERoleState::束缚);
}

void SpiderBall::Arrive() {
  PATCHABLE(SpiderBall::Arrive);
  ShowAt(GoCacheService::Instance()->GetSpiderBallDrop(), targetPos);
  const MapMgr* map = GameFacade::GetMapMgr();
  if (map && map->mapComponent) map->mapComponent->Run(Bind(targetPos));
  object().SetActive(false);
}

void SpiderBall::DifferentCamp(Character& character) { PATCHABLE(SpiderBall::DifferentCamp, character); }
void SpiderBall::Other(const std::string& tag, Object& node) { PATCHABLE(SpiderBall::Other, tag, node); }

// --- The spider

class SpiderStateSkill1 : public EnemyStateSkill {
 public:
  bool HandleHit() override;
};

bool SpiderStateSkill1::HandleHit() {
  PATCHABLE(SpiderStateSkill1::HandleHit);
  const Character* target = roleCharacter->ATKTarget.get();
  if (!target) return false;
  Object* web = ShowAt(GoCacheService::Instance()->GetSpiderBall(), PartPlace("辅助位置"), 0, kWebSize);
  if (!web) return false;
  Sound();
  const Object& aim = target->modelParent ? *target->modelParent : target->object();
  web->GetOrAdd<SpiderBall>()->Shooting(aim.position(), attackAngle, skill->propSpeed);
  return false;
}

class SpiderStateSkill2 : public EnemyStateSkill {
 public:
  void HandleHarm(const std::vector<Character*>& targets) override;
};

void SpiderStateSkill2::HandleHarm(const std::vector<Character*>& targets) {
  PATCHABLE(SpiderStateSkill2::HandleHarm, targets);
  for (Character* target : targets) Afflict(*target, EBuff::剧毒);
}

class Spider : public Enemy {
 public:
  RECORD(Spider)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<SpiderStateSkill1>, Motion::ByFacing(41), {.far = 1}},
        {42, "技能2", New<SpiderStateSkill2>, Motion::ByFacing(42), {.hitSound = 134, .near = 1}},
    };
    return kStates;
  }
  void InitAI() override;
};
REGISTER(Spider)

void Spider::InitAI() {
  PATCHABLE(Spider::InitAI);
  ThinkBy(std::make_unique<EnemyPacedAIPolicy>(EAIBehaviour::跑位, true));
}

// --- Its egg

// Broken it is gone; else it opens, and a spider sits there.
class SpiderEggStateDead : public EnemyStateDead {
 public:
  void OnMotion() override;
  void OnDead() override;
};

void SpiderEggStateDead::OnMotion() {
  PATCHABLE(SpiderEggStateDead::OnMotion);
  const RoleAttribute* attr = roleCharacter->GetAttribute();
  if (attr && attr->HP <= 0) return roleCharacter->object().SetActive(false);
  EnemyStateDead::OnMotion();
}

void SpiderEggStateDead::OnDead() {
  PATCHABLE(SpiderEggStateDead::OnDead);
  EnemyService::Instance()->CreateEnemy(static_cast<int>(EEnemyId::蜘蛛), roleCharacter->object().position());
  roleCharacter->object().SetActive(false);
}

class SpiderEgg : public Enemy {
 public:
  RECORD(SpiderEgg)
  const StateTable& States() const override {
    static const StateTable kStates = {Enemy::kBaseStates,
                                       {8, "死亡", New<SpiderEggStateDead>, Motion::Always(EMotion::死亡)}};
    return kStates;
  }
  void OnAwake() override;
  void OnStart() override;
  Routine Reborn();

  // It has no will, and stays where it is.
  void HandleTriggerEnter(Collider& other) override;
  void InitAI() override;
  void StartAI() override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;
  void PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                  PhysicMoveType physicMoveType) override;
};
REGISTER(SpiderEgg)

void SpiderEgg::OnAwake() {
  PATCHABLE(SpiderEgg::OnAwake);
  buffPosX = 0;
  isSwitchTarget = false;
  Enemy::OnAwake();
}

void SpiderEgg::OnStart() {
  PATCHABLE(SpiderEgg::OnStart);
  Enemy::OnStart();
  Run(Reborn());
}

Routine SpiderEgg::Reborn() {
  PATCHABLE_ROUTINE(SpiderEgg::Reborn);
  co_await Seconds{kHatches};
  while (StoppedTime::IsOn()) co_await NextFrame{};
  if (!isDead) Die(0);
}

void SpiderEgg::HandleTriggerEnter(Collider& other) { PATCHABLE(SpiderEgg::HandleTriggerEnter, other); }
void SpiderEgg::InitAI() { PATCHABLE(SpiderEgg::InitAI); }
void SpiderEgg::StartAI() { PATCHABLE(SpiderEgg::StartAI); }
void SpiderEgg::CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) {
  PATCHABLE(SpiderEgg::CreateBuffUI, buffInfo);
}
void SpiderEgg::PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock,
                           PhysicMoveType physicMoveType) {
  PATCHABLE(SpiderEgg::PhysicMove, directionMove, moveDistance, roleBlock, physicMoveType);
}

}  // namespace QV
