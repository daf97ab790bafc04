/*
 * Finds the parts of a ground marker by name, scales them to an attack and switches them on. Init
 * has to come before Show and MoveTarget, since it looks up the parts and stores which of them
 * Show may activate. A part that the template lacks stays null and is skipped.
 */
#include "actors/skill_range.h"

#include "framework/geometry/map_plane.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "fx/sorting.h"

namespace QV {

namespace {

void Show(const Ref<Object>& part, bool shown) {
  if (part) part->SetActive(shown);
}

}  // namespace

void SkillRange::FindParts() {
  // The template scales are read on the first call only. Init changes the circle's scale, so a
  // later reading would multiply it again.
  if (std::exchange(initiated, true)) return;
  skillCircle = object().Find("作用区域");
  skillTarget = object().Find("准镜指示");
  skillArrow = object().Find("箭头指示");
  skillArrowBody = skillArrow ? skillArrow->Find("尾部") : nullptr;
  skillArrowHead = skillArrowBody ? skillArrowBody->Find("ArrowIndicator") : nullptr;
  if (skillCircle) SetOrder(*skillCircle, MapPlane::Order(60));
  for (const Ref<Object>& part : {skillArrowHead, skillTarget})
    if (part) SetOrder(*part, MapPlane::Order(61));
  if (skillTarget) skillTargetScale = skillTarget->localScale().y;
  if (skillCircle) skillCircleScale = skillCircle->localScale().y;
}

void SkillRange::Init(Vec3 pos, float attackRange, bool showCircle, bool showArrow, bool showTarget) {
  showCircle_ = showCircle;
  showArrow_ = showArrow;
  showTarget_ = showTarget;
  FindParts();
  object().SetPosition(pos);
  // With a template scale of 2 and a range of 3, x becomes 6 and y becomes 6 divided by the
  // texture ratio.
  if (showCircle && skillCircle)
    skillCircle->SetLocalScale(Vec3{1, 1 / MapPlane::ovalLWTextureRatio, 1} *
                               (skillCircleScale * attackRange));
  object().SetActive(true);
}

void SkillRange::Show(float attackLen, float attackWidth, float attackAngle) {
  if (showTarget_ && skillTarget)
    skillTarget->SetLocalScale(Vec3{1, 1, 1} * (skillTargetScale * attackWidth));
  if (showArrow_ && skillArrowBody) {
    skillArrowBody->SetLocalRotation(Quat::AboutZ(attackAngle));
    skillArrowBody->SetLocalScale({attackLen, attackWidth, 1});
  }
  QV::Show(skillCircle, showCircle_);
  QV::Show(skillArrowBody, showArrow_);
  QV::Show(skillTarget, showTarget_);
}

Vec3 SkillRange::MoveTarget(float attackLen, float hl, float vl) {
  if (!skillTarget) return object().position();
  Vec3 place = skillTarget->localPosition() + Vec3{hl, vl} * 2;
  // The limit depends on the angle, so it is worked out for the new place before that is pulled
  // back.
  const float reach = QVGraphic::GetOvalLen(attackLen, QVGraphic::LineToStartXAngle({}, place));
  if (place.Length() > reach) place = place.Normalized() * reach;
  skillTarget->SetLocalPosition(place);
  return skillTarget->position();
}

void SkillRange::Deactive() { object().SetActive(false); }

SkillRange* ShowReach(int characterId, Vec3 place, float reach) {
  Object* marker = GoCacheService::Instance()->GetSkillRange(characterId);
  auto* range = marker ? marker->Get<SkillRange>() : nullptr;
  if (!range) return nullptr;
  range->Init(place, reach, true, false, false);
  // Only the circle was chosen, so these zero sizes are not used.
  range->Show(0, 0, 0);
  return range;
}

}  // namespace QV
