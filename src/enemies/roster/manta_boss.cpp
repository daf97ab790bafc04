// The great manta: never moves, and takes little harm. Only its own stones, which the lightning of its cloud
// explodes, make it fall; then it takes full harm for a while.
#include "actors/character_model.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/enemies.h"
#include "data/enums/motions.h"
#include "data/enums/rooms.h"
#include "data/enums/states.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "enemies/roster/manta_stones.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/player.h"
#include "player/player_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr float kLyingSeconds = 5;      // on the ground
constexpr float kHarmReduction = 0.8f;  // share of harm that it does not take while it stands
constexpr float kPushAngle = 210;       // degrees: the direction in which players are pushed
constexpr float kFallPush = 20;
constexpr Vec3 kHeadOffset{0, 1, 0};

constexpr int kStoneCount = 5;
constexpr float kStoneInterval = 0.2f;

constexpr float kWaveSeconds = 0.5f;  // until the wave has crossed the room
constexpr float kShelterRadii = 3;    // largest distance to a shelter, in radii of the player's collider

constexpr ERoleState kStones{202}, kVoice{203}, kWind{204}, kLaser{205};

void PushAway(Player& player, float distance) {
  player.PhysicMove(Direction(kPushAngle), distance, false, PhysicMoveType::击打后退);
}

}  // namespace

// --- Skills

class MantaBossStateAimed : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    const Character* target = roleCharacter->ATKTarget.get();
    stonePos = (target ? target->object() : roleCharacter->object()).position();
  }

 protected:
  Vec3 stonePos;  // the target's place at the start
};

class MantaBossStateThunder : public MantaBossStateAimed {
 public:
  bool HandleHit() override {
    Blast(GoCacheService::Instance()->GetMapThunder1(), stonePos + Vec3{0, 0.5f, 0});
    return false;
  }
};

class MantaBossStateStone : public MantaBossStateAimed {
 public:
  bool HandleHit() override {
    roleCharacter->Run(ReleaseStone());
    return false;
  }

 private:
  Routine ReleaseStone() {
    const Vec3 middle = stonePos;
    for (int i = 0; i < kStoneCount; ++i) {
      if (i > 0) co_await Seconds{kStoneInterval};
      if (roleCharacter->isDead) co_return;
      Object* stone = ShowAt(GoCacheService::Instance()->GetMantaStone(),
                             middle + Vec3(Direction(360.0f / kStoneCount * static_cast<float>(i))));
      if (stone) stone->Get<StoneAttack>()->Init(*roleCharacter, *skill);
    }
  }
};

// A wave through the whole room that stuns players, unless they stand behind another enemy.
class MantaBossStateVoice : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    Sound();
    ShowAt(GoCacheService::Instance()->GetMantaVoice(), PartPlace("辅助位置"));
    roleCharacter->Run(VoiceAttack());
    return false;
  }

 private:
  Routine VoiceAttack() {
    const Vec3 from = roleCharacter->object().position();
    MapMgr* map = GameFacade::GetMapMgr();
    const MapMgr::Range room = map ? map->GetMapRangeX() : MapMgr::Range{};
    std::vector<Ref<Player>> players;
    for (Player* player : PlayerService::Instance()->GetAllPlayer()) players.push_back(player);
    for (float elapsed = 0; elapsed < kWaveSeconds && !players.empty();) {
      co_await NextFrame{};
      elapsed += FrameTime();
      const float radius = Lerp(0.0f, room.high - room.low, elapsed / kWaveSeconds);
      std::erase_if(players, [&](const Ref<Player>& player) {
        if (!player) return true;
        if (Distance(player->object().position(), from) > radius || IsSheltered(*player, from)) return false;
        Stun(*player, skill->harmTime);
        return true;
      });
    }
  }

  bool IsSheltered(const Player& player, Vec3 from) const {
    const Vec3 place = player.object().position();
    const auto shelter = QVGraphic::CastLineBlock(roleCharacter, from, place, {"Enemy"});
    return shelter && Distance(shelter->point, place.XY()) <= kShelterRadii * player.GetColliderRadius(false);
  }
};

class MantaBossStateLaser : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    const Character* target = roleCharacter->ATKTarget.get();
    if (!target) return false;
    Object* laser = ShowAt(GoCacheService::Instance()->GetMantaLaser(), PartPlace("辅助位置"));
    if (!laser) return false;
    const Vec3 place = roleCharacter->object().position(), aim = target->object().position();
    const Vec3 way = roleCharacter->Towards(aim);
    laser->GetOrAdd<FuFenLazer>()->Init(place + way * 1.5f, aim + way * 2.5f);
    if (Object* end = laser->Child("aim")) end->GetOrAdd<LaserAttack>()->Init(Harm());
    return false;
  }
};

class MantaBossStateWind : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    for (Player* player : PlayerService::Instance()->GetAllPlayer())
      if (Distance(player->object().position(), roleCharacter->object().position()) <= skill->hitRange)
        PushAway(*player, skill->beAttackedMove);
    return false;
  }
};

// --- The boss

class MantaBoss : public Boss {
 public:
  RECORD(MantaBoss)
  const StateTable& States() const override;

  enum class Pose { Stands, Falls, Lies };
  Pose pose = Pose::Stands;

  // Also switches the colliders, and lets the cloud act only while the manta stands.
  void Take(Pose next) {
    pose = next;
    modelPosture = pose == Pose::Lies ? EModelPosture::倒地 : EModelPosture::站立;
    const bool stands = pose == Pose::Stands;
    EnableCollider(stands);
    if (downCollider) downCollider->SetActive(!stands);
    if (thunderClound) thunderClound->woodenChild = !stands;
  }

