/*
 * Carries an object along an arc to a target and runs a callback where it lands. A bomb and a
 * bottle each put their own Explode routine into that callback, so Init has to store the skill and
 * set callBack before it calls Throw. Throw shrinks the object to nothing, and Fly brings it back
 * after the wind-up. After landing, the bomb glows and bursts once, while the bottle heals at
 * intervals; both finish by deactivating their object.
 */
#include "enemies/thrown.h"

#include "actors/running_time.h"
#include "app/audio/audio_system.h"
#include "data/config/qv_config.h"
#include "enemies/enemy_service.h"
#include "engine/animation/animator.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr float kSpeed = 10;            // units per second
constexpr float kWindUpSeconds = 0.1f;  // before it flies
constexpr float kArcFactor = 36;        // a flight of t seconds rises kArcFactor / 4 * t * t units
constexpr float kThrownSize = 0.5f;
constexpr float kEnemyDiscount = 2.0f / 3;  // share of a bomb's harm rate that does not apply to enemies
constexpr std::uint32_t kExplosionSound = 128;
enum BombMotion { kLying = 1 };

}  // namespace

// --- ThrowProp

void ThrowProp::Throw(Vec3 target, float size) {
  scale = size;
  object().SetLocalScale({});  // until it leaves the hand
  Repos(target);
}

// Leaves the scale alone, unlike Throw, so an object that is already visible stays so during the
// new wind-up.
void ThrowProp::Repos(Vec3 target) {
  targetPos = target;
  flight.Run(this, Fly());
}

Routine ThrowProp::Fly() {
  co_await Seconds{kWindUpSeconds};
  object().SetLocalScale({scale, scale, scale});
  const Vec3 from = object().position();
  const float time = Distance(from, targetPos) / kSpeed;
  // With the target at the starting point, time is 0: the loop is skipped, nothing is divided by
  // zero, and the callback follows at once.
  for (float t = 0; t < time;) {
    co_await NextFrame{};  // also during time stop
    t = std::min(t + FrameTime(), time);
    // The arc term is zero at both ends. A throw over 5 units takes 0.5 s and is 36 * 0.25 * 0.25
    // = 2.25 units above the straight line halfway.
    object().SetPosition(Lerp(from, targetPos, t / time) + Vec3{0, kArcFactor * t * (time - t), 0});
  }
  if (callBack) callBack();
}

// --- EnemyBomb

void EnemyBomb::Init(Vec3 target, RoleCharacter& who, const EnemySkill& skill) {
  enemySkill = skill;
  thrower = &who;
  mainSpriteTrans = object().Child("Sprite");
  hightLightSprite = object().Find<SpriteRenderer>("高亮");
  explodeRange = object().Child("爆炸范围");
  if (hightLightSprite) hightLightSprite->color = Color{}.WithAlpha(0);
  if (explodeRange) explodeRange->SetActive(false);
  callBack = [this] {
    if (auto* clip = mainSpriteTrans ? mainSpriteTrans->Get<Animator>() : nullptr)
      clip->SetInt("EMotion", kLying);
    Run(Explode());
  };
  Throw(target, kThrownSize);
}

void EnemyBomb::InitExplodeRange() {
  if (!explodeRange) return;
  // The child inherits the bomb's scale, so dividing by it cancels it: at scale 0.5, a hitRange of
  // 2 becomes 4 times the ratio. This has to happen before Explode sets the scale to zero.
  const float size = QVConfig::range2spiteRatio * enemySkill.hitRange / object().localScale().x;
  explodeRange->SetLocalScale({size, size / QVConfig::ovalLWTextureRatio, size});
  explodeRange->SetActive(true);
}

void EnemyBomb::OnDisable() {
  if (meshGo) Destroy(meshGo.get());
}

Routine EnemyBomb::Explode() {
  InitExplodeRange();
  const float range = enemySkill.hitRange;
  meshGo = OutlineOval(object().name + "爆炸范围", object().position(), range,
                       range / QVConfig::ovalLWColliderRatio);
  // Because of <=, even a stayTime of 0 waits for one frame.
  for (float burnt = 0; burnt <= enemySkill.stayTime;) {
    co_await NextFrame{};
    burnt += RunningStep(FrameTime());
    if (!hightLightSprite) continue;
    // The glow's opacity is the part of stayTime that has burnt: 0.5 of 2 seconds gives 0.25. The
    // lower bound avoids a division by zero.
    hightLightSprite->color.a = std::min(burnt / std::max(enemySkill.stayTime, kFixedStep), 1.0f);
    if (mainSpriteTrans) hightLightSprite->object().SetLocalRotation(mainSpriteTrans->localRotation());
  }
  ShowAt(GoCacheService::Instance()->GetExplodeBomb(), object().position() + Vec3{0, 0.5f, 0}, 0, 1);
  PlayEffect(kExplosionSound);
  object().SetLocalScale({});
  Hurt();
  co_await Seconds{0.5f};
  object().SetActive(false);
}

void EnemyBomb::Hurt() {
  if (!thrower || EnemyService::Instance()->FightIsWon()) return;
  if (Hero* hero = PlayerService::Instance()->Hero.get()) hero->VibrateScreen({0, -1, 0});
  const float range = enemySkill.hitRange;
  const auto hit = QVGraphic::GetColliderRoleInOval(
      object().position(), range, range / QVConfig::ovalLWColliderRatio, {"Player", "Enemy"});
  // A harmRate of 1.5 gives an attackBuff of 1.5 and an attackEnemyDebuff of 1.
  thrower->AttackHarm({hit.begin(), hit.end()}, {.attackBuff = enemySkill.harmRate,
                                                 .beAttackedMove = enemySkill.beAttackedMove,
                                                 .attackEnemyDebuff = enemySkill.harmRate * kEnemyDiscount});
}

// --- MedicalBottle

void MedicalBottle::Init(Vec3 target, const EnemySkill& skill) {
  enemySkill = skill;
  callBack = [this] { Run(Explode()); };
  Throw(target, kThrownSize);
}

Routine MedicalBottle::Explode() {
  const Vec3 place = object().position();
  const Ref<Object> cloud = ShowAt(GoCacheService::Instance()->GetExplodeMedicalBottle(), place);
  object().SetLocalScale({});
  co_await Seconds{0.2f};
  // An interval of 0 would never advance elapsed, and the loop below would not end.
  const float interval = std::max(enemySkill.cycleInterval, kFixedStep);
  const int life = enemySkill.hpIncrease * (object().tag == "Enemy" ? 10 : 1);
  // Elapsed counts rounds of healing, not real time. A duration of 2 with an interval of 0.5 heals
  // five times, at 0, 0.5, 1, 1.5 and 2; a round in which RunningStep is 0 neither heals nor
  // counts.
  for (float elapsed = 0; elapsed <= enemySkill.attackDuration;) {
    if (RunningStep() > 0) {
      const auto near = CastBox(place.XY(), affectRange.XY(), 0);
      for (RoleCharacter* role : QVGraphic::GetColliderRole(near, {"Player", "Enemy"}))
        role->AddHP(life, true);
      elapsed += interval;
    }
    co_await Seconds{interval};
  }
  if (cloud) cloud->SetActive(false);
  object().SetActive(false);
}

}  // namespace QV
