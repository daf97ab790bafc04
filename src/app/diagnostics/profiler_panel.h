// Shows the frame rate and the memory in use, and writes reports about the loaded assets.
#pragma once

#include <string>

#include "framework/names.h"

namespace QV {

class ProfilerPanel : public Component {
 public:
  RECORD(ProfilerPanel)

  void OnStart() override;
  void OnUpdate() override;
  void OnGui() override;

  void UpdateGameInfo();
  // Adds a report to "memory.txt" among the player's files.
  void save();
  void onCreatePath();  // does nothing

 private:
  std::string memory, framerate;
  float updateInterval = 1, timeleft = 0;  // seconds until the rate is updated
  float accum = 0;                         // sum of the frames' rates since the last update
  int frames = 0;
  float timeSave = 3;  // seconds since the last report
  float resAll = 0;    // megabytes in the last report
  bool _isShowInfo = false;
};

}  // namespace QV
