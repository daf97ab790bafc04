#include "data/save/save_data.h"

#include "data/lookup.h"
#include "data/save/game_save.h"
#include "data/story/npc_data.h"
#include "engine/core/patch.h"

namespace QV {

REGISTER(SaveFileInfo, TempRoleData, TempMapData, ResourceStatus, SecondMapInfo, SaveData, GameSave)

void SaveData::FillInfo() { PATCHABLE(SaveData::FillInfo); }

bool SaveData::CheckValid() const {
  PATCHABLE(SaveData::CheckValid);
  return originMapData != nullptr;
}

bool SaveData::CheckInTeam(EPlayerId playerId) const {
  PATCHABLE(SaveData::CheckInTeam, playerId);
  return playerId == currentHeroId || playerId == currentVodEzizId;
}

// --- Resources of maps

ResourceStatus::Dic& ResourceStatus::GetStatusDic(bool isTemp) {
  PATCHABLE(ResourceStatus::GetStatusDic, isTemp);
  return isTemp ? statusTemporaryDic : statusPermanentDic;
}

void SaveData::UpdateResourceStatus(EGameMap mapId, int characterId, EResourceStatus resourceStatus,
                                    bool isTemp) {
  PATCHABLE(SaveData::UpdateResourceStatus, mapId, characterId, resourceStatus, isTemp);
  resourceDic[mapId].GetStatusDic(isTemp)[characterId] = resourceStatus;
}

EResourceStatus SaveData::GetResourceStatus(EGameMap mapId, int characterId) const {
  PATCHABLE(SaveData::GetResourceStatus, mapId, characterId);
  const ResourceStatus* map = resourceDic.find(mapId);
  if (!map) return EResourceStatus::None;
  if (const auto* permanent = map->statusPermanentDic.find(characterId)) return *permanent;
  return data::Lookup(map->statusTemporaryDic, characterId);
}

void SaveData::ClearTemporaryResourceStatus() {
  PATCHABLE(SaveData::ClearTemporaryResourceStatus);
  for (auto& [mapId, map] : resourceDic) map.statusTemporaryDic.clear();
}

// --- Island maps

bool SecondMapInfo::CheckNodeLock(int nodeId) const {
  PATCHABLE(SecondMapInfo::CheckNodeLock, nodeId);
  return !openSet.contains(nodeId);
}

bool SecondMapInfo::UnlockNode(int nodeId) {
  PATCHABLE(SecondMapInfo::UnlockNode, nodeId);
  return openSet.insert(nodeId);
}

void SaveData::SetSecondMapCurrentNodeByNode(ESecondMapType secondMapType, int nodeId) {
  PATCHABLE(SaveData::SetSecondMapCurrentNodeByNode, secondMapType, nodeId);
  secondMapDic[secondMapType].currentNodeId = nodeId;
}

bool SaveData::CheckSecondMapNodeLock(ESecondMapType secondMapType, int nodeId) const {
  PATCHABLE(SaveData::CheckSecondMapNodeLock, secondMapType, nodeId);
  const SecondMapInfo* region = secondMapDic.find(secondMapType);
  return !region || region->CheckNodeLock(nodeId);
}

void SaveData::UnlockSecondMapNode(ESecondMapType secondMapType, int nodeId) {
  PATCHABLE(SaveData::UnlockSecondMapNode, secondMapType, nodeId);
  secondMapDic[secondMapType].UnlockNode(nodeId);
}

// --- All saves

int GameSave::GetNewSaveId() const {
  PATCHABLE(GameSave::GetNewSaveId);
  std::uint32_t id = 1;
  while (saveDic.contains(id)) ++id;
  return static_cast<int>(id);
}

}  // namespace QV
