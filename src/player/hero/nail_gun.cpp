#include "player/hero/nail_gun.h"

#include "app/audio/audio_system.h"
#include "app/input/input_service.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/tables/items.h"
#include "engine/animation/animator.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr int kDraw = 11, kAim = 12, kFire = 13, kPutAway = 14;  // actions
constexpr float kBetweenShots = 2 / QVConfig::FrameRate, kFilledAfter = 6 / QVConfig::FrameRate;
constexpr std::uint32_t kShotSound = 118;
constexpr float kShake = 0.1f;
constexpr float kNear = 2, kNearBuff = 0.5f;  // who is near is hit harder

}  // namespace

void VadStateNailGun::OnStart() {
  PATCHABLE(VadStateNailGun::OnStart);
  VadStateShooting::OnStart();
  finishShooting = hasMotionShooting = false;
  timeCount = -kBetweenShots;
}

void VadStateNailGun::OnMotion() {
  PATCHABLE(VadStateNailGun::OnMotion);
  if (hasMotionShooting) return;  // he only turned
  if (lastState != ERoleState::奔跑) return PlayAction(kDraw);
  timeCount = 0;
  DirectShooting(true);
}

void VadStateNailGun::MyUpdate() {
  PATCHABLE(VadStateNailGun::MyUpdate);
  VadStateShooting::MyUpdate();
  if (timeCount <= Shot().cooldownDuration) return;
  if (!std::exchange(finishShooting, true)) PlayAction(kPutAway);
  if (!hero->allowControl || InputService::DisablePlayerInput()) return;
  const float most = std::max(std::abs(InputService::GetMoveH()), std::abs(InputService::GetMoveV()));
  if (most > QVConfig::JoystickThreashold) hero->SetSequentState(ERoleState::奔跑);
}

void VadStateNailGun::OnStop() {
  PATCHABLE(VadStateNailGun::OnStop);
  VadStateShooting::OnStop();
  fullBulletRoutine.Stop();
  if (hero->weaponInfoBasic)
    fullBulletRoutine = hero->Run(FullBullet(kFilledAfter, hero->weaponInfoBasic->bulletCapacity));
}

void VadStateNailGun::AimMotion(bool motionEnd) {
  PATCHABLE(VadStateNailGun::AimMotion, motionEnd);
  VadStateShooting::AimMotion(motionEnd);
  if (std::exchange(lastAimDirection, hero->currentDirection) != hero->currentDirection) PlayAction(kAim);
}

void VadStateNailGun::DirectShooting(bool motionShooting) {
  PATCHABLE(VadStateNailGun::DirectShooting, motionShooting);
  if (motionShooting)
    hasMotionShooting = true;
  else if (!hasMotionShooting || timeCount < 0)
    return;
  if (QVConfig::handlerActive || QVConfig::IsTouchMode())
    FaceNearestEnemy(false, false);
  else
    hero->UpdateMoveDirection(QVConfig::GetMouseWordPos());
  attackAngle = hero->GetDefaultAngle();
  if (CheckBullet(1)) Fire();
}

void VadStateNailGun::Fire() {
  PATCHABLE(VadStateNailGun::Fire);
  finishShooting = false;
  timeCount = -kBetweenShots;
  PlayAction(kFire);
  RecoilForce();
  InputService::Instance()->Viberate();
  ConsumeBullet(Shot().bulletConsume);
  HandleChart(false);
  AudioSystem::Get()->PlayClipByVolumePercent(kShotSound, 1, false, EAudioType::音效, 0);
  const Object& hand = hero->modelParent ? *hero->modelParent : hero->object();
  const Object* flash = ShowAt(GoCacheService::Instance()->GetShootingEffectGun(), hand.position());
  if (auto* clip = flash ? flash->Get<Animator>() : nullptr)
    clip->SetInt("EMotion", static_cast<int>(hero->currentDirection));
  hero->HeadWord(EHeadWord::突);
  const auto targets = hero->RayGroupAtkRange(Shot(), attackAngle, 0);
  if (!targets.empty()) Harm(targets);
}

void VadStateNailGun::Harm(const std::vector<Character*>& targets) {
  PATCHABLE(VadStateNailGun::Harm, targets);
  bool enemies = false;
  for (Character* target : targets) {
    if (!QVHelper::IsEnemy(target->CharacterId())) continue;
    enemies = true;
    const Vec3 away = target->object().position() - hero->object().position();
    if (auto* role = dynamic_cast<RoleCharacter*>(target)) role->VibrateScreen(away.Normalized() * kShake);
  }
  const auto made = hero->GetStrengthenBasic();
  const float strengthen = made ? made->AtkBuff : 0, basic = equipTable ? equipTable->attackBuff : 0;
  const float buff = strengthen + basic + Shot().attackBuff;
  hero->Log(FormatText("钉枪攻击加成{0}=基础加成{1}+强化攻击加成{2}+技能攻击加成{3}",
                       {buff, basic, strengthen, Shot().attackBuff}));
  AttackParam attack{.attackBuff = buff,
                     .beAttackedMove = Shot().beAttackedMove,
                     .effectType = EBeAttackEffect::钉枪,
                     .distanceBuff = kNearBuff,
                     .distance = kNear};
  attack.SetCrit(made ? made->CritRate : 0, equipTable ? equipTable->critDamage : 0, 0);
  hero->AttackHarm(targets, attack);
  if (enemies) PlayerService::Instance()->DiruDefaultATKTarget(nullptr);
}

}  // namespace QV
