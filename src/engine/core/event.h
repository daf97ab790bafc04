// Callbacks that can be added and removed while they are being called.
#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Returned by Event::Add to remove the callback later. Copies refer to the same callback; destroying a token
// does not remove it.
class Token {
 public:
  Token() = default;
  explicit Token(std::shared_ptr<bool> active) : active_(std::move(active)) {}

  void Remove() {
    if (active_) *active_ = false;
    active_.reset();
  }
  explicit operator bool() const { return active_ && *active_; }

 private:
  std::shared_ptr<bool> active_;
};

template <class... Args>
class Event {
 public:
  using Callback = std::function<void(Args...)>;

  Token Add(Callback callback) {
    auto active = std::make_shared<bool>(true);
    listeners_.push_back({active, std::move(callback)});
    return Token(std::move(active));
  }

  // Calls every listener. One that is removed during the call is skipped; one that is added waits for the
  // next call.
  void operator()(Args... args) {
    std::erase_if(listeners_, [](const Listener& l) { return !*l.active; });
    const auto now = listeners_;
    for (const Listener& l : now)
      if (*l.active) l.callback(args...);
  }

  void Clear() {
    for (Listener& l : listeners_) *l.active = false;
    listeners_.clear();
  }
  bool Empty() const {
    for (const Listener& l : listeners_)
      if (*l.active) return false;
    return true;
  }

 private:
  struct Listener {
    std::shared_ptr<bool> active;
    Callback callback;
  };
  std::vector<Listener> listeners_;
};

}  // namespace engine
