/*
 * Flies a bullet in three legs and deals its harm at the end. Init places it at the shooter's
 * hands and starts Fly, which goes ahead, turns aside at random, then heads for posEnd, where Hit
 * harms what is left of hitList. If the hero's upgrade allows it, Bounce sends it on from there
 * before the object is deactivated.
 */
#include "player/hero/snipe_bullet.h"

#include "data/items/strengthening.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/line_renderer.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr Vec3 kHands{0, 0.65f, 0};
constexpr float kMaxTurnDegrees = 120;
constexpr int kBounces = 5;
constexpr float kHitShake = 0.2f, kCritShake = 0.5f;

struct Trail {
  Color from, to;
};
constexpr Trail kTrail{{0.87f, 0.83f, 0.37f, 1}, {0.82f, 0.82f, 0.1f, 1}};
constexpr Trail kCritTrail{{0.96f, 0.25f, 0, 1}, {1, 0, 0, 1}};

}  // namespace

void SnipeBullet::Init(Vec3 end, RoleCharacter& shooter, const Targets& targets,
                       const std::shared_ptr<AttackParam>& attack) {
  posEnd = end;
  attacker = &shooter;
  hitList = targets;
  attackParam = attack;
  // A rate of 1 or more counts as a critical hit, which selects the trail colours, the shake and
  // the hit effect.
  isCrit = attack && attack->critRate >= 1;
  ShowAt(&object(), shooter.object().position() + kHands, shooter.GetDefaultAngle());
  const Trail& colors = isCrit ? kCritTrail : kTrail;
  for (auto* trail : object().InChildren<TrailRenderer>()) {
    trail->startColor = colors.from;
    trail->endColor = colors.to;
  }
  Run(Fly());
}

Routine SnipeBullet::Fly() {
  co_await FlyTo(object().position() + object().right() * des1);
  if (stoptime > 0) co_await Seconds{stoptime};
  // This replaces the rotation instead of adding to it, so the random angle is not measured from
  // the direction flown so far.
  object().SetLocalRotation(Quat::AboutZ(Random(-kMaxTurnDegrees, kMaxTurnDegrees)));
  co_await FlyTo(object().position() + object().right() * des2);
  if (stoptime > 0) co_await Seconds{stoptime};
  co_await FlyTo(posEnd);
  Hit(hitList, posEnd);
  const auto* hero = dynamic_cast<const Hero*>(attacker.get());
  const auto made = hero ? hero->GetStrengthenRefit() : nullptr;
  const bool bounces = made && made->attackAgainBuff > 0 && !EnemyService::Instance()->CheckEnemyAllDead();
  // Bounce starts from hitList.front(), so a shot without targets must not get there.
  if (!hitList.empty() && bounces) co_await Bounce();
  object().SetActive(false);
}

// Flies straight to `end`, pointing ahead.
Routine SnipeBullet::FlyTo(Vec3 end) {
  const Vec3 way = end - object().position();
  if (way.XY() != Vec2{}) object().SetAngle(AngleOf(way.XY()));
  // Rounded down to whole steps, which then share the way evenly: 1.05 units at speed 10 with
  // steps of 0.02 seconds give 5.25, so 5 steps of 0.21. With 0 steps the bullet does not move.
  const int steps = speed > 0 ? static_cast<int>(way.Length() / speed / kFixedStep) : 0;
  for (int i = 0; i < steps; ++i) {
    object().SetPosition(object().position() + way / steps);
    co_await FixedStep{};
  }
}

void SnipeBullet::Hit(const Targets& targets, Vec3 place) {
  // Targets destroyed during the flight are dropped; the hit effect is shown even if nobody
  // remains.
  std::vector<Character*> alive;
  for (const Ref<Character>& target : targets)
    if (target) alive.push_back(target.get());
  if (attacker && attackParam) HarmAndShake(*attacker, alive, *attackParam, isCrit ? kCritShake : kHitShake);
  GoCacheService& pools = *GoCacheService::Instance();
  ShowAt(isCrit ? pools.GetBeAttackByJuJiCRIT() : pools.GetBeAttackByJuJi(), place);
}

// Bounces from enemy to nearest enemy, each time weaker. With one enemy left, it bounces between him and the partner.
Routine SnipeBullet::Bounce() {
  EnemyService& enemies = *EnemyService::Instance();
  PlayerService& players = *PlayerService::Instance();
  Ref<Character> last = hitList.front();
  Vec3 place = posEnd;
  for (int i = 0; i < kBounces; ++i) {
    // If the last one hit no longer exists, the search starts from the place of that hit.
    const Ref<Enemy> enemy = last ? enemies.GetNearestEnemy(&last->object()) : enemies.GetNearestEnemy(place);
    last = enemy ? static_cast<Character*>(enemy.get()) : players.VodEziz.get();
    if (!last) co_return;
    // The first bounce keeps the full bonus. From 0.8, a single bullet's bounces between enemies
    // carry 0.8, 0.4, 0.2, 0.1 and 0.05; a bounce to the partner halves nothing.
    if (enemy && i > 0) attackParam->attackBuff /= 2;
    place = last->object().position() + Vec3{0, enemy ? Random(0.0f, 1.0f) : 0, 0};
    if (stoptime > 0) co_await Seconds{stoptime};
    co_await FlyTo(place);
    if (enemy) Hit({Ref<Character>(enemy.get())}, place);
    players.DiruDefaultATKTarget(nullptr);
  }
}

}  // namespace QV
