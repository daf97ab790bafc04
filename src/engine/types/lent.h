// Base of objects that scripts may still refer to after their destruction: a role's states, AI policies,
// records that were part of another object. Using such an object is then an error in the script, not a crash.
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

  // The owner for a shared_ptr to this object: IsGone then tells whether the object is gone.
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
  std::shared_ptr<void> life_;  // created by the first call of life()
};

}  // namespace engine
