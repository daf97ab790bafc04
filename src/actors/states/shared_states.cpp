/*
 * Gives the common states their motions, timers and ways out. Timed states compare timeCount,
 * which the base advances, with a duration and then leave through Idle or NextState. Values from
 * the start data arrive in OnParam, after OnStart, so defaults are set in OnStart and anything
 * that needs the data waits for OnMotion. Standing and running hand over to each other as the
 * stick is moved and released.
 */
#include "actors/states/shared_states.h"

#include "actors/role_character.h"
#include "actors/states/moving_states.h"
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "player/stopped_time.h"
#include "story/operations/express_mgr.h"

namespace QV {

namespace {

constexpr int kStand = 1, kSit = 5, kCrouch = 6;  // actions of EMotion
constexpr float kDizzySeconds = 1.5f, kCollectSeconds = 0.2f;
constexpr float kHitSeconds = 0.5f;  // for a role without attack data for this state
constexpr Color kCollectColor{0, 0, 1, 0.1f};
constexpr float kCollectRangeSeconds = 1;

}  // namespace

// --- StateIdle

void StateIdle::OnMotion() {
  switch (roleCharacter->modelPosture) {
    case EModelPosture::倒地:
      return PlayMotion(Motion::Always(EMotion::倒地闲置));
    case EModelPosture::坐姿:
      return PlayMotion(Motion::ByFacing(kSit));
    case EModelPosture::蹲姿:
      return PlayMotion(Motion::ByFacing(kCrouch));
    default:
      return PlayMotion(Motion::ByFacing(kStand));
  }
}

void StateIdle::MyUpdate() {
  StateSequent::MyUpdate();
  if (!roleCharacter->allowControl || StoppedTime::IsChangingPlaces() || InputService::DisablePlayerInput())
    return;
  if (StateMoving::SteeredAngle().has_value()) roleCharacter->SetSequentState(ERoleState::奔跑);
}

// --- StateDizzy

void StateDizzy::OnStart() {
  StateSequent::OnStart();
  // OnParam runs later and replaces this default if the start data holds a duration.
  dizzyTime = kDizzySeconds;
  if (ExpressMgr* faces = GameFacade::GetExpressMgr())
    faces->HitMurmurExpress(EMurmurExpressOpenType::角色进入眩晕状态时触发, {&roleCharacter->object()});
}

void StateDizzy::OnMotion() {
  if (QVHelper::IsPlayer(roleCharacter->CharacterId())) StateSequent::OnMotion();
}

void StateDizzy::MyUpdate() {
  StateSequent::MyUpdate();
  // This has to be Idle, because NextState is empty here and would leave the role stunned.
  if (timeCount > dizzyTime) Idle();
}

void StateDizzy::NextState() {}

// --- StateDead

void StateDead::OnDead() {}

// --- StateBeAttack

void StateBeAttack::OnMotion() {
  StateCombat::OnMotion();
  // The push cannot happen in OnStart, since the hit is only known after OnParam.
  BeAttackedMove();
}

void StateBeAttack::BeAttackedMove() {
  if (!beAttackParam || !beAttackParam->attacker || beAttackParam->beAttackedMove <= 0) return;
  // A hit without an attacker names its target here.
  if (beAttackParam->attacker.get() == roleCharacter) return;
  const Vec3 away = beAttackParam->attacker->Towards(roleCharacter->object().position());
  roleCharacter->PhysicMove(away, beAttackParam->beAttackedMove, true, PhysicMoveType::击打后退);
}

void StateBeAttack::MyUpdate() {
  StateCombat::MyUpdate();
  if (timeCount <= (attackData ? attackData->attackDuration : kHitSeconds)) return;
  // Should the state remain current after NextState, a whole duration passes before the next
  // attempt.
  timeCount = 0;
  NextState();
}

void StateBeAttack::NextState() {
  Character* striker = beAttackParam ? beAttackParam->attacker.get() : nullptr;
  // Death goes first: the usual next state follows only if CheckDie returns false. The striker is
  // null for a hit without an attacker.
  if (!roleCharacter->CheckDie(striker)) StateCombat::NextState();
}

void StateBeAttack::OnStop() {
  StateCombat::OnStop();
  // The state object is used again for later visits, so an old hit must not be left for one that
  // starts without data.
  beAttackParam = nullptr;
}

void StateBeAttack::ExtendState(const std::shared_ptr<BeAttackParam>& hit) {
  // Only the hit and the timer are replaced; motion and push are not repeated here. With a
  // duration of 0.5, a second hit at 0.4 ends the state at about 0.9.
  beAttackParam = hit;
  timeCount = 0;
}

// --- StateCollect

void StateCollect::OnStart() {
  StateSequent::OnStart();
  CollectItems();
}

void StateCollect::CollectItems() {
  if (!QVConfig::chartEnable || !roleCharacter->modelChart) return;
  Object* range = QVGraphic::DrawMeshSector(roleCharacter->modelChart.get(), "物品收集范围", {},
                                            QVConfig::ItemCollectRange, 360, 0, kCollectColor);
  // The drawing stays for a second although the state lasts only about 0.2, so the world removes
  // it and not OnStop.
  World::Get().Destroy(range, kCollectRangeSeconds);
}

void StateCollect::MyUpdate() {
  StateSequent::MyUpdate();
  if (timeCount > kCollectSeconds) Idle();
}

// --- Start data

void StateDizzy::OnParam(const StartData& data) { Take(data, 0, dizzyTime); }

void StateDead::OnParam(const StartData& data) { Take(data, 0, attackerId); }

// Without start data the field keeps the null that OnStop left, which is why the methods above
// test it.
void StateBeAttack::OnParam(const StartData& data) { Take(data, 0, beAttackParam); }

}  // namespace QV
