#include "enemies/roster/governor_and_manta.h"

#include "actors/character_model.h"
#include "data/enums/fighting.h"
#include "data/enums/maps.h"
#include "data/enums/states.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player.h"
#include "player/player_service.h"
#include "player/stopped_time.h"
#include "world/map_mgr.h"

namespace QV {

REGISTER(GovernorNormal)

namespace {

constexpr ERoleState kPressure{201}, kGrab{202}, kPound{203}, kKnock{204};
constexpr float kArmLength = 0.6f, kGrabRange = 1.5f;
constexpr int kSlowingKnocks = 4;

}  // namespace

// --- Pressure: makes all players limp.

class GovernorNormalStateWeiYa : public EnemyStateSkill {
 public:
  void NextState() override {
    Show(42);
    EnableCombat(true);
    for (Player* player : PlayerService::Instance()->GetAllPlayer())
      if (const RoleInfo* book = player->GetInfo(); book && !book->HasBuff(EBuff::瘸腿))
        Afflict(*player, EBuff::瘸腿);
  }

  void OnSkill() override {
    EnemyStateSkill::OnSkill();
    if (skillTimeCount > skill->stayTime) Idle();
  }
};

// --- Grab: seizes a player, holds him at arm's length, and throws him at the other one. Walls end the dash and the
// flight.

class GovernorNormalStateGrab : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    phase = Phase::Dash;
    hitFlag = false;
  }

  void MotionMove() override {
    if (phase != Phase::Dash || !roleCharacter->ATKTarget) return;
    DashTo(ShortOfTarget(kArmLength), {.seconds = kFrameSeconds, .idleAtWalls = false});
    EnableCombat(true);
  }

  void NextState() override {
    if (phase == Phase::Fling) return EnemyStateSkill::NextState();
    if (phase == Phase::Hold) {
      phase = Phase::Fling;
      Show(45);
      Run(SprangPlayer());
      return;
    }
    EnableCombat(false);
    skillMeshGo = OutlineOval(roleCharacter->object().name + StateName(), roleCharacter->object().position(),
                              kGrabRange, kGrabRange, {1, 0, 0, 1});
    for (Character* character : roleCharacter->RayCircleAtk(kGrabRange, 360, attackAngle))
      if (auto* player = dynamic_cast<Player*>(character)) return Seize(*player);
    Idle();
  }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    Release();
  }

 private:
  enum class Phase { Dash, Hold, Fling };

  void Seize(Player& player) {
    const PlayerService& players = *PlayerService::Instance();
    const Player* other = players.Hero.get();
    if (other == &player) other = players.VodEziz.get();
    const Vec3 place = roleCharacter->object().position();
    const Vec3 aim = other ? other->object().position() : place + Vec3(Direction(attackAngle) * kGrabRange);
    const Vec3 way = roleCharacter->Towards(aim) * kArmLength;
    grabTargetPos = aim + way;
    grabAimPos = place + way;
    hitPlayer = &player;
    player.woodenChild = true;
    phase = Phase::Hold;
    Run(Grip());
    roleCharacter->UpdateMoveDirection(grabAimPos);
    Show(44);
  }

  // During time stop the seized player may move, and needs a collider against walls.
  Routine Grip() {
    while (hitPlayer) {
      const bool free = StoppedTime::IsOn();
      hitPlayer->EnableCollider(free);
      if (phase == Phase::Hold && !free) hitPlayer->Carry(grabAimPos);
      co_await FixedStep{};
    }
  }

  void Release() {
    if (!hitPlayer) return;
    hitPlayer->woodenChild = false;
    hitPlayer->EnableCollider(true);
    hitPlayer = nullptr;
  }

  Routine SprangPlayer() {
    const Vec3 from = hitPlayer ? hitPlayer->object().position() : grabAimPos;
    for (float elapsed = 0; hitPlayer && elapsed < kFrameSeconds;) {
      co_await NextFrame{};
      if (!hitPlayer) break;
      elapsed += FrameTime();
      const Vec3 next = Lerp(from, grabTargetPos, elapsed / kFrameSeconds);
      CheckPlayerHit(next);  // may release the player: the partner can strike back
      if (hitPlayer) hitPlayer->Carry(next);
    }
    Release();
  }

  void CheckPlayerHit(Vec3 posEnd) {
    if (hitFlag) return;
    const Vec3 place = hitPlayer->object().position();
    auto struck = QVGraphic::GetColliderCharacter(CastSegment(place.XY(), posEnd.XY()), {"Player"});
    std::erase(struck, hitPlayer.get());  // other colliders of the seized player are still active
    if (struck.empty()) return;
    hitFlag = true;
    HandleHarm({hitPlayer.get(), struck.front()});
    for (Character* player : {static_cast<Character*>(hitPlayer.get()), struck.front()})
      if (auto* role = dynamic_cast<RoleCharacter*>(player))
        role->SetSequentState(ERoleState::眩晕, {skill->harmTime});
  }

  Phase phase = Phase::Dash;
  Ref<Player> hitPlayer;
  Vec3 grabAimPos, grabTargetPos;  // where the player is held; where he is thrown to
  bool hitFlag = false;
};

