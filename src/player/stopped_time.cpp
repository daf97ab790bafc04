#include "player/stopped_time.h"

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "data/tables/table_service.h"
#include "engine/core/run.h"
#include "framework/event_types.h"
#include "player/hero/hero.h"
#include "player/hero/shooting.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

const PerRun perRun([] { StoppedTime::Enter(StoppedTime::Phase::Runs); });

constexpr float kSwapSeconds = 0.1f;  // nobody is controlled meanwhile

void Transpose(const Player* driven) {
  VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  if (partner && driven) partner->ReleaseAttack(kTransposition, {driven->CharacterId()});
}

}  // namespace

void StoppedTime::Enter(Phase next) {
  QVConfig::stopTimeSign = next != Phase::Runs;
  QVConfig::stopTimeForce = next == Phase::Forced;
  QVConfig::cameraTimeStopLock = next == Phase::ChangingPlaces;
  if (next == Phase::Runs) QVConfig::stopTimeExtra = false;
}

bool StoppedTime::IsOn() { return QVConfig::stopTimeSign; }

bool StoppedTime::IsForced() { return QVConfig::stopTimeForce; }

bool StoppedTime::IsChangingPlaces() { return QVConfig::cameraTimeStopLock; }

bool StoppedTime::IsPartnerHidden() { return IsOn() && QVConfig::stopTimeExtra; }

bool StoppedTime::IsWithoutCooldowns() { return IsOn() && !IsPartnerHidden(); }

void StoppedTime::Begin() { course_.Run(PlayerService::Instance(), Pass()); }

void StoppedTime::End() {
  isEnding = true;
  VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  if (partner && IsPartnerHidden()) {
    partner->object().SetLocalScale({1, 1, 1});
    partner->SetSequentState(kSmokeShell, {ERoleState::闲置, partner->object().position()});
  } else if (partner) {
    partner->SetSequentState(ERoleState::闲置);
  }
  course_.Run(PlayerService::Instance(), Return());
}

void StoppedTime::Stop() {
  course_.Stop();
  secondsLeft = 0;
  isEnding = false;
  Enter(Phase::Runs);
}

Routine StoppedTime::Pass() {
  PlayerService& players = *PlayerService::Instance();
  if (!IsForced()) {
    Enter(Phase::ChangingPlaces);
    if (players.VodEziz) players.VodEziz->SetSequentState(ERoleState::闲置);
    // A dodge continued after the swap would carry him across the room, an aiming hero would keep the camera, and a
    // spinning one would go on with the stick that steers the partner.
    const Hero* hero = players.Hero.get();
    const ERoleState state = hero ? hero->sequentState : ERoleState::闲置;
    if (state == ERoleState::闪避 || state == ERoleState::旋转 ||
        (hero && dynamic_cast<VadStateAim*>(hero->sequentStateHandler)))
      players.Hero->StartIdle();
    Transpose(players.VodEziz.get());
  }
  co_await Seconds{kSwapSeconds};
  if (IsPartnerHidden() && players.VodEziz) {
    players.VodEziz->object().SetLocalScale({});
    players.VodEziz->SetSequentState(kSmokeShell, {ERoleState::闲置, players.VodEziz->object().position()});
  }
  if (IsForced()) co_return;
  Enter(Phase::Stands);

  const float second = TableService::Instance()->GetKeSecond();
  for (;;) {
    SaveData* save = SceneProxy::CurrentSave();
    if (!save || save->playerData.keCount <= 0) break;
    float& ke = save->playerData.keCount;
    secondsLeft = ke * second;
    Notify(QVEventType::CV_KE_REFRESH);
    ke -= 1;
    co_await Seconds{second};
  }
  players.StopTime(false, false);
}

Routine StoppedTime::Return() {
  PlayerService& players = *PlayerService::Instance();
  secondsLeft = 0;
  if (!IsForced()) {
    Enter(Phase::ChangingPlaces);
    Transpose(players.Hero.get());
  }
  co_await Seconds{kSwapSeconds};
  players.FinishTimeStop();
}

}  // namespace QV
