#include "player/hero/doll_marks.h"

#include "actors/running_time.h"
#include "data/config/qv_config.h"
#include "data/tables/table_service.h"
#include "enemies/enemy.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/stopped_time.h"

namespace QV {

REGISTER(DollMark, DollNeed, DollBNeed, FaZhenAni, DollExplodeRemain)

namespace {

constexpr float kTilt = 30;  // degrees
constexpr float kHarmEvery = 0.5f;

}  // namespace

// --- The circle

void DollMark::Birth() {
  PATCHABLE(DollMark::Birth);
  BreakRect::Birth();
  ShowAround(true);
  if (auto* circle = object().FirstInChildren<FaZhenAni>()) circle->Play();
}

void DollMark::ShowAround(bool shown) {
  PATCHABLE(DollMark::ShowAround, shown);
  for (const char* part : {"旋转向心粒子", "波纹"})
    if (Object* particles = object().Child(part)) particles->SetActive(shown);
}

Routine DollMark::Stop() {
  PATCHABLE_ROUTINE(DollMark::Stop);
  ShowAround(false);
  co_await Light();
  object().SetActive(false);
}

Routine DollNeed::Stop() {
  PATCHABLE_ROUTINE(DollNeed::Stop);
  ShowAround(false);
  co_await BreakRect::Stop();
  object().SetActive(false);
}

void FaZhenAni::Play() {
  PATCHABLE(FaZhenAni::Play);
  time = 0;
  play = true;
}

void FaZhenAni::OnUpdate() {
  PATCHABLE(FaZhenAni::OnUpdate);
  if (!play) return;
  time += FrameTime();
  const float size = sizeCurve.At(time);
  object().SetLocalScale({size, size, size});
  rotationz += rotationspeedCurve.At(time);
  object().SetLocalRotation(Quat::Euler(kTilt, 0, rotationz));
}

// --- The fire

void DollExplodeRemain::Init(int everyHarm) {
  PATCHABLE(DollExplodeRemain::Init, everyHarm);
  activeTime = TableService::Instance()->GetDollExplodeRemainTime();
  harm = everyHarm;
}

void DollExplodeRemain::OnEnable() {
  PATCHABLE(DollExplodeRemain::OnEnable);
  meshGo = OutlineOval("娃娃燃烧范围" + std::to_string(World::Get().GameTime()), object().position(),
                       hitRangeX, hitRangeX / QVConfig::ovalLWColliderRatio);
}

void DollExplodeRemain::OnDisable() {
  PATCHABLE(DollExplodeRemain::OnDisable);
  if (meshGo) Destroy(meshGo.get());
}

void DollExplodeRemain::OnUpdate() {
  PATCHABLE(DollExplodeRemain::OnUpdate);
  const float step = RunningStep(FrameTime());
  timeCount += step;
  harmInterval += step;
  if (timeCount >= activeTime) return object().SetActive(false);
  if (harmInterval <= kHarmEvery) return;
  harmInterval = 0;
  constexpr int kNobody = 0;
  for (RoleCharacter* enemy : QVGraphic::GetColliderRoleInOval(
           object().position(), hitRangeX, hitRangeX / QVConfig::ovalLWColliderRatio, {"Enemy"}))
    enemy->DirectHarm(harm, kNobody);
}

}  // namespace QV
