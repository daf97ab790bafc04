// Components that are found among all of their class while they are enabled:
//
//   class Fade : public Listed<Fade> { … };
//   for (const Fade* fade : Fade::Enabled()) …
#pragma once

#include <algorithm>

#include "engine/core/object.h"

namespace engine {

template <class T>
class Listed : public Component {
 public:
  static const std::vector<T*>& Enabled() { return enabled_; }  // the oldest first
  // Who is called may end others, or begin.
  template <class Operation>
  static void EachEnabled(Operation operation) {
    for (const Ref<T>& one : std::vector<Ref<T>>(enabled_.begin(), enabled_.end()))
      if (one && one->Active()) operation(*one);
  }

  void OnEnable() override {  // subclasses that override these call them
    enabled_.insert(std::ranges::lower_bound(enabled_, Serial(), {}, &Entity::Serial), static_cast<T*>(this));
  }
  void OnDisable() override { std::erase(enabled_, this); }

 private:
  static inline std::vector<T*> enabled_;
};

}  // namespace engine
