// One TCP stream to a server, cut into packets. A thread of its own serves all of them; the listener hears of it on
// the main thread, at the start of a frame.
#pragma once

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/steady_timer.hpp>
#include <chrono>
#include <deque>

#include "net/packets.h"

namespace QVFw {

// What serves the network, from the first call to the end of the program.
asio::io_context& NetworkThread();

class Connection : public std::enable_shared_from_this<Connection> {
 public:
  struct Listener {
    std::function<void()> connected;
    std::function<void(std::vector<QV::sSocketData>)> received;  // once after each Receive
    std::function<void(const std::string& error)> sent;          // for each packet; empty: all is well
    // The last that is heard: it could not connect, or the line is dead. Empty when the server hung up.
    std::function<void(const std::string& error)> ended;
  };
  using Patience = std::chrono::milliseconds;

  // Begins to connect. Throws when the address is not of the kind "127.0.0.1". Without patience, the system decides
  // how long to try.
  static std::shared_ptr<Connection> Open(const std::string& address, int port, int minBuffLen,
                                          Listener listener, Patience patience = {});
  Connection(Listener listener, int minBuffLen);

  void Receive();  // waits for packets, at least one; does nothing while it waits already
  // A server that takes nothing for a second is as good as gone: the rest of a torn packet would mean nothing to it.
  void Send(std::string packet);
  // The listener hears nothing more. What was sent before still leaves, if the server takes it within a second;
  // then `closed` is called; empty: all is well.
  void Close(std::function<void(const std::string& error)> closed = nullptr);

 private:
  using Error = std::error_code;

  // On the network's thread
  void Connect(const asio::ip::tcp::endpoint& server, Patience patience);
  void Read();
  void Write();
  void WaitAtMost(Patience patience, std::function<void()> otherwise);
  void Finish();
  void End(const std::string& error);
  template <class... Known, class... Told>
  void Tell(std::function<void(Known...)> Listener::*what, Told... told);

  asio::ip::tcp::socket socket_;
  asio::steady_timer timer_;
  DataBuffer packets_;
  std::array<char, 8192> read_;
  std::deque<std::string> toSend_;  // the first one is under way
  std::size_t sent_ = 0;            // of it
  std::function<void(const std::string& error)> closed_;
  bool reading_ = false, closing_ = false, over_ = false;

  // On the main thread
  const Listener listener_;
  bool deaf_ = false;
};

}  // namespace QVFw
