// The mark on the ground that shows where an attack will land: an oval, an arrow, or a target that can be steered. Its
// parts are hidden in the template; Show shows those that Init chose.
#pragma once

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class SkillRange : public Component {
 public:
  RECORD(SkillRange)

  void Init(Vec3 pos, float attackRange, bool showCircle, bool showArrow, bool showTarget);
  void Show(float attackLen, float attackWidth, float attackAngle);
  // Moves the target by the stick, within the oval; returns its place in the world.
  Vec3 MoveTarget(float attackLen, float hl, float vl);
  void Deactive();  // hides the mark

 private:
  void FindParts();
  Ref<Object> skillArrow, skillArrowHead, skillArrowBody, skillTarget, skillCircle;
  float skillTargetScale = 1, skillCircleScale = 1;  // as the template has them
  bool initiated = false;
  bool showCircle_ = false, showArrow_ = false, showTarget_ = false;
};

// Lends a mark that shows how far a character's attack reaches around a place. Null when there is none.
SkillRange* ShowReach(int characterId, Vec3 place, float reach);

}  // namespace QV
