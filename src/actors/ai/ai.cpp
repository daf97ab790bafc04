#include "actors/ai/ai.h"

#include "actors/role_character.h"
#include "data/enums/states.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr float kTick = 0.1f;  // of the wait for another target

}  // namespace

// --- AIBehaviour

std::unique_ptr<AIBehaviour> AIBehaviour::Init(RoleCharacter& roleCharacter, EAIBehaviour aibehaviour) {
  PATCHABLE_STATIC(AIBehaviour::Init, roleCharacter, aibehaviour);
  const auto* row = roleCharacter.States().FindBehaviour(aibehaviour);
  if (!row) return nullptr;
  auto made = row->makeBehaviour();
  made->behaviour = aibehaviour;
  made->aiRole = &roleCharacter;
  made->OnInit();
  return made;
}

void AIBehaviour::OnStart() {
  PATCHABLE(AIBehaviour::OnStart);
  timeCount = 0;
}

void AIBehaviour::MyUpdate() {
  PATCHABLE(AIBehaviour::MyUpdate);
  timeCount += kFixedStep;
}

void AIBehaviour::OnEnd() {
  PATCHABLE(AIBehaviour::OnEnd);
  timeCount = 0;
  aiRole->StopMoving();
}

void AIBehaviour::SwitchBehaviour(EAIBehaviour next) {
  PATCHABLE(AIBehaviour::SwitchBehaviour, next);
  aiRole->SetAI(next);
}

// --- AIPolicy

void AIPolicy::Init(RoleCharacter& character) {
  PATCHABLE(AIPolicy::Init, character);
  aiRole = &character;
  sceneProxy = SceneProxy::Get();
  OnInit();
}

void AIPolicy::Update() {
  PATCHABLE(AIPolicy::Update);
  AIBehaviour* behaviour = aiRole->aiBehaviour;
  if (PlayerService::NothingHoldsGame()) {
    if (behaviour) behaviour->MyUpdate();
    timer += kFixedStep;
    if (timer <= timeBar || !aiRole->Active()) return;
    timer = 0;
    ThinkFunction();
  } else if (behaviour) {  // the story plays: nobody decides anything
    const bool follows = aiRole->aiState == EAIBehaviour::跟随 && aiRole->sequentState == ERoleState::闲置;
    if (follows || aiRole->aiState == EAIBehaviour::探索) behaviour->MyUpdate();
  }
}

bool AIPolicy::CheckStatic() {
  PATCHABLE(AIPolicy::CheckStatic);
  if (!autoStatic || aiRole->IsFree()) return false;
  aiRole->SetAI(EAIBehaviour::静止);
  return true;
}

void AIPolicy::SetChangeInterval(float timeOffset) {
  PATCHABLE(AIPolicy::SetChangeInterval, timeOffset);
  changeTargetInterval = Random(5, 10) * kTick + timeOffset;
  aiRole->Run(ChangeIntervalReduce());
}

Routine AIPolicy::ChangeIntervalReduce() {
  PATCHABLE_ROUTINE(AIPolicy::ChangeIntervalReduce);
  RoleCharacter* const role = aiRole;  // it may think otherwise by then, and this is gone
  while (changeTargetInterval >= 0) {
    co_await Seconds{kTick};
    if (role->aiPolicy.get() != this) co_return;
    changeTargetInterval -= kTick;
  }
}

// --- Left to subclasses

void AIBehaviour::OnInit() { PATCHABLE(AIBehaviour::OnInit); }

void AIBehaviour::OnEnable(const StartData& data) { PATCHABLE(AIBehaviour::OnEnable, data); }

void AIPolicy::OnInit() { PATCHABLE(AIPolicy::OnInit); }

void AIPolicy::ThinkFunction() { PATCHABLE(AIPolicy::ThinkFunction); }

void AIPolicy::VadClimbStairs() { PATCHABLE(AIPolicy::VadClimbStairs); }

}  // namespace QV
