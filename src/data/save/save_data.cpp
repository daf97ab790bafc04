#include "data/save/save_data.h"

#include "data/lookup.h"
#include "data/save/game_save.h"
#include "data/story/npc_data.h"

namespace QV {

REGISTER(GameSave)

void SaveData::FillInfo() {}

bool SaveData::CheckValid() const { return originMapData != nullptr; }

bool SaveData::CheckInTeam(EPlayerId playerId) const {
  return playerId == currentHeroId || playerId == currentVodEzizId;
}

// --- Resources of maps

ResourceStatus::Dic& ResourceStatus::GetStatusDic(bool isTemp) {
  return isTemp ? statusTemporaryDic : statusPermanentDic;
}

void SaveData::UpdateResourceStatus(EGameMap mapId, int characterId, EResourceStatus resourceStatus,
                                    bool isTemp) {
  resourceDic[mapId].GetStatusDic(isTemp)[characterId] = resourceStatus;
}

EResourceStatus SaveData::GetResourceStatus(EGameMap mapId, int characterId) const {
  const ResourceStatus* map = resourceDic.find(mapId);
  if (!map) return EResourceStatus::None;
  if (const auto* permanent = map->statusPermanentDic.find(characterId)) return *permanent;
  return data::Lookup(map->statusTemporaryDic, characterId);
}

void SaveData::ClearTemporaryResourceStatus() {
  for (auto& [mapId, map] : resourceDic) map.statusTemporaryDic.clear();
}

// --- Island maps

bool SecondMapInfo::CheckNodeLock(int nodeId) const { return !openSet.contains(nodeId); }

bool SecondMapInfo::UnlockNode(int nodeId) { return openSet.insert(nodeId); }

void SaveData::SetSecondMapCurrentNodeByNode(ESecondMapType secondMapType, int nodeId) {
  secondMapDic[secondMapType].currentNodeId = nodeId;
}

bool SaveData::CheckSecondMapNodeLock(ESecondMapType secondMapType, int nodeId) const {
  const SecondMapInfo* region = secondMapDic.find(secondMapType);
  return !region || region->CheckNodeLock(nodeId);
}

void SaveData::UnlockSecondMapNode(ESecondMapType secondMapType, int nodeId) {
  secondMapDic[secondMapType].UnlockNode(nodeId);
}

// --- All saves

int GameSave::GetNewSaveId() const {
  std::uint32_t id = 1;
  while (saveDic.contains(id)) ++id;
  return static_cast<int>(id);
}

engine::DateTime GameSave::TimeOfNewSave(std::uint32_t id) const {
  engine::DateTime time = engine::DateTime::Now();
  const auto follow = [&time](const std::shared_ptr<SaveData>& save) {
    if (save) time.ticks = std::max(time.ticks, save->saveInfo.time.ticks + 1);
  };
  if (id != 0) follow(defaultSave);
  for (const auto& [other, save] : saveDic)
    if (other != id) follow(save);
  return time;
}

}  // namespace QV
