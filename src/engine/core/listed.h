// Base of components that can be enumerated while they are enabled:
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
  static const std::vector<T*>& Enabled() { return enabled_; }  // in order of creation
  // Calls `operation` for each; it may enable, disable or destroy components.
  template <class Operation>
  static void EachEnabled(Operation operation) {
    for (const Ref<T>& one : std::vector<Ref<T>>(enabled_.begin(), enabled_.end()))
      if (one && one->Active()) operation(*one);
  }

  void OnEnable() override {  // subclasses that override OnEnable or OnDisable must call these
    enabled_.insert(std::ranges::lower_bound(enabled_, Serial(), {}, &Entity::Serial), static_cast<T*>(this));
  }
  void OnDisable() override { std::erase(enabled_, this); }

 private:
  static inline std::vector<T*> enabled_;
};

}  // namespace engine
