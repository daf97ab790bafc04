/*
 * Runs the network client against real loopback sockets while the tests drive the game's clock by
 * hand. They share a fixture whose Frame steps the world, the tasks and the network in turn, and
 * whose Until repeats that until a condition holds. Messages come back through messageReceived and
 * are counted by request number; the client's questions collect in the player until a test
 * confirms them. The other end is a GameServer on its own thread or a bare socket that never
 * accepts, so a test waits by stepping frames.
 */
#include "net/net_system.h"

#include "app/host/game.h"
#include "engine/script/environment.h"
#include "framework/event_types.h"
#include "net/net_data_format_change.h"
#include "tests/net/game_server.h"
#include "ui/tips/tip_records.h"

using namespace QV;

namespace {

// Collects the questions that the network asks the player.
struct Player : Mediator {
  std::vector<MsgBoxPara> asked;
  std::vector<std::string> ListNotificationInterests() const override {
    return {QVEventType::SHOW_GLOBAL_TIP};
  }
  void HandleNotification(const Notification& n) override { asked.push_back(n.body.As<MsgBoxPara>()); }
};

struct NetTest : testing::Test {
  Game game;
  TaskSystem tasks;
  NetSystem net;
  std::shared_ptr<Player> player = std::make_shared<Player>();
  std::map<std::uint64_t, int> answers;  // number of answers, by request
  std::string connected;

  NetTest() {
    game.RegisterMediator(player);
    net.init();
    net.messageReceived.Add([this](const auto& message) { ++answers[message._msgIndex]; });
  }

  // Steps the game by `seconds`, in one millisecond of real time.
  void Frame(double seconds = 0.01) {
    static auto next = std::chrono::steady_clock::now();
    // A late frame moves the schedule to now, so that no burst of short frames follows to catch
    // up.
    next = std::max(next + std::chrono::milliseconds(1), std::chrono::steady_clock::now());
    std::this_thread::sleep_until(next);
    World::Get().Step(seconds);
    tasks.update(static_cast<float>(seconds));
    net.update(static_cast<float>(seconds));
  }
  bool Until(const std::function<bool()>& ready) {
    for (int i = 0; i < 20000 && !ready(); ++i) Frame();
    return ready();
  }
  void Connect(int port) {
    connected.clear();
    net.connect(0, kServerAddress, port,
                [this](bool, Erro_Socket error, const std::string&) { connected += nameOf(error); });
  }
  std::uint64_t Request(const std::string& body = "who is there?") {
    const std::uint64_t seq = net.getSeq();
    const int size = static_cast<int>(body.size());
    // The 50 bytes of head are 14 of numbers and the 36 of the user id, so the default body of 13
    // makes a packet of 63.
    net.PutMessageToPool(NetDataFormatChange::SocketDataToBytes({._data = body,
                                                                 ._msgIndex = seq,
                                                                 ._userid = std::string(36, 'u'),
                                                                 ._buffLength = 50 + size,
                                                                 ._dataLength = size}));
    return seq;
  }
};

}  // namespace

