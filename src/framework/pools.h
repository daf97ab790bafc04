// Pools of collections and other helpers that are needed only for a moment. Main thread only.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "engine/types/dictionary.h"
#include "framework/logger.h"

namespace QVFw {

// Hands out objects and takes them back. It owns them all, so one that is never returned stays valid.
template <class T>
class ObjectPool {
 public:
  using Action = std::function<void(T&)>;

  // The actions run on every object handed out, and on every object coming back.
  explicit ObjectPool(Action onGet = nullptr, Action onRelease = nullptr)
      : onGet_(std::move(onGet)), onRelease_(std::move(onRelease)) {}

  // The object returned last, or a new one.
  T& Get() {
    if (free_.empty()) free_.push_back(all_.emplace_back(std::make_unique<T>()).get());
    T& element = *free_.back();
    free_.pop_back();
    if (onGet_) onGet_(element);
    return element;
  }

  void Release(T& element) {
    if (std::find(free_.begin(), free_.end(), &element) != free_.end()) {
      QVLogger::LogError("Internal error. Trying to destroy object that is already released to pool.");
      return;
    }
    if (onRelease_) onRelease_(element);
    free_.push_back(&element);
  }

  int countAll() const { return static_cast<int>(all_.size()); }
  int countInactive() const { return static_cast<int>(free_.size()); }
  int countActive() const { return countAll() - countInactive(); }

 private:
  std::vector<std::unique_ptr<T>> all_;
  std::vector<T*> free_;
  Action onGet_, onRelease_;
};

// One pool for each kind of collection. Get gives an empty one; keep no reference after Release.
template <class Collection>
class CollectionPool {
 public:
  static Collection& Get() { return pool().Get(); }
  static void Release(Collection& toRelease) { pool().Release(toRelease); }

 private:
  static ObjectPool<Collection>& pool() {
    static ObjectPool<Collection> pool(nullptr, [](Collection& c) { c.clear(); });
    return pool;
  }
};
// A pooled collection that is released when this goes out of scope.
template <class Collection>
class Borrowed {
 public:
  Borrowed() = default;
  ~Borrowed() { CollectionPool<Collection>::Release(collection_); }
  Borrowed(const Borrowed&) = delete;
  Collection& operator*() const { return collection_; }
  Collection* operator->() const { return &collection_; }

 private:
  Collection& collection_ = CollectionPool<Collection>::Get();
};

template <class T>
using ListPool = CollectionPool<std::vector<T>>;
template <class T>
using HashSetPool = CollectionPool<OrderedSet<T>>;

}  // namespace QVFw
