// Gives scripts access to the story and to parts of the save, by names of their own.
//
//   if not scene.OpenData.openTimeStop then scene.MiSiTeDead = true end
#include "data/story/flow_data.h"
#include "data/story/mission_data.h"
#include "engine/core/reachable.h"
#include "story/world/scene_proxy.h"

namespace QV {

REACHABLE(SceneProxy, AS(flowData, "FlowData"), AS(missionData, "MissionData"))

namespace {

// Describes one part of the save as if it were a member of the scene. Of is a template argument,
// so the inner lambda needs no capture.
template <auto Of>
Member PartOfSave(const char* name) {
  using Part = std::remove_reference_t<decltype(Of(std::declval<SaveData&>()))>;
  return {name, detail::memberType<Part>(), 0, nullptr, [](void* scene) -> void* {
            // The save is looked up at each access, so scripts follow a replaced save and get null
            // while there is none.
            const auto& save = static_cast<SceneProxy*>(scene)->saveData;
            return save ? &Of(*save) : nullptr;
          }};
}

// The return type auto& matters: without the reference the lambda would return a copy, and
// PartOfSave could not take the address of the part itself.
#define OF_SAVE(name, part) \
  members.push_back(PartOfSave<[](SaveData& save) -> auto& { return save.part; }>(#name))
const detail::MemberList kParts(typeid(SceneProxy), [](std::vector<Member>& members) {
  OF_SAVE(CurrentChapter, currentChapter);
  OF_SAVE(CurrentDay, currentDay);
  OF_SAVE(CurrentTimePeriod, currentTimePeriod);
  OF_SAVE(RoomArriveTimes, roomArriveTimes);
  OF_SAVE(OpenData, openData);
  OF_SAVE(DealData, dealData);
  OF_SAVE(PlayerData, playerData);
  OF_SAVE(WeaponData, weaponData);
  OF_SAVE(MissionInfo, missionInfo);
  OF_SAVE(StyleAttribute, characterStyle);
  OF_SAVE(MiniGameResult, miniGameResult);
  OF_SAVE(FurnitureDic, furnitureDic);
  // These entries are shortcuts into openData: scene.MiSiTeDead and the field inside
  // scene.OpenData are the same storage.
  OF_SAVE(MapMotionUnderground, openData.mapMotionUnderground);
  OF_SAVE(MapMotionPassage, openData.mapMotionPassage);
  // The script name differs from the field here.
  OF_SAVE(EnterLivingArea, openData.enterMainCity);
  OF_SAVE(EnterCopy, openData.enterCopy);
  OF_SAVE(MiSiTeDead, openData.miSiTeDead);
  OF_SAVE(OpenBossLine12, openData.openBossLine12);
  OF_SAVE(OpenBossLine3, openData.openBossLine3);
  OF_SAVE(VanessaIneractive, openData.vanessaIneractive);
  OF_SAVE(DiruTriggerDef, openData.diruTriggerDef);
});

}  // namespace
}  // namespace QV
