/*
 * Creates passers-by and birds at intervals and lets each run by itself afterwards.
 * PasserbyManager picks a look that is free, places the character outside the room and gives its
 * PasserbyAI a speed and the shared list of listening places. The walker then moves, pauses and
 * destroys itself; the manager notices by a reference that has become null. BirdManager gives each
 * BirdAI its entry point, its landing place and its time on the ground. Cats only switch motions.
 */
#include "world/ambient_life.h"

#include "actors/character_model.h"
#include "data/enums/bearing.h"
#include "data/enums/motions.h"
#include "data/tables/config_data.h"
#include "data/tables/texts.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "story/flow/track_mgr.h"
#include "story/host/event_mgr.h"
#include "story/missions/track_mission.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

static const engine::CanBeEmpty optional(PasserbyManager::description(), {"WallGuitarist"});

namespace {

constexpr float kRoomMargin = 10;
constexpr std::size_t kMaxCrowd = 12;
constexpr Color kCrowdColor{0.6f, 0.65f, 0.8f};  // so that nobody takes them for the real characters
constexpr float kListeningOffsets[] = {3, -3, -6};

// Passers-by look like the characters with these ids.
constexpr int kFirstLook = 101, kLastLookBesideGuitarist = 105, kLastLook = 108;

struct Pace {
  int upTo;  // highest character id with this pace
  float slow, fast;
};
// Sorted by upTo, because CreatePasserby() takes the first entry that reaches the id: 106 gets 2
// to 2.5. The last entry must cover kLastLook, as the result of the search is used without a
// check.
constexpr Pace kPaces[] = {{105, 1.5f, 2}, {107, 2, 2.5f}, {108, 0.2f, 0.4f}};

constexpr float kBirdSize = 0.2f, kPerchDistance = 1, kBirdSpeed = 0.8f;
// Limits between the landing places, as x of the camera.
constexpr float kPerchLimits[] = {20, 30, 45, 55, 72};

bool Chance(int ofTen) { return Random(0, 10) < ofTen; }

// True when the story uses this person here, now or soon: a passer-by who looks like him would confuse the player.
bool IsAwaited(int person, MapMgr& map) {
  if (map.FoundRole(person)) return true;
  const auto here = SceneProxy::Get()->GetAllNpcPos(MapMgr::nowMapId);
  if (std::ranges::any_of(here, [=](const auto& place) { return place->characterId == person; })) return true;
  const TrackMission& missions = *GameFacade::GetTrackMgr()->trackMission;
  // Lines without a row in the table are skipped.
  for (const auto* lines : {&missions.dialogInMainSet, &missions.dialogInBranchSet})
    for (const std::uint32_t line : *lines)
      if (const auto* row = ConfigDataManager::GetDataById<DialogTable>(line))
        if (static_cast<int>(row->missionCharacter) == person) return true;
  // CharacterOperation is also what CreatePasserby() uses to make a character, so a running one
  // may be about to bring this person in.
  for (const auto& list : GameFacade::GetEventMgr()->runningList)
    for (const auto& event : list->events)
      if (const auto* actor = dynamic_cast<const CharacterOperation*>(event.get()))
        if (actor->characterId == person) return true;
  return false;
}

}  // namespace

// --- People

void PasserbyManager::ON_OFF(bool on) {
  isOpen = on;
  if (on) return;
  // Dropped so that the places are computed anew from the guitarist's position after the next
  // start.
  WallGuitaristPosX = nullptr;
  for (const Ref<Object>& person : std::exchange(passerbyList, {}))
    if (person) Destroy(person.get());
}

void PasserbyManager::OnDestroy() { ON_OFF(false); }

// The null references stay in the list until OnUpdate() removes them.
void PasserbyManager::MakeRoomFor(int person) {
  for (const Ref<Object>& alike : passerbyList)
    if (alike && alike->Get<RoleCharacter>()->CharacterId() == person) Destroy(alike.get());
}

void PasserbyManager::OnUpdate() {
  // Counts while switched off too, so the first passer-by may come right after switching on.
  timeCount += FrameTime();
  if (!isOpen || !MapMgr::MapIsValid || timeCount <= appearTime) return;
  timeCount = 0;
  // Has to come before CreatePasserby(), which uses each entry without checking it.
  std::erase_if(passerbyList, [](const Ref<Object>& person) { return !person; });
  if (passerbyList.size() < kMaxCrowd) CreatePasserby();
}

