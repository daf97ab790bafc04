// The doll weapon: an oval shows where the doll will land, and releasing the button throws it. Dolls take the place
// of bullets.
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "fx/go_cache_service.h"
#include "player/hero/doll.h"
#include "player/hero/gun_target.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"

namespace QV {

namespace {

constexpr int kDraw = 19, kAim = 20, kThrow = 21;  // actions; kThrow also puts the weapon away
constexpr float kShownRange = 3, kDollRadius = 0.15f;

bool IsFree(Vec3 place) {
  return !QVGraphic::CastCircleBlock(nullptr, place.XY(), kDollRadius, QVConfig::blockTagMap);
}

}  // namespace

class VadStateDoll : public VadStateAim {
 public:
  bool targetIconEnable = false;  // the doll can land at the sight

  void AimMotion(bool motionEnd) override {
    VadStateAim::AimMotion(motionEnd);
    HoldAim(kAim, motionEnd);
  }

  // True when a doll is ready or only has to explode first.
  bool CheckBullet(int need) const override { return GoCacheService::Instance()->CheckDollAvailable(); }

  void CreateTarget() override {
    TakeTarget(GoCacheService::Instance()->GetAimDoll());
    if (auto* sight = targetIcon ? targetIcon->Get<GunTarget>() : nullptr) sight->SetOvalRange(kShownRange);
  }

  void EnableTargetIcon() override {
    if (!targetIcon) return;
    targetIconEnable = IsFree(targetIcon->position());
    const auto show = [this](const char* part, bool shown) {
      if (Object* node = targetIcon->Find(part)) node->SetActive(shown);
    };
    show("CircleIndicatorEnable", targetIconEnable);
    show("CircleIndicatorDisable", !targetIconEnable);
  }

  void DrawMotion() override { PlayAction(kDraw); }

  void AimTarget(bool active) override {
    if (!active) {
      finishShooting = true;
      return PlayAction(kThrow);
    }
    if (!CheckBullet(1)) return;
    InitTarget();
    HideUI();
    ShowState(GunTarget::Throwing);
  }

  void AimShooting() override {
    const Vec3 place = targetIcon ? targetIcon->position() : GetTargetPos(true);
    if (!targetIcon) targetIconEnable = IsFree(place);
    Doll* doll =
        targetIconEnable && CheckShootingCD(Shot()) ? GoCacheService::Instance()->GetDoll() : nullptr;
    if (!doll) return Idle();
    ShootingMotion(kThrow);
    doll->object().SetLocalScale({1, 1, 1});
    doll->object().SetPosition(hero->object().position());
    doll->object().SetActive(true);
    doll->Drop(place, std::dynamic_pointer_cast<PlayerPhysics>(attackData));
    Notify(QVEventType::CV_VAD_CD_DOLL, doll->dollIndex, Shot().loadTime);
  }
};

std::unique_ptr<StateSequent> DollThrow() { return std::make_unique<VadStateDoll>(); }

}  // namespace QV
