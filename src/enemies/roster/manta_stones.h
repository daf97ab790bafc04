// Attacks of the great manta: stones and a laser.
#pragma once

#include "actors/camp_attack.h"
#include "actors/skill_range.h"
#include "data/characters/attack.h"

namespace QV {

class RoleCharacter;

// A stone that falls on its mark, hurts players there, and stays for a while. Lightning explodes it, even in the air;
// the explosion harms everybody near, the manta too.
class StoneAttack : public GroundAttack {
 public:
  RECORD(StoneAttack)
  void Init(RoleCharacter& attacker, const EnemySkill& enemySkill);
  void Explode();
  void DestroySelf(bool setActive);

  void Shatter() override;

 private:
  enum class Motion { Falls = 1, Bursts = 3 };
  void Show(Motion motion);
  Routine Deactive();
  Object* DrawRange(const std::string& name, float radius, const Color& color) const;
  Ref<RoleCharacter> attacker;
  bool bursts = false;
  EnemySkill enemySkill;
  Ref<SkillRange> skillRange;        // the mark; hidden after the landing
  Ref<Object> meshHit, meshExplode;  // outlines of both ranges for debugging
};

// A laser that sweeps from one place to another, faster and faster. Its child "aim" is the place it hits; "shootObj"
// holds the beam, one unit long, and is turned and stretched to "aim".
class FuFenLazer : public Component {
 public:
  RECORD(FuFenLazer)
  void Init(Vec3 posStart, Vec3 posEnd);

 private:
  Routine SwipLaser(Vec3 posStart, Vec3 posEnd);
  void UpdateShape();
};

}  // namespace QV
