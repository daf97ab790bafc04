// Base of objects that scripts may still hold when they are gone: a role's states, what it thinks with, records that
// were part of another object. Using one then is an error in the script, and no more.
#pragma once

#include <memory>

namespace engine {

class Lent {
 public:
  Lent() = default;
  Lent(const Lent&) noexcept {}
  Lent& operator=(const Lent&) noexcept { return *this; }
  ~Lent() {
    if (Life* life = std::get_deleter<Life>(life_)) life->over = true;
  }

  // Whoever points to the object through this can ask IsGone.
  const std::shared_ptr<void>& life() {
    if (life_.use_count() == 0) life_ = std::shared_ptr<void>(nullptr, Life{});
    return life_;
  }
  static bool IsLife(const std::shared_ptr<void>& pointer) { return std::get_deleter<Life>(pointer); }
  static bool IsGone(const std::shared_ptr<void>& pointer) {
    const Life* life = std::get_deleter<Life>(pointer);
    return life && life->over;
  }

 private:
  struct Life {
    bool over = false;
    void operator()(std::nullptr_t) const {}
  };
  std::shared_ptr<void> life_;  // made when first asked for
};

}  // namespace engine
