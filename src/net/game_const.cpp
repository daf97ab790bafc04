#include "net/game_const.h"

#include "data/config/setup_config.h"
#include "engine/core/run.h"

namespace QV {

static const PerRun perRun(GameConst::IP, GameConst::HttpIP, GameConst::LoginIP, GameConst::domain);

void GameConst::Init(const SetupConfig& config) {
  PATCHABLE_STATIC(GameConst::Init, config);
  if (!config.gameServerIP.empty()) IP = config.gameServerIP;
  HttpIP = config.httpServerIP;
  LoginIP = config.loginServerIP;
}

}  // namespace QV
