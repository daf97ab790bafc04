// Chooses where residents stand, and logs every change.
#include "data/config/qv_config.h"
#include "data/story/npc_data.h"
#include "engine/core/run.h"
#include "framework/helper/qv_helper.h"

namespace QV {

std::vector<std::string> QVConfig::logNpcPosVary;
static const PerRun perRun(QVConfig::logNpcPosVary);

static void Note(const NpcInfo& info, const std::string& change) {
  QVConfig::logNpcPosVary.push_back(QVHelper::GetCharacterName(info.characterId) + change);
}

// Several defaults can apply together, one for each time period. If two share a period, the later
// one in the list replaces the earlier. Without any default, nothing is logged.
void NpcInfo::InitDefaultPos() {
  bool any = false;
  for (const auto& position : npcConfig ? npcConfig->pos : std::vector<std::shared_ptr<NpcPosition>>()) {
    if (!position || !position->isDefault) continue;
    AddSetting(position->id);
    any = true;
  }
  if (!any) return;
  const std::string line = "------加载" + QVHelper::GetCharacterName(characterId) + "默认位置------";
  Log(line);
  QVConfig::logNpcPosVary.push_back(line);
}

void NpcInfo::AddSetting(int id) {
  // An unknown id only leaves a warning; the place already set for that period remains.
  const auto position = npcConfig ? npcConfig->GetById(id) : nullptr;
  if (!position) {
    LogWarning("character " + std::to_string(characterId) + " has no place " + std::to_string(id));
    return;
  }
  // A time period holds one place at a time, so the former one gives way.
  currentPosDic.erase(position->timePeriod);
  currentPosDic.insert(position->timePeriod, id);
  Note(*this, "新增位置点：" + position->GetLabelName());
}

void NpcInfo::RemoveSetting(ETimePeriod timePeriod) {
  const int* id = currentPosDic.find(timePeriod);
  if (!id) return;
  const auto position = npcConfig ? npcConfig->GetById(*id) : nullptr;
  // Logged before the erase, because id points into currentPosDic. If the place is no longer in
  // the configuration, the name of the period stands in for its label.
  Note(*this, "移除位置点：" + (position ? position->GetLabelName() : nameOf(timePeriod)));
  currentPosDic.erase(timePeriod);
}

void NpcInfo::ClearSetting() {
  currentPosDic.clear();
  Note(*this, "删除所有位置点");
}

}  // namespace QV
