#include "story/host/event_mgr.h"

#include <algorithm>

#include "app/audio/audio_system.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/flow/track_mgr.h"

namespace QV {

bool EventMgr::IsRun() const { return !runningList.empty(); }

bool EventMgr::HasMore() const {
  return std::ranges::any_of(besideList, [](const auto& entry) {
    return entry->evtCur->eventType != MyEventType::音频;  // a missing sound does no harm
  });
}

bool AnyEventRuns() {
  const EventMgr* events = GameFacade::GetEventMgr();
  return events && events->IsRun();
}

bool EventMgr::Play(const std::shared_ptr<RunNeed>& runNeed, bool allowRepeat, bool selectedOnly) {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  if (hero && hero->sequentState == ERoleState::死亡) return false;
  needBroke = skipMovie = false;
  playSelected = selectedOnly;
  if (IsRun() && !allowRepeat) return false;
  GameFacade::Get()->CallStartRoutine(runNeed);
  return true;
}

void EventMgr::PlayEvent(const std::shared_ptr<EventData>& movieData) {
  PATCHABLE(EventMgr::PlayEvent, maybe(movieData));
  if (!movieData) return;
  auto list = std::make_shared<RunNeed>();
  list->events = movieData->events;
  Play(list, true, false);
}

void EventMgr::PlayMovie(const std::string& movieName) { PlayEvent(TrackMgr::ImportEvent(movieName)); }

void EventMgr::ForceStop() {
  runState = "正在强制退出...";
  AudioSystem::Get()->StopAllBgm();
  needBroke = true;
  runState = "未运行";
}

}  // namespace QV
