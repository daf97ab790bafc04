#include "player/hero/doll_marks.h"

#include "actors/running_time.h"
#include "data/config/qv_config.h"
#include "data/tables/table_service.h"
#include "enemies/enemy.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"

namespace QV {

namespace {

constexpr float kTiltDegrees = 30;
constexpr float kBurnInterval = 0.5f;

}  // namespace

// A circle that lies tilted on the ground and grows while it rotates.
class FaZhenAni : public Component {
 public:
  Curve sizeCurve, rotationspeedCurve;  // over seconds since Play(); the speed is in degrees per frame
  RECORD(FaZhenAni, sizeCurve, rotationspeedCurve)

  void Play() {
    time = 0;
    play = true;
  }

  void OnUpdate() override {
    if (!play) return;
    time += FrameTime();
    const float size = sizeCurve.At(time);
    object().SetLocalScale({size, size, size});
    rotationz += rotationspeedCurve.At(time);
    object().SetLocalRotation(Quat::Euler(kTiltDegrees, 0, rotationz));
  }

 private:
  float time = 0, rotationz = 0;
  bool play = false;
};

// The circle of dolls on upgrade line 1: breaks to pieces.
class DollNeed : public DollMark {
 public:
  RECORD(DollNeed)

 protected:
  Routine Stop() override {
    ShowAround(false);
    co_await BreakRect::Stop();
    object().SetActive(false);
  }
};

// The circle of dolls on upgrade line 2: fades.
class DollBNeed : public DollMark {
 public:
  RECORD(DollBNeed)
};

// --- The circle

void DollMark::Birth() {
  BreakRect::Birth();
  ShowAround(true);
  if (auto* circle = object().FirstInChildren<FaZhenAni>()) circle->Play();
}

void DollMark::ShowAround(bool shown) {
  for (const char* part : {"旋转向心粒子", "波纹"})
    if (Object* particles = object().Child(part)) particles->SetActive(shown);
}

Routine DollMark::Stop() {
  ShowAround(false);
  co_await Light();
  object().SetActive(false);
}

// --- The fire

void DollExplodeRemain::Init(int everyHarm) {
  activeTime = TableService::Instance()->GetDollExplodeRemainTime();
  harm = everyHarm;
}

void DollExplodeRemain::OnEnable() {
  meshGo = OutlineOval("娃娃燃烧范围" + std::to_string(World::Get().GameTime()), object().position(),
                       hitRangeX, hitRangeX / QVConfig::ovalLWColliderRatio);
}

void DollExplodeRemain::OnDisable() {
  if (meshGo) Destroy(meshGo.get());
}

void DollExplodeRemain::OnUpdate() {
  const float step = RunningStep(FrameTime());
  timeCount += step;
  harmInterval += step;
  if (timeCount >= activeTime) return object().SetActive(false);
  if (harmInterval <= kBurnInterval) return;
  harmInterval = 0;
  constexpr int kNobody = 0;
  for (RoleCharacter* enemy : QVGraphic::GetColliderRoleInOval(
           object().position(), hitRangeX, hitRangeX / QVConfig::ovalLWColliderRatio, {"Enemy"}))
    enemy->DirectHarm(harm, kNobody);
}

}  // namespace QV
