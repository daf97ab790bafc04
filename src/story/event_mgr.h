// Plays event scripts: lists of operations that change the room, its people, the camera and the screens.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/story/event_data.h"
#include "story/game_facade.h"

namespace QV {

class RoleCharacter;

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

class EventMgr : public SubMgr {
 public:
  bool IsRun() const;  // any list
  // Does nothing while another list runs, unless repeats are allowed.
  void Play(const std::shared_ptr<RunNeed>& runNeed, bool allowRepeat, bool playSelected);
  void PlayMovie(const std::string& movieName);

  // Null, logged, when nobody knows such a character. Interactive ones can be used by the player.
  RoleCharacter* CreateCharacter(const CharacterOperation& operation);
  RoleCharacter* CreateInteractiveCharacter(const CharacterOperation& operation);

  std::vector<std::shared_ptr<RunNeed>> runningList;
};

}  // namespace QV
