// What scripts reach of the network.
#include "engine/core/makeable.h"
#include "engine/core/reachable.h"
#include "net/byte_stream_buff.h"
#include "net/encryption.h"
#include "net/game_const.h"
#include "net/message_center.h"
#include "net/net_data_format_change.h"
#include "net/net_system.h"
#include "net/socket_manager.h"

namespace QV {

REACHABLE(Encryption, key, _isUseEncryption)
REACHABLE(Constants, HEAD_DATA_LEN, HEAD_TYPE_LEN, HEAD_INDEX_LEN, HEAD_ERRORCODE_LEN, HEAD_USERID_LEN,
          HEAD_LEN_RECIVE, HEAD_LEN_SEND)
REACHABLE(GameConst, IP, HttpIP, LoginIP, domain, Port)
REACHABLE(NetSystem, messageReceived, gameServerLostConnectCallback, seq_, send_MessageDataPoolAL, _sendBuffs,
          _sendBuffs_NetInvalid, _netMessageDataQueue, _netStats, _needReconnect, _relogin, _reLoginGameCount,
          _beginSendReloginMsg, _reConnectSeverSucCallBack, notifyPingTime, pingCountTime, isUpdate_,
          isEnabled_, _userId, _session, _isLoginSucces, lastPingTime, gameServerIp)
REACHABLE(ClientSocket, _id, isReConnecting, error_Socket, addressIP, port)
REACHABLE(MessageCenter, messageReceived)
REACHABLE(SocketManager, _userID, _isConnected, _msgid, _currIP, _currPort)

MAKEABLE(ByteStreamBuff)
MAKEABLE(ByteStreamBuff, std::string)

static PackHead BytesToHead(const std::string& bytes) {
  return NetDataFormatChange::BytesToStruct<PackHead>(bytes);
}
static const Operation kOperations[] = {
    callable<&NetDataFormatChange::StructToBytes<PackHead>>("QV.NetDataFormatChange.StructToBytes"),
    callable<&BytesToHead>("QV.NetDataFormatChange.BytesToStruct"),
};

}  // namespace QV
