#include "story/flow/movie_converter.h"

#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/characters.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "data/tables/world.h"
#include "engine/core/log.h"
#include "story/flow/track_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

engine::Dictionary<SoundEffectKey, SoundEffect> MovieConverter::soundEffectDic;
bool MovieConverter::Isinit = false;
static const PerRun perRun(MovieConverter::soundEffectDic, MovieConverter::Isinit);

namespace {

const std::string kTransfer = "事件/场景传送", kElevator = "事件/电梯传送", kTestJump = "事件/场景测试";
constexpr int kShrimpBeachDoor = 65;  // door to the beach, used while the star shrimp is there
constexpr Vec2 kPartnerOffset{0, 0.5f}, kFollowerOffset{1.6f, 0.2f};  // behind the hero
constexpr int kFollower = static_cast<int>(ENpcId::比陶);             // walks with the hero in the prologue

// The scripts of leaving a floor by elevator and of arriving there.
struct Floor {
  const char *leaveDown, *leaveUp, *arriveDown, *arriveUp;
};
constexpr Floor kFloors[] = {{"初始房间动画", "初始房间动画", "初始房间动画", "初始房间动画"},
                             {"生活区下行", "生活区上行", "生活区上到下", "生活区下到上"},
                             {"地下1层下行", "地下1层上行", "地下1层上到下", "地下1层下到上"},
                             {"地下2层下行", "地下2层上行", "地下2层上到下", "地下2层下到上"},
                             {"地下3层上行", "地下3层上行", "地下3层上到下", "地下3层上到下"}};

const Floor* FloorOf(std::uint32_t id) {
  return id >= 1 && id <= std::size(kFloors) ? &kFloors[id - 1] : nullptr;
}

// Returns the door at which the hero arrives.
std::shared_ptr<MapDoor> ArrivalDoor(const MapDoor& door, const SceneProxy& proxy) {
  const auto target = QVConfig::mapData->GetDoor(door.nextDoorIndex);
  if (!target || target->mapId != EGameMap::海滩 || !proxy.saveData->openData.openFightingBeach)
    return target;
  const bool fights = proxy.CurrentTimePeriod() == ETimePeriod::夜晚 || proxy.IsTimePeriodChangable();
  return fights ? QVConfig::mapData->GetDoor(kShrimpBeachDoor) : target;
}

}  // namespace

std::shared_ptr<EventData> MovieConverter::Load(const std::string& movie, const PlayerEvent* evt) {
  const auto script = TrackMgr::ImportEvent(SourceOf(movie));
  if (!script) return nullptr;
  Log("插入事件演出：" + movie);
  return Conver(movie, script, evt ? evt->map : EGameMap::None, evt ? evt->characterId : 0);
}

std::string MovieConverter::SourceOf(const std::string& movie) {
  return movie == kTestJump || movie == kElevator ? kTransfer : movie;
}

std::shared_ptr<EventData> MovieConverter::Conver(const std::string& moviePath,
                                                  const std::shared_ptr<EventData>& source, EGameMap evtMap,
                                                  int characterId) {
  PATCHABLE_STATIC(MovieConverter::Conver, moviePath, maybe(source), evtMap, characterId);
  if (!Isinit) Init();
  SceneProxy* proxy = SceneProxy::Get();
  if (moviePath == kTransfer) {
    const auto map = data::Lookup(QVConfig::mapData->data, evtMap);
    const auto door =
        map ? data::FindBy(map->door.doorList, &MapDoor::doorId, static_cast<EDoorId>(characterId)) : nullptr;
    if (!door) return source;
    proxy->saveData->openData.OpenDoor(door->index);
    const auto target = ArrivalDoor(*door, *proxy);
    if (!target) {
      LogError("门没有通向任何地方：" + door->GetName());
      return source;
    }
    EnterDoorMovie(target->movieEnter);  // first: leaving may finish another task
    TransformDoorEvent(*target, *source);
  } else if (moviePath == kElevator) {
    const ElevatorTable *from = QVConfig::elevatorFrom, *to = QVConfig::elevatorTo;
    const auto target = to ? QVConfig::mapData->GetDoor(to->doorIndex) : nullptr;
    if (!target) {
      LogError("电梯没有通向任何地方：" + (to ? to->name : ""));
      return nullptr;
    }
    EnterDoorMovie(ElevatorArrival(from ? from->id : 0, to->id));
    TransformDoorEvent(*target, *source);
  } else if (moviePath == kTestJump) {
    if (const auto target = QVConfig::mapData->GetDoor(QVConfig::doorTo))
      TransformDoorEvent(*target, *source);
  }
  return source;
}

