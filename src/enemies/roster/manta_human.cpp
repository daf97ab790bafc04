// The manta in human shape: throws lightning from the air, and lands after the governor's death.
#include "actors/running_time.h"
#include "data/config/qv_config.h"
#include "data/enums/maps.h"
#include "data/enums/states.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "enemies/roster/governor_and_manta.h"
#include "enemies/thunder.h"
#include "engine/core/world.h"
#include "fx/electro_line.h"
#include "fx/go_cache_service.h"
#include "player/player_service.h"

namespace QV {

REGISTER(MantaHuman)

namespace {

constexpr ERoleState kStrike{201}, kBalls{202}, kProtect{203}, kLanding{102};
constexpr ERoleState kRound[] = {kStrike, kBalls, kStrike, kBalls, kStrike};

constexpr float kFallSeconds = 3 / QVConfig::FrameRate;
constexpr Vec3 kGroundOffset{0, 0.8f, 0};
constexpr float kSpread = 30;                               // degrees between two balls
constexpr float kHangSeconds = 0.5f, kBallInterval = 0.1f;  // seconds
constexpr float kShieldInterval = 0.5f;

}  // namespace

// --- In the air, and landing

class MantaHumanStateIdle : public StateIdle {
 public:
  void OnMotion() override {
    if (static_cast<MantaHuman*>(roleCharacter)->isOnGround) return StateIdle::OnMotion();
    PlayMotion(Motion::BySlant(10));
  }
};

class MantaHumanStateDown : public StateSequent {
 public:
  void MotionMove() override { roleCharacter->Run(Fall()); }

  void NextState() override {
    static_cast<MantaHuman*>(roleCharacter)->FallToGround();
    StateSequent::NextState();
  }

 private:
  Routine Fall() {
    const Ref<Object> body = roleCharacter->modelParent;
    const Vec3 from = body ? body->localPosition() : kGroundOffset;
    const std::function<void(float)> sink = [body, from](float share) {
      if (body) body->SetLocalPosition(Lerp(from, kGroundOffset, share));
    };
    co_await RunningTime(kFallSeconds, sink);
  }
};

// --- Skills

class MantaHumanStateThunderAttack : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    const auto target = roleCharacter->GetTargetPos();
    if (!target) return false;
    Object* bolt = ShowAt(GoCacheService::Instance()->GetMapThunder2(), *target);
    Object* strike = Blast(GoCacheService::Instance()->GetAttackThunder(), *target + Vec3{0, 1, 0});
    if (bolt && strike) bolt->SetParent(strike);  // whatever ends the strike also ends its picture
    static_cast<Boss*>(roleCharacter)->ChangeMapMotion(EMapMotion::战损2);
    return false;
  }
};

class MantaHumanStateThunderBall : public EnemyStateSkill {
 public:
  bool HandleHit() override {
    roleCharacter->Run(Attack());
    return false;
  }

 private:
  Routine Attack() {
    const int count = skill->number;
    const Vec3 middle = roleCharacter->Middle().position();
    std::vector<Ref<Object>> balls;
    for (int i = 0; i < count; ++i) {
      const float angle = attackAngle + kSpread * (static_cast<float>(i) - static_cast<float>(count - 1) / 2);
      balls.emplace_back(
          ShowAt(GoCacheService::Instance()->GetThunderAttackBall(), middle + Vec3(Direction(angle))));
    }
    co_await Seconds{kHangSeconds};
    for (const Ref<Object>& made : balls) {
      if (!made || !made->active()) continue;  // the fight is over
      const Character* player = PlayerService::Instance()->GetRandomPlayer();
      Sound();
      auto* ball = made->Get<ThunderBall>();
      if (ball && player)
        ball->Shooting(AngleOf((player->Middle().position() - made->position()).XY()), skill->propSpeed,
                       skill->stayTime, Harm());
      else
        made->SetActive(false);
      co_await Seconds{kBallInterval};
    }
  }
};

