/*
 * Compares real time with the noted start on each update and calls back once the limit is
 * exceeded.
 */
#include "net/lost_conn_back_to_login_timer.h"

#include "engine/core/world.h"
#include "framework/logger.h"

namespace QV {

LostConnBackToLoginTimer::LostConnBackToLoginTimer(LostConnCallBack callback)
    : callback_(std::move(callback)) {
  PATCHABLE_NEW(LostConnBackToLoginTimer, callback_);
}

void LostConnBackToLoginTimer::beginTimer() {
  since_ = World::Get().RealTime();
  QVLogger::Log("lost connect timer begin,game will go to login after " +
                std::to_string(gameSvrLostConnectReturnLgoinTime_) + " milisecond");
}

void LostConnBackToLoginTimer::stopTimer() { since_.reset(); }

void LostConnBackToLoginTimer::update() {
  if (!since_ || (World::Get().RealTime() - *since_) * 1000 <= gameSvrLostConnectReturnLgoinTime_) return;
  // Stopping first makes the callback run once for each start, and lets it begin the timer again.
  stopTimer();
  if (callback_) callback_();
}

}  // namespace QV