// Sends 1,000 requests per second, while the server disconnects, restarts, and stops answering.
TEST_F(NetTest, EveryRequestIsAnsweredOnce) {
  constexpr int kRequests = 1500;
  auto server = std::make_unique<GameServer>();
  const int port = server->Port();
  std::vector<std::uint64_t> reported;
  net.addSendMsgTimeoutCallback(ServerNumber::Game,
                                [&](const PackHead& head) { reported.push_back(head.seq); });
  const auto frame = [&](double seconds = 0.01) {
    Frame(seconds);
    if (net.isRelogin() && net.isConnect())
      net.reConnectSuccess(ServerNumber::Game);  // the login is answered
    // Questions wait while there is no server. The list is emptied before the confirmation runs,
    // so a question that this raises is kept.
    if (server && !player->asked.empty()) std::exchange(player->asked, {}).front()._confirm();
  };

  Connect(port);
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  for (int i = 1; i <= kRequests; ++i) {
    Request();
    // The request whose answer is torn must be sent again, and its answer must still count once.
    if (i == 200) server->hangUpAfter = 20;
    // Requests 501 to 600 are made with no server running.
    if (i == 500) server.reset();
    if (i == 600) server = std::make_unique<GameServer>(port);
    if (i == 1000) server->silent = true;
    frame();
  }
  // Steps of 0.1 seconds bring the timeout sooner. Its report lets the server speak again, and the
  // requests it dropped must then be repeated to reach 1,500.
  for (int i = 0; i < 20000 && answers.size() < kRequests; ++i) {
    frame(server->silent ? 0.1 : 0.01);
    if (!reported.empty()) server->silent = false;
  }
  EXPECT_EQ(answers.size(), kRequests);
  for (const auto& [seq, times] : answers) EXPECT_EQ(times, 1) << seq;
  // Hundreds of requests went unanswered, but they lead to a single report.
  EXPECT_EQ(reported.size(), 1);
  EXPECT_FALSE(net.isMsgNoResponse(0));
}

TEST_F(NetTest, WhateverAServerSaysTheClientStaysSound) {
  struct Case {
    const char* what;
    std::string greeting;
    std::string outcome;
  };
  // As big-endian lengths, these say 0, which is less than the 16 bytes of a head, and 0x7F787878,
  // about 2 GB.
  const std::string nothing(16, 0), endless = "\x7F" + std::string(15, 'x');
  for (const Case& c : std::initializer_list<Case>{
           {"no length", nothing, "RECEIVE_UNSUCCESS_UNKNOW "},
           {"endless", endless, "RECEIVE_UNSUCCESS_UNKNOW "},
           {"sound, then torn", Answer(5, "a") + endless, "5 RECEIVE_UNSUCCESS_UNKNOW "},
           {"sound", Answer(5, "a") + Answer(6, "b"), "5 6 "}}) {
    SCOPED_TRACE(c.what);
    GameServer server(0, c.greeting);
    std::string heard;
    ClientSocket socket(0, nullptr);
    const auto connect = [&] {
      socket.Async_Connect(
          kServerAddress, server.Port(), nullptr,
          [&](auto*, bool, Erro_Socket error, const auto&, auto* message, const auto&) {
            // A null message marks an event that is no packet; its error name is noted instead.
            heard += (message ? std::to_string(message->_msgIndex) : std::string(nameOf(error))) + " ";
          },
          [&](auto*) { heard += "lost "; });
    };
    for (int times = 0; times < 2; ++times) {  // the second connection must not get data of the first
      heard.clear();
      connect();
      EXPECT_TRUE(Until([&] { return heard == c.outcome; })) << heard;
      EXPECT_EQ(socket.IsConnect(), c.outcome == "5 6 ");
      socket.Async_Disconnect(nullptr);
    }
  }
}

TEST_F(NetTest, ALivingConnectionOnlyChangesItsListeners) {
  GameServer server;
  ClientSocket socket(0, nullptr);
  socket.Async_Connect(kServerAddress, server.Port(), nullptr, nullptr, nullptr);
  ASSERT_TRUE(Until([&] { return socket.IsConnect(); }));
  std::string heard;
  const auto hear = [&](Erro_Socket error) { heard += nameOf(error) + " "; };
  // The second call keeps the connection and says so through the new connect listener. Its receive
  // listener replaces the null one, as the SOCKET_UNCONNECT from endReceive shows.
  socket.Async_Connect(
      kServerAddress, server.Port(), [&](bool, Erro_Socket error, const auto&) { hear(error); },
      [&](auto*, bool, Erro_Socket error, const auto&, auto*, const auto&) { hear(error); }, nullptr);
  EXPECT_TRUE(socket.IsConnect());
  socket.endReceive();
  EXPECT_EQ(heard, "CONNECT_CONNECED_ERROR SOCKET_UNCONNECT ");
}

