// A connection of the game to one of its servers, and how it is won back. NetSystem owns one for each server.
// Everything is asked and answered on the main thread; no call waits.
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

// The code tells the outcome, and the text what the system said about it.
using CallBack_Connect = std::function<void(bool success, Erro_Socket error, const std::string& exception)>;
// 1: the socket shall not reconnect on its own after this failure.
using CallBack_Send =
    std::function<int(ClientSocket* skSocket, bool success, Erro_Socket error, const std::string& exception)>;
// Without success there is no message. The last text is always empty.
using CallBack_Receive =
    std::function<void(ClientSocket* skSocket, bool success, Erro_Socket error, const std::string& exception,
                       const sEvent_NetMessageData* messageData, const std::string& str_Message)>;
using CallBack_Disconnect = std::function<void(ClientSocket* skSocket, bool success, Erro_Socket error,
                                               const std::string& exception)>;
using CallBack_OnDisconnect = std::function<void(ClientSocket* skSocket)>;
using ReConnectSendMsg = std::function<void(int serverId)>;

// "True", the code's name and the text, for logs.
std::string Outcome(bool success, Erro_Socket error, const std::string& exception, const char* between = "");

class ClientSocket : public Lent {
 public:
  ClientSocket(int id, ReConnectSendMsg reConnectSendMsg);
  ~ClientSocket();
  ClientSocket(const ClientSocket&) = delete;

  bool IsConnect() const;
  bool HasConnection() const;            // or an attempt
  const std::string& AddressIP() const;  // the last ones given
  int Port() const;

  // Throws when the address is not of the kind "127.0.0.1". Ends an attempt that is still under way.
  void Async_Connect(const std::string& ip, int port, CallBack_Connect callback_Connect,
                     CallBack_Receive callBack_Receive, CallBack_OnDisconnect callBack_onDisConnect);
  void Receive();  // the next messages; it asks for them itself while there is room
  // 0: under way. 1: it failed at once, and the callback knows.
  int Async_Send(const std::string& sendBuffer, CallBack_Send callBack_Send);
  void Async_Disconnect(CallBack_Disconnect callBack_Disconnect);
  void endReceive();  // cuts a connection as if the server had
  void reset();       // when the game returns to the title

  // Connects anew to the same place, within 30 seconds. One attempt takes the place of another.
  void reConnect(CallBack_Connect callBack_ReConnect);
  void reConnectCallback();  // again, for the same caller
  // The same for the socket itself: it asks the player after a failure, and calls _reConnectSendMsg at last.
  void addConnectTask();
  void removeConnectTask();

  // The first bytes of `sou` in the place of as many from `start` on. Throws when either is too short.
  static std::string MemCpy(std::string des, const std::string& sou, int start, int length);

  const int _id;
  bool isReConnecting = false;                      // since addConnectTask
  Erro_Socket error_Socket = Erro_Socket::SUCCESS;  // of what was asked last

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

  std::shared_ptr<Connection> clientSocket;  // null: no connection, nor an attempt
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

// One attempt to connect, while the player sees that the game waits.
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
