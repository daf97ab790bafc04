// Measures how long a computer takes to answer.
#pragma once

#include <memory>
#include <string>

namespace QVFw {

class Ping {
 public:
  explicit Ping(const std::string& address);
  bool isDone() const;  // within five seconds
  int time() const;  // milliseconds; -1: no answer, no such address, or the system doesn't let the game ask

 private:
  struct Echo;
  std::shared_ptr<Echo> echo_;
};

}  // namespace QVFw
