// Web requests, made on another thread. Watch one from the main thread:
//
//   const auto request = HttpRequest::Get("https://…");
//   const auto done = [request] { return request->done(); };  // named: see engine/core/routine.h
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
  long seconds = 0;  // for the whole request; 0: no limit while data arrives
};

class HttpRequest {
 public:
  // Follows redirects and checks certificates. Fails when the server stays silent or exceeds the bounds.
  static std::shared_ptr<HttpRequest> Get(std::string address, HttpBounds bounds = {});
  // Downloads into a file, which appears once the request has succeeded.
  static std::shared_ptr<HttpRequest> Download(std::string address, std::string file, HttpBounds bounds);
  // Sends the fields of a form: "name=value&…", values escaped.
  static std::shared_ptr<HttpRequest> Post(std::string address, std::string form);
  // Sends a report, as a form if there is one; nobody waits for the answer. While the server leaves many reports
  // unanswered, more are dropped: they would take all files that the system lets the game open. Main thread only.
  static void Report(std::string address, std::string form = {});
  void Cancel();  // done soon after, with an error

  bool done() const { return done_; }
  float progress() const { return progress_; }  // 0..1; stays 0 while the length is unknown

  // Once done:
  const std::string& error() const { return error_; }  // empty when the server answered with success
  const std::string& body() const { return body_; }
  std::error_code diskError() const { return diskError_; }  // when the file could not be written

 private:
  friend class HttpThread;
  // False when the answer is too long or cannot be written.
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

// Escapes text for an address: everything but letters, digits and "-._~" becomes "%XX".
std::string UrlEscape(std::string_view text);
// Returns "https://place.server", or an "http:" address when the server is "localhost", with or without a port.
std::string WebHost(const std::string& place, const std::string& server);

}  // namespace engine
