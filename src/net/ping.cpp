/*
 * Times one ICMP echo to a server without blocking the caller. The constructor posts the request
 * to the network thread, where an answer, an error or the timeout ends it; isDone and time read
 * the result through atomics.
 */
#include "net/ping.h"

#include <asio/generic/datagram_protocol.hpp>
#include <asio/ip/icmp.hpp>
#include <asio/post.hpp>

#include "net/connection.h"

namespace QVFw {

using Clock = std::chrono::steady_clock;

struct Ping::Echo : std::enable_shared_from_this<Echo> {
  asio::generic::datagram_protocol::socket socket{NetworkThread()};
  asio::steady_timer timeout{NetworkThread(), std::chrono::seconds(5)};
  std::array<char, 64> answer;
  std::atomic<bool> done = false;
  std::atomic<int> time = -1;

  void Ask(const asio::ip::icmp::endpoint& server) {
    // All else is zero, so the checksum is the complement of 0x0800, 0xF7FF.
    constexpr std::array<unsigned char, 8> kRequest{8, 0, 0xF7, 0xFF};  // type, code and checksum
    std::error_code error;
    socket.open({AF_INET, IPPROTO_ICMP}, error);
    if (!error) socket.connect(server, error);
    if (!error) socket.send(asio::buffer(kRequest), 0, error);
    if (error) return static_cast<void>(done = true);
    const auto listen = [self = shared_from_this(), sent = Clock::now()](std::error_code error, std::size_t) {
      using std::chrono::duration_cast, std::chrono::milliseconds;
      // Stored before done, so whoever sees done also sees the final time; it stays -1 on failure.
      if (!error) self->time = static_cast<int>(duration_cast<milliseconds>(Clock::now() - sent).count());
      self->done = true;
      self->timeout.cancel();
    };
    socket.async_receive(asio::buffer(answer), listen);
    // On timeout, closing the socket aborts the receive, whose handler then sets done. Both
    // handlers hold self, so the Echo can outlive its Ping.
    timeout.async_wait([self = shared_from_this()](std::error_code error) { self->socket.close(error); });
  }
};

Ping::Ping(const std::string& address) : echo_(std::make_shared<Echo>()) {
  std::error_code faulty;
  const asio::ip::icmp::endpoint server(asio::ip::make_address_v4(address, faulty), 0);
  if (faulty)
    echo_->done = true;
  else
    asio::post(NetworkThread(), [echo = echo_, server] { echo->Ask(server); });
}

bool Ping::isDone() const { return echo_->done; }
int Ping::time() const { return echo_->time; }

}  // namespace QVFw
