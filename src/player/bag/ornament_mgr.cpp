#include "player/bag/ornament_mgr.h"

#include "data/config/qv_config.h"
#include "data/enums/items.h"
#include "data/enums/players.h"
#include "engine/core/log.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/party.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

constexpr float kPairDistance = 4;

const PerRun OrnamentMgr::perRun_(ornamentCombination, xingYingEffect);

void OrnamentMgr::OnStart() { Party::WornChanged(); }

void OrnamentMgr::CheckPair() {
  const SceneProxy* scene = SceneProxy::Get();
  if (!scene || !scene->saveData) return;
  const auto wears = [scene](EPlayerId who, EItemId item) {
    const OrnamentInfo* worn = scene->GetPlayerOrnament(who);
    return worn && worn->CheckContain(static_cast<std::uint32_t>(item));
  };
  const EPlayerId partner = scene->saveData->currentVodEzizId;
  const bool pair = (wears(EPlayerId::瓦德, EItemId::影) && wears(partner, EItemId::形)) ||
                    (wears(EPlayerId::瓦德, EItemId::形) && wears(partner, EItemId::影));
  if (pair == (ornamentCombination == EOrnamentCombination::形影)) return;
  ornamentCombination = pair ? EOrnamentCombination::形影 : EOrnamentCombination::None;
  const std::string news = pair ? "开启形影" : "解除形影";
  Log(news);
  if (QVConfig::showDebug) UIService::Instance()->ShowFloatText(news, 0);
  XingYing(pair);
}

void OrnamentMgr::CheckDistance(float apart) {
  if (ornamentCombination == EOrnamentCombination::形影) XingYing(apart <= kPairDistance);
}

void OrnamentMgr::XingYing(bool flag) {
  xingYingEffect = flag;
  const PlayerService& players = *PlayerService::Instance();
  const float toPartner = players.GetVector3VadToDiru().z;
  const auto point = [flag](const Player* player, float angle) {
    if (!player || !player->xingYingPoint) return;
    player->xingYingPoint->SetLocalRotation(Quat::AboutZ(angle));
    player->xingYingPoint->SetActive(flag);
  };
  point(players.Hero.get(), toPartner);
  point(players.VodEziz.get(), toPartner + 180);
}

}  // namespace QV
