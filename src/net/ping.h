// Measures how long a computer takes to answer.
#pragma once

#include <memory>
#include <string>

namespace QVFw {

class Ping {
 public:
  explicit Ping(const std::string& address);
  bool isDone() const;  // true after five seconds at the latest
  int time() const;  // milliseconds; -1 without an answer, for a faulty address or without permission to ping

 private:
  struct Echo;
  std::shared_ptr<Echo> echo_;
};

}  // namespace QVFw
