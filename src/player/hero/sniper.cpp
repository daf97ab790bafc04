// The sniper's rifle: the sight snaps to enemies, and releasing the button fires one shot. The sight's clip tells
// when the shot is critical. With an upgrade, the rifle fires by itself whenever the sight is charged.
#include "app/audio/audio_system.h"
#include "data/characters/weapons.h"
#include "data/tables/items.h"
#include "enemies/enemy_service.h"
#include "engine/core/world.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/gun_target.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"
#include "player/hero/snipe_bullet.h"

namespace QV {

namespace {

constexpr int kDrawRifle = 15, kAimRifle = 16, kFireRifle = 17, kPutRifleAway = 18;  // actions
constexpr std::uint32_t kShotSound = 120, kEmptySound = 122, kNoBulletSound = 127, kNoSightSound = 304;
constexpr float kHitRadius = 0.1f;  // around the middle of the sight
constexpr float kSnapDistance = 0.6f, kSnapSeconds = 0.1f;
constexpr float kBulletSeconds = 0.2f;
constexpr float kFlashSize = 0.25f;
constexpr Color kOnTarget{0.75f, 0.24f, 0.24f, 1}, kOffTarget{1, 1, 1, 1};

bool IsSeen(const Enemy& enemy) {
  const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  return camera && enemy.modelParent && camera->IsInView(enemy.modelParent->position());
}

}  // namespace

// AimTarget places the sight, keeps it on a focused enemy and, with the upgrade, fires whenever
// the sight is full and the timer has run out. AimShooting handles the release: it fires, or only
// puts the rifle away. Both fire through StartShooting, which reads the sight, pays the bullets
// and leaves the flight to BulletShooting.
class VadStateJuJi : public VadStateAim {
 public:
  bool allowQuickShooting = false;  // the rifle fires by itself
  bool quickShooting = false;       // the sight was charged at the last check
  // Seconds until the next automatic shot; seconds between two.
  float nowQuickDuration = 0, quickDurationMax = 0;

  void OnStart() override {
    VadStateAim::OnStart();
    const auto made = hero->GetStrengthenRefit();
    quickShooting = false;
    allowQuickShooting = made && made->allowQuickShooting;
    nowQuickDuration = 0;
    // The upgrade shortens the pause: 1.5 from the row less 0.5 gives 1 second. At 0 or below, a
    // charged sight fires at each check.
    quickDurationMax = Shot().quickDuration - (made ? made->quickDurationReduce : 0);
  }

  void MyUpdate() override {
    VadStateAim::MyUpdate();
    if (allowQuickShooting && nowQuickDuration > 0) nowQuickDuration -= kFixedStep;
  }

  void OnStop() override {
    VadStateAim::OnStop();
    if (!CheckBullet(1)) PlayEffect(kEmptySound);
    // This refills only a partly loaded rifle, as FullBullet returns at once when no bullet is
    // left.
    TopUp(Shot().bulletReloadTime);
  }

  void AimMotion(bool motionEnd) override {
    VadStateAim::AimMotion(motionEnd);
    // If aiming has already finished when the clip reports the rifle raised, it is put away
    // instead of held.
    if (motionEnd && finishShooting) return PlayAction(kPutRifleAway);
    HoldAim(kAimRifle, motionEnd);
  }

  void CreateTarget() override { TakeTarget(GoCacheService::Instance()->GetAimJuJi()); }

  void EnableTargetIcon() override {
    if (!targetIcon) return;
    auto* picture = targetIcon->Find<SpriteRenderer>("sprite");
    if (!picture) return;
    // The same circle as in FindTargets, so the colour tells whether a shot without a focused
    // enemy would hit.
    const bool hits = !hero->RayCircleAtk(kHitRadius, 360, 0, targetIcon->position()).empty();
    picture->color = hits ? kOnTarget : kOffTarget;
  }

  void DrawMotion() override { PlayAction(kDrawRifle); }

  void AimTarget(bool active) override {
    if (!active) return PutAway();  // the release of the button was missed, or the last bullet is gone
    // An empty rifle gets no sight and no draw motion here; AimShooting, finding no sight, then
    // plays a different sound and goes idle.
    if (!CheckBullet(1)) return;
    InitTarget();
    if (allowQuickShooting || CheckShootingCD(Shot())) {
      HideUI();
      ShowState(GunTarget::Charging);
    }
    if (allowQuickShooting) {
      const auto* sight = targetIcon ? targetIcon->Get<GunTarget>() : nullptr;
      quickShooting = sight && sight->fullFlag;
      if (quickShooting && nowQuickDuration <= 0) {
        StartShooting();
        nowQuickDuration = quickDurationMax;
      }
    }
    if (targetFocus) FollowTargetEnemy();
    EnableTargetIcon();  // enemies may have moved under the sight or away
  }

  void AimShooting() override {
    finishShooting = true;
    // The rifle has been firing by itself while the sight was charged, so the release adds no
    // further shot.
    if (allowQuickShooting && quickShooting) return PutAway();
    if (!CheckBullet(1)) {
      PlayEffect(targetIcon ? kNoBulletSound : kNoSightSound);
      if (!targetIcon) return Idle();
      ShowState(GunTarget::Empty);
      return PlayAction(kPutRifleAway);
    }
    if (!CheckShootingCD(Shot())) return PutAway();
    // The sight must still be in place here, because its position and its hitRange decide the
    // shot; it is hidden only afterwards.
    StartShooting();
    HideTarget();
  }

