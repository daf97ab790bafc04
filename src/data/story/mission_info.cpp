#include "data/story/mission_info.h"

#include <algorithm>

namespace QV {

void MissionInfo::AddLog(int groupId, const std::string& log) {
  if (!log.empty()) groupLogDic[groupId].push_back(log);
}

void MissionInfo::ReplaceLog(int groupId, const std::string& log, const std::string& newLog) {
  auto* lines = groupLogDic.find(groupId);
  if (!lines) return;
  const auto line = std::find(lines->begin(), lines->end(), log);
  if (line != lines->end()) *line = newLog;
}

const std::vector<std::string>* MissionInfo::GetLog(int groupId) const { return groupLogDic.find(groupId); }

}  // namespace QV