void PasserbyManager::CreatePasserby() {
  MapMgr* map = GameFacade::GetMapMgr();
  std::vector<int> free;
  // Eight looks, or five beside a guitarist. Since no look is used twice at a time, this also
  // bounds the crowd.
  for (int person = kFirstLook; person <= (WallGuitarist ? kLastLookBesideGuitarist : kLastLook); ++person) {
    const bool passes = std::ranges::any_of(passerbyList, [=](const Ref<Object>& one) {
      return one->Get<RoleCharacter>()->CharacterId() == person;
    });
    if (!passes && !IsAwaited(person, *map)) free.push_back(person);
  }
  if (free.empty()) return;
  const int id = RandomItem(free);
  const Pace& pace = *std::ranges::find_if(kPaces, [id](const Pace& each) { return id <= each.upTo; });
  const bool toRight = Chance(5);
  const MapMgr::Range room = map->GetMapRangeX();
  auto person = std::make_shared<CharacterOperation>();
  person->childWood = true;  // without AI
  person->characterId = id;
  person->direction = toRight ? EDirection::向右 : EDirection::向左;
  // He starts beyond the edge behind him. In a room from -20 to 40, one who walks right starts at
  // -30 and is removed past 50.
  person->InitPosition =
      SVector3(toRight ? room.low - kRoomMargin : room.high + kRoomMargin, object().position().y, 0);
  RoleCharacter* made = person->Create(id);
  if (!made) return;
  made->TriggerCollider(true);        // so that the boundaries of the room do not stop him
  made->object().SetParent(nullptr);  // so that searches in the room do not find him
  passerbyList.emplace_back(&made->object());
  auto* mind = made->object().Add<PasserbyAI>();
  // The sign is the direction from here on: Go() turns the figure by it, and OnUpdate() chooses
  // the edge where he leaves.
  mind->speed = Random(pace.slow, pace.fast) * (toRight ? 1 : -1);
  // Made once, with the first passer-by, then shared by pointer, so a place taken by one is gone
  // for all. A guitarist at 10 gives 13, 7 and 4.
  if (WallGuitarist && !WallGuitaristPosX) {
    WallGuitaristPosX = std::make_shared<std::vector<float>>();
    for (const float beside : kListeningOffsets)
      WallGuitaristPosX->push_back(WallGuitarist->position().x + beside);
  }
  mind->GuiterPosX = WallGuitaristPosX;
}

void PasserbyAI::Go() {
  auto* role = object().Get<RoleCharacter>();
  if (!role) return;
  role->SetDirection(speed > 0 ? EDirection::向右 : EDirection::向左);
  role->PlayMotion(EMotion::左右行走, 1);
  if (role->characterModel) role->characterModel->Walk(std::abs(speed));
}

void PasserbyAI::OnStart() {
  isTalk = Chance(4);
  const auto* role = object().Get<RoleCharacter>();
  if (role && role->characterModel) role->characterModel->Tint(kCrowdColor);
  Go();
}

void PasserbyAI::OnUpdate() {
  // During a pause he neither moves nor looks for a listening place.
  if (!pause.Done()) return;
  const float before = object().position().x;
  const Vec3 place = object().position() + Vec3{speed * FrameTime(), 0, 0};
  object().SetPosition(place);
  const MapMgr::Range room = GameFacade::GetMapMgr()->GetMapRangeX();
  // Only the edge ahead counts; otherwise he could be removed where he starts.
  if (speed > 0 ? place.x > room.high + kRoomMargin : place.x < room.low - kRoomMargin)
    return Destroy(&object());
  Listen(before, place.x);
}

void PasserbyAI::Listen(float from, float to) {
  if (!GuiterPosX) return;
  // The product is at most 0 if the spot lies between both positions or on one of them. From 4.9
  // to 5.1, spot 5 gives 0.1 * -0.1. Leaving out `from` keeps a spot reached exactly in one frame
  // from being tried again in the next.
  const auto passes = [=](float spot) { return (spot - from) * (spot - to) <= 0 && spot != from; };
  const auto spot = std::ranges::find_if(*GuiterPosX, passes);
  if (spot == GuiterPosX->end() || !Chance(6)) return;
  listeningSpot = *spot;
  // Taking the spot off the list reserves it; Walk() puts it back. Stop() is sure to start that
  // routine, since OnUpdate() gets here only without a pause.
  GuiterPosX->erase(spot);
  Stop(5, 10);
}

// If the other is not willing to talk, this one gives up too and will not stop those who meet him
// later.
void PasserbyAI::Talking(PasserbyAI& other) {
  if (other.isTalk)
    Stop(5, 15);
  else
    isTalk = false;
}

// A stop during a pause is ignored, so two Walk() routines never run at once for one passer-by.
void PasserbyAI::Stop(int least, int most) {
  if (pause.Done()) pause = Run(Walk(static_cast<float>(Random(least, most))));
}

void PasserbyAI::OnTriggerEnter(Collider& other) {
  if (auto* person = other.object().Get<PasserbyAI>())
    Talking(*person);
  else if (other.object().tag == "Stores" && Chance(2))
    Stop(2, 6);
  else if (other.object().name == "公交车" && Chance(4))
    Destroy(&object());
}

