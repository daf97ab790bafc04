// What enemies throw in a high arc, and what happens where it lands.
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
  std::function<void()> callBack;  // once, when it lands
  Vec3 targetPos;
  float scale = 1;  // from when it flies

  void Throw(Vec3 targetPos, float scale);
  void Repos(Vec3 targetPos);  // changes its mind

 private:
  Routine Fly();
  RoutineSlot flight;
};

// Burns a while where it lies, then harms everybody around, friend and foe. A child "Sprite" shows it, "高亮" its glow and
// "爆炸范围" how far it reaches.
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
  Ref<Object> meshGo;  // how far it reaches, as developers see it
  Ref<SpriteRenderer> hightLightSprite;
};

// Breaks, and heals everybody around for a while; ten times as well when its tag is "Enemy".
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
