// A game server for a test, on this machine: answers every request with the same number and body, or behaves badly.
#pragma once

#include <asio.hpp>
#include <atomic>
#include <string>
#include <thread>

// A packet of a server.
std::string Answer(std::uint64_t index, const std::string& body, std::uint16_t error = 0);

class GameServer {
 public:
  explicit GameServer(int port = 0, std::string greeting = "");  // said to everybody, whatever it means
  ~GameServer();                                                 // cuts everybody off

  int Port() const { return port_; }
  std::atomic<bool> silent = false;   // reads, but answers nothing
  std::atomic<int> hangUpAfter = -1;  // so many more answers, and the next one only by half

 private:
  asio::awaitable<void> Listen();
  asio::awaitable<void> Serve(asio::ip::tcp::socket client);

  const std::string greeting_;
  asio::io_context context_;
  asio::ip::tcp::acceptor acceptor_;
  const int port_;
  std::thread thread_;
};