void MovieConverter::TransformDoorEvent(const MapDoor& targetDoor, EventData& source) {
  auto& events = source.events;
  auto* room = events.size() > 2 ? dynamic_cast<SceneOperation*>(events[1].get()) : nullptr;
  auto* hero = room ? dynamic_cast<CharacterOperation*>(events[2].get()) : nullptr;
  if (!hero) return LogError(kTransfer);
  const SceneProxy& proxy = *SceneProxy::Get();
  const SaveData& save = *proxy.saveData;
  const EGameMap map = targetDoor.mapId;
  GameFacade::GetTrackMgr()->CheckMission(EMissionCondition::离开地图, {MapMgr::nowMapId});

  room->map = map;
  hero->characterId = static_cast<int>(save.currentHeroId);
  hero->InitPosition = SVector3(targetDoor.bornPos.x, targetDoor.bornPos.y, 0);
  hero->hasSetInitPosition = true;
  hero->direction =
      targetDoor.bornDirection == EDirection::None ? EDirection::下左 : targetDoor.bornDirection;

  auto next = events.begin() + 3;
  const auto add = [&](std::shared_ptr<BaseEvent> event) {
    next = events.insert(next, std::move(event)) + 1;
  };
  const float behind = hero->direction >= EDirection::下右 ? -1 : 1;  // from 下右 on, directions point right
  const auto companion = [&](int characterId, Vec2 beside) {
    auto person = std::make_shared<CharacterOperation>();
    person->eActorOperation = EActorOperation::创建互动角色;
    person->characterId = characterId;
    person->InitPosition = hero->InitPosition;
    person->InitPosition.x += behind * beside.x;
    person->InitPosition.y += beside.y;
    person->hasSetInitPosition = true;
    person->direction = hero->direction;
    return person;
  };
  if (map != EGameMap::鬣狗公会二楼) add(companion(static_cast<int>(save.currentVodEzizId), kPartnerOffset));
  const bool withFollower = proxy.CurrentChapter() == EChapter::序章 &&
                            (map == EGameMap::平民区 || map == EGameMap::城镇广场) &&
                            save.openData.CheckCharacterFollow(kFollower);
  if (withFollower) add(companion(kFollower, kFollowerOffset));
  auto view = std::make_shared<CameraOperation>();
  view->eCameraOperation = ECameraOperation::跟随角色;
  view->characterId = hero->characterId;
  add(view);
}

std::string MovieConverter::ElevatorDeparture(std::uint32_t from, std::uint32_t to) {
  const Floor* floor = FloorOf(from);
  return floor ? std::string("出入口/电梯离开") + (from < to ? floor->leaveDown : floor->leaveUp) : "";
}

std::string MovieConverter::ElevatorArrival(std::uint32_t from, std::uint32_t to) {
  const Floor* floor = FloorOf(to);
  return floor ? std::string("出入口/电梯进入") + (from < to ? floor->arriveDown : floor->arriveUp) : "";
}

void MovieConverter::EnterDoorMovie(const std::string& newMoviePath) {
  if (newMoviePath.empty()) return;
  TrackMgr* track = GameFacade::GetTrackMgr();
  auto arrival = std::make_shared<NormalTask>();
  arrival->tid = track->GetNewFlowId();
  arrival->tname = newMoviePath;
  arrival->fixedMov = std::make_shared<FixedMovie>();
  arrival->fixedMov->eventName = newMoviePath;
  track->AddNextTempFlow(arrival);
}

void MovieConverter::Init() { Isinit = true; }

const SoundEffect* MovieConverter::ConverSoundEffect(EGameMap eGameMap, EMapMotion eMapMotion) {
  if (!Isinit) Init();
  return soundEffectDic.find({eGameMap, eMapMotion});
}

}  // namespace QV
