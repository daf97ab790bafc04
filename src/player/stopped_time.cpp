#include "player/stopped_time.h"

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/save/save_data.h"
#include "data/tables/table_service.h"
#include "engine/core/patch.h"
#include "framework/event_types.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr float kChangePlaces = 0.1f;  // seconds, in which nobody is driven

void Transpose(const Player* driven) {
  VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  if (partner && driven) partner->ReleaseAttack(kTransposition, {driven->CharacterId()});
}

}  // namespace

void StoppedTime::Begin() {
  PATCHABLE(StoppedTime::Begin);
  course_.Run(PlayerService::Instance(), Pass());
}

void StoppedTime::End() {
  PATCHABLE(StoppedTime::End);
  course_.Run(PlayerService::Instance(), Return());
}

void StoppedTime::Stop() {
  PATCHABLE(StoppedTime::Stop);
  course_.Stop();
  secondsLeft = 0;
  QVConfig::cameraTimeStopLock = false;
}

Routine StoppedTime::Pass() {
  PATCHABLE_ROUTINE(StoppedTime::Pass);
  PlayerService& players = *PlayerService::Instance();
  QVConfig::cameraTimeStopLock = true;
  if (!QVConfig::stopTimeForce && players.VodEziz) {
    players.VodEziz->SetSequentState(ERoleState::闲置);
    Transpose(players.VodEziz.get());
  }
  co_await Seconds{kChangePlaces};
  QVConfig::cameraTimeStopLock = false;
  if (QVConfig::stopTimeExtra && players.VodEziz) {
    players.VodEziz->object().SetLocalScale({});
    players.VodEziz->SetSequentState(kSmokeShell, {ERoleState::闲置, players.VodEziz->object().position()});
  }
  if (QVConfig::stopTimeForce) co_return;

  const float second = TableService::Instance()->GetKeSecond();
  for (;;) {
    const SceneProxy* scene = SceneProxy::Get();
    if (!scene || !scene->saveData || scene->saveData->playerData.keCount <= 0) break;
    float& ke = scene->saveData->playerData.keCount;
    secondsLeft = ke * second;
    Game::Get()->SendNotification(QVEventType::CV_KE_REFRESH);
    ke -= 1;
    co_await Seconds{second};
  }
  players.StopTime(false, false);
}

Routine StoppedTime::Return() {
  PATCHABLE_ROUTINE(StoppedTime::Return);
  PlayerService& players = *PlayerService::Instance();
  secondsLeft = 0;
  QVConfig::cameraTimeStopLock = true;
  if (!QVConfig::stopTimeForce) Transpose(players.Hero.get());
  co_await Seconds{kChangePlaces};
  players.FinishTimeStop();
}

}  // namespace QV
