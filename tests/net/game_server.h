// A local game server for tests. It answers each request with the same number and body, or fails in several ways.
#pragma once

#include <asio.hpp>
#include <atomic>
#include <string>
#include <thread>

// A loopback address that only this process uses. A port closed here stays closed: on 127.0.0.1, the server of another
// process may get it.
extern const std::string kServerAddress;

// A packet of a server.
std::string Answer(std::uint64_t index, const std::string& body, std::uint16_t error = 0);

class GameServer {
 public:
  explicit GameServer(int port = 0, std::string greeting = "");  // sent to each client on connection
  ~GameServer();                                                 // disconnects all clients

  int Port() const { return port_; }
  std::atomic<bool> silent = false;   // if true, reads requests but sends no answers
  std::atomic<int> hangUpAfter = -1;  // disconnects after this many answers and half of the next; -1: never

 private:
  asio::awaitable<void> Listen();
  asio::awaitable<void> Serve(asio::ip::tcp::socket client);

  const std::string greeting_;
  asio::io_context context_;
  asio::ip::tcp::acceptor acceptor_;
  const int port_;
  std::thread thread_;
};
