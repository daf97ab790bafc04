#include "actors/ai/ai.h"

#include "actors/role_character.h"
#include "data/enums/states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr float kTick = 0.1f;  // seconds between the steps of changeTargetInterval

}  // namespace

// --- AIBehaviour

std::unique_ptr<AIBehaviour> AIBehaviour::Init(RoleCharacter& roleCharacter, EAIBehaviour aibehaviour) {
  const auto* row = roleCharacter.States().FindBehaviour(aibehaviour);
  if (!row) return nullptr;
  auto made = row->makeBehaviour();
  made->behaviour = aibehaviour;
  made->aiRole = &roleCharacter;
  made->OnInit();
  return made;
}

void AIBehaviour::OnStart() { timeCount = 0; }

void AIBehaviour::MyUpdate() { timeCount += kFixedStep; }

void AIBehaviour::OnEnd() {
  timeCount = 0;
  aiRole->StopMoving();
}

void AIBehaviour::SwitchBehaviour(EAIBehaviour next) { aiRole->SetAI(next); }

// --- AIPolicy

void AIPolicy::Init(RoleCharacter& character) {
  aiRole = &character;
  sceneProxy = SceneProxy::Get();
  OnInit();
}

void AIPolicy::Update() {
  AIBehaviour* behaviour = aiRole->aiBehaviour;
  if (PlayerService::IsUndisturbed()) {
    if (behaviour) behaviour->MyUpdate();
    timer += kFixedStep;
    if (timer <= timeBar || !aiRole->Active()) return;
    timer = 0;
    ThinkFunction();
  } else if (behaviour) {  // no decisions now: only following and exploring go on
    const bool follows = aiRole->aiState == EAIBehaviour::跟随 && aiRole->sequentState == ERoleState::闲置;
    if (follows || aiRole->aiState == EAIBehaviour::探索) behaviour->MyUpdate();
  }
}

bool AIPolicy::CheckStatic() {
  if (!autoStatic || aiRole->IsFree()) return false;
  aiRole->SetAI(EAIBehaviour::静止);
  return true;
}

void AIPolicy::SetChangeInterval(float timeOffset) {
  changeTargetInterval = Random(5, 10) * kTick + timeOffset;
  aiRole->Run(ChangeIntervalReduce());
}

Routine AIPolicy::ChangeIntervalReduce() {
  // Another policy may replace and destroy this one during the wait.
  RoleCharacter* const role = aiRole;
  while (changeTargetInterval >= 0) {
    co_await Seconds{kTick};
    if (role->aiPolicy.get() != this) co_return;
    changeTargetInterval -= kTick;
  }
}

// --- Left to subclasses

void AIBehaviour::OnInit() {}

void AIBehaviour::OnEnable(const StartData& data) {}

void AIPolicy::OnInit() {}

void AIPolicy::ThinkFunction() {}

void AIPolicy::VadClimbStairs() {}

}  // namespace QV
