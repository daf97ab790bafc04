/*
 * Sends queued packets, keeps a copy of each until its answer arrives, and restores the game
 * connection after a loss. Packets go from PutMessageToPool through the send queue to a socket,
 * while their copies wait in _sendBuffs. A loss moves the copies to _sendBuffs_NetInvalid, and
 * reConnectSuccess puts them back at the head of the queue. Socket callbacks mostly just store
 * messages or call Enter to note a new state; update acts on both in the next frame. Server 0 is
 * the game server, and the automatic recovery concerns it alone.
 */
#include "net/net_system.h"

#include "app/host/game.h"
#include "app/host/game_logic.h"
#include "data/config/net_config.h"
#include "framework/event_types.h"
#include "net/encryption.h"
#include "net/game_const.h"
#include "net/net_data_format_change.h"
#include "net/net_observer.h"
#include "ui/tips/tip_records.h"

namespace QV {
namespace {

enum Text : std::uint32_t {
  kConnectionLost = 21002,
  kGivenUp = 21005,
  kQuit = 21008,
  kTryAgain = 21010,
  kUnderstood = 21011
};

constexpr double kSendIntervalSeconds = 0.01;
constexpr int kMaxMessagesPerFrame = 10;
constexpr std::size_t kMaxWaitingMessages = 1000;
constexpr int kReconnectCheckFrames = 100;  // after which a new connection is checked once more

float Now() { return static_cast<float>(World::Get().GameTime()); }
void Quit() { World::Get().Quit(); }

// The timer repeats until it is stopped, and the operation is added before it runs. Operations
// that capture an object must be removed before that object goes, as the destructor of NetSystem
// does.
std::shared_ptr<Timer> StartTimer(float seconds, std::function<void()> operation) {
  const auto timer = TimerService::Instance()->GenerateTimer(seconds);
  timer->b_loop = true;
  timer->tick.Add(std::move(operation));
  timer->Run();
  return timer;
}

// The sequence number starts at byte 6 and takes 8 bytes, so a shorter packet can't be identified.
constexpr std::size_t kHeadBytes = 14;
PackHead HeadOf(const std::string& packet) { return NetDataFormatChange::BytesToStruct<PackHead>(packet); }

}  // namespace

std::uint64_t SendMsgInfo::getindex() const { return HeadOf(_sendBuff).seq; }

// --- Life

NetSystem::~NetSystem() {
  // The timers are shared and may outlive this object, while their operations capture `this`.
  // Hence they are both stopped and emptied.
  for (const auto& timer : {_sendHeartBeatTimer, pingTimer})
    if (timer) timer->Stop(), timer->tick.Clear();
}

void NetSystem::init() {
  const auto config = NetConfig::Import();
  GameConst::Init(*config);
  Encryption::key = config->key;
  seq_ = 1;
  NetObserver::addObservers(this);
  initNeednotReceiveMsg();
}

void NetSystem::initNeednotReceiveMsg() {}
void NetSystem::fixUpdate(float deltaTime) {}
void NetSystem::lateUpdate(float deltaTime) {}
void NetSystem::regEvent() {}
void NetSystem::removeEvent() {}
void NetSystem::onPause() {}
void NetSystem::onResume() {}

void NetSystem::update(float time) {
  // Comes before the check below, so packets already queued still leave while the network is
  // disabled or inactive.
  LoopSendMessage();
  if (!isUpdate_ || !isEnabled_) return;
  checkReSendOtherSvrMsg();
  reLoginGameUpdate();
  processReceive();
  // Runs last, so that answers received before this point have removed their requests. During a
  // relogin the requests of the login itself are watched, too; in the state Lost there is nothing
  // to wait for.
  if (_netStats == ClientNetStats::Valid || _relogin) sendMsgTimeoutCheck();
}

void NetSystem::resetWhenBackToLogin() { reset(); }

void NetSystem::reset() {
  send_MessageDataPoolAL.clear();
  _netMessageDataQueue.clear();
  _sendBuffs.clear();
  isUpdate_ = true;
  isNeedReSendOtherServerMsg = false;
  _reLoginGameCount = 0;
  if (ClientSocket* game = Socket(0)) game->reset();
  // Enter accepts Usable from any state, so this also leaves Asking, which a further loss can't
  // do.
  Enter(Line::Usable);
}

void NetSystem::shutdown() { close(); }

// --- Connections

ClientSocket* NetSystem::Socket(int id) const {
  // Null stands for both an invalid id and a server that was never connected to, so callers need a
  // single test.
  return id >= 0 && id < MaxConnectNum ? socketList_[id].get() : nullptr;
}

bool NetSystem::connect(int id, const std::string& ip, int port, CallBack_Connect callback_connect) {
  const std::string where = std::to_string(id) + " " + ip + " " + std::to_string(port);
  QVLogger::Log("connect " + where);
  // Stored even when the call fails below, because the ping uses this address.
  if (id == 0) gameServerIp = ip;
  if (!isEnabled_) return false;
  if (id < 0 || id >= MaxConnectNum) {
    QVLogger::Log("connect fail due to over MaxConnectNum");
    return false;
  }
  auto& socket = socketList_[id];
  if (!socket) {
    socket = std::make_unique<ClientSocket>(id, [this](int server) { sendTimeOutCallback(server); });
    QVLogger::Log("connect new " + where);
  }
  // An open connection is kept and reported as success, even if `ip` or `port` differ from its
  // own. Without a callback the code goes on and connects anew.
  if (socket->IsConnect() && callback_connect) {
    callback_connect(true, Erro_Socket::SUCCESS, "");
    return true;
  }
  initPing();
  // The socket object is created once for each id and reused here, so it keeps its address for
  // later reconnecting. The callbacks capture `this`, which owns the socket.
  socket->Async_Connect(
      ip, port, std::move(callback_connect),
      [this](auto* from, bool s, Erro_Socket error, const std::string& exception, auto* message,
             const std::string& text) { CallBack_Receive(from, s, error, exception, message, text); },
      [this](ClientSocket* from) { CallBack_OnDisconnect(from); });
  return true;
}

void NetSystem::disConnect(int id) {
  ClientSocket* socket = Socket(id);
  if (!socket || !socket->HasConnection()) return;
  socket->Async_Disconnect([this](auto* from, bool success, Erro_Socket error, const std::string& exception) {
    callBack_Disconnect(from, success, error, exception);
  });
}

void NetSystem::disConnectAll() {
  for (const auto& socket : socketList_)
    if (socket) socket->Async_Disconnect(nullptr);
}

void NetSystem::close() {
  disConnectAll();
  send_MessageDataPoolAL.clear();
}

bool NetSystem::isConnect() const { return getServerConnected(0); }
bool NetSystem::getServerConnected(int index) const {
  const ClientSocket* socket = Socket(index);
  return socket && socket->IsConnect();
}
void NetSystem::setNetEnabled(bool enable) { isEnabled_ = enable; }
void NetSystem::setActivate(bool activate) { isUpdate_ = activate; }
bool NetSystem::isRelogin() const { return _relogin; }

// --- Sending

int NetSystem::getServerId(int cmd) const { return 0; }

std::uint64_t NetSystem::getSeq() { return seq_++; }

void NetSystem::PutMessageToPool(const std::string& data) {
  Expect(data);
  // Without a connection the packet is not queued: Expect has just stored its copy, which moves to
  // the held-back ones and is sent after the reconnection. While InValid but connected again,
  // packets do go out; a login needs that.
  if (_netStats == ClientNetStats::InValid && !isConnect()) return moveSendBuffToNetInvalidCache();
  send_MessageDataPoolAL.push_back(data);
}

void NetSystem::InsertSendMessageToPool(const std::vector<std::string>& sendList) {
  for (const std::string& packet : sendList) Expect(packet);
  // Inserting at the front keeps the order of the list and puts repeated packets before newer
  // ones. Expect has restarted their waiting time.
  send_MessageDataPoolAL.insert(send_MessageDataPoolAL.begin(), sendList.begin(), sendList.end());
}

// Remembers the packet until its answer arrives.
void NetSystem::Expect(const std::string& packet) {
  if (packet.size() < kHeadBytes) return;  // LoopSendMessage logs the error
  _sendBuffs[HeadOf(packet).seq] = {packet, Now()};
}

void NetSystem::LoopSendMessage() {
  const double now = World::Get().RealTime();
  // Each packet moves the next sending time on by 0.01 seconds, so a slow frame catches up. With
  // frames of 0.033 seconds and a full queue, the first sends 4 packets, due at 0, 0.01, 0.02 and
  // 0.03, and the next one 3. The step is also taken after an exception.
  for (; nextSend_ <= now && !send_MessageDataPoolAL.empty(); nextSend_ += kSendIntervalSeconds) try {
      sendMsgInPool();
    } catch (const std::exception&) {
      QVLogger::LogError("LoopSendMessage err");
    }
  // Idle time is not saved up: after a pause the next packets are spaced from now on instead of
  // leaving in one burst.
  nextSend_ = std::max(nextSend_, now);
}

void NetSystem::sendMsgInPool() {
  if (send_MessageDataPoolAL.empty()) return;
  const std::string packet = std::move(send_MessageDataPoolAL.front());
  // The packet leaves the queue before its head is read, so a packet too short to read fails once
  // and doesn't block those behind it.
  send_MessageDataPoolAL.pop_front();
  if (ClientSocket* socket = Socket(getServerId(HeadOf(packet).cmd)))
    socket->Async_Send(packet, [this](auto* from, bool s, Erro_Socket error, const std::string& exception) {
      return CallBack_Send(from, s, error, exception);
    });
}

int NetSystem::CallBack_Send(ClientSocket* skSocket, bool s, Erro_Socket errorcode,
                             const std::string& exception) {
  PATCHABLE(NetSystem::CallBack_Send, skSocket, s, errorcode, exception);
  if (errorcode == Erro_Socket::SUCCESS) return 0;
  QVLogger::Log("CallBack_Send" + Outcome(s, errorcode, exception));
  QVLogger::Log("connect " + std::to_string(skSocket->_id) + " disconnect");
  return skSocket->_id == 0;  // NetSystem itself reconnects to the game server
}

bool NetSystem::isMsgNoResponse(int serverId) const {
  return std::any_of(_sendBuffs.begin(), _sendBuffs.end(), [&](const auto& entry) {
    return getServerId(HeadOf(entry.second._sendBuff).cmd) == serverId;
  });
}

// --- Receiving

bool NetSystem::HasRoom() const { return _netMessageDataQueue.size() < kMaxWaitingMessages; }

void NetSystem::CallBack_Receive(ClientSocket* skSocket, bool s, Erro_Socket errorcode,
                                 const std::string& exception, const sEvent_NetMessageData* messageData,
                                 const std::string& str_Message) {
  PATCHABLE(NetSystem::CallBack_Receive, skSocket, s, errorcode, exception, maybe(messageData), str_Message);
  const bool game = getServerIdFromClientSocket(skSocket) == 0;
  const auto receive = game ? &NetSystem::CallBack_Receive_Game : &NetSystem::CallBack_Receive_Other;
  (this->*receive)(skSocket, s, errorcode, exception, messageData, str_Message);
}

void NetSystem::CallBack_Receive_Game(ClientSocket* skSocket, bool s, Erro_Socket errorcode,
                                      const std::string& exception, const sEvent_NetMessageData* messageData,
                                      const std::string& str_Message) {
  PATCHABLE(NetSystem::CallBack_Receive_Game, skSocket, s, errorcode, exception, maybe(messageData),
            str_Message);
  if (messageData) return PutGetMessageToPool(*messageData);
  QVLogger::Log("CallBack_Receive" + Outcome(s, errorcode, exception) + str_Message);
  // In this state a reconnection was already under way, and its waiting sign has to go before the
  // next attempt.
  if (_netStats == ClientNetStats::InValid) UIHideWaiting();
  Enter(Line::Lost);
}

void NetSystem::CallBack_Receive_Other(ClientSocket* skSocket, bool s, Erro_Socket errorcode,
                                       const std::string& exception, const sEvent_NetMessageData* messageData,
                                       const std::string& str_Message) {
  PATCHABLE(NetSystem::CallBack_Receive_Other, skSocket, s, errorcode, exception, maybe(messageData),
            str_Message);
  if (messageData) return PutGetMessageToPool(*messageData);
  QVLogger::Log("CallBack_Receive" + Outcome(s, errorcode, exception) + str_Message);
  // Losses of other servers are raised only while the game connection is in order, so that the
  // player isn't asked about two at once.
  if (isEnabled_ && !_relogin && !_needReconnect) reSendOtherServerMsg(getServerIdFromClientSocket(skSocket));
}

int NetSystem::getServerIdFromClientSocket(ClientSocket* skSocket) const {
  PATCHABLE(NetSystem::getServerIdFromClientSocket, skSocket);
  return skSocket == Socket(0) ? 0 : -1;
}

void NetSystem::PutGetMessageToPool(const sEvent_NetMessageData& messageData) {
  checkIndex(messageData);
  _netMessageDataQueue.push_back(messageData);
}

// Forgets the answered request at once, so that a loss later in the same frame doesn't resend it.
void NetSystem::checkIndex(const sEvent_NetMessageData& messageData) {
  _sendBuffs.erase(messageData._msgIndex);
  _sendBuffs_NetInvalid.erase(messageData._msgIndex);
}

void NetSystem::processReceive() {
  for (int i = 0; i < kMaxMessagesPerFrame && !_netMessageDataQueue.empty(); ++i) {
    // The message is moved out and removed before the listeners run, since one of them may reset
    // the network and clear the queue.
    const sEvent_NetMessageData message = std::move(_netMessageDataQueue.front());
    _netMessageDataQueue.pop_front();
    messageReceived(message);
  }
  // Sockets that are not asked leave their data with the system, and TCP then slows the server
  // down.
  for (const auto& socket : socketList_)
    if (socket && HasRoom()) socket->Receive();
}

void NetSystem::CallBack_OnDisconnect(ClientSocket* skSocket) {
  PATCHABLE(NetSystem::CallBack_OnDisconnect, skSocket);
  QVLogger::Log("CallBack_OnDisconnect");
  QVLogger::Log("connect " + std::to_string(skSocket->_id) + " disconnect");
  if (skSocket->_id == 0) gameServerLostConnectCallback();
}

void NetSystem::callBack_Disconnect(ClientSocket* skSocket, bool success, Erro_Socket error,
                                    const std::string& exception) {
  PATCHABLE(NetSystem::callBack_Disconnect, skSocket, success, error, exception);
  QVLogger::Log("callBack_Disconnect " + Outcome(success, error, exception, " "));
}

// --- Unanswered messages

void NetSystem::sendMsgTimeoutCheck() {
  if (_sendBuffs.empty()) return;
  const SendMsgInfo& oldest = _sendBuffs.begin()->second;
  if (Now() - oldest._sendTime <= sendMsgTimeout_) return;
  // A copy, because the listeners called below may empty _sendBuffs and leave `oldest` dangling.
  const PackHead head = HeadOf(oldest._sendBuff);
  const int server = getServerId(head.cmd);
  if (server == 0) _sendMsgTimeoutCallback[0](head);
  if (!_sendBuffs.contains(head.seq)) return;  // a listener has reset the network
  ClientSocket* socket = Socket(server);
  const bool known = socket && !socket->AddressIP().empty();
  if (!known) return static_cast<void>(_sendBuffs.erase(head.seq));  // there was never a connection
  socket->endReceive();
  Enter(Line::Lost);
}

void NetSystem::moveSendBuffToNetInvalidCache() {
  // merge leaves behind packets whose sequence number is already held back; the earlier copy stays
  // and clear drops the other.
  _sendBuffs_NetInvalid.merge(_sendBuffs);
  _sendBuffs.clear();
}

void NetSystem::resetSendBuffSendTime() {
  // Otherwise the time spent in the dialog would count as waiting for an answer, and the next
  // check could report a timeout at once.
  for (auto& [seq, sent] : _sendBuffs) sent._sendTime = Now();
}

// --- Reconnecting

void NetSystem::Enter(Line line) {
  if (line == Line::Lost && _line == Line::Asking) return;  // the player is being asked already
  _line = line;
  _netStats = line == Line::Usable ? ClientNetStats::Valid : ClientNetStats::InValid;
  _needReconnect = line == Line::Lost;
  _relogin = line != Line::Usable && line != Line::Lost;
  _beginSendReloginMsg = line == Line::Waiting ? kReconnectCheckFrames : 0;
}

// Handles one loss for each entry into Lost. The first is answered by reconnecting without a
// question, the second and third by asking the player, and from the fourth on quitting is the only
// choice. The count starts again after reConnectSuccess or reset.
void NetSystem::reLoginGameUpdate() {
  checkReconnect();
  if (!_needReconnect) return;
  disConnect(0);
  QVLogger::Log("recevie error reconnect------------------------------------------------------ time = " +
                std::to_string(World::Get().RealTime()));
  // Must precede the clearing of the queue: packets not sent yet have their copies in _sendBuffs,
  // too, and would be repeated twice or lost if the two got out of step.
  moveSendBuffToNetInvalidCache();
  send_MessageDataPoolAL.clear();
  const int attempts = _reLoginGameCount++;
  Enter(attempts == 0 ? Line::Reconnecting : Line::Asking);
  if (attempts == 0)
    reConnectGameServer();
  else if (attempts <= 2)
    showConnectConfirm();
  else
    showQuitDialog();
}

void NetSystem::checkReconnect() {
  // Zero means that no check is due. From 100, the hundredth update reaches 0 and checks once; if
  // the connection stands, the state remains Waiting until reConnectSuccess is called.
  if (_beginSendReloginMsg == 0 || --_beginSendReloginMsg > 0) return;
  if (isConnect()) return Socket(0)->Receive();
  Enter(Line::Lost);
}

void NetSystem::reConnectGameServer() {
  QVLogger::Log("Begin reConnectGameServer");
  if (!Socket(0)) return;  // there was never a connection
  // Called from the dialog, the state is still Asking, and the callback below changes nothing
  // unless it is Reconnecting.
  Enter(Line::Reconnecting);
  disConnect(0);
  UIShowWaiting("", 2);
  Socket(0)->reConnect([this](bool success, Erro_Socket error, const std::string& exception) {
    reConnectGameServerCallback(success, error, exception);
  });
}

void NetSystem::reConnectGameServerCallback(bool success, Erro_Socket error, const std::string& exception) {
  QVLogger::Log("reloginGameCallback " + Value(success).ToText() + " error = " + nameOf(error));
  if (_line == Line::Reconnecting)
    Enter(success ? Line::Waiting : Line::Lost);  // in any other state it was lost again meanwhile
  UIHideWaiting();
}

void NetSystem::showConnectConfirm() {
  QVLogger::Log("showConnectConfirm");
  UIHideWaiting();
  const auto again = [] {
    // The dialog may outlive this object, so the instance is looked up when the player answers.
    if (haveInstance()) Get()->reConnectGameServer();
  };
  ShowGloabalTip({kConnectionLost, kTryAgain, kQuit, GlobalTipType::YesNo, again, Quit});
}

void NetSystem::showQuitDialog() {
  QVLogger::Log("showQuitDialog");
  UIHideWaiting();
  ShowGloabalTip({kGivenUp, kUnderstood, 0, GlobalTipType::Ok, Quit, nullptr});
}

// The held-back packets enter the queue before the listeners are called, and leave with a later
// LoopSendMessage. Setting the count to 0 gives the next loss its attempt without a question
// again.
void NetSystem::reConnectSuccess(ServerNumber server) {
  reSendGameMsg(server);
  if (server == ServerNumber::Game) _reLoginGameCount = 0;
  _reConnectSeverSucCallBack(server);
  Enter(Line::Usable);
}

std::vector<std::string> NetSystem::TakeHeldBack(int server) {
  std::vector<std::string> packets;
  // Each matching packet is copied out just before its entry is erased. InsertSendMessageToPool
  // later registers it again in _sendBuffs.
  std::erase_if(_sendBuffs_NetInvalid, [&](const auto& entry) {
    const std::string& packet = entry.second._sendBuff;
    const bool its = getServerId(HeadOf(packet).cmd) == server;
    if (its) packets.push_back(packet);
    return its;
  });
  return packets;
}

void NetSystem::reSendGameMsg(ServerNumber svrNum) {
  QVLogger::Log("reSendGameMsg");
  _relogin = false;
  InsertSendMessageToPool(TakeHeldBack(static_cast<int>(svrNum)));
}

// Called when a socket has reconnected on its own.
void NetSystem::sendTimeOutCallback(int curSendMsgTimeoutServer) {
  const int server = curSendMsgTimeoutServer;
  setNetEnabled(true);
  // Only packets for other servers are repeated here. Those for the game server stay held back
  // until reConnectSuccess.
  if (server != 0) {
    const auto packets = TakeHeldBack(server);
    if (!packets.empty()) reSendOtherServerMsgCallback(server, packets);
  } else if (auto* logic = Game::Get() ? Game::Get()->findObject<GameLogic>() : nullptr) {
    logic->postEvt({"Login_Login"});
  }
  if (server == 0) _sendMsgTimeoutConfirmCallback[0]();
}

void NetSystem::reSendOtherServerMsg(int svrNum) {
  if (svrNum < 0) return;
  // There is room for one server: a second loss before the next update replaces the first.
  reSendOtherServerMsgSvrId_ = svrNum;
  isNeedReSendOtherServerMsg = true;
}

void NetSystem::checkReSendOtherSvrMsg() {
  // The exchange makes one loss open one dialog.
  if (!std::exchange(isNeedReSendOtherServerMsg, false)) return;
  OfferToTryAgain([server = reSendOtherServerMsgSvrId_] {
    if (!haveInstance()) return;
    // Collected when the player agrees, so requests answered meanwhile are left out. The separate
    // list is needed because resending writes to _sendBuffs.
    std::vector<std::string> packets;
    for (const auto& [seq, sent] : Get()->_sendBuffs)
      if (Get()->getServerId(HeadOf(sent._sendBuff).cmd) == server) packets.push_back(sent._sendBuff);
    Get()->reSendOtherServerMsgCallback(server, packets);
  });
}

void NetSystem::reSendOtherServerMsgCallback(int svrNum, const std::vector<std::string>& resendCache) {
  QVLogger::Log("reSendOtherServerMsg");
  UIWaitingForceHide();
  // Three packets send three notifications, after the sign has been hidden once.
  for (std::size_t i = 0; i < resendCache.size(); ++i) UIShowWaiting("", 2);
  InsertSendMessageToPool(resendCache);
  resetSendBuffSendTime();
}

// --- Callbacks

Token NetSystem::addSendMsgTimeoutCallback(ServerNumber server, SendMsgTimeoutCallback callback) {
  // For servers other than the game server the callback is dropped and the token is empty.
  return server == ServerNumber::Game ? _sendMsgTimeoutCallback[0].Add(std::move(callback)) : Token();
}
void NetSystem::removeSendMsgTimeoutCallback(ServerNumber server, Token callback) { callback.Remove(); }
Token NetSystem::addSendMsgTimeoutConfirmCallback(ServerNumber server,
                                                  SendMsgTimeoutConfirmCallback callback) {
  return server == ServerNumber::Game ? _sendMsgTimeoutConfirmCallback[0].Add(std::move(callback)) : Token();
}
void NetSystem::removeSendMsgTimeoutConFirmCallback(ServerNumber server, Token callback) {
  callback.Remove();
}
Token NetSystem::addReconnectSucCallback(ReConnectSeverSucCallBack callback) {
  return _reConnectSeverSucCallBack.Add(std::move(callback));
}
void NetSystem::removeReconnectSucCallback(Token callback) { callback.Remove(); }

// --- On the screen

void NetSystem::UIShowWaiting(const std::string& info, float showTipTime) {
  Notify(QVEventType::SHOW_NET_CONNECTION_TIPS);
  QVLogger::Log(QVEventType::SHOW_NET_CONNECTION_TIPS);
}
void NetSystem::UIHideWaiting(const Value& data) {
  Notify(QVEventType::HIDE_NET_CONNECTION_TIPS);
  QVLogger::Log(QVEventType::HIDE_NET_CONNECTION_TIPS);
}
void NetSystem::UIWaitingForceHide() { UIHideWaiting(); }
void NetSystem::ShowGloabalTip(const MsgBoxPara& mbp) { Notify(QVEventType::SHOW_GLOBAL_TIP, mbp); }
void NetSystem::OfferToTryAgain(std::function<void()> again) {
  ShowGloabalTip({kConnectionLost, kTryAgain, 0, GlobalTipType::Ok, std::move(again), nullptr});
}

// --- Heartbeat and ping

void NetSystem::initHeartBeatTimer() {
  if (!_sendHeartBeatTimer) _sendHeartBeatTimer = StartTimer(SendHeartBeatTime, [this] { sendHeartBeat(); });
}

// Sends nothing: scripts replace it with what the server's protocol asks for.
void NetSystem::sendHeartBeat() { isConnect(); }

void NetSystem::initPing() {
  // connect calls this for each new attempt; an existing timer is kept.
  if (!pingTimer) pingTimer = StartTimer(PingTime, [this] { updatePingGameServer(); });
}

// One ping is under way at a time. A tick that finds it done publishes its time and starts the
// next; a tick that finds it pending leaves it alone. The value -1 can be read through
// getPingTime, but listeners are not told of it.
void NetSystem::updatePingGameServer() {
  constexpr float kTimeoutSeconds = 5;
  if (ping && !ping->isDone()) {
    pingCountTime += World::Get().FrameTime();
    if (pingCountTime > kTimeoutSeconds) lastPingTime = -1;
    return;
  }
  if (ping) {
    lastPingTime = ping->time();
    notifyPingTime(static_cast<float>(lastPingTime));
  }
  ping = std::make_unique<Ping>(gameServerIp);
  pingCountTime = 0;
}

int NetSystem::getPingTime() const { return lastPingTime; }
Token NetSystem::addGetPingTimeListener(std::function<void(float milliseconds)> listener) {
  return notifyPingTime.Add(std::move(listener));
}
void NetSystem::removeGetPingTimeListerner(Token listener) { listener.Remove(); }

// --- For the login

void NetSystem::SetUserId(const std::string& id) { _userId = id; }
void NetSystem::setSession(const std::string& session) { _session = session; }
std::string NetSystem::getSession() const { return _session; }
void NetSystem::setLoginSuccess(bool isSucess) { _isLoginSucces = isSucess; }

}  // namespace QV
