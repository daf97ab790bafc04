// Calls back when a connection has been lost for an hour. Its owner updates it.
#pragma once

#include <functional>
#include <optional>

#include "framework/names.h"

namespace QV {

using LostConnCallBack = std::function<void()>;

class LostConnBackToLoginTimer {
 public:
  static constexpr int gameSvrLostConnectReturnLgoinTime_ = 3600000;  // milliseconds

  explicit LostConnBackToLoginTimer(LostConnCallBack callback);
  void beginTimer();  // restarts a running timer
  void stopTimer();
  void update();

 private:
  std::optional<double> since_;  // real time of the start in seconds; empty while stopped
  const LostConnCallBack callback_;
};

}  // namespace QV
