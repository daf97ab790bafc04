// Things that enemies throw in a high arc, with their effect where they land.
#pragma once

#include <functional>

#include "actors/camp_attack.h"
#include "data/characters/attack.h"
#include "engine/graphics/sprite_renderer.h"

namespace QV {

class RoleCharacter;

class ThrowProp : public Component {
 public:
  RECORD(ThrowProp)
  std::function<void()> callBack;  // called once, when it lands
  Vec3 targetPos;
  float scale = 1;  // size during the flight and after it

  void Throw(Vec3 targetPos, float scale);
  void Repos(Vec3 targetPos);  // starts a new flight to another place

 private:
  Routine Fly();
  RoutineSlot flight;
};

// Burns for a while where it lies, then harms everybody around, enemies too. Its children are "Sprite", "高亮" (the
// glow) and "爆炸范围" (the range).
class EnemyBomb : public ThrowProp {
 public:
  RECORD(EnemyBomb)
  void Init(Vec3 targetPos, RoleCharacter& thrower, const EnemySkill& enemySkill);
  Routine Explode();
  void OnDisable() override;

 private:
  void InitExplodeRange();
  void Hurt();
  EnemySkill enemySkill;
  Ref<RoleCharacter> thrower;
  Ref<Object> mainSpriteTrans, explodeRange;
  Ref<Object> meshGo;  // outline of the range for debugging
  Ref<SpriteRenderer> hightLightSprite;
};

// Breaks, and heals everybody around for a while. A bottle with the tag "Enemy" heals ten times as much.
class MedicalBottle : public ThrowProp {
 public:
  Vec3 affectRange{3.2f, 1.2f, 0};
  RECORD(MedicalBottle, affectRange)
  void Init(Vec3 targetPos, const EnemySkill& enemySkill);
  Routine Explode();

 private:
  EnemySkill enemySkill;
};

}  // namespace QV
