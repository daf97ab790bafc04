// The game's connection to one server, with reconnection. NetSystem owns one for each server. All calls and callbacks
// run on the main thread; no call blocks.
#pragma once

#include "engine/types/lent.h"
#include "framework/task_system.h"
#include "net/connection.h"

namespace QV {

NAMED_ENUM(Erro_Socket, SUCCESS = 0, TIMEOUT = 1, SOCKET_NULL = 2, SOCKET_UNCONNECT = 3,
           CONNECT_UNSUCCESS_UNKNOW = 4, CONNECT_CONNECED_ERROR = 5, SEND_UNSUCCESS_UNKNOW = 6,
           RECEIVE_UNSUCCESS_UNKNOW = 7, DISCONNECT_UNSUCCESS_UNKNOW = 8)

class ClientSocket;
class ConnectTask;

// `error` is the outcome, `exception` the system's message.
using CallBack_Connect = std::function<void(bool success, Erro_Socket error, const std::string& exception)>;
// Returns 1 to keep the socket from reconnecting on its own after this failure.
using CallBack_Send =
    std::function<int(ClientSocket* skSocket, bool success, Erro_Socket error, const std::string& exception)>;
// Without success, `messageData` is null. `str_Message` is always empty.
using CallBack_Receive =
    std::function<void(ClientSocket* skSocket, bool success, Erro_Socket error, const std::string& exception,
                       const sEvent_NetMessageData* messageData, const std::string& str_Message)>;
using CallBack_Disconnect = std::function<void(ClientSocket* skSocket, bool success, Erro_Socket error,
                                               const std::string& exception)>;
using CallBack_OnDisconnect = std::function<void(ClientSocket* skSocket)>;
using ReConnectSendMsg = std::function<void(int serverId)>;

// Returns "True" or "False", the code's name and the text, for logs.
std::string Outcome(bool success, Erro_Socket error, const std::string& exception, const char* between = "");

class ClientSocket : public Lent {
 public:
  ClientSocket(int id, ReConnectSendMsg reConnectSendMsg);
  ~ClientSocket();
  ClientSocket(const ClientSocket&) = delete;

  bool IsConnect() const;
  bool HasConnection() const;            // true while connecting, too
  const std::string& AddressIP() const;  // of the latest Async_Connect
  int Port() const;

  // Throws when `ip` is not a dotted IPv4 address or `port` is out of range. Ends an attempt that is still under way.
  void Async_Connect(const std::string& ip, int port, CallBack_Connect callback_Connect,
                     CallBack_Receive callBack_Receive, CallBack_OnDisconnect callBack_onDisConnect);
  void Receive();  // asks for the next messages; called automatically while NetSystem has room
  // Returns 0 when sending has begun, 1 when it failed at once; the callback has been called then.
  int Async_Send(const std::string& sendBuffer, CallBack_Send callBack_Send);
  void Async_Disconnect(CallBack_Disconnect callBack_Disconnect);
  void endReceive();  // closes the connection as if the server had
  void reset();       // called when the game returns to the title

  // Connects again to the same server, within 30 seconds. A new attempt replaces the previous one.
  void reConnect(CallBack_Connect callBack_ReConnect);
  void reConnectCallback();  // tries again with the same callback
  // Reconnects without a caller: after a failure the player is asked to try again, after success _reConnectSendMsg is
  // called.
  void addConnectTask();
  void removeConnectTask();

  // Replaces `length` bytes of `des`, from `start` on, with the first ones of `sou`. Throws when either is too short.
  static std::string MemCpy(std::string des, const std::string& sou, int start, int length);

  const int _id;
  bool isReConnecting = false;                      // from addConnectTask until it succeeds
  Erro_Socket error_Socket = Erro_Socket::SUCCESS;  // of the latest request

 private:
  void Async_ReConnect(CallBack_Connect callback_Connect);
  void CallBack_MyReConnect(bool success, Erro_Socket error, const std::string& exception);
  void reConnectCallback(bool success, Erro_Socket error, const std::string& exception);
  void connectCallback();
  void receiveCallback(const std::vector<sSocketData>& packets);
  void sendCallback(const std::string& error);
  void endCallback(const std::string& error);
  void sendErrorProcess(const std::string& sendBuffer, const CallBack_Send& callBack_Send);
  void Lose(Erro_Socket error, const std::string& exception);

  std::shared_ptr<Connection> clientSocket;  // null: neither connected nor connecting
  bool isConnected_ = false;
  std::string addressIP;
  int port = 0;
  CallBack_Connect callBack_Connect, _callBack_ReConnect;
  CallBack_Send callBack_Send;
  CallBack_Receive callBack_Receive;
  CallBack_OnDisconnect callBack_OnDisconnect;
  const ReConnectSendMsg _reConnectSendMsg;
  std::shared_ptr<ConnectTask> connectTask_;
};

// One attempt to connect. Shows the waiting sign meanwhile.
class ConnectTask : public LDTask {
 public:
  static std::shared_ptr<ConnectTask> Start(int id, const std::string& ip, int port,
                                            CallBack_Connect callback);
  bool update(float interval) override;
  void disable() override;
  void connectCallback(bool success, Erro_Socket error, const std::string& exception);

 private:
  int _id = 0;
  CallBack_Connect _callBack;
  float _waitTime = 0;  // seconds
  bool _isOver = false, _isSuccess = false, _isShowWaiting = false;
  Erro_Socket _error = Erro_Socket::TIMEOUT;
  std::string _exception = "Time out";
};

}  // namespace QV
