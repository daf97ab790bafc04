// Plays event scripts: lists of operations that change the room, its people, the camera and the screens.
//
//   auto list = std::make_shared<RunNeed>();
//   list->events.push_back(enemy);
//   GameFacade::GetEventMgr()->Play(list, true, false);
//
// A list waits for the delay and the running time of a blocking entry; any other entry runs beside the list. While a
// list runs, the player controls nobody.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/story/event_data.h"
#include "story/host/game_facade.h"

namespace QV {

// A list of entries to run.
struct RunNeed : Record {
  std::vector<std::shared_ptr<BaseEvent>> events;
  std::function<void()> action;  // called once the list has run to its end
  int index = 0, start = 0;      // the entry being run; the first one to run
  int taskId = 0;                // the task that plays it
  std::string movieName;
  bool saveFlag = false;
  RECORD(RunNeed, events, index, start, taskId, movieName, saveFlag)
};

// An entry that is being run, and how long it takes.
struct EventNeed : Record {
  std::shared_ptr<BaseEvent> evtCur;
  float delay = 0, runTime = 0;
  RECORD(EventNeed, evtCur, delay, runTime)

  void FillDelay();
  void FillRunning();  // called after the entry ran: some know their time only then
};

class EventMgr : public SubMgr {
 public:
  std::vector<std::shared_ptr<RunNeed>> runningList;
  std::vector<std::shared_ptr<EventNeed>> besideList;  // non-blocking entries whose delay still runs
  std::string runState;                                // for developers
  bool needBroke = false, skipMovie = false, playSelected = false;
  bool IsDialogMovieRun = false;  // a dialogue waits for its script
  int skips = 0;                  // skips by the player so far; a wait ends when it changes

  bool IsRun() const;    // true while any list runs; it holds the player
  bool HasMore() const;  // non-blocking entries are still to come, even if all lists have ended
  // False when another list runs and repeats are not allowed, and when the hero is dead.
  bool Play(const std::shared_ptr<RunNeed>& runNeed, bool allowRepeat, bool playSelected);
  void PlayEvent(const std::shared_ptr<EventData>& movieData);
  void PlayMovie(const std::string& movieName);  // "Data/Movies/….gmov"
  void ForceStop();                              // ends all lists before their next entries

  // --- Each carries out an entry of its class. src/story/operations/rows.cpp has the table of operations.
  void SceneEvt(const std::shared_ptr<SceneOperation>& evt);
  void ActorEvt(const std::shared_ptr<CharacterOperation>& evt);
  void CameraEvt(const std::shared_ptr<CameraOperation>& evt);
  void DialogEvt(const std::shared_ptr<DialogOperation>& evt);
  void AudioEvt(const std::shared_ptr<AudioOperation>& evt);
  void UIEvt(const std::shared_ptr<UIOperation>& evt);
  void SystemEvt(const std::shared_ptr<SystemOperation>& evt);
};

bool AnyEventRuns();                               // false outside the game's scene
std::string CharacterTemplate(int id);             // path of the character's template
std::vector<std::string> CharacterAssets(int id);  // path of the template, and that of the character's figure

}  // namespace QV
