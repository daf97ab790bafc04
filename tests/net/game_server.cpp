/*
 * Echoes a test client's requests on a background thread. Listen starts a Serve coroutine for each
 * connection; Serve sends the greeting, then reads one packet at a time and returns its body
 * through Answer. The coroutines share the one thread that the constructor starts, and a test
 * steers them through the two atomics.
 */
#define ASIO_DISABLE_AWAITABLE_FRAME_RECYCLING  // g++ 12 warns of it
#include "tests/net/game_server.h"

#include <unistd.h>

#include <cstring>

using asio::use_awaitable;
using asio::ip::tcp;

// Process 70000, for example, gets 127.1.17.112.
const std::string kServerAddress =
    "127.1." + std::to_string(getpid() / 256 % 256) + "." + std::to_string(getpid() % 256);

template <class T>
static std::string Bytes(T number) {
  return {reinterpret_cast<const char*>(&number), sizeof number};
}

std::string Answer(std::uint64_t index, const std::string& body, std::uint16_t error) {
  // The length counts its own 4 bytes, the 2, 8 and 2 after it, and the body: 26 for a body of 10.
  // It alone is byte-swapped.
  const auto length = static_cast<std::uint32_t>(16 + body.size());
  return Bytes(__builtin_bswap32(length)) + Bytes(std::uint16_t{7}) + Bytes(index) + Bytes(error) + body;
}

GameServer::GameServer(int port, std::string greeting)
    : greeting_(std::move(greeting)),
      acceptor_(context_, {asio::ip::make_address_v4(kServerAddress), static_cast<std::uint16_t>(port)}),
      port_(acceptor_.local_endpoint().port()) {
  asio::co_spawn(context_, Listen(), asio::detached);
  thread_ = std::thread([this] { context_.run(); });
}

GameServer::~GameServer() {
  // Ends run(); without this, join() would wait forever, as Listen never finishes.
  context_.stop();
  thread_.join();
}

asio::awaitable<void> GameServer::Listen() {
  for (;;) asio::co_spawn(context_, Serve(co_await acceptor_.async_accept(use_awaitable)), asio::detached);
}

asio::awaitable<void> GameServer::Serve(tcp::socket client) {
  try {
    co_await asio::async_write(client, asio::buffer(greeting_), use_awaitable);
    for (;;) {
      char head[50];
      co_await asio::async_read(client, asio::buffer(head), use_awaitable);
      std::uint32_t length;
      std::uint64_t index;
      // Unlike in an answer, the length is in host order here, and it includes a head of 50 bytes.
      std::memcpy(&length, head, 4);
      std::memcpy(&index, head + 6, 8);
      std::string body(length - sizeof head, 0);
      co_await asio::async_read(client, asio::buffer(body), use_awaitable);
      if (silent) continue;
      const std::string answer = Answer(index, body);
      // Passing 0 leaves -1, so one setting cuts one connection.
      const bool last = hangUpAfter >= 0 && hangUpAfter-- == 0;
      co_await asio::async_write(client, asio::buffer(answer, last ? answer.size() / 2 : answer.size()),
                                 use_awaitable);
      if (last) co_return;
    }
  } catch (const std::system_error&) {  // the client is gone
  }
}
