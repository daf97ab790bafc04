// Plays event scripts: lists of operations that change the room, its people, the camera and the screens.
//
//   auto list = std::make_shared<RunNeed>();
//   list->events.push_back(enemy);
//   GameFacade::GetEventMgr()->Play(list, true, false);
//
// An entry that others wait for holds the list for its delay and its running time; any other runs beside it. While a list
// runs, the player drives nobody.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/story/event_data.h"
#include "story/host/game_facade.h"

namespace QV {

// A list to run.
struct RunNeed : Record {
  std::vector<std::shared_ptr<BaseEvent>> events;
  std::function<void()> action;  // once the list has run to its end
  int index = 0, start = 0;      // the entry being run; the first one to run
  int taskId = 0;                // that asked for it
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
  void FillRunning();  // after it ran: some entries find out their time only then
};

class EventMgr : public SubMgr {
 public:
  std::vector<std::shared_ptr<RunNeed>> runningList;
  std::vector<std::shared_ptr<EventNeed>> besideList;  // entries still to come that no list waits for
  std::string runState;                                // what developers read
  bool needBroke = false, skipMovie = false, playSelected = false;
  bool IsDialogMovieRun = false;  // one that belongs to a dialogue, which waits for it
  int skips = 0;                  // how often the player has skipped: who waited meanwhile need not wait on

  bool IsRun() const;    // any list: it holds the player
  bool HasMore() const;  // entries beside them are still to come, though the lists may be over by now
  // False when another list runs and repeats are not allowed, and when the hero is dead.
  bool Play(const std::shared_ptr<RunNeed>& runNeed, bool allowRepeat, bool playSelected);
  void PlayEvent(const std::shared_ptr<EventData>& movieData);
  void PlayMovie(const std::string& movieName);  // "Data/Movies/….gmov"
  void ForceStop();                              // nothing more of any list happens

  // --- Does what an entry says. Which of the operations of its class that is, src/story/operations/rows.cpp tells.
  void SceneEvt(const std::shared_ptr<SceneOperation>& evt);
  void ActorEvt(const std::shared_ptr<CharacterOperation>& evt);
  void CameraEvt(const std::shared_ptr<CameraOperation>& evt);
  void DialogEvt(const std::shared_ptr<DialogOperation>& evt);
  void AudioEvt(const std::shared_ptr<AudioOperation>& evt);
  void UIEvt(const std::shared_ptr<UIOperation>& evt);
  void SystemEvt(const std::shared_ptr<SystemOperation>& evt);
};

bool AnyEventRuns();                               // also asked while no room is open
std::string CharacterTemplate(int id);             // the path of what he is made of
std::vector<std::string> CharacterAssets(int id);  // that, and the path of his figure

}  // namespace QV
