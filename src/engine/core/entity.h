// Handles to objects and components. A Ref tests false from the moment its target is destroyed.
#pragma once

#include <cstdint>

#include "engine/types/type.h"

namespace engine {

class Object;

// Base of Object and Component: a Ref can refer to them and notices when they are destroyed.
class Entity {
 public:
  Entity();
  virtual ~Entity();
  virtual const RecordType& type() const = 0;
  Entity(const Entity&) = delete;
  Entity& operator=(const Entity&) = delete;

  // False once destroyed, although the memory stays until the end of the frame.
  bool Alive() const { return alive_; }
  // Grows with every entity made: the order of creation.
  std::uint64_t Serial() const { return serial_; }

 protected:
  void Die();

 private:
  template <class T>
  friend class Ref;
  struct Slot {
    Entity* entity = nullptr;   // null once destroyed
    Entity* remains = nullptr;  // null once its memory is gone
    std::uint32_t generation = 0;
  };
  // Never freed: handles in static objects are still tested while the program ends.
  static inline Slot* slots_ = nullptr;

  std::uint64_t serial_;
  std::uint32_t slot_;
  bool alive_ = true;
};

// Keep a Ref, never a raw pointer, across a frame, a wait or a callback. Main thread only.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}  // NOLINT
  Ref(T* target) {        // NOLINT: a pointer is the usual way to fill a Ref
    const Entity* entity = target;
    if (!entity) return;
    slot_ = entity->slot_;
    generation_ = Entity::slots_[slot_].generation;
  }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.get()) {}  // NOLINT

  T* get() const {
    if (generation_ == 0) return nullptr;
    const auto& slot = Entity::slots_[slot_];
    return slot.generation == generation_ ? static_cast<T*>(slot.entity) : nullptr;
  }
  // Like get, but also returns a destroyed target until its memory is freed at the end of the frame.
  T* Remains() const {
    if (generation_ == 0) return nullptr;
    const auto& slot = Entity::slots_[slot_];
    return slot.generation == generation_ ? static_cast<T*>(slot.remains) : nullptr;
  }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }
  bool operator==(const Ref& other) const { return get() == other.get(); }
  bool operator==(const T* other) const { return get() == other; }

 private:
  std::uint32_t slot_ = 0;
  std::uint32_t generation_ = 0;  // 0: empty
};

namespace detail {

template <class T>
class HandleOf : public TypeBase<Ref<T>, HandleType> {
 public:
  HandleOf() : TypeBase<Ref<T>, HandleType>("reference to " + typeName<T>(), sizeof(Ref<T>)) {}
  Entity* Get(const void* handle) const override { return static_cast<const Ref<T>*>(handle)->get(); }
  bool Set(void* handle, Entity* entity) const override {
    T* typed = dynamic_cast<T*>(entity);
    if (entity && !typed) return false;
    *static_cast<Ref<T>*>(handle) = typed;
    return true;
  }
  bool IsObject() const override { return std::is_same_v<std::remove_const_t<T>, Object>; }
};
template <class T>
ENGINE_TYPE_FOR(Ref<T>, HandleOf<T> type)

}  // namespace detail
}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  std::size_t operator()(const engine::Ref<T>& ref) const { return std::hash<const void*>{}(ref.get()); }
};