// Sends the governor balls that become his shield, until a player breaks one.
class MantaHumanStateProtect : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    governorNormal = dynamic_cast<GovernorNormal*>(EnemyService::Instance()->governorNormal.get());
    ballTimeCount = kShieldInterval;
    if (!governorNormal) return;
    effectGo = ShowOn(GoCacheService::Instance()->GetLineThunder(), roleCharacter->modelParent.get());
    if (effectGo) effectGo->GetOrAdd<ElectroLine>()->target = governorNormal->modelParent;
  }

  void MyUpdate() override {
    EnemyStateSkill::MyUpdate();
    if (timeCount > skill->stayTime || !governorNormal) return Idle();
    ballTimeCount += kFixedStep;
    if (ballTimeCount <= kShieldInterval) return;
    ballTimeCount = 0;
    SendBall();
  }

  void OnStop() override {
    EnemyStateSkill::OnStop();
    if (governorNormal) governorNormal->RemoveShield();
    static_cast<MantaHuman*>(roleCharacter)->finishCombatRound = false;
    PutAway(effectGo);
    for (const Ref<Object>& ball : std::exchange(ballList, {}))
      if (ball) ball->SetActive(false);
  }

 private:
  void SendBall() {
    Object* made =
        ShowAt(GoCacheService::Instance()->GetThunderTrackBall(), roleCharacter->Middle().position());
    auto* ball = made ? made->Get<ThunderBall>() : nullptr;
    if (!ball) return;
    ballList.emplace_back(made);
    const Ref<GovernorNormal> governor = governorNormal;
    const Ref<RoleCharacter> manta = roleCharacter;
    ball->Protecting(
        *governor, skill->propSpeed, skill->number,
        [governor] {
          if (governor) governor->AddShield();
        },
        [manta] {
          if (manta && manta->sequentState == kProtect) manta->StartIdle();
        });
  }

  Ref<GovernorNormal> governorNormal;
  Ref<Object> effectGo;
  std::vector<Ref<Object>> ballList;
  float ballTimeCount = 0;
};

// --- AI

class MantaHumanAIPolicy : public EnemyPacedAIPolicy {
 public:
  MantaHumanAIPolicy() : EnemyPacedAIPolicy(EAIBehaviour::静止) {}

  void AIDecision(Character* nowTarget) override {
    PATCHABLE(MantaHumanAIPolicy::AIDecision, nowTarget);
    const Enemy* governor = EnemyService::Instance()->governorNormal.get();
    const bool alone = !governor || governor->sequentState == ERoleState::死亡;
    if (alone && !static_cast<MantaHuman*>(enemy)->isOnGround) return enemy->SetSequentState(kLanding);
    EnemyPacedAIPolicy::AIDecision(nowTarget);
  }
};

class MantaHumanAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override {
    auto& manta = static_cast<MantaHuman&>(*aiRole);
    if (!manta.isOnGround && manta.finishCombatRound)
      return std::exchange(useProtect, true) ? ERoleState::None : kProtect;
    const ERoleState skill = kRound[combatIndex];
    combatIndex = (combatIndex + 1) % std::size(kRound);
    if (combatIndex == 0 && !manta.isOnGround) {
      manta.finishCombatRound = true;
      useProtect = false;
    }
    return skill;
  }

 private:
  std::size_t combatIndex = 0;
  bool useProtect = false;
};

// --- The manta

const StateTable& MantaHuman::States() const {
  static const StateTable kStates = {
      Enemy::kBaseStates,
      {1, "闲置", New<MantaHumanStateIdle>},
      {101, "浮空", New<StateSequent>, Motion::BySlant(11)},
      {kLanding, "落地", New<MantaHumanStateDown>, Motion::BySlant(12)},
      {kStrike,
       "雷击",
       New<MantaHumanStateThunderAttack>,
       Motion::BySlant(41),
       {.sound = kHeavyWindUp, .hitSound = 139}},
      {kBalls, "雷球", New<MantaHumanStateThunderBall>, Motion::BySlant(42), {.sound = kHeavyWindUp}},
      {kProtect, "保护", New<MantaHumanStateProtect>, Motion::BySlant(10), {.endless = true}},
      {EAIBehaviour::战斗, New<MantaHumanAICombat>},
      {New<MantaHumanAIPolicy>},
  };
  return kStates;
}

void MantaHuman::OnAwake() {
  Boss::OnAwake();
  EnemyService::Instance()->mantaHuman = this;
}

void MantaHuman::InitHpSlider() {
  if (isOnGround) Boss::InitHpSlider();
}

void MantaHuman::FallToGround() {
  isOnGround = true;
  InitHpSlider();
  UpdateHP();
  if (info) UpdateKe(info->attr.GetKeRatio());
}

bool MantaHuman::CanBeReached() const { return isOnGround && Boss::CanBeReached(); }

bool MantaHuman::AllowsDefaultTarget() const { return isOnGround; }

}  // namespace QV
