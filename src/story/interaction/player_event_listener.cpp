#include "story/interaction/player_event_listener.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/players.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "framework/helper/qv_helper.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/flow/track_flow.h"
#include "story/interaction/scene_trigger_event.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr int kFirstCommonFlow = 9000;  // lower ids belong to the story

bool CanComplete(const Task& task) {
  return task.conditionList.empty() || TrackFlow::Get()->CheckPre(task, false).result;
}

bool IsForPartner(const PlayerEvent& event) {
  return QVHelper::IsTimeSoul(event.characterId) && event.iconType == EInteractiveIconType::小表情;
}

}  // namespace

const PerRun PlayerEventListener::perRun_(observers, currentEvent, diruEventList, showDiruEventTip);

void PlayerEventListener::Clear() {
  observers.clear();
  diruEventList.clear();
  currentEvent = nullptr;
  showDiruEventTip = false;
}

// --- What the player can use now

InteractiveEvent* PlayerEventListener::GetCurrentEvent() { return currentEvent.get(); }

bool PlayerEventListener::HasCurrentEvent() { return static_cast<bool>(currentEvent); }

void PlayerEventListener::SetCurrentEvent(InteractiveEvent* event) {
  currentEvent = event;
  if (QVConfig::IsTouchMode()) Notify(QVEventType::CV_TOUCH_REFRESH_INTERACTIVE);
}

bool PlayerEventListener::EqualCurrentEvent(const SceneTriggerEvent* trigger) {
  return currentEvent && currentEvent->sceneTriggerEvent == trigger;
}

void PlayerEventListener::TriggerCurrentEvent() {
  if (currentEvent) currentEvent->Trigger();
}

void PlayerEventListener::ExitCurrentEvent() {
  if (currentEvent) currentEvent->Exit();
}

// --- Tasks that wait

void PlayerEventListener::AddObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task) {
  observers[event].push_back(task);
  if (!IsForPartner(event)) return;
  diruEventList.push_back(task);
  CheckDiruEventTip();
}

void PlayerEventListener::RemoveObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task) {
  Tasks* waiting = observers.find(event);
  if (!waiting) return;
  const auto last = std::find(waiting->rbegin(), waiting->rend(), task);
  if (last != waiting->rend()) waiting->erase(std::next(last).base());
  if (waiting->empty()) observers.erase(event);
  if (!IsForPartner(event)) return;
  std::erase(diruEventList, task);
  CheckDiruEventTip();
}

PlayerEventListener::Tasks PlayerEventListener::GetEvent(const PlayerEvent& event) {
  const Tasks* waiting = observers.find(event);
  return waiting ? *waiting : Tasks();
}

std::optional<PlayerEvent> PlayerEventListener::GetKey(const PlayerEvent& event) {
  for (const auto& [key, waiting] : observers)
    if (key == event) return key;
  return {};
}

std::vector<PlayerEvent> PlayerEventListener::CheckEventExist(const PlayerEvent& event) {
  PlayerEvent anywhere = event;
  anywhere.map = EGameMap::None;
  std::vector<PlayerEvent> known{event, anywhere};
  std::erase_if(known, [](const PlayerEvent& key) { return !observers.contains(key); });
  return known;
}

std::optional<PlayerEvent> PlayerEventListener::CheckEventEffective(const PlayerEvent& event) {
  for (const PlayerEvent& key : CheckEventExist(event)) {
    for (const auto& task : GetEvent(key)) {
      if (task->conditionList.empty()) return key;
      const TaskPreResult answer = TrackFlow::Get()->CheckPre(*task, false);
      if (answer.result || answer.murmurType != EMurmurOpenType{}) return key;
    }
  }
  return {};
}

std::optional<PlayerEvent> PlayerEventListener::CheckEventEffective(EGameMap map, int characterId,
                                                                    EPlayerEvent kind) {
  return CheckEventEffective({map, characterId, kind});
}

bool PlayerEventListener::IsRefused(const PlayerEvent& event) {
  bool waits = false;
  for (const PlayerEvent& key : CheckEventExist(event)) {
    const Tasks waiting = GetEvent(key);
    if (std::ranges::any_of(waiting, [](const auto& task) { return CanComplete(*task); })) return false;
    waits = waits || !waiting.empty();
  }
  return waits;
}

void PlayerEventListener::ExecuteEventWithCheck(EGameMap map, int characterId, EPlayerEvent kind) {
  if (const auto event = CheckEventEffective(map, characterId, kind)) ExecuteEventNoCheck(*event);
}

void PlayerEventListener::ExecuteEventNoCheck(const PlayerEvent& event) {
  Tasks waiting = GetEvent(event);
  if (waiting.size() > 1) {
    std::shared_ptr<Task> story, other;
    for (const auto& task : waiting) {
      auto& best = task->flowId < kFirstCommonFlow ? story : other;
      if (task->weight > (best ? best->weight : -1) && CanComplete(*task)) best = task;
    }
    if (!story || (other && other->weight > story->weight)) story = other;
    if (story) waiting = {story};
  }
  for (const auto& task : waiting)
    if (TrackFlow* flows = TrackFlow::Get()) flows->Achieve(task);
}

// Repeating tasks do not count.
void PlayerEventListener::CheckDiruEventTip() {
  TrackFlow* flows = TrackFlow::Get();
  const Tasks waiting = diruEventList;
  showDiruEventTip = flows && std::any_of(waiting.begin(), waiting.end(), [&](const auto& task) {
                       const bool here =
                           task->evt->map == MapMgr::nowMapId || task->evt->map == EGameMap::None;
                       return here && !task->loop && flows->CheckPre(*task, false).result;
                     });
  if (auto* partner = PlayerService::Instance()->VodEziz.get()) partner->DisplayEventTip();
}

}  // namespace QV
