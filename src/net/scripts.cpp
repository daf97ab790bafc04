// What scripts reach of the network.
#include "engine/core/reachable.h"
#include "net/encryption.h"
#include "net/game_const.h"
#include "net/message_center.h"
#include "net/net_system.h"
#include "net/socket_manager.h"

namespace QV {

REACHABLE(Encryption, key, _isUseEncryption)
REACHABLE(GameConst, IP, HttpIP, LoginIP, domain, Port)
REACHABLE(NetSystem, messageReceived, gameServerLostConnectCallback, seq_, send_MessageDataPoolAL, _sendBuffs,
          _sendBuffs_NetInvalid, _netMessageDataQueue, _netStats, _needReconnect, _relogin, _reLoginGameCount,
          isUpdate_, isEnabled_, _userId, _session, _isLoginSucces, lastPingTime, gameServerIp)
REACHABLE(ClientSocket, _id, isReConnecting)
REACHABLE(MessageCenter, messageReceived)
REACHABLE(SocketManager, _userID, _isConnected)

}  // namespace QV
