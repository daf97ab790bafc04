#include "enemies/enemy_missile.h"

#include "actors/running_time.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "enemies/enemy_states.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "world/resource_character.h"

namespace QV {

REGISTER(EnemyMissile)

namespace {
enum Motions { kUpwards = 1, kDownwards = 2 };
constexpr float kThin = 0.05f;
}  // namespace

std::string EnemyMissile::GetModelPath() const {
  PATCHABLE(EnemyMissile::GetModelPath);
  return "Animation\\角色\\Prop\\" + CharacterName() + "\\model";
}

void EnemyMissile::OnAwake() {
  PATCHABLE(EnemyMissile::OnAwake);
  PropCharacter::OnAwake();
  autoDestroy = true;
  point = object().Get<CircleCollider>();
}

void EnemyMissile::Shooting(float angle, float speed, float time, const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(EnemyMissile::Shooting, angle, speed, time, hit);
  const Vec2 course = Direction(angle);
  liveTime = time;
  beAttackParam = hit;
  object().tag = QVHelper::IsPlayer(hit->GetAttackerId()) ? "Player" : "Enemy";
  object().SetLocalRotation(Quat::AboutZ(lies ? 0 : angle + turned));
  PlayMotion(static_cast<EMotion>(course.y >= 0 ? kUpwards : kDownwards), 1);
  if (flips) {
    const Vec3 size = object().localScale();
    object().SetLocalScale({size.x, course.x >= 0 ? -std::abs(size.y) : std::abs(size.y), size.z});
  }
  if (const Character* shooter = hit->attacker.get()) {
    const Vec2 ahead = (object().position() - shooter->object().position()).XY();
    height = ahead.y - Dot(ahead, course) * course.y;
  }
  if (delay > 0)
    Run(SetOff(course * speed));
  else
    TakeOff(course * speed);
}

Routine EnemyMissile::SetOff(Vec3 speed) {
  PATCHABLE_ROUTINE(EnemyMissile::SetOff, speed);
  if (point) point->SetEnabled(false);
  co_await RunningTime(delay);
  if (point) point->SetEnabled(true);
  TakeOff(speed);
}

// The muzzle may be behind who stands beside the shooter: he is hit as well.
void EnemyMissile::TakeOff(Vec3 speed) {
  PATCHABLE(EnemyMissile::TakeOff, speed);
  Fly(speed);
  const Character* shooter = beAttackParam->attacker.get();
  if (!shooter || !point) return;
  const Vec2 from = shooter->object().position().XY();
  for (const Hit& hit :
       CastCircle(from, point->radius(), object().ToWorld(Vec3(point->offset())).XY() - from))
    if (object().active()) HandleTriggerEnter(*hit.collider);
}

void EnemyMissile::OnUpdate() {
  PATCHABLE(EnemyMissile::OnUpdate);
  PropCharacter::OnUpdate();
  if (!passesWalls && IsAtWall()) object().SetActive(false);
}

bool EnemyMissile::IsAtWall() const {
  PATCHABLE(EnemyMissile::IsAtWall);
  const Vec3 ground = object().position() - Vec3{0, height, 0};
  return std::ranges::any_of(CastCircle(ground.XY(), kThin), [](const Hit& hit) {
    return !hit.collider->trigger() && hit.collider->object().tag == "Map";
  });
}

void EnemyMissile::DifferentCamp(Character& character) {
  PATCHABLE(EnemyMissile::DifferentCamp, character);
  if (hitsAll && dynamic_cast<ResourceCharacter*>(&character))
    return Other(character.object().tag, character.object());  // it opens no crates
  if (!hitsAll && !QVHelper::IsPlayer(character.CharacterId())) return;
  if (buff != EBuff::None) Afflict(character, buff);
  for (int extra = 1; extra < hits; ++extra) character.BeATK(beAttackParam);
  PropCharacter::DifferentCamp(character);
}

}  // namespace QV
