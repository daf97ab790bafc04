// The state "Init_UpdateRes": downloads newer resources, shows the progress, and asks the player what to do after a
// failure.
#pragma once

#include <functional>
#include <string>

#include "app/host/state_machine.h"

namespace QV {

class QVInit_UpdateResState : public GameState {
 public:
  std::string update(float d) override;
  void start() override;
  void over() override;
  std::string postEvent(const FSMEvent_C& evt) override;

 private:
  using Action = std::function<void()>;
  using Answer = std::function<void(bool goesOn)>;

  void downloadCompteCallback();
  void downloadResourceProgress(float obj);
  void requestDownloadResCallback(float b, Answer action);
  void downloadResFailCallback(Answer action);
  void diskFullCallback(Answer action);
  void downloadResVersionInfoFileFailCallback(Action obj);
  void upgradAppCallback();

  bool downloadComplete = false;  // the progress has reached 1
};

}  // namespace QV
