// Missions, "Data/Tasks/mission….gtsk". A group is what the player sees as one mission; the missions in it are its
// steps. Lookups return null when there is none.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/enums/names.h"
#include "data/record.h"
#include "data/story/npc_data.h"
#include "data/world/map_data.h"

namespace QV {

// --- Ways to finish a mission, and their results

// conditionType decides which members are used.
struct MissionCondition : engine::Record {
  EMissionCondition conditionType = {};
  int value = 0;
  std::uint32_t itemId = 0;
  EGameMap mapId = {};
  ETimePeriod timePeriod = {};
  std::shared_ptr<MissionCondition> addtionalCondition;  // must hold too
  CharacterPair character;
  EEnemyId enemyId = {};
  int itemCount = 1;
  EDialogType dialogType = {};
  std::uint32_t dialogOrOptionId = 0;
  bool flag = false;
  std::string dialogIdList;  // "101,102"
  std::string dialogText;
  RECORD(MissionCondition, AS(conditionType, "type"), value, itemId, mapId, timePeriod, addtionalCondition,
         character, enemyId, itemCount, dialogType, dialogOrOptionId, flag, dialogIdList, dialogText)

  bool CheckDialogHit(EDialogType dialogType, std::uint32_t dialogOrOptionId) const;
};

struct MissionReward : engine::Record {
  EMissionReward rewardType = {};
  std::uint32_t itemId = 0;
  int value = 0;
  EAttributeType attributeType = {};
  ENpcId npcId = {};
  EPlayerId playerId = {};
  EItemType itemType = {}, itemTypeLast = {};
  RECORD(MissionReward, AS(rewardType, "type"), itemId, value, attributeType, npcId, playerId, itemType,
         itemTypeLast)
};

struct MissionConsume : engine::Record {
  EConsumeType consumeType = {};
  std::uint32_t itemId = 0;
  int value = 0;
  EItemType itemType = {};
  EPlayerId playerId = {};
  EItemType itemTypeLast = {};
  RECORD(MissionConsume, consumeType, itemId, value, itemType, playerId, itemTypeLast)
};

// Changes to the world. The flags decide which of the other members are used.
struct MissionReset : engine::Record {
  bool setNpcPos = false, openCharacter = false, closeCharacter = false, setTimePeriod = false;
  bool setFollow = false, setTrader = false, openChain = false, openElevator = false;
  bool forbiddenElevator = false, forbiddenDoor = false;
  bool clearForbiddenElevator = false, clearForbiddenDoor = false;
  std::vector<NpcPosOperation> npcPosOperationList;
  std::vector<CharacterPair> characterListOpen, characterListClose;
  std::vector<int> elevatorListOpen, elevatorListForbidden;
  std::vector<MapDoorSelector> doorListForbidden;
  ETimePeriod timePeriod = {};
  EControl allowAutoCount = {};  // pauses or continues the time until day or night ends
  CharacterPair follower;
  EAllow allowFollow = {};
  CharacterPair trader;
  EAllow allowSale = {};
  RECORD(MissionReset, setNpcPos, openCharacter, closeCharacter, setTimePeriod, setFollow, setTrader,
         openChain, openElevator, forbiddenElevator, forbiddenDoor, clearForbiddenElevator,
         clearForbiddenDoor, npcPosOperationList, characterListOpen, characterListClose, elevatorListOpen,
         elevatorListForbidden, doorListForbidden, timePeriod, allowAutoCount, follower, allowFollow, trader,
         allowSale)
};

struct MissionFixedMovie : engine::Record {
  std::string eventName;
  RECORD(MissionFixedMovie, eventName)
};

struct MissionFinish : engine::Record {
  std::string tipFinished;                      // for the journal
  std::vector<MissionCondition> conditionList;  // one of them is enough; none: finishes at once
  std::shared_ptr<MissionFixedMovie> fixedMov;
  bool showRewardBox = false;
  std::vector<MissionReward> rewardList;
  std::vector<MissionConsume> consumeList;
  std::shared_ptr<MissionReset> reset;
  std::vector<int> next;  // missions of the group that follow; none: the group is done
  std::vector<int> givs;  // missions of the group that are given up
  RECORD(MissionFinish, tipFinished, conditionList, fixedMov, showRewardBox, rewardList, consumeList, reset,
         next, givs)
};

// --- Missions and their groups

struct Mission : ClonableObject {
  int id = 0;
  std::string name = "新任务";
  std::string tipSimple;                  // for the screen of the game; without it, never the current mission
  std::string tipDetail;                  // for the journal
  std::vector<MissionFinish> finishList;  // the first whose conditions hold
  int children = 0;
  int groupId = 0;
  bool IsHide = true;
  RECORD(Mission, id, name, tipSimple, tipDetail, finishList, children, groupId,
         AS(IsHide, "<IsHide>k__BackingField"))

  Mission() = default;  // for reading files
  explicit Mission(int groupId);
};

struct MissionConfig : ClonableObject {
  int selectedIndex = -1;
  int missionGroupId = 0;
  std::vector<std::shared_ptr<Mission>> missionList;  // the first one begins the group
  RECORD(MissionConfig, selectedIndex, missionGroupId, missionList)

  MissionConfig() = default;  // for reading files
  explicit MissionConfig(int groupId);
  int GetNewId() const;
  void ResetId(int groupId);  // renumbers the missions for that group
};

struct MissionGroupConfig : ClonableObject {
  int id = 0;
  std::string name = "新任务";
  EMissionType missionType = {};
  std::string client;  // who gave the mission
  RECORD(MissionGroupConfig, id, name, missionType, client)

  MissionGroupConfig() = default;  // for reading files
  explicit MissionGroupConfig(int id);
};

struct MissionData : engine::Record {
  std::vector<std::shared_ptr<MissionGroupConfig>> group;
  engine::Dictionary<int, std::shared_ptr<MissionConfig>> mission;  // by group
  int nowTabId = 0;
  RECORD(MissionData, group, mission, nowTabId)

  std::shared_ptr<MissionGroupConfig> GetGroup(int id) const;
  int GetGroupIndex(int id) const;  // -1 when there is none
  std::shared_ptr<MissionConfig> GetMissionConfig(int groupId) const;
  std::shared_ptr<Mission> GetMission(int groupId, int missionId) const;
  void Concat(const MissionData& other);  // appends the other's groups; both share them

  // --- For editors
  int GetNewGroupId(int chapter) const;
  int CreateGroupConfig(int chapter);
  void CopyGroup(int groupId, int chapter);
  std::vector<std::string> GetGroupNameArr() const;  // "【主线】启程"
};

// --- Used by scripts only

struct MissionDialog : engine::Record {
  CharacterPair character;
  int taskId = 0, flowId = 0;
  RECORD(MissionDialog, character, taskId, flowId)
};

struct MissionGroupData : ClonableObject {
  std::vector<std::shared_ptr<MissionGroupConfig>> list;
  RECORD(MissionGroupData, list)

  int GetNewId() const;
  std::shared_ptr<MissionGroupConfig> CreateConfig();
  std::shared_ptr<MissionGroupConfig> GetMissionGroup(int id) const;
  int GetGroupIndex(int id) const;
  std::vector<std::string> GetNameArr() const;
};

}  // namespace QV