// --- Knock: slows all near players four times, then strikes. It ends the round.

class GovernorNormalStateKnock : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    knockCount = 0;
  }

  bool HandleHit() override {
    if (knockCount == kSlowingKnocks) return EnemyStateSkill::HandleHit();
    ++knockCount;
    for (RoleCharacter* player : PlayersAround(roleCharacter->object().position(), attackRange))
      Afflict(*player, EBuff::减速);
    static_cast<Boss*>(roleCharacter)->ChangeMapMotion(EMapMotion::战损1);
    return false;
  }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    static_cast<GovernorNormal*>(roleCharacter)->finishCombatRound = true;
  }

 private:
  int knockCount = 0;
};

// --- A round: pressure, then grabs and pounds until the manta has finished its round, then a knock. Without the
// manta there are no rounds.

class GovernorNormalAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override {
    auto& governor = static_cast<GovernorNormal&>(*aiRole);
    const auto* manta = dynamic_cast<const MantaHuman*>(EnemyService::Instance()->mantaHuman.get());
    if (!manta || manta->isDead) governor.finishCombatRound = false;
    if (governor.finishCombatRound) return ERoleState::None;
    if (!std::exchange(useWeiYa, true)) return kPressure;
    if (!manta || !manta->finishCombatRound) return QVHelper::Probability(50) ? kPound : kGrab;
    useWeiYa = false;
    return kKnock;
  }

 private:
  bool useWeiYa = false;
};

const StateTable& GovernorNormal::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {kPressure, "威压", New<GovernorNormalStateWeiYa>, Motion::BySlant(41), {.sound = kHeavyWindUp}},
      {kGrab, "抓取", New<GovernorNormalStateGrab>, Motion::BySlant(43), {.sound = kWindUp}},
      {kPound, "下砸", New<EnemyStateSkill>, Motion::BySlant(46), {.sound = kHeavyWindUp}},
      {kKnock, "敲地", New<GovernorNormalStateKnock>, Motion::BySlant(47), {.sound = kHeavyWindUp}},
      {EAIBehaviour::战斗, New<GovernorNormalAICombat>},
      {New<EnemyPacedAIPolicy, EAIBehaviour::跑位>},
  };
  return kStates;
}

// --- The governor

void GovernorNormal::OnAwake() {
  Boss::OnAwake();
  EnemyService::Instance()->governorNormal = this;
}

void GovernorNormal::AddShield() {
  if (shieldEffect || !finishCombatRound) return;
  shieldEffect = ShowOn(GoCacheService::Instance()->GetThunderShield(), modelParent.get());
}

void GovernorNormal::RemoveShield() {
  PutAway(shieldEffect);
  finishCombatRound = false;
}

bool GovernorNormal::CanBeReached() const { return !shieldEffect && Boss::CanBeReached(); }

}  // namespace QV
