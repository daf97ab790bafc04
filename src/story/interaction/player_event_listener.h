// Connects the player's actions with the tasks that wait for them. A task observes a character; a trigger that notices
// the player there lets the task complete. Only one thing can be used at a time: the one whose icon shows.
#pragma once

#include <memory>
#include <vector>

#include "data/story/flow_data.h"
#include "engine/core/run.h"
#include "framework/names.h"
#include "story/interaction/interactive_event.h"

namespace QV {

class PlayerEventListener {
 public:
  using Tasks = std::vector<std::shared_ptr<Task>>;
  static void Clear();  // called when the game's scene ends

  // --- What the player can use now
  static InteractiveEvent* GetCurrentEvent();  // or null
  static bool HasCurrentEvent();
  static void SetCurrentEvent(InteractiveEvent* event);
  static bool EqualCurrentEvent(const SceneTriggerEvent* trigger);  // true when it belongs to the trigger
  static void TriggerCurrentEvent();
  static void ExitCurrentEvent();

  // --- Tasks that wait
  static void AddObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task);
  static void RemoveObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task);
  static Tasks GetEvent(const PlayerEvent& event);                     // in the order of AddObserver
  static std::optional<PlayerEvent> GetKey(const PlayerEvent& event);  // as its first observer gave it
  // The event, and the same one for any map, if observed.
  static std::vector<PlayerEvent> CheckEventExist(const PlayerEvent& event);
  // Returns the event that has a task which may complete now, or which can explain its refusal: on that map, or else on
  // any.
  static std::optional<PlayerEvent> CheckEventEffective(const PlayerEvent& event);
  static std::optional<PlayerEvent> CheckEventEffective(EGameMap map, int characterId, EPlayerEvent kind);
  static bool IsRefused(const PlayerEvent& event);  // true when tasks wait for it, but none may complete now
  static void ExecuteEventWithCheck(EGameMap map, int characterId, EPlayerEvent kind);
  // Completes the waiting task with the highest weight; among equals, a task of the story. When none may complete, each
  // explains its refusal.
  static void ExecuteEventNoCheck(const PlayerEvent& event);

  // Whether the partner shows that she has something to say.
  static inline bool showDiruEventTip = false;
  static void CheckDiruEventTip();

 private:
  static inline Dictionary<PlayerEvent, Tasks> observers;
  static inline Tasks diruEventList;  // tasks that wait for the partner
  static inline Ref<InteractiveEvent> currentEvent;
  static const PerRun perRun_;
};

}  // namespace QV
