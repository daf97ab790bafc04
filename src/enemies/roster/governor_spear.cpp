// The governor with his spear: comes down from the sky, strikes twice, uses his three arts in turn, and starts again.
// His swings also send balls of lightning.
#include "actors/character_model.h"
#include "data/config/qv_config.h"
#include "data/enums/maps.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"
#include "enemies/thunder.h"
#include "engine/core/random.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {

constexpr ERoleState kSwing{201}, kSpike{202}, kCircle{203}, kDazzle{204}, kSummon{205};
constexpr ERoleState kArts[] = {kDazzle, kCircle, kSummon};
constexpr int kStrikesBeforeArts = 2;

constexpr int kBallAngle = 45;  // degrees
constexpr float kBallDistance = 0.5f, kThrustGap = 0.8f;

}  // namespace

class GovernorSpearStateCombat : public EnemyStateSkill {
 protected:
  // Shoots a fan of balls in the attack's direction.
  void ShootingMultipleBall(int ballCount) {
    const auto hit = Harm();
    const int first = (kBallAngle - kBallAngle * ballCount) / 2;
    for (int i = 0; i < ballCount; ++i)
      ShootingSingleBall(attackAngle + static_cast<float>(first + kBallAngle * i), hit);
  }

  void ShootingSingleBall(float angle, const std::shared_ptr<BeAttackParam>& hit) {
    Object* made = ShowAt(GoCacheService::Instance()->GetThunderAttackBall(),
                          roleCharacter->Middle().position() + Vec3(Direction(angle) * kBallDistance));
    if (auto* ball = made ? made->Get<ThunderBall>() : nullptr)
      ball->Shooting(angle, skill->propSpeed, skill->stayTime, hit);
  }
};

template <int balls>
class GovernorSpearStateSwing : public GovernorSpearStateCombat {
 public:
  bool HandleHit() override {
    ShootingMultipleBall(balls);
    return GovernorSpearStateCombat::HandleHit();
  }
};

class GovernorSpearStateXuanMu : public GovernorSpearStateCombat {
 public:
  void MotionEffect() override { ShootingSingleBall(static_cast<float>(Random(0, 360)), Harm()); }

  bool HandleHit() override {
    MotionEffect();
    return GovernorSpearStateCombat::HandleHit();
  }
};

// Three thrusts; each one aims again.
class GovernorSpearStateSpike : public GovernorSpearStateCombat {
 public:
  void OnStart() override {
    GovernorSpearStateCombat::OnStart();
    phase = 0;
    dashed = false;
  }

  void MotionMove() override {
    if (dashed || Distance(TargetPlace(), roleCharacter->object().position()) <= kThrustGap) return;
    dashed = true;
    DashTo(ShortOfTarget(kThrustGap), {.seconds = 1 / QVConfig::FrameRate, .idleAtWalls = false});
    EnableCombat(true);
  }

  void NextState() override {
    if (++phase == 3) return GovernorSpearStateCombat::NextState();
    FaceAttackTarget();
    attackAngle = roleCharacter->GetTargetAngle();
    Show(43 + phase);
  }

 private:
  int phase = 0;
  bool dashed = false;  // only one thrust dashes
};

class GovernorSpearStateZhaoLai : public EnemyStateLeap {
 public:
  void TakeOff() override {
    EnemyStateLeap::TakeOff();
    if (roleCharacter->characterModel) roleCharacter->characterModel->SetMainOrder(1);
    ShowAt(GoCacheService::Instance()->GetDustJump(), roleCharacter->object().position());
  }

  void Fall() override {
    EnemyStateLeap::Fall();
    HideMark();
  }

  // In the air he marks the place to land, on the ground he strikes.
  bool HandleHit() override {
    if (up && !down) {
      const Character* target = roleCharacter->ATKTarget.get();
      if (target)
        rangle = ShowAt(GoCacheService::Instance()->GetGovernorZhaoLaiRange(),
                        target->object().position() + Vec3{0, 0.5f, 0});
      return false;
    }
    static_cast<Boss*>(roleCharacter)->ChangeMapMotion(EMapMotion::战损3);
    return EnemyStateLeap::HandleHit();
  }

  void OnStop() override {
    EnemyStateLeap::OnStop();
    HideMark();
    if (roleCharacter->characterModel) roleCharacter->characterModel->SetMainOrder(0);
  }

 private:
  void HideMark() { PutAway(rangle); }

  Ref<Object> rangle;  // mark of the place to land
};

class GovernorSpearAICombat : public EnemyAICombat {
 public:
  ERoleState ChooseSkill() override {
    if (!std::exchange(startCombat, true)) return kSummon;
    if (generalAttackCount < kStrikesBeforeArts) {
      ++generalAttackCount;
      return QVHelper::Probability(50) ? kSpike : kSwing;
    }
    const ERoleState art = kArts[specialAttackIndex];
    specialAttackIndex = (specialAttackIndex + 1) % std::size(kArts);
    if (specialAttackIndex == 0) generalAttackCount = 0;
    return art;
  }

 private:
  bool startCombat = false;
  int generalAttackCount = 0;
  std::size_t specialAttackIndex = 0;
};

class GovernorSpear : public Boss {
 public:
  RECORD(GovernorSpear)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {kSwing, "横挥", New<GovernorSpearStateSwing<3>>, Motion::BySlant(46), {.sound = kWindUp}},
        {kSpike, "突刺", New<GovernorSpearStateSpike>, Motion::BySlant(43), {.sound = kWindUp}},
        {kCircle, "圆挥", New<GovernorSpearStateSwing<8>>, Motion::BySlant(47), {.sound = kWindUp}},
        {kDazzle, "炫目武技", New<GovernorSpearStateXuanMu>, Motion::BySlant(42), {.sound = kHeavyWindUp}},
        {kSummon, "雷电招来", New<GovernorSpearStateZhaoLai>, Motion::BySlant(41), {.sound = kHeavyWindUp}},
        {EAIBehaviour::战斗, New<GovernorSpearAICombat>},
        {New<EnemyPacedAIPolicy, EAIBehaviour::跑位>},
    };
    return kStates;
  }
};

}  // namespace QV
