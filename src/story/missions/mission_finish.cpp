// What a mission takes, gives and changes when it is finished.
#include <algorithm>

#include "data/config/qv_config.h"
#include "data/enums/game.h"
#include "data/enums/screens.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "engine/core/log.h"
#include "player/bag/bag_mgr.h"
#include "player/player_service.h"
#include "screens/story/ui_dialog.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "ui/screen/widgets.h"
#include "world/map_mgr.h"

namespace QV {

void TrackMission::HandleMissionFinished(const MissionPtr& mission, const MissionFinish& finish) {
  const GroupPtr group = GroupOf(*mission);
  const EMissionType type = group ? group->missionType : EMissionType::None;
  RemoveMission(mission, type);
  const std::string hit = "任务命中：" + (group ? group->name : "") + "/" + mission->name;
  Log(hit);
  if (QVConfig::showDebug) UIService::Instance()->ShowFloatText(hit, 0);
  sceneProxy->saveData->missionInfo.AddLog(mission->groupId, finish.tipFinished);
  for (const MissionConsume& cost : finish.consumeList) Consume(cost);
  Reward(finish);
  if (finish.fixedMov) GameFacade::GetEventMgr()->PlayMovie(finish.fixedMov->eventName);
  if (finish.reset) Reset(*finish.reset);
  if (type == EMissionType::主线 || type == EMissionType::支线) AddNewMission(mission->groupId, finish.next);
  for (const int id : finish.givs) {
    const MissionPtr dropped = sceneProxy->missionData->GetMission(mission->groupId, id);
    if (!dropped) continue;
    RemoveMission(dropped, type);
    Log("放弃任务：" + dropped->name);
  }
  trackMgr->trackFlow->CheckMonitorTask();
  MapMgr* map = GameFacade::GetMapMgr();
  map->RefreshEventObstacle();
  map->RefreshMapMission();
}

// A player who cannot pay in full gives what he has; the mission finishes all the same.
void TrackMission::Consume(const MissionConsume& cost) const {
  BagMgr* bag = GameFacade::GetBagMgr();
  const SaveData& save = *sceneProxy->saveData;
  const auto owned = data::Lookup(save.bagData.items, cost.itemId);
  const int item = std::min(cost.value, owned ? owned->num : 0);
  const int gold = std::min(cost.value, save.playerData.goldCoin);
  switch (cost.consumeType) {
    case EConsumeType::物品:
      if (item < cost.value) Log("任务消耗品不满足要求：" + std::to_string(cost.itemId));
      if (item > 0) bag->DecreaseItemInBag(cost.itemId, item, EItemType::None);
      return;
    case EConsumeType::金钱:
      if (gold > 0) bag->DecreaseItemInBag(0, gold, EItemType::金币);
      return;
    case EConsumeType::Hp:
      if (Player* player = PlayerService::Instance()->GetPlayer(cost.playerId)) player->Weaken(cost.value);
      return;
    case EConsumeType::None:
      return;
  }
}

// During a dialogue, its screen gives the items when it is over.
void TrackMission::Reward(const MissionFinish& finish) const {
  std::vector<std::shared_ptr<ItemData>> items;
  for (const MissionReward& reward : finish.rewardList) {
    switch (reward.rewardType) {
      case EMissionReward::经验:
        items.push_back(ItemData::Create(0, reward.value, EItemType::经验));
        break;
      case EMissionReward::物品:
        items.push_back(ItemData::Create(reward.itemId, reward.value, reward.itemType));
        break;
      case EMissionReward::金钱:
        items.push_back(ItemData::Create(0, reward.value, EItemType::金币));
        break;
      case EMissionReward::属性:
        sceneProxy->SetStyleAttribute(reward.attributeType, reward.value);
        break;
      case EMissionReward::好感度:
        sceneProxy->AddHaoGanDu(static_cast<int>(reward.npcId), reward.value);
        break;
      case EMissionReward::Hp:
        if (Player* player = PlayerService::Instance()->GetPlayer(reward.playerId))
          player->AddHP(reward.value, true);
        break;
      case EMissionReward::None:
        break;
    }
  }
  if (items.empty()) return;
  BagMgr* bag = GameFacade::GetBagMgr();
  if (auto* dialog = dynamic_cast<UIDialog*>(UIService::Instance()->GetUIBaseByName(UIName::UIDialog)))
    dialog->AddRewardItems(items, finish.showRewardBox);
  else
    finish.showRewardBox ? bag->IncreaseItemsWithBox(items) : bag->IncreaseItemsInBag(items);
}

static void Apply(const NpcPosOperation& edit, NpcInfo& person) {
  if (edit.varyOperation == EVaryOperation::增加)
    for (const int id : edit.npcPosIdAdd) person.AddSetting(id);
  if (edit.varyOperation != EVaryOperation::删除) return;
  if (edit.removeAllNpcPos) return person.ClearSetting();
  for (const ETimePeriod period : edit.npcPosIdRemove) person.RemoveSetting(period);
}

void TrackMission::Reset(const MissionReset& reset) const {
  SaveData& save = *sceneProxy->saveData;
  OpenData& opened = save.openData;
  if (reset.openCharacter)
    for (const CharacterPair& one : reset.characterListOpen)
      sceneProxy->CheckAndOpenCharacter(one.characterId);
  if (reset.closeCharacter)
    for (const auto* list : {&reset.characterListClose, &reset.characterListOpen})
      for (const CharacterPair& one : *list) opened.CloseCharacter(one.characterId);
  if (reset.setNpcPos)
    for (const NpcPosOperation& edit : reset.npcPosOperationList)
      Apply(edit, *save.GetNpcInfo(edit.npc.characterId));
  if (reset.setTimePeriod) {
    sceneProxy->SetTimePeriod(reset.timePeriod);
    if (reset.allowAutoCount == EControl::继续) sceneProxy->ContinueTimePeriod();
    if (reset.allowAutoCount == EControl::暂停) sceneProxy->StopTimePeriod();
  }
  if (reset.setFollow)
    opened.SetCharacterFollow(reset.follower.characterId, reset.allowFollow == EAllow::允许);
  if (reset.setTrader) {
    const bool allow = reset.allowSale == EAllow::允许;
    const bool changed = opened.SetTraderAllow(reset.trader.characterId, allow);
    if (allow && changed) save.dealData.GetInfo(reset.trader.characterId)->refreshDay = 0;  // fresh goods
  }
  if (reset.openChain) opened.openChain = true;
  if (reset.openElevator)
    for (const int level : reset.elevatorListOpen) opened.OpenElevator(level);
  if (reset.forbiddenElevator)
    for (const int level : reset.elevatorListForbidden) opened.ForbiddenElevator(level);
  if (reset.clearForbiddenElevator) opened.ClearForbiddenElevator();
  if (reset.forbiddenDoor)
    for (const MapDoorSelector& door : reset.doorListForbidden) opened.ForbiddenDoor(door.doorIndex);
  if (reset.clearForbiddenDoor) opened.ClearForbiddenDoor();
}

}  // namespace QV
