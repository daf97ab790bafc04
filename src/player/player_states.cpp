#include "player/player_states.h"

#include "app/input/input_service.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "data/tables/table_service.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/bag/ornament_mgr.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "player/weapon_mgr.h"

namespace QV {

namespace {

constexpr float kDustEvery = 0.15f, kWoundHurtsEvery = 1;  // seconds of running
constexpr int kDustWords = 3;                              // in one run
constexpr Vec3 kDustWordPlace{0, 0.1f, 0};
constexpr float kDustWordSize = 0.1f;

constexpr float kBoundTime = 1.5f;
constexpr float kPartnerTurnsAfter = 2, kDizzyAfter = 3;

Player* Owner(const StateSequent& state) { return static_cast<Player*>(state.roleCharacter); }

}  // namespace

// --- Standing

void PlayerStateIdle::OnStart() {
  PATCHABLE(PlayerStateIdle::OnStart);
  StateIdle::OnStart();
  if (roleCharacter->modelPosture == EModelPosture::坐姿) roleCharacter->TriggerCollider(true);
}

void PlayerStateIdle::OnStop() {
  PATCHABLE(PlayerStateIdle::OnStop);
  StateIdle::OnStop();
  if (roleCharacter->modelPosture == EModelPosture::坐姿) roleCharacter->TriggerCollider(false);
}

// --- Running

void PlayerStateRunning::OnStart() {
  PATCHABLE(PlayerStateRunning::OnStart);
  StateRunning::OnStart();
  dustWordCount = 0;
}

void PlayerStateRunning::MyUpdate() {
  PATCHABLE(PlayerStateRunning::MyUpdate);
  Player& player = *Owner(*this);
  moveSpeed = player.GetMoveSpeed();
  const std::uint32_t visit = player.stateChanges();
  StateRunning::MyUpdate();
  if (player.stateChanges() != visit) return;
  if (timeCount > kDustEvery) {
    timeCount = 0;
    GenerateDust();
  }
  if (!player.info || !player.info->HasBuff(EBuff::裂伤)) {
    buffTimeCount = 0;
  } else if ((buffTimeCount += kFixedStep) > kWoundHurtsEvery) {
    buffTimeCount = 0;
    player.BeHarmByLaceration();
  }
}

void PlayerStateRunning::GenerateDust() {
  PATCHABLE(PlayerStateRunning::GenerateDust);
  const Vec3 place = roleCharacter->object().position();
  ShowAt(GoCacheService::Instance()->GetDustRun(), place, roleCharacter->GetDefaultAngle() + 90);
  if (dustWordCount >= kDustWords) return;
  ++dustWordCount;
  roleCharacter->HeadWord(EHeadWord::哒, place + kDustWordPlace, kDustWordSize);
}

Routine PlayerStateRunning::HandleInputEvent() {
  PATCHABLE_ROUTINE(PlayerStateRunning::HandleInputEvent);
  const float apart = PlayerService::Instance()->GetTwoRoleDistance();
  if (QVConfig::characterData)
    WeaponMgr::forbiddenChain = apart > QVConfig::characterData->player.chainsRange;
  OrnamentMgr::CheckDistance(apart);
  co_return;
}

bool PlayerStateRunning::PathDetour(Vec3 currentPos, Vec3 nextPos) {
  PATCHABLE(PlayerStateRunning::PathDetour, currentPos, nextPos);
  return false;
}

// --- Bound

void PlayerStateBound::OnStart() {
  PATCHABLE(PlayerStateBound::OnStart);
  StateSequent::OnStart();
  boundTime = kBoundTime;
}

void PlayerStateBound::OnParam(const StartData& data) {
  PATCHABLE(PlayerStateBound::OnParam, data);
  Take(data, 0, boundTime);
}

void PlayerStateBound::MyUpdate() {
  PATCHABLE(PlayerStateBound::MyUpdate);
  StateSequent::MyUpdate();
  if (timeCount > boundTime) Idle();
}

void PlayerStateBound::ExtendState() {
  PATCHABLE(PlayerStateBound::ExtendState);
  timeCount = 0;
}

// --- Turning

void StateRotation::OnStart() {
  PATCHABLE(StateRotation::OnStart);
  StateSequent::OnStart();
  diruRotate = false;
}

void StateRotation::OnParam(const StartData& data) {
  PATCHABLE(StateRotation::OnParam, data);
  Take(data, 0, clockwise);
  PlayMotion(Motion::Always(clockwise ? EMotion::旋转顺时针 : EMotion::旋转逆时针));
}

void StateRotation::MyUpdate() {
  PATCHABLE(StateRotation::MyUpdate);
  StateSequent::MyUpdate();
  if (InputService::GetMoveH() == 0 && InputService::GetMoveV() == 0) {
    if (timeCount > kDizzyAfter) return roleCharacter->SetSequentState(ERoleState::眩晕);
    return Idle();
  }
  if (diruRotate || timeCount <= kPartnerTurnsAfter || !QVHelper::IsHero(roleCharacter->CharacterId()))
    return;
  diruRotate = true;
  if (auto* partner = PlayerService::Instance()->VodEziz.get())
    partner->SetSequentState(ERoleState::旋转, {clockwise});
}

}  // namespace QV
