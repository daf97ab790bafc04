// Where tasks that wait for the player meet what the player does: a task observes a character, and whoever notices the
// player there lets it complete. One thing at a time can be used: the one whose icon shows.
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
  static void Clear();  // the game's scene ends

  // --- What the player can use now
  static InteractiveEvent* GetCurrentEvent();  // or null
  static bool HasCurrentEvent();
  static void SetCurrentEvent(InteractiveEvent* event);
  static bool EqualCurrentEvent(const SceneTriggerEvent* trigger);  // it belongs to that one
  static void TriggerCurrentEvent();
  static void ExitCurrentEvent();

  // --- Tasks that wait
  static void AddObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task);
  static void RemoveObserver(const PlayerEvent& event, const std::shared_ptr<Task>& task);
  static Tasks GetEvent(const PlayerEvent& event);                     // in the order they came
  static std::optional<PlayerEvent> GetKey(const PlayerEvent& event);  // as the first of them gave it
  static std::vector<PlayerEvent> CheckEventExist(
      const PlayerEvent& event);  // that one, and the same on any map
  // The event that a task may complete by now, or at least has something to say about when it is used: on that map, or else
  // on any.
  static std::optional<PlayerEvent> CheckEventEffective(const PlayerEvent& event);
  static void ExecuteEventWithCheck(EGameMap map, int characterId, EPlayerEvent kind);
  // Of several tasks the weightiest completes; of equals one of the story.
  static void ExecuteEventNoCheck(const PlayerEvent& event);

  // Whether the partner shows that she has something to say.
  static inline bool showDiruEventTip = false;
  static void CheckDiruEventTip();

 private:
  static inline Dictionary<PlayerEvent, Tasks> observers;
  static inline Tasks diruEventList;  // wait for the partner
  static inline Ref<InteractiveEvent> currentEvent;
  static const PerRun perRun_;
};

}  // namespace QV
