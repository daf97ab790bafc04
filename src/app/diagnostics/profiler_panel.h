// Shows frames a second and how much memory is in use, and writes down what the loaded assets take.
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
  void onCreatePath();  // nothing

 private:
  std::string memory, framerate;
  float updateInterval = 1, timeleft = 0;  // until the next number
  float accum = 0;                         // rates of the frames since the last one
  int frames = 0;
  float timeSave = 3;  // since the last report
  float resAll = 0;    // megabytes in it
  bool _isShowInfo = false;
};

}  // namespace QV