// The server's greeting is invalid, so each connection is lost at once.
TEST_F(NetTest, OneLossIsAskedAboutOnce) {
  GameServer server(0, std::string(16, 0));
  Connect(server.Port());
  ASSERT_TRUE(Until([&] { return !player->asked.empty(); }));
  // Two more seconds of game time, in which a second question would show.
  for (int i = 0; i < 200; ++i) Frame();
  EXPECT_EQ(player->asked.size(), 1);
}

// The server accepts the connection, but never reads.
TEST_F(NetTest, AServerThatTakesNothingIsGone) {
  asio::io_context context;
  // Nothing calls accept. The system completes the handshake by itself, so the client counts as
  // connected although no one reads.
  asio::ip::tcp::acceptor hung(context, {asio::ip::make_address_v4(kServerAddress), 0});
  hung.set_option(asio::socket_base::receive_buffer_size(4096));
  Connect(hung.local_endpoint().port());
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  // These 12 MiB must exceed what the socket buffers of both ends take in, or the sending would
  // not stall.
  Request(std::string(12 << 20, 'x'));
  EXPECT_TRUE(Until([&] { return net.isRelogin(); }));
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  EXPECT_FALSE(net.isMsgNoResponse(0)) << "held back until the login is answered";
  net.reConnectSuccess(ServerNumber::Game);
  EXPECT_TRUE(net.isMsgNoResponse(0));
}

TEST_F(NetTest, ScriptsMayPutInWhatIsNoPacket) {
  GameServer server;
  Connect(server.Port());
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  // Five bytes are less than a head. Had they been sent, the server would take them for the start
  // of the next packet, and the request after them would get no proper answer.
  net.PutMessageToPool("short");
  Request();
  EXPECT_TRUE(Until([&] { return answers.size() == 1; }));
}

TEST_F(NetTest, AsksWhetherToSendAgain) {
  GameServer server;
  server.silent = true;
  Connect(server.Port());
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  Request();
  // One second of game time, in which the server reads the request and drops it. The answer
  // awaited below can then come only from a second copy.
  for (int i = 0; i < 100; ++i) Frame();
  server.silent = false;
  net.reSendOtherServerMsg(0);
  Frame();
  ASSERT_EQ(player->asked.size(), 1);
  player->asked.front()._confirm();
  EXPECT_TRUE(Until([&] { return answers.size() == 1; }));
}

TEST_F(NetTest, AFloodWaitsAtTheServer) {
  constexpr int kMessages = 5000;
  std::string flood;
  // Each message needs its own index, because `answers` counts by index. Without a body it takes
  // 16 bytes, so the flood is 80,000 bytes long.
  for (int i = 0; i < kMessages; ++i) flood += Answer(i, "");
  GameServer server(0, flood);
  // While inactive, the network still receives but delivers nothing, so its room runs out.
  net.setActivate(false);
  Connect(server.Port());
  EXPECT_TRUE(Until([&] { return !net.HasRoom(); }));
  EXPECT_TRUE(answers.empty());
  net.setActivate(true);
  Frame();
  // One frame delivers 10 messages; at that rate the flood takes 500 frames.
  EXPECT_EQ(answers.size(), 10);
  EXPECT_TRUE(Until([&] { return answers.size() == kMessages; }));
}

TEST_F(NetTest, AsksThePlayerWhenTheServerStaysAway) {
  auto server = std::make_unique<GameServer>();
  Connect(server->Port());
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  EXPECT_EQ(connected, "SUCCESS");
  Request();  // an answer proves that the server has accepted the connection; else its end would be a reset, no close
  ASSERT_TRUE(Until([&] { return answers.size() == 1; }));
  int lost = 0;
  net.gameServerLostConnectCallback.Add([&] { ++lost; });
  server.reset();
  // No server is left, so confirming either of the first two questions leads to another, and
  // confirming the third quits the game. The loss is reported once, not again with each question.
  for (const std::uint32_t text : {21002, 21002, 21005}) {
    ASSERT_TRUE(Until([&] { return !player->asked.empty(); }));
    const MsgBoxPara box = std::exchange(player->asked, {}).front();
    EXPECT_EQ(box._desc, text);
    EXPECT_EQ(lost, 1);
    box._confirm();
  }
  EXPECT_TRUE(World::Get().quitting());
}

