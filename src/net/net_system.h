// The connection to the game server: numbers and sends messages, detects unanswered ones, reconnects after a loss and
// resends what was lost. The game itself never connects; scripts do:
//
//   local net = QV.NetSystem.Get()
//   net:connect(0, "192.0.2.1", 10088, function(success) end)
//   net:PutMessageToPool(packet)                     -- see NetDataFormatChange.SocketDataToBytes
//   net.messageReceived = function(message) end
//
// Each packet waits for an answer with the same number. After a loss, the first reconnection is automatic; later ones
// ask the player. Once the login succeeds again, reConnectSuccess resends all unanswered packets.
//
// Main thread only. No call blocks.
#pragma once

#include "framework/singleton.h"
#include "framework/sub_system.h"
#include "framework/timer_service.h"
#include "net/client_socket.h"
#include "net/messages.h"
#include "net/ping.h"

namespace QV {

struct MsgBoxPara;

NAMED_ENUM(ClientNetStats, Valid = 0, InValid = 1)
NAMED_ENUM(ServerNumber, Game = 0)

// A sent packet that has no answer yet.
struct SendMsgInfo {
  std::string _sendBuff;
  float _sendTime = 0;  // game time
  std::uint64_t getindex() const;
};

class NetSystem : public SingletonNewFirst<NetSystem>, public IGameSubSystem, public NetMessages {
 public:
  static constexpr int MaxConnectNum = 1;
  static constexpr float SendHeartBeatTime = 60, PingTime = 1, sendMsgTimeout_ = 30;  // seconds

  using ReConnectSeverSucCallBack = std::function<void(ServerNumber server)>;
  using SendMsgTimeoutCallback = std::function<void(const PackHead& packHead)>;
  using SendMsgTimeoutConfirmCallback = std::function<void()>;

  ~NetSystem() override;

  // --- Life
  void init() override;
  void update(float time) override;
  void resetWhenBackToLogin() override;  // packets held back for a lost connection stay
  void reset();
  void shutdown() override;
  // Empty, for scripts
  void initNeednotReceiveMsg();  // called when the network starts
  void fixUpdate(float deltaTime) override;
  void lateUpdate(float deltaTime) override;
  void regEvent() override;
  void removeEvent() override;
  void onPause() override;
  void onResume() override;

  // --- Connections, by server id
  // Returns false, without calling back, when the network is disabled or the id is unknown. Throws when `ip` is no
  // dotted IPv4 address or `port` is out of range.
  bool connect(int id, const std::string& ip, int port, CallBack_Connect callback_connect);
  void disConnect(int id);
  void disConnectAll();
  void close();
  bool isConnect() const;  // to the game server
  bool getServerConnected(int index) const;
  void setNetEnabled(bool enable);
  void setActivate(bool activate);
  bool isRelogin() const;  // reconnecting, asking the player or waiting for the login

  // --- Messages
  std::uint64_t getSeq();  // 1, 2, 3, …
  // Queues a packet; one is sent every 10 ms.
  void PutMessageToPool(const std::string& data);
  void InsertSendMessageToPool(const std::vector<std::string>& sendList);  // before all others
  // Called for each received message, at most ten in a frame.
  Event<const sEvent_NetMessageData&> messageReceived;
  bool isMsgNoResponse(int serverId) const;
  bool HasRoom() const;  // false while 1000 messages wait to be handled; no more are read then

  // --- After a loss
  Event<> gameServerLostConnectCallback;       // called when the game server closes the connection
  void reConnectSuccess(ServerNumber server);  // called by scripts once the login has succeeded again
  void reSendGameMsg(ServerNumber svrNum);
  void reSendOtherServerMsg(int svrNum);  // asks the player, then resends what is unanswered
  void reSendOtherServerMsgCallback(int svrNum, const std::vector<std::string>& resendCache);
  void resetSendBuffSendTime();

  Token addSendMsgTimeoutCallback(ServerNumber server, SendMsgTimeoutCallback callback);
  void removeSendMsgTimeoutCallback(ServerNumber server, Token callback);
  Token addSendMsgTimeoutConfirmCallback(ServerNumber server, SendMsgTimeoutConfirmCallback callback);
  void removeSendMsgTimeoutConFirmCallback(ServerNumber server, Token callback);
  Token addReconnectSucCallback(ReConnectSeverSucCallBack callback);
  void removeReconnectSucCallback(Token callback);

  // --- On the screen
  void UIShowWaiting(const std::string& info, float showTipTime);
  void UIHideWaiting(const Value& data = {});
  void UIWaitingForceHide();
  void ShowGloabalTip(const MsgBoxPara& mbp);
  void OfferToTryAgain(std::function<void()> again);  // tells the player that the connection is lost

