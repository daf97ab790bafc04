#include "actors/states/state_combat.h"

#include <algorithm>

#include "actors/role_character.h"
#include "actors/running_time.h"
#include "actors/skill_range.h"
#include "app/audio/audio_system.h"
#include "app/input/input_service.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"
#include "ui/screen/ui_service.h"

namespace QV {

namespace {
constexpr float kNearestEnemyRange = 10;
constexpr float kIndicatorSeconds = 0.5f;  // seconds after the end of the state
constexpr float kIndicatorSpace = 0.3f;
constexpr float kFullCircle = 360;
constexpr float kDashEnd = 1e-3f, kDodgeEnd = 0.1f;
constexpr float kMaxDodgeSeconds = 0.5f;
// At least so far ahead: some targets stand where the role does not fit.
constexpr float kMinStrikeLength = 0.9f;

// The greatest width of the range. A sector's attackRangeB is its angle.
float WidthOf(const BasicAttack& attack, float length) {
  if (attack.attackRangeType != AttackRangeType::扇形) return attack.attackRangeB;
  return 2 * length * std::sin(std::min(attack.attackRangeB, 180.0f) / 2 * kDegrees);
}
}  // namespace

void StateCombat::Init(RoleCharacter& character, ERoleState roleState) {
  const StateRules& rules = row->rules;
  if (rules.weapon != EWeaponMode::None) weaponMode = rules.weapon;
  if (rules.hitSound) hitSoundId = rules.hitSound;
  if (rules.ownCooldown) resetCoolDown = false;
  StateSequent::Init(character, roleState);
  if (!initAttackData) SetAttackData();
}

void StateCombat::SetAttackData() {
  attackData = roleCharacter->GetAttackData(currentState, weaponMode);
  if (attackData) attackRange = attackData->attackRangeA;
  initAttackData = true;
}

void StateCombat::OnStart() {
  StateSequent::OnStart();
  skillTimeCount = 0;
  passed.clear();
  EnableCombat(false);
  EnableDash(0);
  attackAngle = roleCharacter->GetTargetAngle();
  if (resetCoolDown) SetCD();
  const int id = roleCharacter->CharacterId();
  if (QVConfig::showDebug && showDebugInfo && QVHelper::IsEnemy(id))
    UIService::Instance()->ShowFloatText(roleCharacter->CharacterName() + "释放技能-" + StateName(), id);
}

void StateCombat::MyUpdate() {
  StateSequent::MyUpdate();
  if (enableCombat) OnSkill();
}

void StateCombat::OnStop() {
  StateSequent::OnStop();
  HideIndicator();
  roleCharacter->lastSkill = currentState;
  if (dash.strikes) roleCharacter->lastHitFlag = !passed.empty();
  if (dash.passes) roleCharacter->TriggerCollider(false);
  if (std::exchange(dodging, false)) roleCharacter->EnableCollider(true);
  dash = {};
  dashing = false;
}

void StateCombat::OnDestroy() {
  StateSequent::OnDestroy();
  if (skillRange) skillRange->Deactive();
}

void StateCombat::OnSkill() {
  // A dodge that stopped time holds up protects nobody.
  if (dodging && dash.halts) roleCharacter->EnableCollider(roleCharacter->StandsStill());
  if (dash.halts && roleCharacter->StandsStill()) return;
  if (!roleCharacter->ActsInStoppedTime() || StoppedTime::IsForced()) skillTimeCount += kFixedStep;
  if (dashing) DashStep();
}

void StateCombat::SetCD() {
  if (attackData) attackData->nowCooldownDuration = attackData->cooldownDuration;
}

void StateCombat::EnableCombat(bool flag) { enableCombat = flag; }

void StateCombat::EnableDash(int frame) { dashFrame = frame; }

// --- A hit

bool StateCombat::HandleHit() {
  const auto targets = GetHitTargetList();
  const bool hit = !targets.empty();
  if (hit) {
    const bool onShield = std::any_of(targets.begin(), targets.end(),
                                      [](const Character* target) { return target->hasShield; });
    HandleHarm(targets);
    if (!onShield) PlayHitSound();
  }
  HandleChart(hit);
  roleCharacter->lastHitFlag = hit;
  return hit;
}

std::vector<Character*> StateCombat::GetHitTargetList() {
  if (!attackData) return {};
  return roleCharacter->RayGroupAtkRange(*attackData, attackAngle, 0);
}

void StateCombat::HandleHarm(const std::vector<Character*>& targets) {
  if (!attackData) return;
  roleCharacter->AttackHarm(
      targets, {.attackBuff = CaculateAttackBuff(), .beAttackedMove = attackData->beAttackedMove});
}

float StateCombat::CaculateAttackBuff() { return attackData ? attackData->attackBuff : 0; }

void StateCombat::HandleChart(bool hitFlag) {
  if (!QVConfig::chartEnable || !attackData) return;
  if (skillMeshGo) Destroy(skillMeshGo.get());
  skillMeshGo = roleCharacter->DrawAttackRange(*attackData, attackRange, attackAngle, nameOf(currentState),
                                               nullptr, hitFlag);
}

void StateCombat::PlayHitSound() {
  if (hitSoundId) PlayEffect(hitSoundId);
}

// --- Quick moves

float StateCombat::MotionAngle() const { return attackAngle; }

void StateCombat::DashTo(Vec3 goal, const Dash& how) {
  dash = how;
  dashGoal = roleCharacter->PlaceFor(goal);
  dashing = true;
  if (how.seconds > 0) dash.speed = Distance(roleCharacter->object().position(), dashGoal) / how.seconds;
  if (how.passes) PassOthers();
}

void StateCombat::PassOthers() {
  dash.passes = true;
  roleCharacter->TriggerCollider(true);
}

void StateCombat::Dodge(float angle, const Dash& how) {
  DashTo(roleCharacter->BeforeCollder(angle, attackRange), how);
  dodging = true;
  roleCharacter->EnableCollider(false);
  EnableCombat(true);
}

void StateCombat::DashStep() {
  const Vec3 place = roleCharacter->object().position();
  const bool late = dodging && dash.idleAfter && timeCount > kMaxDodgeSeconds;
  if (late || Distance(place, dashGoal) < (dodging ? kDodgeEnd : kDashEnd)) {
    dashing = false;
    if (dash.idleAfter) Idle();
    return;
  }
  const Vec3 next = MoveToward(place, dashGoal, dash.speed * kFixedStep);
  if (!dash.flies && QVGraphic::CheckMapRangeBlock(roleCharacter, place, next)) {
    if (dash.idleAtWalls) Idle();
    return;
  }
  const std::uint32_t visit = roleCharacter->stateChanges();
  if (dash.strikes) StrikePassed(std::max(Distance(place, next), kMinStrikeLength));
  if (roleCharacter->stateChanges() == visit) roleCharacter->object().SetPosition(next);
}

void StateCombat::StrikePassed(float length) {
  std::vector<Character*> targets = GetPassedList(length);
  std::erase_if(targets, [this](Character* target) {
    return std::find(passed.begin(), passed.end(), target) != passed.end();
  });
  if (targets.empty()) return;
  passed.insert(passed.end(), targets.begin(), targets.end());
  PlayHitSound();
  HandleHarm(targets);
}

std::vector<Character*> StateCombat::GetPassedList(float length) {
  if (!attackData) return {};
  return roleCharacter->RayGroupAtkRange(*attackData, attackAngle, length);
}

// --- The mark on the ground

void StateCombat::CreateAttackIndicator() {
  Object* marker = GoCacheService::Instance()->GetSkillRange(roleCharacter->CharacterId());
  skillRange = marker ? marker->Get<SkillRange>() : nullptr;
  if (skillRange) skillRange->Init(roleCharacter->object().position(), attackRange, false, true, false);
}

void StateCombat::ShowAttackIndicator(float attackLen) {
  if (!skillRange || !attackData) return;
  const bool circle =
      attackData->attackRangeType == AttackRangeType::扇形 && attackData->attackRangeB == kFullCircle;
  skillRange->Init(roleCharacter->object().position(), attackLen, circle, !circle, false);
  skillRange->Show(attackLen + kIndicatorSpace, WidthOf(*attackData, attackLen), attackAngle);
}

void StateCombat::HideIndicator() {
  const Ref<SkillRange> shown = std::exchange(skillRange, nullptr);
  if (shown) After(kIndicatorSeconds, shown, [shown] { shown->Deactive(); });
}

// --- Where to

void StateCombat::FaceNearestEnemy(bool checkPath, bool checkCell) {
  const Vec3 place = roleCharacter->object().position();
  Character* nearest = roleCharacter->GetNearestEnemy();
  if (!nearest)
    roleCharacter->ChangeATKTarget(nullptr, true, true);
  else if (Distance(nearest->object().position(), place) < kNearestEnemyRange)
    roleCharacter->ChangeATKTarget(nearest, checkPath, checkCell);
  FaceAttackTarget();
}

void StateCombat::FaceAttackTarget() {
  if (const auto place = roleCharacter->GetTargetPos()) roleCharacter->UpdateMoveDirection(*place);
}

void StateCombat::ChangeInputDirection() {
  const float h = InputService::GetMoveH(), v = InputService::GetMoveV();
  if (h != 0 || v != 0) roleCharacter->ChangeStateDirection(QVGraphic::JoystickAxisAngle(h, v), true);
}

Routine StateCombat::WaitTimeStopAction(float waitTime) { co_await RunningTime(waitTime); }

// --- Left to subclasses

void StateCombat::SetChargeFinished() {}

}  // namespace QV