TEST_F(NetTest, GivesUpAConnectionAfterHalfAMinute) {
  // The queue of this port is full: connecting neither succeeds nor fails.
  asio::io_context context;
  asio::ip::tcp::acceptor full(context, {asio::ip::make_address_v4(kServerAddress), 0});
  // On Linux, a backlog of 0 still admits one connection, and `first` takes that place without an
  // accept.
  full.listen(0);
  asio::ip::tcp::socket first(context);
  first.connect(full.local_endpoint());

  std::string outcome;
  const auto task = ConnectTask::Start(0, kServerAddress, full.local_endpoint().port(),
                                       [&](bool success, Erro_Socket error, const std::string& exception) {
                                         outcome = Outcome(success, error, exception, " ");
                                       });
  tasks.addTask(task);
  // Thirty steps of one second stay within the limit; one of the next two exceeds it.
  for (int i = 0; i < 30; ++i) Frame(1);
  EXPECT_EQ(outcome, "");
  Frame(1);
  Frame(1);
  EXPECT_EQ(outcome, "False TIMEOUT Time out");
  // These fail in the call itself: server number 1 returns false, and a text that is no address
  // throws.
  EXPECT_FALSE(net.connect(1, "127.0.0.1", 1, nullptr));
  EXPECT_THROW(net.connect(0, "nowhere", 1, nullptr), std::system_error);
}

TEST_F(NetTest, ScriptsTalkToAServer) {
  GameServer server;
  ScriptEnvironment lua;
  lua.Run("address, port = '" + kServerAddress + "', " + std::to_string(server.Port()), "server");
  // The packet has 50 bytes of head and 5 of body. The first number from getSeq is 1, so the echo
  // is heard as "1hello".
  lua.Run(R"(
    heard = ""
    local bytes = QV.ByteStreamBuff()
    bytes:Write_Int(7)
    assert(QV.ByteStreamBuff(bytes:ToArray()):Read_Int() == 7)
    local head = QV.NetDataFormatChange.BytesToStruct(QV.NetDataFormatChange.StructToBytes(QV.PackHead{seq = 9}))
    assert(head.seq == 9)
    local net = QV.NetSystem.Get()
    net.messageReceived = function(message) heard = heard .. message._msgIndex .. message._eventData end
    net:connect(0, address, port, function(success)
      local packet = QV.sSocketData{_data = "hello", _msgIndex = net:getSeq(), _userid = ("u"):rep(36),
                                    _buffLength = 55, _dataLength = 5}
      if success then net:PutMessageToPool(QV.NetDataFormatChange.SocketDataToBytes(packet)) end
    end))",
          "net");
  EXPECT_TRUE(Until([&] { return lua.Run("return heard", "heard").As<std::string>() == "1hello"; }));
}

TEST_F(NetTest, TheTitleForgetsWhatWasUnderWay) {
  GameServer server;
  server.silent = true;
  Connect(server.Port());
  ASSERT_TRUE(Until([&] { return net.isConnect(); }));
  Request();
  EXPECT_TRUE(net.isMsgNoResponse(0));
  // The reset runs inside the timeout callback, so the network must bear losing its connection and
  // its waiting requests while it reports one of them.
  net.addSendMsgTimeoutCallback(ServerNumber::Game, [&](const PackHead&) { net.resetWhenBackToLogin(); });
  for (int i = 0; i < 31; ++i) Frame(1);
  EXPECT_FALSE(net.isConnect());
  EXPECT_FALSE(net.isMsgNoResponse(0));
  // Fifty more seconds, in which a leftover question or reconnection would show.
  for (int i = 0; i < 50; ++i) Frame(1);
  EXPECT_TRUE(player->asked.empty());
  EXPECT_FALSE(net.isRelogin());
}
