// Hash containers with a defined order: entries keep the order in which they were added, and a new entry
// takes the slot that was freed last. Lists on screen and saved files depend on this.
#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <utility>
#include <vector>

namespace engine {

template <class K, class V>
struct DictionaryEntry {
  K key{};
  V value{};
};

namespace detail {

// The hash table behind both containers. Entry is the stored value; KeyOf returns its key.
template <class Key, class Entry, class KeyOf>
class OrderedTable {
  struct Slot {
    std::int32_t next = kEnd;  // used: next slot of the same bucket; free: -3 minus the slot freed before
    std::uint32_t hash = 0;
    Entry entry{};
    bool Used() const { return next >= kEnd; }
  };
  static constexpr std::int32_t kEnd = -1;
  static constexpr std::int32_t kFree = -3;

  template <class S, class E>
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = E*;
    using reference = E&;
    Iterator() = default;
    Iterator(S* slot, S* end) : slot_(slot), end_(end) { Skip(); }
    E& operator*() const { return slot_->entry; }
    E* operator->() const { return &slot_->entry; }
    Iterator& operator++() {
      ++slot_;
      Skip();
      return *this;
    }
    Iterator operator++(int) {
      Iterator old = *this;
      ++*this;
      return old;
    }
    bool operator==(const Iterator& other) const { return slot_ == other.slot_; }

   private:
    void Skip() {
      while (slot_ != end_ && !slot_->Used()) ++slot_;
    }
    S* slot_ = nullptr;
    S* end_ = nullptr;
  };

 public:
  using iterator = Iterator<Slot, Entry>;
  using const_iterator = Iterator<const Slot, const Entry>;

  iterator begin() { return {slots_.data(), slots_.data() + slots_.size()}; }
  iterator end() { return {slots_.data() + slots_.size(), slots_.data() + slots_.size()}; }
  const_iterator begin() const { return {slots_.data(), slots_.data() + slots_.size()}; }
  const_iterator end() const { return {slots_.data() + slots_.size(), slots_.data() + slots_.size()}; }

  std::size_t size() const { return slots_.size() - freeCount_; }
  bool empty() const { return size() == 0; }
  bool contains(const Key& key) const { return Find(key) >= 0; }

  void clear() {
    slots_.clear();
    buckets_.clear();
    free_ = kEnd;
    freeCount_ = 0;
  }

  void reserve(std::size_t count) {
    slots_.reserve(count);
    if (count > buckets_.size()) Rehash(count);
  }

  // True when an entry was removed.
  bool erase(const Key& key) {
    if (buckets_.empty()) return false;
    const std::uint32_t hash = Hash(key);
    std::int32_t* link = &buckets_[hash & (buckets_.size() - 1)];
    for (std::int32_t i = *link; i >= 0; link = &slots_[i].next, i = *link) {
      Slot& slot = slots_[i];
      if (slot.hash != hash || !(KeyOf{}(slot.entry) == key)) continue;
      *link = slot.next;
      slot.entry = Entry{};
      slot.next = kFree - free_;
      free_ = i;
      ++freeCount_;
      return true;
    }
    return false;
  }

 protected:
  std::int32_t Find(const Key& key) const {
    if (buckets_.empty()) return kEnd;
    const std::uint32_t hash = Hash(key);
    for (std::int32_t i = buckets_[hash & (buckets_.size() - 1)]; i >= 0; i = slots_[i].next)
      if (slots_[i].hash == hash && KeyOf{}(slots_[i].entry) == key) return i;
    return kEnd;
  }

  // The key must be absent.
  Entry& Add(Entry entry) {
    if (size() >= buckets_.size()) Rehash(buckets_.empty() ? 4 : buckets_.size() * 2);
    const std::uint32_t hash = Hash(KeyOf{}(entry));
    std::int32_t& bucket = buckets_[hash & (buckets_.size() - 1)];
    std::int32_t at = free_;
    if (at >= 0) {
      free_ = kFree - slots_[at].next;
      --freeCount_;
    } else {
      at = static_cast<std::int32_t>(slots_.size());
      slots_.emplace_back();
    }
    slots_[at].next = bucket;
    slots_[at].hash = hash;
    slots_[at].entry = std::move(entry);
    bucket = at;
    return slots_[at].entry;
  }

  Entry& At(std::int32_t slot) { return slots_[slot].entry; }
  const Entry& At(std::int32_t slot) const { return slots_[slot].entry; }

 private:
  static std::uint32_t Hash(const Key& key) {
    const std::uint64_t h = std::hash<Key>{}(key)*0x9E3779B97F4A7C15ull;  // spreads neighbouring ids
    return static_cast<std::uint32_t>(h >> 32);
  }

  void Rehash(std::size_t count) {
    std::size_t size = 4;
    while (size < count) size *= 2;
    buckets_.assign(size, kEnd);
    for (std::int32_t i = 0; i < static_cast<std::int32_t>(slots_.size()); ++i) {
      if (!slots_[i].Used()) continue;
      std::int32_t& bucket = buckets_[slots_[i].hash & (size - 1)];
      slots_[i].next = bucket;
      bucket = i;
    }
  }

  std::vector<Slot> slots_;
  std::vector<std::int32_t> buckets_;
  std::int32_t free_ = kEnd;
  std::size_t freeCount_ = 0;
};

template <class K, class V>
struct EntryKey {
  const K& operator()(const DictionaryEntry<K, V>& e) const { return e.key; }
};
template <class T>
struct ElementKey {
  const T& operator()(const T& e) const { return e; }
};

}  // namespace detail

// for (auto& [key, value] : dictionary) visits the entries in order. During the loop, do not change keys and
// do not add or erase entries.
template <class K, class V>
class Dictionary : public detail::OrderedTable<K, DictionaryEntry<K, V>, detail::EntryKey<K, V>> {
 public:
  using Entry = DictionaryEntry<K, V>;
  Dictionary() = default;
  Dictionary(std::initializer_list<Entry> entries) {
    for (const Entry& e : entries) insert(e.key, e.value);
  }

  // The value of the key, or null.
  V* find(const K& key) {
    const auto slot = this->Find(key);
    return slot < 0 ? nullptr : &this->At(slot).value;
  }
  const V* find(const K& key) const { return const_cast<Dictionary*>(this)->find(key); }

  // The value of the key; adds a default value when the key is absent.
  V& operator[](const K& key) {
    if (V* value = find(key)) return *value;
    return this->Add({key, V{}}).value;
  }

  // Adds an entry. When the key is already there, returns false and changes nothing.
  bool insert(K key, V value) {
    if (this->contains(key)) return false;
    this->Add({std::move(key), std::move(value)});
    return true;
  }

  // True when both have the same keys with the same values, in any order.
  bool operator==(const Dictionary& other) const {
    if (this->size() != other.size()) return false;
    for (const Entry& e : *this) {
      const V* value = other.find(e.key);
      if (!value || !(*value == e.value)) return false;
    }
    return true;
  }
};

template <class T>
class OrderedSet : public detail::OrderedTable<T, T, detail::ElementKey<T>> {
 public:
  OrderedSet() = default;
  OrderedSet(std::initializer_list<T> elements) {
    for (const T& e : elements) insert(e);
  }

  // Returns false when the element is already there.
  bool insert(T element) {
    if (this->contains(element)) return false;
    this->Add(std::move(element));
    return true;
  }

  bool operator==(const OrderedSet& other) const {
    if (this->size() != other.size()) return false;
    for (const T& e : *this)
      if (!other.contains(e)) return false;
    return true;
  }
};

}  // namespace engine
