#include "player/player_service.h"

#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "engine/graphics/screen.h"
#include "story/host/event_mgr.h"
#include "ui/screen/ui_service.h"

namespace QV {

REGISTER(PlayerService)
bool QVConfig::stopTimeSign = false, QVConfig::stopTimeForce = false, QVConfig::stopTimeExtra = false;
bool QVConfig::cameraTimeStopLock = false, QVConfig::chatSign = false;
static const PerRun perRun(QVConfig::stopTimeSign, QVConfig::stopTimeForce, QVConfig::stopTimeExtra,
                           QVConfig::cameraTimeStopLock, QVConfig::chatSign);

namespace {
constexpr float kSeenAcross = 9;  // units that always fit on the screen
constexpr float kMostBack = 2;
}  // namespace

void PlayerService::Resetting() {
  PATCHABLE(PlayerService::Resetting);
  Hero = VodEziz = nullptr;
}

bool PlayerService::CheckControllable() {
  PATCHABLE(PlayerService::CheckControllable);
  if (AnyEventRuns()) return false;
  return !UIService::IsGlobalOpened() && !UIService::Instance()->HasFuntionUIOpened();
}

Player* PlayerService::GetPlayer(EPlayerId playerId) const {
  PATCHABLE(PlayerService::GetPlayer, playerId);
  for (Player* player : {Hero.get(), VodEziz.get()})
    if (player && player->playerId == playerId) return player;
  return nullptr;
}

void PlayerService::AddExp(int exp) {
  PATCHABLE(PlayerService::AddExp, exp);
  NotBuilt("Player::UpdateLevel");
}

void PlayerService::StopTime(bool stop, bool forced) {
  PATCHABLE(PlayerService::StopTime, stop, forced);
  NotBuilt("PlayerService::StopTime");
}

std::optional<Vec3> PlayerService::GetControllerPos() {
  PATCHABLE(PlayerService::GetControllerPos);
  if (!characterControlled) return {};
  const Object* model = characterControlled->modelParent.get();
  Vec3 place = (model ? *model : characterControlled->object()).position();
  place.z = 0;
  if (!Hero || !VodEziz) return place;

  const Vec3 apart = Hero->object().position() - VodEziz->object().position();
  const Vec2 screen = ScreenSize();
  const float tooWide = std::abs(apart.x) - kSeenAcross;
  const float tooHigh = std::abs(apart.y) - kSeenAcross * screen.y / screen.x;
  const float excess = tooWide > 0 ? tooWide : tooHigh;
  if (excess > 0) place.z = -std::min(excess, kMostBack);
  return place;
}

}  // namespace QV
