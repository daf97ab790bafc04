#include "actors/character.h"

namespace QV {

REGISTER(Character)

void Character::InitCollider() {
  PATCHABLE(Character::InitCollider);
  bottomCollider = nullptr;
  for (Component* component : object().components()) {
    auto* circle = dynamic_cast<CircleCollider*>(component);
    if (!circle || circle->trigger()) continue;
    bottomCollider = circle;
    return;
  }
}

int Character::CharacterId() const {
  PATCHABLE(Character::CharacterId);
  return 0;
}

float Character::GetColliderRadius(bool hasSpace) const {
  PATCHABLE(Character::GetColliderRadius, hasSpace);
  if (!bottomCollider) return 0;
  return bottomCollider->radius() - (hasSpace ? 0.03f : 0);
}

}  // namespace QV
