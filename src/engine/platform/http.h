// Web requests, made on another thread. Watch one from the main thread:
//
//   const auto request = HttpRequest::Get("https://…");
//   const auto done = [request] { return request->done(); };  // named: g++ 12 destroys it twice else
//   co_await Until{done};
//   if (request->error().empty()) Use(request->body());
#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class HttpRequest {
 public:
  // Follows redirections, checks certificates, and gives up on a server that stays silent or sends more bytes.
  static std::shared_ptr<HttpRequest> Get(std::string address, std::size_t longest = kLongest);
  // The same, with the fields of a form: "name=value&…", values escaped.
  static std::shared_ptr<HttpRequest> Post(std::string address, std::string form);
  void Cancel();  // done soon after, with an error

  bool done() const { return done_; }
  float progress() const { return progress_; }  // 0..1; stays 0 while the length is unknown

  // Once done:
  const std::string& error() const { return error_; }  // empty when the server answered with success
  const std::string& body() const { return body_; }

 private:
  friend class HttpThread;
  static constexpr std::size_t kLongest = 64 << 20;
  static std::shared_ptr<HttpRequest> Start(std::string address, std::string form, std::size_t longest);
  std::string address_, form_, error_, body_;
  std::size_t longest_ = kLongest;
  std::atomic<float> progress_ = 0;
  std::atomic<bool> cancelled_ = false, done_ = false;
};

// Text as a part of an address: everything but letters, digits and "-._~" becomes "%XX".
std::string UrlEscape(std::string_view text);
// "https://place.server"; one on this machine, "localhost:8080", is spoken to in the clear.
std::string WebHost(const std::string& place, const std::string& server);

}  // namespace engine
