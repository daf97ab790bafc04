// A TCP connection that delivers packets. One background thread serves all connections; listeners are called on the
// main thread, at the start of a frame.
#pragma once

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/steady_timer.hpp>
#include <chrono>
#include <deque>

#include "net/packets.h"

namespace QVFw {

// The context of the network thread, which runs from the first call to the end of the program.
asio::io_context& NetworkThread();

class Connection : public std::enable_shared_from_this<Connection> {
 public:
  struct Listener {
    std::function<void()> connected;
    std::function<void(std::vector<QV::sSocketData>)> received;  // once after each Receive
    std::function<void(const std::string& error)> sent;          // once for each packet; empty on success
    // The last call: connecting has failed or the connection has ended. `error` is empty when the server closed it.
    std::function<void(const std::string& error)> ended;
  };
  using Timeout = std::chrono::milliseconds;

  // Starts to connect. Throws when `address` is not a dotted IPv4 address or `port` is out of range. Without a timeout,
  // the system decides how long to try.
  static std::shared_ptr<Connection> Open(const std::string& address, int port, int minBuffLen,
                                          Listener listener, Timeout timeout = {});
  Connection(Listener listener, int minBuffLen);

  void Receive();  // reads until at least one packet is complete; no effect while reading
  // Queues the packet. The connection ends when the server accepts no bytes for a second.
  void Send(std::string packet);
  // The listener is not called any more. Queued packets are still sent if the server accepts them within a second; then
  // `closed` is called, with an empty text on success.
  void Close(std::function<void(const std::string& error)> closed = nullptr);

 private:
  using Error = std::error_code;

  // On the network thread
  void Connect(const asio::ip::tcp::endpoint& server, Timeout timeout);
  void Read();
  void Write();
  void StartTimer(Timeout timeout, std::function<void()> expired);
  void Finish();
  void End(const std::string& error);
  template <class... Parameters, class... Arguments>
  void Tell(std::function<void(Parameters...)> Listener::*what, Arguments... arguments);

  asio::ip::tcp::socket socket_;
  asio::steady_timer timer_;
  DataBuffer packets_;
  std::array<char, 8192> read_;
  std::deque<std::string> toSend_;  // the first one is being sent
  std::size_t sent_ = 0;            // bytes of the first one that are sent
  std::function<void(const std::string& error)> closed_;
  bool reading_ = false, closing_ = false, ended_ = false;

  // On the main thread
  const Listener listener_;
  bool muted_ = false;
};

}  // namespace QVFw