  // --- Heartbeat and ping
  void initHeartBeatTimer();
  void sendHeartBeat();
  void initPing();
  int getPingTime() const;  // milliseconds; -1: unknown
  Token addGetPingTimeListener(std::function<void(float milliseconds)> listener);
  void removeGetPingTimeListerner(Token listener);

  // --- For the login
  void SetUserId(const std::string& id);
  void setSession(const std::string& session);
  std::string getSession() const;
  void setLoginSuccess(bool isSucess);

 private:
  using Waiting = std::map<std::uint64_t, SendMsgInfo>;  // by sequence number

  ClientSocket* Socket(int id) const;  // null when there is none
  int getServerId(int cmd) const;

  void LoopSendMessage();
  void sendMsgInPool();
  void Expect(const std::string& packet);

  int CallBack_Send(ClientSocket* skSocket, bool s, Erro_Socket errorcode, const std::string& exception);
  void CallBack_Receive(ClientSocket* skSocket, bool s, Erro_Socket errorcode, const std::string& exception,
                        const sEvent_NetMessageData* messageData, const std::string& str_Message);
  void CallBack_Receive_Game(ClientSocket* skSocket, bool s, Erro_Socket errorcode,
                             const std::string& exception, const sEvent_NetMessageData* messageData,
                             const std::string& str_Message);
  void CallBack_Receive_Other(ClientSocket* skSocket, bool s, Erro_Socket errorcode,
                              const std::string& exception, const sEvent_NetMessageData* messageData,
                              const std::string& str_Message);
  int getServerIdFromClientSocket(ClientSocket* skSocket) const;  // -1 for an unknown socket
  void CallBack_OnDisconnect(ClientSocket* skSocket);
  void callBack_Disconnect(ClientSocket* skSocket, bool success, Erro_Socket error,
                           const std::string& exception);
  void PutGetMessageToPool(const sEvent_NetMessageData& messageData);
  void checkIndex(const sEvent_NetMessageData& messageData);

  // State of the connection to the game server.
  enum class Line {
    Usable,
    Lost,          // the next update reconnects or asks the player
    Reconnecting,  // an attempt is under way
    Asking,        // the player is asked to try again or to quit
    Waiting        // connected again, until the login has succeeded
  };
  void Enter(Line line);

  void processReceive();
  void sendMsgTimeoutCheck();
  void checkReSendOtherSvrMsg();
  void reLoginGameUpdate();
  void checkReconnect();
  void moveSendBuffToNetInvalidCache();
  std::vector<std::string> TakeHeldBack(int server);
  void reConnectGameServer();
  void reConnectGameServerCallback(bool success, Erro_Socket error, const std::string& exception);
  void showConnectConfirm();
  void showQuitDialog();
  void sendTimeOutCallback(int curSendMsgTimeoutServer);
  void updatePingGameServer();

  std::array<std::unique_ptr<ClientSocket>, MaxConnectNum> socketList_;
  bool isUpdate_ = true, isEnabled_ = true;

  std::uint64_t seq_ = 1;
  std::deque<std::string> send_MessageDataPoolAL;  // to be sent, the next one first
  double nextSend_ = 0;                            // real time of the next packet, seconds
  std::deque<sEvent_NetMessageData> _netMessageDataQueue;
  Waiting _sendBuffs;             // without an answer
  Waiting _sendBuffs_NetInvalid;  // held back until the connection is restored

  Line _line = Line::Usable;
  // Names for the state in _line, which scripts read, too. Enter sets them; reSendGameMsg clears _relogin.
  ClientNetStats _netStats = ClientNetStats::Valid;
  bool _needReconnect = false, _relogin = false;
  int _beginSendReloginMsg = 0;  // frames until checkReconnect looks at the new connection

  std::int16_t _reLoginGameCount = 0;       // attempts since the last reConnectSuccess
  bool isNeedReSendOtherServerMsg = false;  // the next frame asks the player
  int reSendOtherServerMsgSvrId_ = 0;
  std::array<Event<const PackHead&>, MaxConnectNum> _sendMsgTimeoutCallback;
  std::array<Event<>, MaxConnectNum> _sendMsgTimeoutConfirmCallback;
  Event<ServerNumber> _reConnectSeverSucCallBack;

  std::shared_ptr<Timer> _sendHeartBeatTimer, pingTimer;
  std::unique_ptr<Ping> ping;
  float pingCountTime = 0;
  int lastPingTime = -1;
  std::string gameServerIp;
  Event<float> notifyPingTime;

  std::string _userId, _session;
  bool _isLoginSucces = false;
};

}  // namespace QV
