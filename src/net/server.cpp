#define ASIO_DISABLE_AWAITABLE_FRAME_RECYCLING  // g++ 12 warns of it
#include "net/server.h"

#include <asio.hpp>
#include <thread>

#include "framework/logger.h"

namespace QVFw {

using asio::use_awaitable;
using asio::ip::tcp;

// One thread serves all clients. Its destructor stops listening and drops them.
class EchoThread {
 public:
  EchoThread(const std::string& ip, int port)
      : acceptor_(context_, {asio::ip::make_address_v4(ip), static_cast<std::uint16_t>(port)}) {
    acceptor_.listen(10);
    asio::co_spawn(context_, ListenClientConnect(), asio::detached);
    thread_ = std::thread([this] { context_.run(); });
  }
  ~EchoThread() {
    context_.stop();
    thread_.join();
  }
  int Port() const { return acceptor_.local_endpoint().port(); }

 private:
  asio::awaitable<void> ListenClientConnect() {
    for (;;) {
      tcp::socket client = co_await acceptor_.async_accept(use_awaitable);
      std::error_code ignored;
      QVLogger::Log(client.remote_endpoint(ignored).address().to_string());
      asio::co_spawn(context_, ReceiveMessage(std::move(client)), asio::detached);
    }
  }

  static asio::awaitable<void> ReceiveMessage(tcp::socket client) {
    std::array<char, 1024> bytes;
    try {
      for (;;) {
        const std::size_t size = co_await client.async_read_some(asio::buffer(bytes), use_awaitable);
        co_await asio::async_write(client, asio::buffer(bytes, size), use_awaitable);
      }
    } catch (const std::system_error& error) {
      if (error.code() != asio::error::eof) QVLogger::Log(error.what());
    }
  }

  asio::io_context context_;
  tcp::acceptor acceptor_;
  std::thread thread_;
};

}  // namespace QVFw

namespace QV {

Server::Server() = default;
Server::~Server() = default;

void Server::OnStart() {
  try {
    myThread = std::make_unique<EchoThread>(GameConst::IP, port);
    port = myThread->Port();
  } catch (const std::system_error& error) {
    LogError(std::string("The test server cannot listen: ") + error.what());
  }
}

void Server::OnQuit() { myThread = nullptr; }

}  // namespace QV
