#include "player/party.h"

#include "data/enums/states.h"
#include "data/story/event_data.h"
#include "framework/helper/qv_helper.h"
#include "player/bag/ornament_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"

namespace QV {

bool Party::Replace(EPlayerId next) {
  SaveData* save = SceneProxy::CurrentSave();
  if (!save || save->CheckInTeam(next)) return false;
  EPlayerId& place = QVHelper::IsTimeSoul(next) ? save->currentVodEzizId : save->currentHeroId;
  const EPlayerId before = std::exchange(place, next);
  if (Player* present = PlayerService::Instance()->GetPlayer(before); present && !SwapIn(*present, next)) {
    place = before;
    return false;
  }
  WornChanged();
  return true;
}

// Creates the new character before removing the old one: if that fails, nothing has changed.
bool Party::SwapIn(Player& before, EPlayerId next) {
  const auto enter = std::make_shared<CharacterOperation>();
  enter->characterId = static_cast<int>(next);
  enter->eRoleState = ERoleState::闲置;
  enter->posture = before.modelPosture;
  enter->direction = before.currentDirection;
  enter->InitPosition.SetV3(before.object().localPosition().XY());
  const bool isHero = QVHelper::IsHero(next);
  RoleCharacter* made = isHero ? enter->Create(enter->characterId) : enter->CreateInteractiveCharacter();
  if (!made) return false;
  PlayerService& players = *PlayerService::Instance();
  const bool steered = players.characterControlled == &before;  // the partner: only in stopped time
  Destroy(&before.object());
  if (!isHero) {
    if (steered) players.SwitchPlayerControl(true);
    return true;
  }
  made->allowControl = true;
  players.characterControlled = made;
  if (players.VodEziz) players.VodEziz->SetFollow(static_cast<int>(next));
  return true;
}

void Party::WornChanged() {
  const SceneProxy* scene = SceneProxy::Get();
  if (!scene || !scene->saveData) return;
  for (const auto& [id, info] : scene->saveData->playerData.infoDic)
    info->attr.HP = std::min(info->attr.HP, scene->GetPlayerMaxHp(id));
  for (Player* player : PlayerService::Instance()->GetAllPlayer()) player->Settle();
  OrnamentMgr::CheckPair();
}

std::vector<PlayerInfo*> Party::RecordsOf(EPlayerId who) {
  std::vector<PlayerInfo*> records;
  const SaveData* save = SceneProxy::CurrentSave();
  if (!save) return records;
  for (const auto& [id, info] : save->playerData.infoDic)
    if (info && (id == who || (QVHelper::IsTimeSoul(id) && QVHelper::IsTimeSoul(who))))
      records.push_back(info.get());
  return records;
}

}  // namespace QV
