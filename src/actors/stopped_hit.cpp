#include "actors/stopped_hit.h"

#include "app/host/game.h"
#include "engine/core/random.h"
#include "framework/event_types.h"
#include "fx/go_cache_service.h"

namespace QV {

Object* MarkStoppedHit(const Character& struck) {
  Notify(QVEventType::CV_TIMESTOP_HITCOUNT, true);
  Object* cut = GoCacheService::Instance()->GetEffectTimeStopAttackRemain();
  if (!cut) return nullptr;
  cut->SetActive(true);
  cut->SetPosition(struck.object().position() + Vec3{Random(-0.1f, 0.1f), Random(-0.1f, 0.25f) + 0.7f, 0});
  cut->SetAngle(Random(0, 360));
  cut->SetLocalScale({1, 1, 1});
  return cut;
}

}  // namespace QV
