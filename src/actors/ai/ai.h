// A role's own decisions. Its AIPolicy chooses a behaviour every half second; the AIBehaviour carries it out, step by
// step. A role lists its behaviours beside its states (states/state.h).
#pragma once

#include <memory>

#include "actors/states/state.h"
#include "framework/names.h"

namespace QV {

class RoleCharacter;
class SceneProxy;

NAMED_ENUM(EAIBehaviour, None = 0, 靠近, 战斗, 躲避, 巡逻, 跟随, 静止, 对峙, 探索, 隐身, 防御, 跑位, 虚弱)
// Whether AINear approaches the attack or the support target.
NAMED_ENUM(EAIPolicyType, None = 0, 攻击, 支援)

class AIBehaviour : public Lent {
 public:
  AIBehaviour() = default;
  AIBehaviour(const AIBehaviour&) = delete;
  virtual ~AIBehaviour() = default;

  RoleCharacter* aiRole = nullptr;
  EAIBehaviour behaviour = EAIBehaviour::None;
  float timeCount = 0;  // seconds since the start

  // Makes the role's behaviour of this kind; null when the role's tables have none.
  static std::unique_ptr<AIBehaviour> Init(RoleCharacter& roleCharacter, EAIBehaviour aibehaviour);

  virtual void OnInit();  // called once, after aiRole is set
  virtual void OnStart();
  virtual void OnEnable(const StartData& data);
  virtual void MyUpdate();
  virtual void OnEnd();  // also stops the role's walking
  virtual void SwitchBehaviour(EAIBehaviour next);
};

class AIPolicy : public Lent {
 public:
  AIPolicy() = default;
  AIPolicy(const AIPolicy&) = delete;
  virtual ~AIPolicy() = default;

  RoleCharacter* aiRole = nullptr;
  SceneProxy* sceneProxy = nullptr;
  float attackRange = 0;  // distance from which the role attacks
  float timer = 0;
  float timeBar = 0.5f;            // seconds between decisions
  float changeTargetInterval = 0;  // seconds until it may choose another target
  bool autoStatic = true;          // CheckStatic may make a busy role stand still

  void Init(RoleCharacter& character);
  virtual void OnInit();
  virtual void Update();         // every fixed step
  virtual void ThinkFunction();  // makes the decision
  virtual void VadClimbStairs();

  bool CheckStatic();  // true when a busy role was told to stand still
  void SetChangeInterval(float timeOffset);

 private:
  Routine ChangeIntervalReduce();  // runs on the role; ends when the role gets another policy
};

}  // namespace QV