  void OnAwake() override {
    Boss::OnAwake();
    downCollider = modelParent ? modelParent->Find("倒地碰撞") : nullptr;
    const MapMgr* map = GameFacade::GetMapMgr();
    if (map && map->nowMapTrans && MapMgr::nowMapId == EGameMap::Boss关卡陆珊瑚)
      colliderTrans = map->nowMapTrans->Child("组件/Boss阻挡");
    if (colliderTrans) colliderTrans->SetActive(true);
    thunderClound = EnemyService::Instance()->CreateEnemy(static_cast<int>(EEnemyId::雷云), {});
  }

  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
    // An explosion of its own stone.
    if (hit->attacker == this && !hit->nameless) return SetSequentState(ERoleState::倒地);
    const auto felt = std::make_shared<BeAttackParam>(*hit);  // a copy: other targets share the hit
    if (!IsLying()) felt->hpDebuff = kHarmReduction;
    Boss::BeATK(felt);
  }

  Vec3 GetTipPos() const override {
    const Object* body = FallenBody();
    return body ? body->position() + kHeadOffset : Boss::GetTipPos();
  }

  Vec3 GetColliderPos() const override {
    const Object* body = FallenBody();
    return body ? body->position() : Boss::GetColliderPos();
  }

  bool IsFree() const override { return !IsLying() && Boss::IsFree(); }

  bool CanBeMoved() const override { return false; }

  // It always faces down left.
  void ChangeStateDirection(float angle, bool executeMotion) override {
    RoleCharacter::ChangeStateDirection(EDirection::下左, executeMotion);
  }

  void Die(int attackerId) override {
    Boss::Die(attackerId);
    for (const Ref<Object>& body : {downCollider, colliderTrans})
      if (body) body->SetActive(false);
    if (!thunderClound) return;
    thunderClound->SetSequentState(ERoleState::闲置);  // ends the lightning that has yet to strike
    thunderClound->woodenChild = true;
  }

 private:
  bool IsLying() const { return pose == Pose::Lies && sequentState == ERoleState::闲置; }

  // Null while the manta stands.
  const Object* FallenBody() const { return pose == Pose::Stands ? nullptr : downCollider.get(); }

  Ref<Object> downCollider;   // the child "倒地碰撞", the body on the ground
  Ref<Object> colliderTrans;  // a barrier of the room, removed by the manta's death
  Ref<Enemy> thunderClound;
};

namespace {
MantaBoss& BossOf(const StateSequent& state) { return static_cast<MantaBoss&>(*state.roleCharacter); }
}  // namespace

class MantaBossStateIdle : public StateIdle {
 public:
  // Also when the fall was interrupted.
  void OnStart() override {
    StateIdle::OnStart();
    if (BossOf(*this).pose == MantaBoss::Pose::Falls) BossOf(*this).Take(MantaBoss::Pose::Lies);
  }

  void OnMotion() override {
    const bool lies = BossOf(*this).pose == MantaBoss::Pose::Lies;
    PlayMotion(Motion::Always(lies ? EMotion::倒地闲置 : EMotion::斜下闲置));
  }

  void MyUpdate() override {
    StateIdle::MyUpdate();
    if (timeCount <= kLyingSeconds) return;
    timeCount = 0;
    if (BossOf(*this).pose == MantaBoss::Pose::Stands) return;
    BossOf(*this).Take(MantaBoss::Pose::Stands);
    roleCharacter->SetSequentState(kWind);
  }
};

class MantaBossStateDown : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    BossOf(*this).Take(MantaBoss::Pose::Falls);
  }

  bool HandleHit() override {
    for (Player* player : PlayerService::Instance()->GetAllPlayer()) PushAway(*player, kFallPush);
    return false;
  }
};

class MantaBossStateBeAttacked : public EnemyStateBeAttack {
 public:
  // Plays a hit reaction only while the manta stands.
  void OnMotion() override {
    if (BossOf(*this).pose == MantaBoss::Pose::Stands) EnemyStateBeAttack::OnMotion();
  }
};

class MantaBossAICombat : public EnemyAICombat {
 public:
  // Stones for the hero, the laser for other targets, and sometimes the voice for both.
  ERoleState ChooseSkill() override {
    const bool hero = QVHelper::IsHero(aiRole->GetTargetRoleId());
    return QVHelper::Probability(hero ? 20 : 50) ? kVoice : hero ? kStones : kLaser;
  }
};

const StateTable& MantaBoss::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {1, "闲置", New<MantaBossStateIdle>},
      {5, "倒地", New<MantaBossStateDown>, Motion::Always(EMotion::倒地)},
      {99, "被攻击", New<MantaBossStateBeAttacked>, Motion::Always(EMotion::斜下被攻击), {.sound = kStagger}},
      {201, "雷雨", New<MantaBossStateThunder>, Motion::Always(EMotion(341)), {.sound = kHeavyWindUp}},
      {kStones, "岩突", New<MantaBossStateStone>, Motion::Always(EMotion(342)), {.sound = kHeavyWindUp}},
      {kVoice,
       "声波",
       New<MantaBossStateVoice>,
       Motion::Always(EMotion(343)),
       {.sound = kHeavyWindUp, .hitSound = 141}},
      {kWind, "风压", New<MantaBossStateWind>, Motion::Always(EMotion(344)), {.sound = kHeavyWindUp}},
      {kLaser, "激光", New<MantaBossStateLaser>, Motion::Always(EMotion(345)), {.sound = kHeavyWindUp}},
      {EAIBehaviour::战斗, New<MantaBossAICombat>},
      {New<EnemyTurretAIPolicy>},
  };
  return kStates;
}

}  // namespace QV
