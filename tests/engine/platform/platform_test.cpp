#include <asio.hpp>
#include <filesystem>
#include <thread>

#include "engine/assets/assets.h"
#include "engine/core/world.h"
#include "engine/platform/http.h"
#include "engine/platform/preferences.h"

using namespace engine;

namespace {

// Answers one request, then keeps silent for as long as it is there.
class Server {
 public:
  explicit Server(std::string answer) {
    thread_ = std::thread([this, answer = std::move(answer)] {
      asio::error_code error;
      acceptor_.accept(socket_, error);
      std::string request;
      asio::read_until(socket_, asio::dynamic_buffer(request), "\r\n\r\n", error);
      asio::write(socket_, asio::buffer(answer), error);
    });
  }
  ~Server() { thread_.join(); }
  std::string Address() const {
    return "http://127.0.0.1:" + std::to_string(acceptor_.local_endpoint().port()) + "/";
  }

 private:
  asio::io_context context_;
  asio::ip::tcp::acceptor acceptor_{context_, {asio::ip::address_v4::loopback(), 0}};
  asio::ip::tcp::socket socket_{context_};
  std::thread thread_;
};

void WaitFor(const std::function<bool()>& ready) {
  for (int i = 0; i < 500 && !ready(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  ASSERT_TRUE(ready());
}

}  // namespace

TEST(Http, Answers) {
  const struct {
    const char* answer;
    const char* body;
    const char* error;
  } cases[] = {
      {"HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello", "hello", ""},
      {"HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone", "", "the server answered 404"},
  };
  for (const auto& c : cases) {
    const Server server(c.answer);
    const auto request = HttpRequest::Get(server.Address());
    WaitFor([&] { return request->done(); });
    EXPECT_EQ(request->body(), c.body);
    EXPECT_EQ(request->error(), c.error);
  }
  const auto unreachable = HttpRequest::Get("http://127.0.0.1:1/");
  const auto local = HttpRequest::Get("file:///etc/passwd");
  WaitFor([&] { return unreachable->done() && local->done(); });
  EXPECT_NE(unreachable->error(), "");
  EXPECT_NE(local->error(), "") << "files are no web pages";
}

TEST(Http, ProgressAndCancel) {
  const Server server("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n" + std::string(40, 'x'));
  const auto request = HttpRequest::Get(server.Address());
  WaitFor([&] { return request->progress() > 0; });
  EXPECT_FLOAT_EQ(request->progress(), 0.4f);
  EXPECT_FALSE(request->done());
  request->Cancel();
  WaitFor([&] { return request->done(); });
  EXPECT_EQ(request->error(), "cancelled");
}

TEST(Http, Escape) { EXPECT_EQ(UrlEscape("a b&c=刻"), "a%20b%26c%3D%E5%88%BB"); }

TEST(Preferences, KeptOnDisk) {
  const std::string data = assets::DataFolder(), save = assets::SaveFolder(),
                    folder = testing::TempDir() + "preferences";
  std::filesystem::remove_all(folder);
  const auto reopen = [&] {
    assets::SetFolders(data, save);
    preferences::Has("");
    assets::SetFolders(data, folder);
  };
  reopen();
  EXPECT_FALSE(preferences::Has("language"));
  preferences::Set("language", 2);
  preferences::Set("Language", "中文");
  preferences::Set("old", 1);
  preferences::Delete("old");
  reopen();
  EXPECT_EQ(preferences::Int("language"), 2);
  EXPECT_EQ(preferences::Text("Language"), "中文");
  EXPECT_EQ(preferences::Int("Language", 7), 7) << "a text is no number";
  EXPECT_FALSE(preferences::Has("old"));

  WriteFile(folder + "/preferences.json", "{\"language\": ");
  reopen();
  EXPECT_FALSE(preferences::Has("language"));
  EXPECT_TRUE(std::filesystem::exists(folder + "/preferences.json.damaged"));
  assets::SetFolders(data, save);
}

TEST(World, WorkFromOtherThreads) {
  bool done = false;
  std::thread([&] { RunOnMainThread([&] { done = true; }); }).join();
  EXPECT_FALSE(done);
  World::Get().Step(0.01);
  EXPECT_TRUE(done);
}
