#include "world/map_mission.h"

#include "app/resources/resource_mgr.h"
#include "data/enums/story.h"
#include "data/save/open_data.h"
#include "data/story/npc_data.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "engine/core/world.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"

namespace QV {

constexpr float kMarkOffset = -0.5f;

void MapMission::Init() {
  for (Object* mark : std::vector(object().children())) Destroy(mark);
  const TrackMission& missions = *GameFacade::GetTrackMgr()->trackMission;
  if (!LoadMissionIcon(missions.dialogInMainSet, EMissionType::主线))
    LoadMissionIcon(missions.dialogInBranchSet, EMissionType::支线);
}

bool MapMission::LoadMissionIcon(const OrderedSet<std::uint32_t>& lines, EMissionType type) {
  for (const std::uint32_t line : lines) {
    const auto place = PlaceOfMission(line);
    if (!place || std::find(mapIds.begin(), mapIds.end(), place->mapId) == mapIds.end()) continue;
    CreateMissionIcon(type, std::to_string(line));
    return true;
  }
  return false;
}

void MapMission::CreateMissionIcon(EMissionType type, const std::string& name) {
  Object* made = ResourceMgr::Make("Prefabs\\MapIco\\任务", &object(), {0, kMarkOffset});
  if (!made) return;
  made->name = name;
  if (Object* mark = made->Child(nameOf(type))) mark->SetActive(true);
}

std::shared_ptr<NpcPosition> PlaceOfMission(std::uint32_t dialogId) {
  const auto* line = ConfigDataManager::GetDataById<DialogTable>(dialogId);
  const int person = line ? static_cast<int>(line->missionCharacter) : 0;
  const SaveData* save = SceneProxy::CurrentSave();
  const bool known = person > 0 && save && save->openData.CheckCharacterOpen(person);
  return known ? SceneProxy::Get()->GetCurrentNpcPos(person) : nullptr;
}

}  // namespace QV
