// A web server for a test, on this machine:
//
//   WebServer server([](const WebServer::Request& request) {
//     return request.path == "/list.xml" ? WebServer::Answer{.body = "<list/>"} : WebServer::Answer{.status = 404};
//   });
//   Download(server.Address() + "list.xml");
#pragma once

#include <asio.hpp>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class WebServer {
 public:
  struct Request {
    std::string method, path, body;  // the path with its query
  };
  struct Answer {
    int status = 200;
    std::string body{};
    std::size_t sent = std::string::npos;  // after this many bytes of the body, the server disconnects
    bool silent = false;                   // or, if true, keeps the connection open and sends no more
  };
  using Handler = std::function<Answer(const Request&)>;  // runs on the server's thread

  explicit WebServer(Handler handler);
  ~WebServer();

  std::string Address() const;              // "http://127.0.0.1:1234/"
  int Port() const;                         // also reached as "localhost" and "NAME.localhost"
  std::vector<Request> Requests() const;    // so far
  bool WaitForRequests(std::size_t count);  // false after some seconds without them

 private:
  asio::awaitable<void> Listen();
  asio::awaitable<void> Serve(asio::ip::tcp::socket socket);

  const Handler handler_;
  asio::io_context context_;
  asio::ip::tcp::acceptor acceptor_{context_, {asio::ip::address_v4::loopback(), 0}};
  mutable std::mutex mutex_;  // guards requests_
  std::vector<Request> requests_;
  std::thread thread_;
};

// Waits until the condition is true; returns false if it is not within some seconds.
bool Soon(const std::function<bool()>& ready);
