#include "screens/maps/ui_map.h"

#include <algorithm>

#include "app/resources/texture_service.h"
#include "data/config/qv_config.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/story/npc_data.h"
#include "engine/assets/template.h"
#include "engine/ui/tween.h"
#include "story/flow/track_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"
#include "world/map_mission.h"

namespace QV {

static const engine::CanBeEmpty optional(UIMapChild::description(), {"mapParent", "mapTemplate"});

namespace {

constexpr float kGlobalScale = 0.8f, kHeroMarkHeight = 50;
constexpr Vec3 kBobOffset{0, 2};

Object* AddMark(const Object* pattern, Object* picture, Vec3 place, Vec3 scale = {1, 1, 1}) {
  if (!pattern || !picture) return nullptr;
  Object* mark = CloneEntry(*pattern, picture);
  mark->SetLocalPosition(place);
  mark->SetLocalScale(scale);
  return mark;
}

bool IsLocked(const MapMiniResource& mark) {
  const auto door = QVConfig::mapData->GetDoor(mark.doorIndex);
  return door && door->needKey && !SceneProxy::Get()->saveData->openData.CheckDoorOpened(mark.doorIndex);
}

const Object* PatternOf(const MapMiniResource& mark, const UIMap& screen) {
  switch (mark.resourceType) {
    case EMapResourceType::出入口:
      return (IsLocked(mark) ? screen.doorLockTemplate : screen.doorOpenTemplate).get();
    case EMapResourceType::地图房间:
      return mark.isBossCopy ? screen.bossTemplate.get() : nullptr;
    case EMapResourceType::宝箱:
      return screen.boxTemplate.get();
    case EMapResourceType::电梯:
      return screen.liftTemplate.get();
    case EMapResourceType::机关:
      return screen.gearTemplate.get();
    case EMapResourceType::None:
      break;
  }
  return nullptr;
}

}  // namespace

void UIMap::Init(const Value::List& data) {
  const SaveData* save = SceneProxy::CurrentSave();
  if (!save) {  // called by a tester at the title
    UIFrame::Init(data);
    return UIService::Instance()->CloseUI(this);
  }
  const OpenData& opened = save->openData;
  maxTabIndex = !opened.mapSecondOpenSet.empty() ? 2 : !opened.mapLevelOpenSet.empty() ? 1 : 0;
  UIFrame::Init(data);
  AddPanels({&uiGlobal, &uiLevel, &uiSecond});
  for (const auto& [index, panel] : uiChilds)
    if (index > maxTabIndex) {
      panel->labelBut->GetOrAdd<PointerTarget>()->SetEnabled(false);
      DisableLabel(panel->labelBut.get(), true);
    }
}

// --- What the tabs have in common

template <NamedEnum E>
Object* UIMapChild::AddMap(E map, int index, Vec3 place, float scale) {
  const std::string name = nameOf(map);
  const auto id = static_cast<std::uint32_t>(map);
  InitGridItem(Say(name), id, index);
  if (!mapTemplate) return nullptr;
  Object* picture = CloneEntry(*mapTemplate, mapParent.get(), false);
  picture->name = name;
  picture->SetLocalPosition(place);
  SetScale(*picture, scale);
  mapDic[id] = picture;
  return picture;
}

void UIMapChild::PickOn(Object* obj) {
  UITabListChild::PickOn(obj);
  Display(obj, true);
}

void UIMapChild::EndPickOn(Object* obj) {
  UITabListChild::EndPickOn(obj);
  Display(obj, false);
}

void UIMapChild::Display(const Object* row, bool shown) {
  const auto* cell = row ? row->Get<UIInteractive>() : nullptr;
  const Ref<Object>* picture = cell ? mapDic.find(cell->id) : nullptr;
  if (picture && *picture) (*picture)->SetActive(shown);
}

// --- The world

void UIMapGlobal::Init(UIBase& parent) {
  UIMapChild::Init(parent);
  const SceneProxy& state = *parent.sceneProxy;
  int index = 0;
  for (const EGlobalMap region : state.saveData->openData.mapGlobalOpenSet) {
    Object* picture = AddMap(region, index++, {}, kGlobalScale);
    if (!picture) continue;
    if (auto* texture = picture->Get<TextureWidget>())
      texture->texture = TextureService::Instance()->LoadTexture("全局地图\\" + nameOf(region) + ".png");
    const auto config = QVConfig::mapData->GetGlobalConfig(region);
    if (!config) continue;
    if (const auto here = config->GetRoomResource(MapMgr::nowMapId))
      AddMark(Parent<UIMap>().playerTemplate.get(), picture,
              {here->posMission.x, here->posMission.y + kHeroMarkHeight},
              {kGlobalScale, kGlobalScale, kGlobalScale});
    const TrackMgr* track = GameFacade::GetTrackMgr();
    if (!track) continue;
    const TrackMission& missions = *track->trackMission;
    LoadMissionIcon(*config, picture, missions.dialogInBranchSet,
                    Parent<UIMap>().missionBranchTemplate.get());
    LoadMissionIcon(*config, picture, missions.dialogInMainSet, Parent<UIMap>().missionMainTemplate.get());
  }
}

void UIMapGlobal::LoadMissionIcon(const MapGlobalConfig& config, Object* picture,
                                  const OrderedSet<std::uint32_t>& lines, const Object* pattern) {
  PATCHABLE(UIMapGlobal::LoadMissionIcon, config, picture, lines, maybe(pattern));
  OrderedSet<EGameMap> maps;
  for (const std::uint32_t line : lines)
    if (const auto place = PlaceOfMission(line)) maps.insert(place->mapId);
  for (const EGameMap map : maps)
    if (const auto room = config.GetRoomResource(map))
      CreateCityIcon(room->posMission.V2(), pattern, picture);
}

void UIMapGlobal::CreateCityIcon(Vec3 place, const Object* pattern, Object* picture) {
  PATCHABLE(UIMapGlobal::CreateCityIcon, place, maybe(pattern), picture);
  const Object* mark = AddMark(pattern, picture, place);
  auto* bob = mark ? mark->Get<PositionTween>() : nullptr;
  if (!bob) return;
  bob->from = place + kBobOffset;
  bob->to = place - kBobOffset;
}

// --- Floors of the wilds

void UIMapLevel::Init(UIBase& parent) {
  UIMapChild::Init(parent);
  const SaveData& save = *parent.sceneProxy->saveData;
  int index = 0;
  for (const EMiniMap floor : save.openData.mapLevelOpenSet) {
    const auto config = QVConfig::mapData->GetMiniConfig(floor);
    if (!config) continue;
    const auto lies = std::ranges::find(floorPlaces, floor, &FloorPlace::floor);
    const FloorPlace lie = lies != floorPlaces.end() ? *lies : FloorPlace{};
    const Object* picture = AddMap(floor, index++, lie.place, lie.scale);
    if (!picture || MapMgr::nowMapId == EGameMap::None) continue;
    if (const auto here = config->GetRoomResource(MapMgr::nowMapId))
      AddMark(Parent<UIMap>().playerTemplate.get(), picture->Child("icon"), here->position.V2());
    SetMapResource(*config, MapMgr::nowMapId);
    for (const auto& [room, times] : save.roomArriveTimes)
      if (room != MapMgr::nowMapId) SetMapResource(*config, room);
  }
}

void UIMapLevel::SetMapResource(const MapMiniConfig& config, EGameMap mapId) {
  const Ref<Object>* picture = mapDic.find(static_cast<std::uint32_t>(config.miniType));
  if (!picture || !*picture) return;
  Object* room = (*picture)->Child(nameOf(config.miniType) + "/" + nameOf(mapId));
  if (!room) return;
  room->SetActive(true);
  for (const EMapResourceType kind :
       {EMapResourceType::地图房间, EMapResourceType::出入口, EMapResourceType::宝箱, EMapResourceType::电梯,
        EMapResourceType::机关}) {
    const auto* marks = config.GetResource(kind);
    if (!marks) continue;
    for (const auto& mark : *marks)
      if (mark && mark->mapId == mapId) CreateCopyIcon(*mark, (*picture)->Child("icon"));
  }
}

void UIMapLevel::CreateCopyIcon(const MapMiniResource& mark, Object* parent) {
  const float side = mark.flip ? -1 : 1;
  AddMark(PatternOf(mark, Parent<UIMap>()), parent, mark.position.V2(), {side, 1, 1});
}

// --- Islands

void UIMapSecond::Init(UIBase& parent) {
  UIMapChild::Init(parent);
  int index = 0;
  for (const ESecondMapType island : parent.sceneProxy->saveData->openData.mapSecondOpenSet)
    AddMap(island, index++, {}, 1);
}

}  // namespace QV
