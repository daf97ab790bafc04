// The complete state of a game, as saved and as changed while it runs.
#pragma once

#include "data/characters/player_info.h"
#include "data/characters/weapons.h"
#include "data/enums/names.h"
#include "data/items/trade.h"
#include "data/record_vectors.h"
#include "data/save/open_data.h"
#include "data/story/mission_info.h"

namespace QV {

struct NpcInfo;
struct SecondMapNode;

NAMED_ENUM(ESavetype, 自动存档 = 0, 手动存档)

// What the list of saves shows.
struct SaveFileInfo : engine::Record {
  std::uint32_t id = 0;  // 0 is the automatic save
  engine::DateTime time;
  std::string name;  // the main mission's tip
  ESavetype savetype = ESavetype::自动存档;
  EGameMap mapId = {};
  std::string packageName;
  RECORD(SaveFileInfo, id, time, name, savetype, mapId, packageName)
};

// --- Characters on the map when the save was made

struct TempRoleData : engine::Record {
  int characterId = 0;
  SVector3 pos;
  EDirection direction = {};
  EModelPosture posture = {};
  bool isInteractiveRole = false;
  bool childWood = false;
  RECORD(TempRoleData, characterId, pos, direction, posture, isInteractiveRole, childWood)
};

struct TempMapData : engine::Record {
  EGameMap mapId = {};
  SVector3 cameraPos;
  std::vector<TempRoleData> roleList;
  RECORD(TempMapData, mapId, cameraPos, roleList)
};

// --- States of a map's chests, plants and traps

NAMED_ENUM(EResourceStatus, None = 0, 显示, 已交互)

struct ResourceStatus : engine::Record {
  using Dic = engine::Dictionary<int, EResourceStatus>;  // by the resource's character id
  // Temporary states are cleared after a visit to the wilds.
  Dic statusPermanentDic, statusTemporaryDic;
  RECORD(ResourceStatus, statusPermanentDic, statusTemporaryDic)

  Dic& GetStatusDic(bool isTemp);
};

// --- Progress on an island map

struct SecondMapInfo : engine::Record {
  int currentNodeId = 0;
  engine::OrderedSet<int> openSet;
  RECORD(SecondMapInfo, currentNodeId, openSet)

  bool CheckNodeLock(int nodeId) const;  // true: still locked
  bool UnlockNode(int nodeId);           // false when it was unlocked already
};

// --- The whole save

struct SaveData : engine::Record {
  EChapter currentChapter = {};
  int currentDay = 0;
  ETimePeriod currentTimePeriod = {};
  float timePeriodCount = 0;  // seconds
  bool timePeriodStopFlag = false;
  EPlayerId currentVodEzizId = {};  // the partner
  EPlayerId currentHeroId = {};
  SaveFileInfo saveInfo;
  std::shared_ptr<TempMapData> originMapData;  // null until the game is saved on a map
  CharacterStyle characterStyle;
  PlayerData playerData;
  BagData bagData;
  WeaponData weaponData;
  MissionInfo missionInfo;
  OpenData openData;
  DealData dealData;
  engine::Dictionary<int, std::shared_ptr<NpcInfo>> npcInfoDic;
  engine::Dictionary<ESecondMapType, SecondMapInfo> secondMapDic;
  engine::OrderedSet<int> taskIdSet;  // tasks under way
  engine::OrderedSet<int> finishedTask;
  engine::OrderedSet<std::uint32_t> dialogAppeared;
  engine::OrderedSet<std::uint32_t> dialogOptionNoRepeatChecked, dialogOptionRepeatedChecked;
  engine::Dictionary<int, int> haoGanDuDic;  // how much each person likes the player
  engine::Dictionary<EGameMap, ResourceStatus> resourceDic;
  engine::Dictionary<std::string, bool> RedDot;  // marks for news in the menus
  engine::OrderedSet<std::string> murmurRecordSet, murmurExpressRecordSet;
  engine::Dictionary<EGameMap, int> roomArriveTimes;
  engine::Dictionary<EMiniGameType, bool> miniGameResult;
  engine::Dictionary<std::string, std::uint32_t> furnitureDic;  // items, by their places
  RECORD(SaveData, currentChapter, currentDay, currentTimePeriod, timePeriodCount, timePeriodStopFlag,
         currentVodEzizId, currentHeroId, saveInfo, originMapData, characterStyle, playerData, bagData,
         weaponData, missionInfo, openData, dealData, npcInfoDic, secondMapDic, taskIdSet, finishedTask,
         dialogAppeared, dialogOptionNoRepeatChecked, dialogOptionRepeatedChecked, haoGanDuDic, resourceDic,
         RedDot, murmurRecordSet, murmurExpressRecordSet, roomArriveTimes, miniGameResult, furnitureDic)

  void InitAdditionalInfo();  // called after loading: fills what is not stored
  void FillInfo();            // does nothing; kept for scripts
  bool CheckValid() const;    // false without a map: the save cannot be loaded
  bool IsDamaged() const;     // also true when the game would crash or stand still with it

  // --- Characters
  // Unlocks a character. A new player character gets its level, weapon and skills.
  void OpenCharacter(int characterId);
  bool CheckInTeam(EPlayerId playerId) const;
  void AddNpcInfo(int characterId);
  std::shared_ptr<NpcInfo> GetNpcInfo(int characterId);  // never null
  void InitNpcPos(int characterId);

  // --- Resources of maps
  void UpdateResourceStatus(EGameMap mapId, int characterId, EResourceStatus resourceStatus, bool isTemp);
  EResourceStatus GetResourceStatus(EGameMap mapId, int characterId) const;
  void ClearTemporaryResourceStatus();

  // --- Island maps
  // Returns the player's node: at first, the region's start node. Null without data of the region.
  std::shared_ptr<SecondMapNode> GetSecondMapCurrentNode(ESecondMapType secondMapType);
  void SetSecondMapCurrentNodeByNode(ESecondMapType secondMapType, int nodeId);
  void SetSecondMapCurrentNodeByMap(EGameMap mapId);                            // only for maps of an island
  bool CheckSecondMapNodeLock(ESecondMapType secondMapType, int nodeId) const;  // true: still locked
  void UnlockSecondMapNode(ESecondMapType secondMapType, int nodeId);
};

}  // namespace QV
