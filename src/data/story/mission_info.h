// The state of all missions in a save.
#pragma once

#include <string>
#include <vector>

#include "data/record.h"

namespace QV {

struct MissionInfo : engine::Record {
  engine::Dictionary<int, engine::OrderedSet<int>> nowMissionDic;  // current missions, by group
  engine::OrderedSet<int> finishedMission;                         // including those given up
  engine::OrderedSet<int> showableGroup;                           // shown in the journal
  engine::OrderedSet<int> doneGroup;
  int nowMainMissonId = 0, nowBranchMissonId = 0;
  engine::Dictionary<int, int> groupMissionIdDic;  // each group's latest mission
  engine::Dictionary<int, std::vector<std::string>> groupLogDic;
  int groupIdTagged = 0;  // pinned in the journal
  engine::OrderedSet<std::uint32_t> dialogInMainSet, dialogInBranchSet;
  RECORD(MissionInfo, nowMissionDic, finishedMission, showableGroup, doneGroup, nowMainMissonId,
         nowBranchMissonId, groupMissionIdDic, groupLogDic, groupIdTagged, dialogInMainSet, dialogInBranchSet)

  void AddLog(int groupId, const std::string& log);  // ignores an empty text
  void ReplaceLog(int groupId, const std::string& log, const std::string& newLog);
  const std::vector<std::string>* GetLog(int groupId) const;
};

}  // namespace QV
