#include "net/socket_manager.h"

#include "data/config/net_config.h"
#include "net/message_center.h"
#include "net/net_data_format_change.h"

namespace QV {

SocketManager::SocketManager() {
  _instance = this;
  _userID = NetConfig::Import()->testUserId;
}

SocketManager::~SocketManager() {
  _instance = nullptr;
  if (clientSocket) clientSocket->Close();
}

bool SocketManager::HaveInstance() { return _instance != nullptr; }

void SocketManager::Connect(const std::string& _currIP, int _currPort) {
  if (_isConnected) return;
  this->_currIP = _currIP;
  this->_currPort = _currPort;
  if (clientSocket) std::exchange(clientSocket, nullptr)->Close();
  try {
    clientSocket = Connection::Open(_currIP, _currPort, 1024,
                                    {.connected = [this] { _onConnect_Sucess(); },
                                     .received = [this](const auto& packets) { _onReceiveSocket(packets); },
                                     .sent = [this](const auto& error) { _onSendMsg(error); },
                                     .ended = [this](const auto& error) { _onEnd(error); }},
                                    std::chrono::seconds(5));
  } catch (const std::system_error& error) {
    QVLogger::Log(error.what());
  }
}

void SocketManager::_onConnect_Sucess() {
  if (!clientSocket) return;
  _isConnected = true;
  QVLogger::Log("连接成功," + _currIP + ":" + std::to_string(_currPort));
  clientSocket->Receive();
}

void SocketManager::_onReceiveSocket(const std::vector<sSocketData>& packets) {
  for (const sSocketData& packet : packets)
    MessageCenter::Instance()->_netMessageDataQueue.push_back(
        {packet._msgIndex, packet._errorCode, packet._data});
  if (clientSocket) clientSocket->Receive();
}

void SocketManager::_onSendMsg(const std::string& error) {
  if (!error.empty()) QVLogger::Log("send msg exception:" + error);
}

void SocketManager::_onEnd(const std::string& error) {
  if (!error.empty()) QVLogger::Log(error);
  clientSocket = nullptr;
  _isConnected = false;
  if (error.empty()) _ReConnect();
}

void SocketManager::_ReConnect() {}

void SocketManager::Close() {
  if (clientSocket) std::exchange(clientSocket, nullptr)->Close();
  _isConnected = false;
  QVLogger::Log("已关闭连接");
}

bool SocketManager::IsConnceted() const { return _isConnected; }

void SocketManager::SetUserID(const std::string& id) { _userID = id; }

std::uint64_t SocketManager::GetMsgID() { return _msgid++; }

std::string SocketManager::SocketDataToBytes(const sSocketData& tmpSocketData) {
  sSocketData packet = tmpSocketData;
  if (packet._userid.empty()) packet._userid = _userID;
  return NetDataFormatChange::SocketDataToBytes(packet);
}

void SocketManager::Send(const std::string& packet) {
  if (_isConnected)
    clientSocket->Send(packet);
  else
    _onSendMsg("There is no connection.");
}

}  // namespace QV
