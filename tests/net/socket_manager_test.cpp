/*
 * Tests the network client against a server in the same process, then its buttons, the dispatch of
 * messages to commands and the timer of a lost connection. Components start and game time passes
 * when a test calls World::Get().Step, either directly or through Frames. The exchange starts a
 * server, takes the port from it and compares the numbers it sent with those a listener collected
 * from the answers.
 */
#include "net/socket_manager.h"

#include "app/host/game.h"
#include "engine/ui/pointer.h"
#include "framework/event_types.h"
#include "net/client.h"
#include "net/lost_conn_back_to_login_timer.h"
#include "net/message_base.h"
#include "net/message_center.h"
#include "net/server.h"
#include "tests/net/game_server.h"
#include "tests/support/web_server.h"

using namespace QV;

namespace {

// The step lets the component start, so that a caller who asked for port 0 can read the port
// really in use from server->port.
Server* StartServer(int port) {
  Object* place = NewObject("server");
  Server* server = place->Add<Server>();
  server->port = port;
  World::Get().Step(0.01);
  return server;
}

bool Frames(const std::function<bool()>& ready) {
  return Soon([&] {
    World::Get().Step(0.01);
    return ready();
  });
}

}  // namespace

// The test server returns the packets that it gets, as answers.
TEST(TestClient, ExchangesAThousandMessagesASecond) {
  Server* server = StartServer(0);
  const int port = server->port;
  asio::io_context context;
  for (int i = 0; i < 20; ++i) {  // a client that disconnects at once
    asio::ip::tcp::socket hasty(context);
    hasty.connect({asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)});
    // With a linger time of zero, close resets the connection instead of ending it in order, which
    // is the rudest way for a client to leave.
    hasty.set_option(asio::socket_base::linger(true, 0));
    hasty.close();
  }
  std::vector<std::uint64_t> echoes;
  MessageCenter::Instance()->messageReceived.Add([&](const auto& message) {
    // The length follows from the number of the message, so the text can be checked without a
    // list: 2003 must bring three letters, 4000 none.
    EXPECT_EQ(message._eventData, std::string(message._msgIndex % 2000, 'x'));
    echoes.push_back(message._msgIndex);
  });
  SocketManager& client = *SocketManager::Instance();
  for (int times = 0; times < 2; ++times) {  // the second time, after a restart of the server
    // The listener stays for both rounds, so the answers of the first must go before the second is
    // compared.
    echoes.clear();
    client.Connect("127.0.0.1", port);
    ASSERT_TRUE(Frames([&] { return client.IsConnceted(); }));
    std::vector<std::uint64_t> sent;
    for (int i = 0; i < (times == 0 ? 1000 : 100); ++i) {
      sent.push_back(client.GetMsgID());
      client.Send(Answer(sent.back(), std::string(sent.back() % 2000, 'x')));
      // A hundred pauses of 5 ms spread the thousand messages over at least half a second, with up
      // to ten between two steps.
      if (i % 10 == 0) World::Get().Step(0.01), std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_TRUE(Frames([&] { return echoes.size() >= sent.size(); }));
    // Equal lists mean that no answer was lost, doubled or overtaken by another.
    EXPECT_EQ(echoes, sent);
    Destroy(&server->object());
    EXPECT_TRUE(Frames([&] { return !client.IsConnceted(); }));
    if (times == 0) server = StartServer(port);
  }
  client.Send("nobody hears it");
}

TEST(TestClient, IsDrivenByButtons) {
  Object* root = NewObject("buttons");
  for (const char* name : {"Btn_Connect", "Btn_DisConnect", "Btn_PostEvent_NoticeInfo", "Btn_Login"})
    NewObject(name, root);
  Client* client = NewObject("client")->Add<Client>();
  client->BtnRoot = root;
  std::string log;
  const Token listening = LogWritten().Add([&](const LogEntry& entry) { log += entry.message + "\n"; });
  World::Get().Step(0.01);
  root->Find("Btn_PostEvent_NoticeInfo")->Get<PointerTarget>()->Send(PointerEvent::Click);
  EXPECT_NE(log.find("GameLogicEvent"), log.npos);
  client->SetEnabled(false);
  log.clear();
  root->Find("Btn_PostEvent_NoticeInfo")->Get<PointerTarget>()->Send(PointerEvent::Click);
  EXPECT_EQ(log, "");
  // The listener writes to the local log, so it has to go before the test returns.
  Token(listening).Remove();
}

struct Handler : MessageBase {
  static inline std::string got;
  int MsgExcute(const MessageData& message) override {
    got += message._eventData;
    return 0;
  }
};

TEST(Messages, GoToTheirCommandUnlessTheyAreErrors) {
  struct Texts : Mediator {
    std::string shown;
    std::vector<std::string> ListNotificationInterests() const override {
      return {QVEventType::SHOW_FLOAT_TEXT};
    }
    void HandleNotification(const Notification& n) override { shown += n.body.As<std::string>(); }
  };
  Game game;
  const auto texts = std::make_shared<Texts>();
  game.RegisterMediator(texts);
  game.RegisterCommand<Handler>("BAG");
  // The second value is an error code. With 0 the handler gets the text; with 5 it gets nothing,
  // and the float text 600005 is shown instead.
  game.SendNotification("BAG", sEvent_NetMessageData{1, 0, "sword"});
  game.SendNotification("BAG", sEvent_NetMessageData{2, 5, "shield"});
  EXPECT_EQ(Handler::got, "sword");
  EXPECT_EQ(texts->shown, "600005");
  EXPECT_THROW(game.SendNotification("BAG"), Misfit);
  EXPECT_THROW(game.SendNotification("BAG", "text"), Misfit);
  // Bytes count as unsigned: a signed char would turn the second one into -1.
  EXPECT_EQ(MessageBase::GetByteString("\x01\xFF"), " 1 255");
}

TEST(LostConnection, LeadsBackToTheTitleAfterAnHour) {
  int calls = 0;
  LostConnBackToLoginTimer timer([&] { ++calls; });
  timer.beginTimer();
  // Exactly an hour is not yet enough. A millisecond later the timer calls back, and the second
  // update must not repeat it.
  World::Get().Step(3600);
  timer.update();
  EXPECT_EQ(calls, 0);
  World::Get().Step(0.001);
  timer.update();
  timer.update();
  EXPECT_EQ(calls, 1);
}
