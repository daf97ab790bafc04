#include "player/hero/doll_throw.h"

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/doll.h"
#include "player/hero/gun_target.h"
#include "player/hero/hero.h"

namespace QV {

namespace {

constexpr int kDraw = 19, kAim = 20, kThrow = 21;  // actions; the last one puts away too
constexpr float kShownRange = 3, kDollRadius = 0.15f;

bool IsFree(Vec3 place) {
  return !QVGraphic::CastCircleBlock(nullptr, place.XY(), kDollRadius, QVConfig::blockTagMap);
}

}  // namespace

bool VadStateDoll::CheckBullet(int need) const {
  PATCHABLE(VadStateDoll::CheckBullet, need);
  return GoCacheService::Instance()->CheckDollAvailable();
}

void VadStateDoll::CreateTarget() {
  PATCHABLE(VadStateDoll::CreateTarget);
  TakeTarget(GoCacheService::Instance()->GetAimDoll());
  if (auto* sight = targetIcon ? targetIcon->Get<GunTarget>() : nullptr) sight->SetOvalRange(kShownRange);
}

void VadStateDoll::EnableTargetIcon() {
  PATCHABLE(VadStateDoll::EnableTargetIcon);
  if (!targetIcon) return;
  targetIconEnable = IsFree(targetIcon->position());
  const auto show = [this](const char* part, bool shown) {
    if (Object* node = QVHelper::FindChildNode(targetIcon.get(), part)) node->SetActive(shown);
  };
  show("CircleIndicatorEnable", targetIconEnable);
  show("CircleIndicatorDisable", !targetIconEnable);
}

void VadStateDoll::DrawMotion() {
  PATCHABLE(VadStateDoll::DrawMotion);
  PlayAction(kDraw);
}

void VadStateDoll::AimMotion(bool motionEnd) {
  PATCHABLE(VadStateDoll::AimMotion, motionEnd);
  VadStateAim::AimMotion(motionEnd);
  HoldAim(kAim, motionEnd);
}

void VadStateDoll::AimTarget(bool active) {
  PATCHABLE(VadStateDoll::AimTarget, active);
  if (!active) {
    finishShooting = true;
    return PlayAction(kThrow);
  }
  if (!CheckBullet(1)) return;
  InitTarget();
  HideUI();
  ShowState(GunTarget::Throwing);
}

void VadStateDoll::AimShooting() {
  PATCHABLE(VadStateDoll::AimShooting);
  const Vec3 place = targetIcon ? targetIcon->position() : GetTargetPos(true);
  if (!targetIcon) targetIconEnable = IsFree(place);
  Doll* doll = targetIconEnable && CheckShootingCD(Shot()) ? GoCacheService::Instance()->GetDoll() : nullptr;
  if (!doll) return Idle();
  ShootingMotion(kThrow);
  doll->object().SetLocalScale({1, 1, 1});
  doll->object().SetPosition(hero->object().position());
  doll->object().SetActive(true);
  doll->Drop(place, std::dynamic_pointer_cast<PlayerPhysics>(attackData));
  Game::Get()->SendNotification(QVEventType::CV_VAD_CD_DOLL, Value::List{doll->dollIndex, Shot().loadTime});
}

}  // namespace QV
