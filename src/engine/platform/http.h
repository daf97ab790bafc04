// Web requests, made on another thread. Watch one from the main thread:
//
//   const auto request = HttpRequest::Get("https://…");
//   const auto done = [request] { return request->done(); };  // named: g++ 12 destroys it twice else
//   co_await Until{done};
//   if (request->error().empty()) Use(request->body());
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

#include "engine/assets/assets.h"

namespace engine {

struct HttpBounds {
  std::size_t bytes = 64 << 20;
  long seconds = 0;  // for the whole answer; 0: as long as the server is not silent
};

class HttpRequest {
 public:
  // Follows redirections, checks certificates, and gives up on a server that stays silent or goes beyond the
  // bounds.
  static std::shared_ptr<HttpRequest> Get(std::string address, HttpBounds bounds = {});
  // Into a file, which is there once the request is done without an error.
  static std::shared_ptr<HttpRequest> Download(std::string address, std::string file, HttpBounds bounds);
  // The same, with the fields of a form: "name=value&…", values escaped.
  static std::shared_ptr<HttpRequest> Post(std::string address, std::string form);
  void Cancel();  // done soon after, with an error

  bool done() const { return done_; }
  float progress() const { return progress_; }  // 0..1; stays 0 while the length is unknown

  // Once done:
  const std::string& error() const { return error_; }  // empty when the server answered with success
  const std::string& body() const { return body_; }
  std::error_code diskError() const { return diskError_; }  // when the file could not be written

 private:
  friend class HttpThread;
  // False when the bytes are too many, or cannot be written.
  bool Take(std::string_view bytes);
  bool ToDisk(const std::function<void()>& write);

  std::string address_, form_, error_, body_, file_;
  std::error_code diskError_;
  std::optional<FileWriter> out_;
  HttpBounds bounds_;
  std::size_t taken_ = 0;
  std::atomic<float> progress_ = 0;
  std::atomic<bool> cancelled_ = false, done_ = false;
};

// Text as a part of an address: everything but letters, digits and "-._~" becomes "%XX".
std::string UrlEscape(std::string_view text);
// "https://place.server"; one on this machine, "localhost:8080", is spoken to in the clear.
std::string WebHost(const std::string& place, const std::string& server);

}  // namespace engine
