// How a role thinks for itself. Its policy decides every half second what to do; a behaviour then does it, step by step.
// A role lists its behaviours beside its states (states/state.h).
#pragma once

#include <memory>

#include "actors/states/state.h"
#include "framework/names.h"

namespace QV {

class RoleCharacter;
class SceneProxy;

NAMED_ENUM(EAIBehaviour, None = 0, 靠近, 战斗, 躲避, 巡逻, 跟随, 静止, 对峙, 探索, 隐身, 防御, 跑位, 虚弱)
NAMED_ENUM(EAIPolicyType, None = 0, 攻击, 支援)  // which target it approaches

class AIBehaviour : public Lent {
 public:
  AIBehaviour() = default;
  AIBehaviour(const AIBehaviour&) = delete;
  virtual ~AIBehaviour() = default;

  RoleCharacter* aiRole = nullptr;
  EAIBehaviour behaviour = EAIBehaviour::None;
  float timeCount = 0;  // seconds since the start

  // The behaviour of that kind for the role, which keeps it; null when its tables know none.
  static std::unique_ptr<AIBehaviour> Init(RoleCharacter& roleCharacter, EAIBehaviour aibehaviour);

  virtual void OnInit();  // once, with its role known
  virtual void OnStart();
  virtual void OnEnable(const StartData& data);
  virtual void MyUpdate();
  virtual void OnEnd();  // also ends a walk
  virtual void SwitchBehaviour(EAIBehaviour next);
};

class AIPolicy : public Lent {
 public:
  AIPolicy() = default;
  AIPolicy(const AIPolicy&) = delete;
  virtual ~AIPolicy() = default;

  RoleCharacter* aiRole = nullptr;
  SceneProxy* sceneProxy = nullptr;
  float attackRange = 0;  // from where the role fights
  float timer = 0;
  float timeBar = 0.5f;            // seconds between decisions
  float changeTargetInterval = 0;  // seconds until it may choose another target
  bool autoStatic = true;          // a busy role stands still at each decision

  void Init(RoleCharacter& character);
  virtual void OnInit();
  virtual void Update();         // every fixed step
  virtual void ThinkFunction();  // the decision
  virtual void VadClimbStairs();

  bool CheckStatic();  // true: the role is busy
  void SetChangeInterval(float timeOffset);

 private:
  Routine ChangeIntervalReduce();  // of the role, which keeps its policy as long as it lives
};

}  // namespace QV
