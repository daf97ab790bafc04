// Everybody who moves by himself while he is enabled, in order of creation.
#pragma once

#include <map>
#include <vector>

#include "engine/core/object.h"

namespace engine {

template <class T>
class InOrder {
 public:
  void Add(T* one) { all_.emplace(one->Serial(), one); }
  void Remove(const T* one) { all_.erase(one->Serial()); }

  // Who is called may end others, or begin.
  template <class Operation>
  void ForEach(Operation operation) const {
    std::vector<Ref<T>> now;
    for (const auto& [serial, one] : all_) now.emplace_back(one);
    for (const Ref<T>& one : now)
      if (one && one->Active()) operation(*one);
  }

 private:
  std::map<std::uint64_t, T*> all_;
};

}  // namespace engine
