/*
 * Keeps one client connection: opens it, passes outgoing and incoming data through Encryption, and
 * reports each outcome to callbacks. Connection calls the private callbacks, which update
 * clientSocket and isConnected_ before they tell a listener. A clientSocket while isConnected_ is
 * false belongs to an attempt without a result yet. Reconnecting goes another way: a ConnectTask
 * asks NetSystem to connect and hands over the result when its update is called.
 */
#include "net/client_socket.h"

#include "framework/event_types.h"
#include "net/encryption.h"
#include "net/net_system.h"

namespace QV {

// The separators stay when the exception is empty, so the text then ends with one.
std::string Outcome(bool success, Erro_Socket error, const std::string& exception, const char* between) {
  return (success ? "True" : "False") + (between + std::string(nameOf(error))) + between + exception;
}

ClientSocket::ClientSocket(int id, ReConnectSendMsg reConnectSendMsg)
    : _id(id), _reConnectSendMsg(std::move(reConnectSendMsg)) {
  // Uses the member, since the parameter has been moved from.
  PATCHABLE_NEW(ClientSocket, id, _reConnectSendMsg);
}

ClientSocket::~ClientSocket() {
  if (clientSocket) clientSocket->Close();
}

bool ClientSocket::IsConnect() const { return isConnected_; }
bool ClientSocket::HasConnection() const { return clientSocket != nullptr; }
const std::string& ClientSocket::AddressIP() const { return addressIP; }
int ClientSocket::Port() const { return port; }

// --- Connecting

void ClientSocket::Async_Connect(const std::string& ip, int port, CallBack_Connect callback_Connect,
                                 CallBack_Receive callBack_Receive,
                                 CallBack_OnDisconnect callBack_onDisConnect) {
  error_Socket = Erro_Socket::SUCCESS;
  // The new callbacks are stored before the check below, so they replace the old ones even if a
  // connection exists already.
  callBack_Connect = std::move(callback_Connect);
  this->callBack_Receive = std::move(callBack_Receive);
  callBack_OnDisconnect = std::move(callBack_onDisConnect);
  if (isConnected_) {
    // Called through a copy, here and below, because a listener may start another call that
    // replaces the member while it runs.
    if (const auto callback = callBack_Connect) callback(false, Erro_Socket::CONNECT_CONNECED_ERROR, "");
    return;
  }
  constexpr int kBufferBytes = 8192;
  const auto connection =
      Connection::Open(ip, port, kBufferBytes,
                       {.connected = [this] { connectCallback(); },
                        .received = [this](const auto& packets) { receiveCallback(packets); },
                        .sent = [this](const auto& error) { sendCallback(error); },
                        .ended = [this](const auto& error) { endCallback(error); }});
  // A connected socket has returned above, so this can only be an earlier attempt that is still
  // open.
  if (clientSocket) clientSocket->Close();
  clientSocket = connection;
  addressIP = ip;
  this->port = port;
}

void ClientSocket::connectCallback() {
  QVLogger::Log("连接成功");
  isConnected_ = true;
  // Comes before the listener, which may already close the connection.
  Receive();
  if (const auto callback = callBack_Connect) callback(true, error_Socket, "");
}

// Serves two cases, told apart by isConnected_: an existing connection ended, or an attempt
// failed. An empty error on an existing connection means that zero bytes arrived. Then the receive
// listener hears of the loss first and the disconnect listener second; with an error, only the
// receive listener is told.
void ClientSocket::endCallback(const std::string& error) {
  if (isConnected_) {
    QVLogger::Log(error.empty() ? "收到字节数为0，连接断开" : error);
    Lose(error.empty() ? Erro_Socket::SOCKET_UNCONNECT : Erro_Socket::RECEIVE_UNSUCCESS_UNKNOW, error);
    if (const auto callback = callBack_OnDisconnect; callback && error.empty()) callback(this);
    return;
  }
  QVLogger::Log("连接失败");
  // Cleared before the callback, so that the listener can connect again at once.
  clientSocket = nullptr;
  error_Socket = Erro_Socket::CONNECT_UNSUCCESS_UNKNOW;
  if (const auto callback = callBack_Connect) callback(false, error_Socket, error);
}

// A loss reaches the receive listener as a failure with a null message. Callers that still need
// clientSocket must use it before this call.
void ClientSocket::Lose(Erro_Socket error, const std::string& exception) {
  clientSocket = nullptr;
  isConnected_ = false;
  if (const auto callback = callBack_Receive) callback(this, false, error, exception, nullptr, "");
}

// --- Messages

void ClientSocket::Receive() {
  if (isConnected_) clientSocket->Receive();
}

void ClientSocket::receiveCallback(const std::vector<sSocketData>& packets) {
  // Remembers which connection the packets belong to. If a listener closes it at the third of five
  // packets, the last two are dropped.
  const auto connection = clientSocket;
  for (const sSocketData& packet : packets) {
    if (clientSocket != connection) return;  // a listener closed the connection
    // The listener gets a pointer to this local, so it must copy what it wants to keep.
    const sEvent_NetMessageData message{packet._msgIndex, packet._errorCode,
                                        Encryption::NetMsgDecryp(packet._data)};
    if (const auto callback = callBack_Receive) callback(this, true, error_Socket, "", &message, "");
  }
  // Without room no more data is requested here, and reception pauses until Receive is called
  // again.
  if (NetSystem::Get()->HasRoom()) Receive();
}

// Returns 0 when the message was handed to the connection, which is not yet a delivery:
// sendCallback reports that later. Returns 1 when there is no connection; the message is not kept
// for a later try.
int ClientSocket::Async_Send(const std::string& sendBuffer, CallBack_Send callBack_Send) {
  error_Socket = Erro_Socket::SUCCESS;
  this->callBack_Send = callBack_Send;
  if (isConnected_) {
    clientSocket->Send(Encryption::NetMsgEncryp(sendBuffer));
    return 0;
  }
  error_Socket = clientSocket ? Erro_Socket::SOCKET_UNCONNECT : Erro_Socket::SOCKET_NULL;
  QVLogger::Log(clientSocket ? "未连接，发送失败" : "套接字为空，发送失败");
  sendErrorProcess(sendBuffer, callBack_Send);
  return 1;
}

void ClientSocket::sendErrorProcess(const std::string& sendBuffer, const CallBack_Send& callBack_Send) {
  // A listener prevents the reconnect by returning 1; without a listener it is tried.
  const bool mayReconnect = !callBack_Send || callBack_Send(this, false, error_Socket, "") != 1;
  if (mayReconnect && !addressIP.empty()) addConnectTask();  // never connected: there is no address to try
}

void ClientSocket::sendCallback(const std::string& error) {
  if (!error.empty()) QVLogger::Log(error);
  const auto outcome = error.empty() ? Erro_Socket::SUCCESS : Erro_Socket::SEND_UNSUCCESS_UNKNOW;
  // The flag is true in both cases, so the listener has to look at the error.
  if (const auto callback = callBack_Send) callback(this, true, outcome, error);
}

// --- Disconnecting

void ClientSocket::Async_Disconnect(CallBack_Disconnect callBack_Disconnect) {
  error_Socket = Erro_Socket::SUCCESS;
  // Both members are cleared before the connection closes, so this object already counts as
  // disconnected when a callback runs.
  const auto connection = std::exchange(clientSocket, nullptr);
  if (!std::exchange(isConnected_, false)) {
    if (connection) connection->Close();
    error_Socket = connection ? Erro_Socket::SOCKET_UNCONNECT : Erro_Socket::SOCKET_NULL;
    if (callBack_Disconnect) callBack_Disconnect(this, true, error_Socket, "");
    return QVLogger::Log(connection ? "已经断开连接，断开失败" : "套接字为空，断开失败");
  }
  QVLogger::Log("准备开始断开");
  connection->Close([this, life = life(), callBack_Disconnect](const std::string& error) {
    QVLogger::Log("disconnectCallback");
    if (!error.empty()) QVLogger::Log(error);
    // Closing may end after this object is destroyed, so nothing of it may be used before this
    // check.
    if (IsGone(life) || !callBack_Disconnect) return;
    QVLogger::Log(error.empty() ? "成功断开连接" : "断开失败");
    const auto outcome = error.empty() ? Erro_Socket::SUCCESS : Erro_Socket::DISCONNECT_UNSUCCESS_UNKNOW;
    callBack_Disconnect(this, true, outcome, error);
  });
}

void ClientSocket::endReceive() {
  if (!isConnected_) return;
  // Must come before Lose, which clears clientSocket.
  clientSocket->Close();
  QVLogger::Log("连接断开");
  Lose(Erro_Socket::SOCKET_UNCONNECT, "");
}

// Drops the connection and a pending reconnect without calling a listener itself. The receive and
// send callbacks stay set.
void ClientSocket::reset() {
  removeConnectTask();
  isReConnecting = isConnected_ = false;
  if (clientSocket) std::exchange(clientSocket, nullptr)->Close();
  callBack_OnDisconnect = nullptr;
  error_Socket = Erro_Socket::SUCCESS;
}

// --- Reconnecting

void ClientSocket::reConnect(CallBack_Connect callBack_ReConnect) {
  // For a reconnect on request: the result goes to this callback, and a failure does not lead to
  // the offer of another try, as it does after addConnectTask.
  _callBack_ReConnect = std::move(callBack_ReConnect);
  reConnectCallback();
}

void ClientSocket::reConnectCallback() {
  Async_ReConnect([this](bool success, Erro_Socket error, const std::string& exception) {
    CallBack_MyReConnect(success, error, exception);
  });
}

void ClientSocket::CallBack_MyReConnect(bool success, Erro_Socket error, const std::string& exception) {
  if (const auto callback = _callBack_ReConnect) callback(success, error, exception);
}

void ClientSocket::Async_ReConnect(CallBack_Connect callback_Connect) {
  // Removes the previous task first, so that at most one attempt is tracked here.
  removeConnectTask();
  connectTask_ = ConnectTask::Start(_id, addressIP, port, std::move(callback_Connect));
  if (TaskSystem::haveInstance()) TaskSystem::Get()->addTask(connectTask_);
}

void ClientSocket::addConnectTask() {
  // Stays true through failed attempts, until one succeeds or reset is called.
  isReConnecting = true;
  Async_ReConnect([this](bool success, Erro_Socket error, const std::string& exception) {
    reConnectCallback(success, error, exception);
  });
}

void ClientSocket::removeConnectTask() {
  const auto task = std::exchange(connectTask_, nullptr);
  if (task && TaskSystem::haveInstance()) TaskSystem::Get()->removeTask(task);
}

void ClientSocket::reConnectCallback(bool success, Erro_Socket error, const std::string& exception) {
  QVLogger::Log("reConnectCallback " + Outcome(success, error, exception, " "));
  if (success) {
    isReConnecting = false;
    if (_reConnectSendMsg) _reConnectSendMsg(_id);
  } else {
    // The answer may come after this object is destroyed, hence the check of its life.
    NetSystem::Get()->OfferToTryAgain([this, life = life()] {
      if (!IsGone(life)) addConnectTask();
    });
  }
}

// Returns des with the first bytes of sou written over it at start; its size does not change. With
// 8 bytes in des and a start of 6, a length of 2 fits and 3 throws. Negative arguments become huge
// when cast and throw too, and the subtraction avoids an overflow of the sum.
std::string ClientSocket::MemCpy(std::string des, const std::string& sou, int start, int length) {
  const auto at = static_cast<std::size_t>(start), size = static_cast<std::size_t>(length);
  if (size > sou.size() || at > des.size() || size > des.size() - at)
    throw std::out_of_range("The bytes do not fit.");
  return des.replace(at, size, sou, 0, size);
}

// --- ConnectTask

std::shared_ptr<ConnectTask> ConnectTask::Start(int id, const std::string& ip, int port,
                                                CallBack_Connect callback) {
  auto task = std::make_shared<ConnectTask>();
  task->_id = id;
  task->_callBack = std::move(callback);
  // A weak pointer, so that the waiting callback does not keep a removed task alive; a result that
  // comes too late is dropped.
  const std::weak_ptr<ConnectTask> waiting = task;
  NetSystem::Get()->connect(id, ip, port,
                            [waiting](bool success, Erro_Socket error, const std::string& exception) {
                              if (const auto task = waiting.lock())
                                task->connectCallback(success, error, exception);
                            });
  return task;
}

// Only stores the result. The listener is called from update, not from inside the network
// callback.
void ConnectTask::connectCallback(bool success, Erro_Socket error, const std::string& exception) {
  _isSuccess = success;
  _error = error;
  _exception = exception;
  _isOver = true;
}

// Returns true while the attempt goes on and false once the result is handed over.
bool ConnectTask::update(float interval) {
  constexpr float kTimeoutSeconds = 30;
  NetSystem& net = *NetSystem::Get();
  // The flag is set before the call, so a display that fails is logged once and not tried again in
  // each update.
  if (!std::exchange(_isShowWaiting, true)) try {
      net.UIShowWaiting("", 2);
    } catch (const std::exception&) {
      QVLogger::LogError("Net.getInstance().UIShowWaiting() fail");
    }
  if (_isOver) {
    // Taken out of the member first, so it runs at most once, even if it starts another reconnect.
    if (const auto callback = std::exchange(_callBack, nullptr)) callback(_isSuccess, _error, _exception);
    if (std::exchange(_isShowWaiting, false)) net.UIHideWaiting();
    return false;
  }
  _waitTime += interval;
  // With an interval of 0.5, the 60th update reaches exactly 30 and still waits; the 61st gives
  // up. The listener is told in a later update, which finds _isOver set.
  if (_waitTime > kTimeoutSeconds) {
    _isOver = true;
    net.disConnect(_id);
  }
  return true;
}

// Drops the listener without calling it. The waiting display is hidden only if it is still marked
// as shown and NetSystem still exists.
void ConnectTask::disable() {
  LDTask::disable();
  _callBack = nullptr;
  if (std::exchange(_isShowWaiting, false) && NetSystem::haveInstance()) NetSystem::Get()->UIHideWaiting();
}

}  // namespace QV
