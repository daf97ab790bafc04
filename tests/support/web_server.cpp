#define ASIO_DISABLE_AWAITABLE_FRAME_RECYCLING  // g++ 12 warns of it
#include "tests/support/web_server.h"

#include <sstream>

using asio::use_awaitable;
using asio::ip::tcp;

WebServer::WebServer(Handler handler) : handler_(std::move(handler)) {
  asio::co_spawn(context_, Listen(), asio::detached);
  thread_ = std::thread([this] { context_.run(); });
}

WebServer::~WebServer() {
  context_.stop();
  thread_.join();
}

int WebServer::Port() const { return acceptor_.local_endpoint().port(); }
std::string WebServer::Address() const { return "http://127.0.0.1:" + std::to_string(Port()) + "/"; }

std::vector<WebServer::Request> WebServer::Requests() const {
  const std::lock_guard lock(mutex_);
  return requests_;
}

bool WebServer::WaitForRequests(std::size_t count) {
  return Soon([&] { return Requests().size() >= count; });
}

asio::awaitable<void> WebServer::Listen() {
  for (;;) asio::co_spawn(context_, Serve(co_await acceptor_.async_accept(use_awaitable)), asio::detached);
}

asio::awaitable<void> WebServer::Serve(tcp::socket socket) {
  std::string read;
  const std::size_t head =
      co_await asio::async_read_until(socket, asio::dynamic_buffer(read), "\r\n\r\n", use_awaitable);
  Request request;
  std::istringstream lines(read.substr(0, head));
  lines >> request.method >> request.path;
  std::size_t length = 0;
  for (std::string line; std::getline(lines, line);)
    if (line.starts_with("Content-Length: ")) length = std::stoul(line.substr(16));
  request.body = read.substr(head);
  if (request.body.size() < length)
    co_await asio::async_read(socket, asio::dynamic_buffer(request.body),
                              asio::transfer_exactly(length - request.body.size()), use_awaitable);

  const Answer answer = handler_(request);
  const std::string text =
      "HTTP/1.1 " + std::to_string(answer.status) +
      " Answer\r\nConnection: close\r\nContent-Length: " + std::to_string(answer.body.size()) + "\r\n\r\n" +
      answer.body.substr(0, answer.sent);
  {
    const std::lock_guard lock(mutex_);
    requests_.push_back(std::move(request));
  }
  co_await asio::async_write(socket, asio::buffer(text), use_awaitable);
  if (answer.silent) co_await asio::steady_timer(context_, std::chrono::hours(1)).async_wait(use_awaitable);
}

bool Soon(const std::function<bool()>& ready) {
  for (int i = 0; i < 500 && !ready(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  return ready();
}
