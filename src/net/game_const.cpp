/*
 * Copies the configured addresses; an empty game server keeps the present IP, while the other two
 * are overwritten even by empty texts.
 */
#include "net/game_const.h"

#include "data/config/net_config.h"
#include "engine/core/run.h"

namespace QV {

static const PerRun addressesPerRun(GameConst::IP, GameConst::HttpIP, GameConst::LoginIP, GameConst::domain);

void GameConst::Init(const NetConfig& config) {
  if (!config.gameServer.empty()) IP = config.gameServer;
  HttpIP = config.httpServer;
  LoginIP = config.loginServer;
}

}  // namespace QV
