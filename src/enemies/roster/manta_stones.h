// What the great manta sends against its enemies: stones and a ray.
#pragma once

#include "actors/camp_attack.h"
#include "actors/skill_range.h"
#include "data/characters/attack.h"

namespace QV {

class RoleCharacter;

// Falls where its mark is, hurts who stands there, and lies there for a while. Lightning bursts it, in the air too: that
// harms everybody around, the manta too.
class StoneAttack : public GroundAttack {
 public:
  RECORD(StoneAttack)
  void Init(RoleCharacter& attacker, const EnemySkill& enemySkill);
  void Explode();
  void DestroySelf(bool setActive);

  void Shatter() override;
  void OnMessage(std::string_view name, const Value& argument) override;

 private:
  enum class Motion { Falls = 1, Bursts = 3 };
  void Show(Motion motion);
  Routine Deactive();
  Object* DrawRange(const std::string& name, float radius, const Color& color) const;
  Ref<RoleCharacter> attacker;
  EnemySkill enemySkill;
  Ref<SkillRange> skillRange;        // until it has landed
  Ref<Object> meshHit, meshExplode;  // how far it reaches, as developers see it
};

// Sweeps from one place to another, faster and faster. Its child "aim" is where it strikes, "shootObj" is turned there,
// with the beam in it, which is a unit long.
class FuFenLazer : public Component {
 public:
  RECORD(FuFenLazer)
  void Init(Vec3 posStart, Vec3 posEnd);

 private:
  Routine SwipLaser(Vec3 posStart, Vec3 posEnd);
  void UpdateShape();
};

}  // namespace QV
