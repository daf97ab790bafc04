// Saijia: swings at near targets, and lunges through players with his claws. A lunge exhausts him for a while.
#include "data/enums/head_words.h"
#include "data/enums/states.h"
#include "enemies/boss.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_states.h"

namespace QV {

namespace {
constexpr ERoleState kPanting{101};
}  // namespace

class SaijiaStateClaw : public EnemyStateSkill {
 public:
  void OnStart() override {
    EnemyStateSkill::OnStart();
    if (Lunge({.seconds = 2 * kFrameSeconds, .idleAtWalls = false})) roleCharacter->HeadWord(EHeadWord::咻);
  }

  // The lunge itself has hit already.
  bool HandleHit() override {
    HandleChart(false);
    return false;
  }

  void HandleHarm(const std::vector<Character*>& targets) override {
    roleCharacter->AttackHarm(targets, {.attackBuff = skill->attackBuff,
                                        .beAttackedMove = skill->beAttackedMove,
                                        .effectType = EBeAttackEffect::飞鸟});
  }

  void NextState() override { roleCharacter->SetAI(EAIBehaviour::虚弱); }
};

class SaijiaAIWeak : public AIWeak {
 public:
  void OnStart() override {
    AIWeak::OnStart();
    aiRole->SetSequentState(kPanting);
  }

  void MyUpdate() override {
    AIWeak::MyUpdate();
    const auto* policy = dynamic_cast<const EnemyAIPolicy*>(aiRole->aiPolicy.get());
    if (policy && timeCount > policy->aiSetting.stayTime) aiRole->SetAI(EAIBehaviour::静止);
  }

  // Time stop may end this behaviour early.
  void OnEnd() override {
    AIWeak::OnEnd();
    if (aiRole->sequentState == kPanting) aiRole->StartIdle();
  }
};

class SaijiaAIPolicy : public EnemyPacedAIPolicy {
 public:
  SaijiaAIPolicy() : EnemyPacedAIPolicy(EAIBehaviour::跑位) {}

  void AIDecision(Character* nowTarget) override {
    PATCHABLE(SaijiaAIPolicy::AIDecision, nowTarget);
    if (enemy->aiState == EAIBehaviour::虚弱)
      attackInterval -= timeBar;
    else
      EnemyPacedAIPolicy::AIDecision(nowTarget);
  }
};

class Saijia : public Boss {
 public:
  RECORD(Saijia)
  const StateTable& States() const override {
    static const StateTable kStates = {
        Enemy::kBaseStates,
        {3, "奔跑", New<StateRunning>, Motion::Always(EMotion(511))},
        {kPanting, "虚弱", New<StateSequent>, Motion::BySlant(11)},
        {201, "挥击", New<EnemyStateSkill>, Motion::BySlant(42), {.sound = kWindUp, .near = 50}},
        {202, "爪击", New<SaijiaStateClaw>, Motion::BySlant(41), {.sound = kWindUp, .near = 50, .far = 100}},
        {EAIBehaviour::虚弱, New<SaijiaAIWeak>},
        {New<SaijiaAIPolicy>},
    };
    return kStates;
  }
};

}  // namespace QV
