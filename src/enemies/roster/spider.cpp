// The spider: binds distant targets with its web, and poisons near ones. Its eggs hatch unless they are broken.
#include "actors/prop_character.h"
#include "data/config/qv_config.h"
#include "data/enums/enemies.h"
#include "data/enums/fighting.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"
#include "world/map.h"
#include "world/map_mgr.h"

namespace QV {

namespace {
constexpr float kWebSize = 2.5f, kWebRange = 0.5f;
constexpr float kBindDelay = 4 / QVConfig::FrameRate;  // seconds from the landing until it binds
constexpr float kLandingDistance = 0.05f;
constexpr float kHatchSeconds = 15;
}  // namespace

static Routine Bind(Vec3 place) {
  co_await Seconds{kBindDelay};
  for (RoleCharacter* player : QVGraphic::GetColliderRole(CastCircle(place.XY(), kWebRange), {"Player"}))
    player->SetSequentState(ERoleState::束缚);
}

class SpiderBall : public PropCharacter {
 public:
  RECORD(SpiderBall)

  void Shooting(Vec3 target, float trackAngle, float speed) {
    liveTime = 0;
    targetPos = target;
    moveSpeed = speed;
    object().SetLocalRotation(Quat::AboutZ(trackAngle + 180));
  }

  void Arrive() {
    ShowAt(GoCacheService::Instance()->GetSpiderBallDrop(), targetPos);
    const MapMgr* map = GameFacade::GetMapMgr();
    if (map && map->mapComponent) map->mapComponent->Run(Bind(targetPos));
    object().SetActive(false);
  }

  std::string GetModelPath() const override {
    return "Animation\\角色\\Prop\\" + CharacterName() + "\\model";
  }

  void OnUpdate() override {
    PropCharacter::OnUpdate();
    if (StoppedTime::IsOn()) return;
    object().SetPosition(MoveToward(object().position(), targetPos, moveSpeed * FrameTime()));
    if (Distance(object().position(), targetPos) < kLandingDistance) Arrive();
  }

  // It has an effect only where it lands.
  void DifferentCamp(Character& character) override {}
  void Other(const std::string& tag, Object& node) override {}

 private:
  Vec3 targetPos;
  float moveSpeed = 0;
};

// --- The spider

class SpiderStateSkill1 : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    const Character* target = roleCharacter->ATKTarget.get();
    if (!target) return false;
    Object* web = ShowAt(GoCacheService::Instance()->GetSpiderBall(), PartPlace("辅助位置"), 0, kWebSize);
    if (!web) return false;
    Sound();
    web->GetOrAdd<SpiderBall>()->Shooting(target->Middle().position(), attackAngle, skill->propSpeed);
    return false;
  }
};

class SpiderStateSkill2 : public EnemyStateSkill {
 public:
  void HandleHarm(const std::vector<Character*>& targets) override {
    for (Character* target : targets) Afflict(*target, EBuff::剧毒);
  }
};

class Spider : public Enemy {
 public:
  RECORD(Spider)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {41, "技能1", New<SpiderStateSkill1>, Motion::ByFacing(41), {.sound = kWindUp, .far = 1}},
        {42,
         "技能2",
         New<SpiderStateSkill2>,
         Motion::ByFacing(42),
         {.sound = kWindUp, .hitSound = 134, .near = 1}},
        {New<EnemyPacedAIPolicy, EAIBehaviour::跑位, true>},
    };
    return kStates;
  }
};

// --- The egg

// A broken egg disappears; otherwise it opens, and a spider comes out.
class SpiderEggStateDead : public EnemyStateDead {
 public:
  void OnMotion() override {
    const RoleAttribute* attr = roleCharacter->GetAttribute();
    if (attr && attr->HP <= 0) return roleCharacter->object().SetActive(false);
    EnemyStateDead::OnMotion();
  }

  void OnDead() override {
    EnemyService::Instance()->CreateEnemy(static_cast<int>(EEnemyId::蜘蛛),
                                          roleCharacter->object().position());
    roleCharacter->object().SetActive(false);
  }
};

class SpiderEgg : public Enemy {
 public:
  RECORD(SpiderEgg)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {8, "死亡", New<SpiderEggStateDead>, Motion::Always(EMotion::死亡), {.sound = 140}}};
    return kStates;
  }

  void OnAwake() override {
    buffPosX = 0;
    isSwitchTarget = false;
    Enemy::OnAwake();
  }

  void OnStart() override {
    Enemy::OnStart();
    Run(Reborn());
  }

  Routine Reborn() {
    co_await Seconds{kHatchSeconds};
    if (!isDead) Die(0);
  }

  // It has no AI and cannot be moved.
  void HandleTriggerEnter(Collider& other) override {}
  void InitAI() override {}
  void StartAI() override {}

  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override {}

  bool CanBeMoved() const override { return false; }
};

}  // namespace QV
