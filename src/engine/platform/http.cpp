#include "engine/platform/http.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>

namespace engine {

// Runs all requests in parallel, from the first one to the end of the program.
class HttpThread {
 public:
  static HttpThread& Get() {
    static HttpThread thread;
    return thread;
  }

  void Add(std::shared_ptr<HttpRequest> request) {
    const std::lock_guard lock(mutex_);
    added_.push_back(std::move(request));
    Wake();
  }
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  using Request = std::shared_ptr<HttpRequest>;

  HttpThread() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    thread_ = std::jthread([this](const std::stop_token& stop) { Work(stop); });
  }
  ~HttpThread() {
    thread_.request_stop();
    Wake();
    thread_.join();
    curl_multi_cleanup(multi_);
  }

  void Work(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
      for (const Request& request : TakeAdded()) Start(request);
      int running = 0, left = 0;
      curl_multi_perform(multi_, &running);
      while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
        if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
      std::erase_if(running_, [&](const auto& entry) {
        if (!entry.second->cancelled_) return false;
        Close(entry.first, *entry.second, "cancelled");
        return true;
      });
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
    for (const auto& [handle, request] : running_) Close(handle, *request, "the program ends");
  }

  std::vector<Request> TakeAdded() {
    const std::lock_guard lock(mutex_);
    return std::exchange(added_, {});
  }

  void Start(const Request& request) {
    CURL* handle = curl_easy_init();
    const auto set = [handle](auto option, auto value) { curl_easy_setopt(handle, option, value); };
    const bool secure = request->address_.starts_with("https:");
    set(CURLOPT_URL, request->address_.c_str());
    if (!request->form_.empty()) set(CURLOPT_POSTFIELDS, request->form_.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 15L);
    set(CURLOPT_QUICK_EXIT, 1L);  // the end of a request does not wait for a silent name server
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, 30L);
    set(CURLOPT_TIMEOUT, request->bounds_.seconds);
    set(CURLOPT_WRITEDATA, request.get());
    set(
        CURLOPT_WRITEFUNCTION, +[](char* bytes, std::size_t, std::size_t count, void* to) {
          return static_cast<HttpRequest*>(to)->Take({bytes, count}) ? count : 0;
        });
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFODATA, request.get());
    set(
        CURLOPT_XFERINFOFUNCTION, +[](void* of, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
          if (total > 0)
            static_cast<HttpRequest*>(of)->progress_ =
                static_cast<float>(static_cast<double>(now) / static_cast<double>(total));
          return 0;
        });
    running_[handle] = request;
    curl_multi_add_handle(multi_, handle);
  }

  void Finish(CURL* handle, CURLcode result) {
    const Request request = running_.extract(handle).mapped();
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    std::string error = result == CURLE_OK ? "" : curl_easy_strerror(result);
    if (result == CURLE_WRITE_ERROR) error = "the answer is too long";
    if (error.empty() && !request->file_.empty()) request->ToDisk([&] { request->out_->Finish(); });
    if (request->diskError_) error = request->file_ + ": " + request->diskError_.message();
    if (result == CURLE_HTTP_RETURNED_ERROR) error = "the server answered " + std::to_string(status);
    Close(handle, *request, std::move(error));
  }

  void Close(CURL* handle, HttpRequest& request, std::string error) {
    curl_multi_remove_handle(multi_, handle);
    curl_easy_cleanup(handle);
    request.out_.reset();
    request.error_ = std::move(error);
    if (request.error_.empty()) request.progress_ = 1;
    request.done_ = true;
  }

  CURLM* multi_;
  std::mutex mutex_;
  std::vector<Request> added_;
  std::map<CURL*, Request> running_;
  std::jthread thread_;
};

std::shared_ptr<HttpRequest> HttpRequest::Get(std::string address, HttpBounds bounds) {
  return Download(std::move(address), {}, bounds);
}

std::shared_ptr<HttpRequest> HttpRequest::Download(std::string address, std::string file, HttpBounds bounds) {
  auto request = std::make_shared<HttpRequest>();
  request->address_ = std::move(address);
  request->file_ = std::move(file);
  request->bounds_ = bounds;
  HttpThread::Get().Add(request);
  return request;
}

std::shared_ptr<HttpRequest> HttpRequest::Post(std::string address, std::string form) {
  auto request = std::make_shared<HttpRequest>();
  request->address_ = std::move(address);
  request->form_ = std::move(form);
  HttpThread::Get().Add(request);
  return request;
}

void HttpRequest::Report(std::string address, std::string form) {
  constexpr std::size_t kMaxUnanswered = 50;
  static std::vector<std::shared_ptr<HttpRequest>> unanswered;
  std::erase_if(unanswered, [](const auto& request) { return request->done(); });
  if (unanswered.size() >= kMaxUnanswered) return;
  unanswered.push_back(form.empty() ? Get(std::move(address)) : Post(std::move(address), std::move(form)));
}

bool HttpRequest::Take(std::string_view bytes) {
  if (bounds_.bytes - taken_ < bytes.size()) return false;
  taken_ += bytes.size();
  if (file_.empty()) {
    body_ += bytes;
    return true;
  }
  return ToDisk([&] { out_->Write(bytes); });
}

// Creates the file on the first call, for an empty answer too.
bool HttpRequest::ToDisk(const std::function<void()>& write) {
  try {
    if (!out_) out_.emplace(file_);
    write();
  } catch (const std::system_error& error) {
    diskError_ = error.code();
  }
  return !diskError_;
}

void HttpRequest::Cancel() {
  cancelled_ = true;
  HttpThread::Get().Wake();
}

std::string UrlEscape(std::string_view text) {
  if (text.empty()) return {};  // for curl, length 0 means a null-terminated text
  char* escaped = curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
  std::string result = escaped;
  curl_free(escaped);
  return result;
}

std::string WebHost(const std::string& place, const std::string& server) {
  const bool isHere = server.substr(0, server.find(':')) == "localhost";
  return (isHere ? "http://" : "https://") + place + (place.empty() ? "" : ".") + server;
}

}  // namespace engine
