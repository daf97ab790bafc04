/*
 * Gives each entity a serial number and a reusable slot through which Refs find it.
 */
#include "engine/core/entity.h"

namespace engine {
namespace {

std::vector<std::uint32_t>& FreeSlots() {
  static auto* free = new std::vector<std::uint32_t>;
  return *free;
}

}  // namespace

Entity::Entity() {
  static std::uint64_t made = 0;
  serial_ = ++made;
  static auto& slots = *new std::vector<Slot>;
  if (FreeSlots().empty()) {
    slot_ = static_cast<std::uint32_t>(slots.size());
    slots.emplace_back();
    // Growing may move the slots, so the pointer that Refs use is renewed.
    slots_ = slots.data();
  } else {
    slot_ = FreeSlots().back();
    FreeSlots().pop_back();
  }
  Slot& slot = slots[slot_];
  slot.entity = slot.remains = this;
  if (++slot.generation == 0) slot.generation = 1;
}

Entity::~Entity() {
  Slot& slot = slots_[slot_];
  slot.entity = slot.remains = nullptr;
  // Old Refs stop matching: generation 1 becomes 2 here and 3 with the next entity. Zero is
  // skipped, since it means an empty Ref.
  if (++slot.generation == 0) slot.generation = 1;
  FreeSlots().push_back(slot_);
}

void Entity::Die() {
  alive_ = false;
  slots_[slot_].entity = nullptr;
}

}  // namespace engine
