/*
 * Keeps socket work on one background thread and hands the outcomes to the main thread. The public
 * calls post their work to that thread, so the socket, timer, packet buffer and send queue need no
 * lock; muted_ is read and set on the main thread alone. Pending socket operations hold a shared
 * pointer and so keep the connection alive until they finish. A connection stops in one of two
 * ways: End reports a failure or the server's close to the listener, Finish carries out a Close.
 */
#include "net/connection.h"

#include <asio/executor_work_guard.hpp>
#include <asio/post.hpp>
#include <thread>

#include "engine/core/world.h"

namespace QVFw {

using asio::ip::tcp;

static constexpr std::chrono::seconds kSendTimeout(1);

// The members start in the order of their declaration, so the context and its work guard exist
// before the thread runs. The guard keeps run() from returning while no operation is pending,
// which is why the destructor must stop the context before it joins.
asio::io_context& NetworkThread() {
  struct Thread {
    asio::io_context context{1};
    asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};
    std::thread thread{[this] { context.run(); }};
    ~Thread() {
      context.stop();
      thread.join();
    }
  };
  static Thread thread;
  return thread.context;
}

std::shared_ptr<Connection> Connection::Open(const std::string& address, int port, int minBuffLen,
                                             Listener listener, Timeout timeout) {
  // Must come before the cast below, which would wrap silently: 70000 would become port 4464.
  if (port < 1 || port > 65535) throw std::system_error(make_error_code(std::errc::invalid_argument), "port");
  const tcp::endpoint server(asio::ip::make_address_v4(address), static_cast<std::uint16_t>(port));
  auto connection = std::make_shared<Connection>(std::move(listener), minBuffLen);
  // Connect uses shared_from_this, which works only once make_shared has returned, so the
  // constructor can't start it.
  asio::post(NetworkThread(), [connection, server, timeout] { connection->Connect(server, timeout); });
  return connection;
}

Connection::Connection(Listener listener, int minBuffLen)
    : socket_(NetworkThread()),
      timer_(NetworkThread()),
      packets_(minBuffLen),
      listener_(std::move(listener)) {}

// --- On the main thread

void Connection::Receive() {
  asio::post(NetworkThread(), [self = shared_from_this()] {
    if (!std::exchange(self->reading_, true)) self->Read();
  });
}

void Connection::Send(std::string packet) {
  asio::post(NetworkThread(), [self = shared_from_this(), packet = std::move(packet)]() mutable {
    self->toSend_.push_back(std::move(packet));
    // A size of 1 means the queue was empty and no write is running. Otherwise the handler of the
    // current write goes on to this packet.
    if (self->toSend_.size() == 1) self->Write();
  });
}

void Connection::Close(std::function<void(const std::string&)> closed) {
  // Set at once, so that even callbacks already waiting for the main thread are dropped.
  muted_ = true;
  asio::post(NetworkThread(), [self = shared_from_this(), closed = std::move(closed)]() mutable {
    self->closing_ = true;
    self->closed_ = std::move(closed);
    if (self->toSend_.empty()) return self->Finish();
    // Replaces the timeout of the current write. As closing_ stops Write from restarting the
    // timer, this one second covers the whole rest of the queue.
    self->StartTimer(kSendTimeout, [self] { self->Finish(); });
  });
}

// --- On the network thread. Callbacks hold weak references: those left over after the last frame keep no connection
// alive.

template <class... Parameters, class... Arguments>
void Connection::Tell(std::function<void(Parameters...)> Listener::*what, Arguments... arguments) {
  RunOnMainThread([weak = weak_from_this(), what, ... arguments = std::move(arguments)]() mutable {
    const auto self = weak.lock();
    if (self && !self->muted_) (self->listener_.*what)(std::move(arguments)...);
  });
}

void Connection::StartTimer(Timeout timeout, std::function<void()> expired) {
  // Setting a new expiry cancels the pending wait, whose handler then gets an error and does
  // nothing. So one timer can serve connecting, writing and closing in turn.
  timer_.expires_after(timeout);
  timer_.async_wait([expired = std::move(expired)](Error cancelled) {
    if (!cancelled) expired();
  });
}

void Connection::Connect(const tcp::endpoint& server, Timeout timeout) {
  if (timeout.count())
    StartTimer(timeout, [self = shared_from_this()] { self->End("The server does not answer."); });
  socket_.async_connect(server, [self = shared_from_this()](Error error) {
    if (self->ended_) return;
    self->timer_.cancel();
    if (error) return self->End(error.message());
    // With this option, closing drops unsent data and resets the connection at once. Finish
    // reverses it for an orderly close.
    self->socket_.set_option(asio::socket_base::linger(true, 0), error);
    self->Tell(&Listener::connected);
  });
}

void Connection::Read() {
  socket_.async_read_some(asio::buffer(read_), [self = shared_from_this()](Error error, std::size_t size) {
    if (error == asio::error::eof) return self->End("");
    if (error) return self->End(error.message());
    std::vector<QV::sSocketData> received;
    try {
      self->packets_.AddBuffer({self->read_.data(), size});
      for (QV::sSocketData packet; self->packets_.GetData(packet);) received.push_back(std::move(packet));
    } catch (const std::exception& faulty) {
      // Packets completed before the faulty one are still delivered. This has to precede End,
      // after which the listener is muted.
      if (!received.empty()) self->Tell(&Listener::received, std::move(received));
      return self->End(faulty.what());
    }
    // No packet is complete yet: reading_ stays set and the next bytes are added to those in
    // packets_.
    if (received.empty()) return self->Read();
    self->reading_ = false;
    self->Tell(&Listener::received, std::move(received));
  });
}

void Connection::Write() {
  if (!closing_)
    StartTimer(kSendTimeout, [self = shared_from_this()] { self->End("The server accepts no data."); });
  // Continues behind the bytes already taken. If 4000 of 10000 bytes were accepted, sent_ is 4000
  // and this write offers the other 6000, with a fresh timeout unless the connection is closing.
  const auto rest = asio::buffer(toSend_.front()) + sent_;
  socket_.async_write_some(rest,
                           [self = shared_from_this(), size = rest.size()](Error error, std::size_t taken) {
                             if (!self->closing_) self->timer_.cancel();
                             if (!error && taken < size) {
                               self->sent_ += taken;
                               return self->Write();
                             }
                             self->Tell(&Listener::sent, error ? error.message() : "");
                             self->sent_ = 0;
                             self->toSend_.pop_front();
                             if (!self->toSend_.empty()) return self->Write();
                             if (self->closing_) self->Finish();
                           });
}

void Connection::End(const std::string& error) {
  // Closing the socket makes pending operations fail and call End again; only the first cause is
  // reported.
  if (std::exchange(ended_, true)) return;
  Error ignored;
  socket_.close(ignored);
  RunOnMainThread([weak = weak_from_this(), error] {
    const auto self = weak.lock();
    if (self && !std::exchange(self->muted_, true)) self->listener_.ended(error);
  });
}

// Turns the linger option off, so that the system still delivers what the server has not read yet.
void Connection::Finish() {
  ended_ = true;
  Error ignored, error;
  timer_.cancel();
  socket_.set_option(asio::socket_base::linger(false, 0), ignored);
  socket_.shutdown(tcp::socket::shutdown_both, error);
  socket_.close(ignored);
  // The exchange empties closed_, so it is called once even when both the timer and the last write
  // lead here.
  if (closed_)
    RunOnMainThread(
        [closed = std::exchange(closed_, nullptr), text = error ? error.message() : ""] { closed(text); });
}

}  // namespace QVFw
