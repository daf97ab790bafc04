#include "data/story/npc_data.h"

#include "data/lookup.h"
#include "engine/core/patch.h"

namespace QV {

using engine::nameOf;

CharacterPair::CharacterPair(ECharacterType characterType, int characterId)
    : characterType(characterType), characterId(characterId) {}

std::string NpcPosition::GetLabelName() const {
  return nameOf(mapId) + "-" + nameOf(timePeriod) + (isDefault ? "-默认-" : "-可选-") + std::to_string(id);
}

std::shared_ptr<NpcPosition> NpcConfig::GetById(int id) const {
  return data::FindBy(pos, &NpcPosition::id, id);
}

int NpcConfig::GetNewId() const { return data::FreeId(1, pos, &NpcPosition::id); }

std::shared_ptr<NpcConfig> NpcData::GetNpcConfig(int characterId) const {
  return data::Lookup(data, characterId);
}

NpcInfo::NpcInfo(int characterId) : characterId(characterId) {}

std::shared_ptr<NpcPosition> NpcInfo::GetCurrentMapPos(EGameMap mapId, ETimePeriod timePeriod) const {
  const int* id = currentPosDic.find(timePeriod);
  const auto position = id && npcConfig ? npcConfig->GetById(*id) : nullptr;
  return position && position->mapId == mapId ? position : nullptr;
}

std::shared_ptr<NpcPosition> NpcInfo::GetCurrentNpcPos(ETimePeriod timePeriod) const {
  for (const auto& [period, id] : currentPosDic) {
    const auto position = npcConfig ? npcConfig->GetById(id) : nullptr;
    if (position && position->timePeriod == timePeriod) return position;
  }
  return nullptr;
}

}  // namespace QV
