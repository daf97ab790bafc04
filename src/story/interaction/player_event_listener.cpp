#include "story/interaction/player_event_listener.h"

#include <algorithm>

#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "engine/core/log.h"
#include "framework/event_types.h"
#include "story/flow/track_flow.h"
#include "story/flow/track_mgr.h"
#include "story/host/game_facade.h"
#include "story/interaction/scene_trigger_event.h"

namespace QV {

namespace {

constexpr int kStoryFlows = 9000;  // lower ones belong to the story

TrackFlow* Flows() {
  TrackMgr* track = GameFacade::GetTrackMgr();
  return track ? track->trackFlow.get() : nullptr;
}

bool MayComplete(const Task& task) {
  return task.conditionList.empty() || Flows()->CheckPre(task, true).result;
}

}  // namespace

const PerRun PlayerEventListener::perRun_(observers, currentEvent);

void PlayerEventListener::Clear() {
  PATCHABLE_STATIC(PlayerEventListener::Clear);
  observers.clear();
  currentEvent = nullptr;
}

// --- What the player can use now

InteractiveEvent* PlayerEventListener::GetCurrentEvent() {
  PATCHABLE_STATIC(PlayerEventListener::GetCurrentEvent);
  return currentEvent.get();
}

bool PlayerEventListener::HasCurrentEvent() {
  PATCHABLE_STATIC(PlayerEventListener::HasCurrentEvent);
  return static_cast<bool>(currentEvent);
}

void PlayerEventListener::SetCurrentEvent(InteractiveEvent* event) {
  PATCHABLE_STATIC(PlayerEventListener::SetCurrentEvent, maybe(event));
  currentEvent = event;
  if (QVConfig::IsTouchMode() && Game::Get())
    Game::Get()->SendNotification(QVEventType::CV_TOUCH_REFRESH_INTERACTIVE);
}

bool PlayerEventListener::EqualCurrentEvent(const SceneTriggerEvent* trigger) {
  PATCHABLE_STATIC(PlayerEventListener::EqualCurrentEvent, maybe(trigger));
  return currentEvent && currentEvent->sceneTriggerEvent == trigger;
}

void PlayerEventListener::TriggerCurrentEvent() {
  PATCHABLE_STATIC(PlayerEventListener::TriggerCurrentEvent);
  if (currentEvent) currentEvent->Trigger();
}

void PlayerEventListener::ExitCurrentEvent() {
  PATCHABLE_STATIC(PlayerEventListener::ExitCurrentEvent);
  if (currentEvent) currentEvent->Exit();
}

// --- Tasks that wait

void PlayerEventListener::AddObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task) {
  PATCHABLE_STATIC(PlayerEventListener::AddObserver, event, task);
  observers[event].push_back(task);
}

void PlayerEventListener::RemoveObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task) {
  PATCHABLE_STATIC(PlayerEventListener::RemoveObserver, event, task);
  Tasks* waiting = observers.find(event);
  if (!waiting) return;
  const auto last = std::find(waiting->rbegin(), waiting->rend(), task);
  if (last != waiting->rend()) waiting->erase(std::next(last).base());
  if (waiting->empty()) observers.erase(event);
}

std::optional<PlayerEvent> PlayerEventListener::CheckEventEffective(const PlayerEvent& event) {
  PATCHABLE_STATIC(PlayerEventListener::CheckEventEffective, event);
  PlayerEvent anywhere = event;
  anywhere.map = EGameMap::None;
  for (const PlayerEvent& key : {event, anywhere}) {
    const Tasks* waiting = observers.find(key);
    if (!waiting) continue;
    for (const auto& task : Tasks(*waiting)) {
      if (task->conditionList.empty()) return key;
      const TaskPreResult answer = Flows()->CheckPre(*task, true);
      if (answer.result || answer.murmurType != EMurmurOpenType{}) return key;
    }
  }
  return {};
}

void PlayerEventListener::ExecuteEventWithCheck(EGameMap map, int characterId, EPlayerEvent kind) {
  PATCHABLE_STATIC(PlayerEventListener::ExecuteEventWithCheck, map, characterId, kind);
  if (const auto event = CheckEventEffective({map, characterId, kind})) ExecuteEventNoCheck(*event);
}

void PlayerEventListener::ExecuteEventNoCheck(const PlayerEvent& event) {
  PATCHABLE_STATIC(PlayerEventListener::ExecuteEventNoCheck, event);
  const Tasks* known = observers.find(event);
  if (!known) return;
  Tasks waiting = *known;
  if (waiting.size() > 1) {
    std::shared_ptr<Task> story, other;
    for (const auto& task : waiting) {
      auto& best = task->flowId < kStoryFlows ? story : other;
      if (task->weight > (best ? best->weight : -1) && MayComplete(*task)) best = task;
    }
    if (!story || (other && other->weight > story->weight)) story = other;
    if (story) waiting = {story};
  }
  for (const auto& task : waiting)
    if (TrackFlow* flows = Flows()) flows->Achieve(task);
}

}  // namespace QV
