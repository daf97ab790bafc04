// A simpler client for testing servers: no resending, no cipher. MessageCenter delivers what it receives.
#pragma once

#include "framework/singleton.h"
#include "net/connection.h"
#include "net/messages.h"

namespace QV {

class SocketManager : public Singleton<SocketManager>, public NetMessages {
 public:
  SocketManager();
  ~SocketManager();
  static bool HaveInstance();

  // Connects in the background, within five seconds. No effect while connected. Failures are logged.
  void Connect(const std::string& _currIP, int _currPort);
  void Close();
  bool IsConnceted() const;

  void SetUserID(const std::string& id);  // 36 letters; for packets without a user's id
  std::uint64_t GetMsgID();               // 1, 2, 3, …
  std::string SocketDataToBytes(const sSocketData& tmpSocketData);
  void Send(const std::string& packet);  // without a connection, the packet is dropped and logged
  void _ReConnect();                     // called when the server closes the connection; empty, for scripts

 private:
  void _onConnect_Sucess();
  void _onReceiveSocket(const std::vector<sSocketData>& packets);
  void _onSendMsg(const std::string& error);
  void _onEnd(const std::string& error);

  static inline SocketManager* _instance = nullptr;
  std::shared_ptr<Connection> clientSocket;
  bool _isConnected = false;
  std::string _currIP, _userID;
  int _currPort = 0;
  std::uint64_t _msgid = 1;
};

}  // namespace QV