Routine PasserbyAI::Walk(float seconds) {
  if (auto* role = object().Get<RoleCharacter>()) role->PlayMotion(EMotion::左右闲置, 1);
  co_await Seconds{seconds};
  // The exchange clears the spot, so a later pause for another reason does not return it twice.
  if (listeningSpot) GuiterPosX->push_back(*std::exchange(listeningSpot, std::nullopt));
  // Turning comes before Go(), which reads the sign of the speed.
  if (Chance(4)) speed = -speed;
  Go();
}

// --- Birds

Object* BirdManager::ChoosePlace() const {
  const Camera* camera = Camera::Main();
  // Seven places are needed because the index computed below goes up to 6.
  if (!camera || fallPosArr.size() < 7) return nullptr;
  const float x = camera->object().position().x;
  // Counts the limits that are not above x: 10 gives 0, 50 gives 3. At 60 the index is 4, and
  // chance may make it 5; at 80 it is 5 and always becomes 6.
  auto place = static_cast<std::size_t>(std::ranges::upper_bound(kPerchLimits, x) - std::begin(kPerchLimits));
  if (place == 5 || (place == 4 && Chance(5))) ++place;  // two places share the stretch before the last limit
  Object* chosen = fallPosArr[place].get();
  if (place == 3 && chosen)  // a long one: the bird lands anywhere on it
    chosen->SetPosition({Random(35.0f, 50.0f), chosen->position().y, chosen->position().z});
  return chosen;
}

void BirdManager::OnUpdate() {
  timeCount += FrameTime();
  if (timeCount <= timeBrid) return;
  timeCount = 0;
  // Set before the checks, so a failed attempt also waits 30 to 35 seconds. Only the first comes
  // after 1 second.
  timeBrid = static_cast<float>(Random(30, 35));
  const Object* place = ChoosePlace();
  if (!place || !bridPre || !intoPosArr) return;
  Object* bird = bridPre->Make(&object());
  bird->SetPosition(intoPosArr->position());
  bird->SetLocalScale({kBirdSize, kBirdSize, kBirdSize});
  auto* mind = bird->GetOrAdd<BirdAI>();
  mind->intoPos = intoPosArr->position();
  // A copy of the position, so moving the landing place for a later bird does not divert this one.
  mind->Flypos = place->position();
  // Gives 15 to 20 seconds on the ground and leaves 15 of the interval for flying.
  mind->Dtime = timeBrid - 15;
}

void BirdAI::Fly(bool flies) {
  isFly = flies;
  timeCount = 0;
  if (auto* animator = object().Get<Animator>()) animator->SetInt("Behavior", flies ? 1 : 0);
}

// A bird goes through three stages: it flies to its landing place, waits there for Dtime, then
// flies back to intoPos and is destroyed.
void BirdAI::OnUpdate() {
  if (!isFly) {
    timeCount += FrameTime();
    if (timeCount <= Dtime) return;
    Flypos = intoPos;
    return Fly(true);
  }
  const Vec3 place = object().position();
  // Being near is enough, because the Lerp below slows down and would hardly ever arrive. isDes
  // tells the arrivals apart: the first lands, the second destroys.
  if (Distance(place, Flypos) < kPerchDistance) {
    if (std::exchange(isDes, true)) return Destroy(&object());
    return Fly(false);
  }
  const Vec3 size = object().localScale();
  // A negative x mirrors the bird when its target is to the right. The abs keeps it from flipping
  // back in the next frame.
  object().SetLocalScale({place.x < Flypos.x ? -std::abs(size.x) : std::abs(size.x), size.y, size.z});
  // Covers a share of the remaining way: 1.6% in a frame of 0.02 seconds.
  object().SetPosition(Lerp(place, Flypos, FrameTime() * kBirdSpeed));
  if (auto* animator = object().Get<Animator>()) animator->SetInt("Behavior", 1);
}

void BirdAI::OnTriggerEnter(Collider& other) {
  // On the ground it takes off at its next update. Still on its way in, it lands first and then
  // leaves at once.
  if (other.object().name == "惊鸟者") Dtime = 0;
}

// --- Cats

void CatAI::OnStart() {
  auto* animator = object().Get<Animator>();
  if (animator && !motion.empty()) animator->SetInt("EMotion", motion.front());
}

void CatAI::OnUpdate() {
  auto* animator = object().Get<Animator>();
  startTime += FrameTime();
  // An empty list leaves the animator alone and never reaches RandomItem(). The same motion may
  // come twice in a row.
  if (!animator || motion.empty() || startTime < frequency) return;
  startTime = 0;
  animator->SetInt("EMotion", RandomItem(motion));
}

}  // namespace QV
