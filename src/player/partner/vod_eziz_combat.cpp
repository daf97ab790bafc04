#include "player/partner/vod_eziz_combat.h"

#include "actors/skill_range.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/screens.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "player/partner/vod_eziz.h"
#include "player/stopped_time.h"
#include "story/host/event_mgr.h"

namespace QV {

Vec3 HandsOf(const Character& role) {
  constexpr Vec3 kHands{0, 0.5f, 0};
  return role.Middle().position() + kHands;
}

void VodEzizStateCombat::Init(RoleCharacter& character, ERoleState roleState) {
  vodEziz = static_cast<VodEziz*>(&character);
  StateCombat::Init(character, roleState);
}

void VodEzizStateCombat::OnStart() {
  StateCombat::OnStart();
  backTime = 0;
  if (!StoppedTime::IsOn()) return;
  FaceInTimeStop();
  attackAngle = vodEziz->GetDefaultAngle();
  attackRange = attackData ? attackData->attackRangeA : 0;
  attackLen = QVGraphic::GetOvalLen(attackRange, attackAngle);
}

void VodEzizStateCombat::FaceInTimeStop() {
  if (AnyEventRuns())
    FaceAttackTarget();
  else if (QVConfig::handlerActive || QVConfig::IsTouchMode())
    FaceNearestEnemy(false, false);
  else
    vodEziz->UpdateMoveDirection(QVConfig::GetMouseWordPos());
}

void VodEzizStateCombat::OnStop() {
  StateCombat::OnStop();
  if (StoppedTime::IsOn()) Notify(QVEventType::CV_SKILL_FOCUS, ESkillButtonType::None, ERoleState::None);
}

void VodEzizStateCombat::HideIndicator() {
  if (const auto shown = std::exchange(skillRange, nullptr)) shown->Deactive();
}

bool VodEzizStateCombat::IsReplayed() const { return false; }

void VodEzizStateCombat::ResetBackTime() { backTime = 2 / QVConfig::FrameRate; }

void VodEzizStateCombat::ClearBackTime() { backTime = 0; }

bool VodEzizStateCombat::CountBack() {
  backTime -= kFixedStep;
  if (backTime >= 0) return false;
  backTime = 0;
  return true;
}

void VodEzizStateCombat::ProtectForAWhile() {
  if (const auto* skill = dynamic_cast<const PlayerSkill*>(attackData.get()))
    vodEziz->AutoInvincible(skill->invincibleTime);
}

void VodEzizStateCombat::JiFengAttack(const std::vector<Character*>& hitTargetList, int damageTime) {
  if (!attackData) return;
  vodEziz->AttackHarm(hitTargetList, {.damageTime = damageTime,
                                      .attackBuff = CaculateAttackBuff(),
                                      .beAttackedMove = attackData->beAttackedMove,
                                      .effectType = EBeAttackEffect::疾风});
}

}  // namespace QV