  void AimChange() override {
    if (targetFocus || !targetIcon) return;
    const Vec3 from = targetIcon->position();
    for (const Ref<Enemy>& enemy : EnemyService::Instance()->enemyList) {
      if (!enemy || !IsSeen(*enemy)) continue;
      const Vec3 place = enemy->modelParent->position();
      // The first enemy in list order within 0.6 units is taken, who need not be the nearest one.
      if (Distance(place, from) >= kSnapDistance) continue;
      ChangeTargetEnemy(enemy.get());
      return QVHelper::MoveAnimation(targetIcon.get(), from, place, true, kSnapSeconds);
    }
  }

 private:
  void FollowTargetEnemy() {
    std::optional<Vec3> place;
    // An enemy who no longer counts is cleared first, so that GetTargetPos turns to the nearest
    // one. One who is merely out of view stays in targetEnemy but loses the focus, and the sight
    // stays where it is.
    if (!EnemyService::Instance()->CheckEnemyEffective(targetEnemy.get())) {
      targetEnemy = nullptr;
      place = GetTargetPos(true);  // may choose the next enemy
    } else if (IsSeen(*targetEnemy)) {
      place = targetEnemy->modelParent->position();
    } else {
      targetFocus = false;
    }
    if (place && targetIcon) targetIcon->SetPosition(*place);
  }

  void PutAway() {
    finishShooting = true;
    PlayAction(kPutRifleAway);
  }

  void StartShooting() {
    const auto* sight = targetIcon ? targetIcon->Get<GunTarget>() : nullptr;
    const bool crit = sight && sight->hitRange;
    const Vec3 place = targetIcon ? targetIcon->position() : GetTargetPos(true);

    ShootingMotion(kFireRifle);
    SetCD();
    if (Object* flash = GoCacheService::Instance()->GetShootingEffectJuJi()) {
      flash->SetParent(hero->modelParent.get());
      flash->SetLocalScale({kFlashSize, kFlashSize, kFlashSize});
      MuzzleFlash(flash, *hero, "rifle");
    }

    const auto made = hero->GetStrengthenRefit();
    int count = made ? std::max(made->shootingCount, 1) : 1;
    // The extra bullets are all or nothing: with a count of 3, a consumption of 1 and 2 bullets
    // left, the count falls to 1, not to 2.
    if (!CheckBullet(count * Shot().bulletConsume)) count = 1;
    ConsumeBullet(count * Shot().bulletConsume);

    const auto targets = FindTargets(place);
    auto attack = std::make_shared<AttackParam>(
        AttackParam{.beAttackedMove = Shot().beAttackedMove, .effectType = EBeAttackEffect::狙击});
    // Without a target, a single bullet flies to the sight, and neither bonus nor critical hit is
    // worked out.
    if (targets.empty()) {
      count = 1;
    } else {
      attack->attackBuff = AttackBonus("", made ? made->AtkBuff : 0);
      attack->SetCrit(crit, equipTable ? equipTable->critDamage : 0, made ? made->CritDamage : 0);
    }
    // The routine goes on after this method returns, so it takes its arguments by value. Turning
    // the targets into Refs lets a later bullet notice that one of them is gone.
    hero->Run(BulletShooting(count, place, {targets.begin(), targets.end()}, attack));
  }

  // The first enemy hit becomes targetEnemy.
  std::vector<Character*> FindTargets(Vec3 place) {
    // Both are tested because the focus can remain set while targetEnemy is null, when
    // FollowTargetEnemy found nobody new.
    if (targetFocus && targetEnemy) return {targetEnemy.get()};
    const auto targets = hero->RayCircleAtk(kHitRadius, 360, 0, place);
    for (Character* target : targets) {
      auto* enemy = dynamic_cast<Enemy*>(target);
      if (!enemy) continue;
      targetEnemy = enemy;
      break;
    }
    return targets;
  }

  // The first bullet flies to the sight, the others to random enemies.
  Routine BulletShooting(int shootingCount, Vec3 targetPos, std::vector<Ref<Character>> hitList,
                         std::shared_ptr<AttackParam> attackParam) {
    // With a count of 3, bullets leave after 0, 0.2 and 0.4 seconds. If no other enemy is found, a
    // later bullet flies to the sight with the first one's targets.
    for (int i = 0; i < shootingCount; ++i) {
      if (i > 0) co_await Seconds{kBulletSeconds};
      const Character* first = hitList.empty() ? nullptr : hitList.front().get();
      Enemy* other =
          i > 0 ? EnemyService::Instance()->GetRandomEnemy(first ? &first->object() : nullptr) : nullptr;
      if (Object* bullet = GoCacheService::Instance()->GetSnipeBullet()) {
        auto* flight = bullet->GetOrAdd<SnipeBullet>();
        if (other)
          flight->Init(other->object().position(), *hero, {other}, attackParam);
        else
          flight->Init(targetPos, *hero, hitList, attackParam);
      }
      PlayEffect(kShotSound);
    }
  }
};

std::unique_ptr<StateSequent> Rifle() { return std::make_unique<VadStateJuJi>(); }

}  // namespace QV
