#include "player/hero/doll_marks.h"

#include "data/config/qv_config.h"
#include "data/tables/table_service.h"
#include "enemies/enemy.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/graphics/particle_system.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"

namespace QV {

REGISTER(DollMark, DollNeed, DollBNeed, DollExplodeRemain)

namespace {

constexpr float kPale = 0.248f, kFadeTime = 0.3f;
constexpr float kBoomAfter = 0.2f, kBoomStays = 3;
constexpr float kHarmEvery = 0.5f;
constexpr Color kChartColor{0, 0, 1, 1};

Routine ShowBoom(std::shared_ptr<Template> boom, Vec3 place) {
  co_await Seconds{kBoomAfter};
  if (!boom) co_return;
  Object* shown = boom->Make(nullptr);
  shown->SetPosition(place);
  World::Get().Destroy(shown, kBoomStays);
}

}  // namespace

// --- The circle

void DollMark::OnCreate() {
  PATCHABLE(DollMark::OnCreate);
  fz = QVHelper::FindChildNodeComponent<SpriteRenderer>(&object(), "法阵");
  xz = QVHelper::FindChildNode(&object(), "旋转向心粒子");
  bw = QVHelper::FindChildNode(&object(), "波纹");
  ShowCircle(kPale);
}

void DollMark::Birth() {
  PATCHABLE(DollMark::Birth);
  lifetime = 0;
  CanBoomByPlayer = true;
  isDie = false;
  ShowCircle(kPale);
  ShowAround(true);
}

void DollMark::ShowCircle(float alpha) {
  PATCHABLE(DollMark::ShowCircle, alpha);
  if (fz) fz->color = {1, 1, 1, alpha};
}

void DollMark::ShowAround(bool shown) {
  PATCHABLE(DollMark::ShowAround, shown);
  for (const Ref<Object>& part : {xz, bw})
    if (part) part->SetActive(shown);
}

void DollMark::OnUpdate() {
  PATCHABLE(DollMark::OnUpdate);
  lifetime += FrameTime();
  if (lifetime <= lifetimeMax || isDie) return;
  CanBoomByPlayer = false;
  BoomForce();
}

void DollMark::Boom() {
  PATCHABLE(DollMark::Boom);
  if (CanBoomByPlayer) BoomForce();
}

void DollMark::BoomForce() {
  PATCHABLE(DollMark::BoomForce);
  isDie = true;
  for (const Ref<Object>& part : {xz, bw})
    if (auto* particles = part ? part->Get<ParticleSystem>() : nullptr) particles->Stop();
  Run(Stop());
}

Routine DollMark::Fade() {
  PATCHABLE_ROUTINE(DollMark::Fade);
  for (float time = 0; time < kFadeTime; time += FrameTime()) {
    ShowCircle(colorCurve.At(time));
    co_await NextFrame{};
  }
  ShowCircle(0);
}

Routine DollNeed::Stop() {
  PATCHABLE_ROUTINE(DollNeed::Stop);
  NotBuilt("MeshCut");  // the circle breaks to pieces
  Run(ShowBoom(boom, object().position()));
  co_await Fade();
  ShowAround(false);
  object().SetActive(false);
}

Routine DollMark::Stop() {
  PATCHABLE_ROUTINE(DollMark::Stop);
  ShowAround(false);
  co_await Fade();
  object().SetActive(false);
}

// --- The fire

void DollExplodeRemain::Init(int everyHarm) {
  PATCHABLE(DollExplodeRemain::Init, everyHarm);
  activeTime = TableService::Instance()->GetDollExplodeRemainTime();
  harm = everyHarm;
}

void DollExplodeRemain::OnEnable() {
  PATCHABLE(DollExplodeRemain::OnEnable);
  timeCount = harmInterval = 0;
  if (QVConfig::chartEnable)
    meshGo =
        QVGraphic::DrawMeshOval(GoCacheService::Instance()->GetCacheParent(ECacheFolder::None),
                                "娃娃燃烧范围" + std::to_string(World::Get().GameTime()), object().position(),
                                hitRangeX, hitRangeX / QVConfig::ovalLWColliderRatio, kChartColor);
}

void DollExplodeRemain::OnDisable() {
  PATCHABLE(DollExplodeRemain::OnDisable);
  if (meshGo) Destroy(meshGo.get());
}

void DollExplodeRemain::OnUpdate() {
  PATCHABLE(DollExplodeRemain::OnUpdate);
  if (QVConfig::stopTimeSign) return;
  timeCount += FrameTime();
  harmInterval += FrameTime();
  if (timeCount >= activeTime) return object().SetActive(false);
  if (harmInterval <= kHarmEvery) return;
  harmInterval = 0;
  constexpr int kNobody = 0;
  for (RoleCharacter* enemy : QVGraphic::GetColliderRoleInOval(
           object().position(), hitRangeX, hitRangeX / QVConfig::ovalLWColliderRatio, {"Enemy"}))
    enemy->DirectHarm(harm, kNobody);
}

}  // namespace QV
