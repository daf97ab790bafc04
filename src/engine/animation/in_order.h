// Everybody who moves by himself while he is enabled, in order of creation.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/core/object.h"

namespace engine {

template <class T>
class InOrder {
 public:
  void Add(T* one) { all_.emplace(PlaceOf(one), one->Serial(), one); }
  void Remove(const T* one) {
    const auto place = PlaceOf(one);
    if (place != all_.end() && place->first == one->Serial()) all_.erase(place);
  }

  // Who is called may end others, or begin.
  template <class Operation>
  void ForEach(Operation operation) const {
    for (const auto& [serial, one] : std::vector(all_))
      if (one && one->Active()) operation(*one);
  }

 private:
  using Entry = std::pair<std::uint64_t, Ref<T>>;
  auto PlaceOf(const T* one) { return std::ranges::lower_bound(all_, one->Serial(), {}, &Entry::first); }
  std::vector<Entry> all_;
};

}  // namespace engine
