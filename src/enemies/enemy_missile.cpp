#include "enemies/enemy_missile.h"

#include "data/enums/fighting.h"
#include "enemies/enemy_states.h"
#include "framework/helper/qv_helper.h"

namespace QV {

namespace {
enum Motions { kUpwards = 1, kDownwards = 2 };
}  // namespace

std::string EnemyMissile::GetModelPath() const {
  return "Animation\\角色\\Prop\\" + CharacterName() + "\\model";
}

void EnemyMissile::OnAwake() {
  PropCharacter::OnAwake();
  autoDestroy = true;
}

void EnemyMissile::Shooting(float angle, float speed, float time, const std::shared_ptr<BeAttackParam>& hit) {
  const Vec2 course = Direction(angle);
  liveTime = time;
  beAttackParam = hit;
  object().tag = QVHelper::IsPlayer(hit->GetAttackerId()) ? "Player" : "Enemy";
  object().SetLocalRotation(Quat::AboutZ(lies ? 0 : angle + turned));
  PlayMotion(static_cast<EMotion>(course.y >= 0 ? kUpwards : kDownwards), 1);
  if (flips) {
    const Vec3 size = object().localScale();
    const bool right = std::abs(std::remainder(angle, 360.0f)) <= 90;
    object().SetLocalScale({size.x, right ? -std::abs(size.y) : std::abs(size.y), size.z});
  }
  if (delay > 0)
    Run(SetOff(course * speed));
  else
    Fly(course * speed);
}

Routine EnemyMissile::SetOff(Vec3 speed) {
  const Ref<CircleCollider> point = object().Get<CircleCollider>();
  if (point) point->SetEnabled(false);
  co_await Seconds{delay};
  if (point) point->SetEnabled(true);
  Fly(speed);
}

void EnemyMissile::DifferentCamp(Character& character) {
  if (!QVHelper::IsPlayer(character.CharacterId())) return;
  if (buff != EBuff::None) Afflict(character, buff);
  for (int extra = 1; extra < hits; ++extra) character.BeATK(beAttackParam);
  PropCharacter::DifferentCamp(character);
}

void EnemyMissile::Other(const std::string& tag, Object& node) {
  if (passesWalls) return PropCharacter::Other(tag, node);
  object().SetActive(false);
}

}  // namespace QV
