#include "data/story/mission_data.h"

#include "data/enums/number_ranges.h"
#include "data/lookup.h"
#include "engine/core/patch.h"

namespace QV {

using data::FindBy;
using data::Lookup;
using engine::nameOf;

bool MissionCondition::CheckDialogHit(EDialogType dialogType, std::uint32_t dialogOrOptionId) const {
  return dialogType == this->dialogType && dialogOrOptionId == this->dialogOrOptionId;
}

// --- Missions and their groups

Mission::Mission(int groupId) : groupId(groupId) {}

MissionConfig::MissionConfig(int groupId) : missionGroupId(groupId) {}

int MissionConfig::GetNewId() const {
  return data::FreeId(missionGroupId * StoryRanges::missionIdRang, missionList, &Mission::id);
}

void MissionConfig::ResetId(int groupId) {
  missionGroupId = groupId;
  for (const auto& mission : missionList)
    if (mission)
      mission->id = mission->id % StoryRanges::missionIdRang + groupId * StoryRanges::missionIdRang;
}

MissionGroupConfig::MissionGroupConfig(int id) : id(id) {}

std::shared_ptr<MissionGroupConfig> MissionData::GetGroup(int id) const {
  return FindBy(group, &MissionGroupConfig::id, id);
}

int MissionData::GetGroupIndex(int id) const { return data::IndexBy(group, &MissionGroupConfig::id, id); }

std::shared_ptr<MissionConfig> MissionData::GetMissionConfig(int groupId) const {
  return Lookup(mission, groupId);
}

std::shared_ptr<Mission> MissionData::GetMission(int groupId, int missionId) const {
  const auto config = GetMissionConfig(groupId);
  return config ? FindBy(config->missionList, &Mission::id, missionId) : nullptr;
}

void MissionData::Concat(const MissionData& other) {
  data::Append(group, other.group);
  data::Append(mission, other.mission);
}

int MissionData::GetNewGroupId(int chapter) const {
  return data::FreeId(chapter * StoryRanges::missionGroupIdRang + 1, group, &MissionGroupConfig::id);
}

int MissionData::CreateGroupConfig(int chapter) {
  group.push_back(std::make_shared<MissionGroupConfig>(GetNewGroupId(chapter)));
  return group.back()->id;
}

void MissionData::CopyGroup(int groupId, int chapter) {
  const auto copy = data::CopyRecord(GetGroup(groupId));
  if (!copy) return;
  copy->id = GetNewGroupId(chapter);
  copy->name += "(复制)";
  group.push_back(copy);
  const auto missions = data::CopyRecord(GetMissionConfig(groupId));
  if (!missions) return;
  missions->ResetId(copy->id);
  mission.insert(copy->id, missions);
}

std::vector<std::string> MissionData::GetGroupNameArr() const {
  return data::Texts(
      group, [](const MissionGroupConfig& one) { return "【" + nameOf(one.missionType) + "】" + one.name; });
}

// --- MissionGroupData

int MissionGroupData::GetNewId() const { return data::FreeId(1, list, &MissionGroupConfig::id); }

std::shared_ptr<MissionGroupConfig> MissionGroupData::CreateConfig() {
  list.push_back(std::make_shared<MissionGroupConfig>(GetNewId()));
  return list.back();
}

std::shared_ptr<MissionGroupConfig> MissionGroupData::GetMissionGroup(int id) const {
  return FindBy(list, &MissionGroupConfig::id, id);
}

int MissionGroupData::GetGroupIndex(int id) const { return data::IndexBy(list, &MissionGroupConfig::id, id); }

std::vector<std::string> MissionGroupData::GetNameArr() const {
  return data::Texts(list, &MissionGroupConfig::name);
}

}  // namespace QV
