// Searches in lists and dictionaries of records. Null records are skipped.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/types/dictionary.h"

namespace data {

// Returns the first record whose member equals `value`, or null: FindBy(doors, &MapDoor::index, 4).
template <class T, class Member, class Value>
std::shared_ptr<T> FindBy(const std::vector<std::shared_ptr<T>>& list, Member member, const Value& value) {
  for (const auto& one : list)
    if (one && std::invoke(member, *one) == value) return one;
  return nullptr;
}

// Returns the index of that record, or -1.
template <class T, class Member, class Value>
int IndexBy(const std::vector<std::shared_ptr<T>>& list, Member member, const Value& value) {
  for (std::size_t i = 0; i < list.size(); ++i)
    if (list[i] && std::invoke(member, *list[i]) == value) return static_cast<int>(i);
  return -1;
}

// Returns the lowest id, from `first` on, that no record has.
template <class T, class Member>
int FreeId(int first, const std::vector<std::shared_ptr<T>>& list, Member member) {
  engine::OrderedSet<int> used;
  for (const auto& one : list)
    if (one) used.insert(std::invoke(member, *one));
  while (used.contains(first)) ++first;
  return first;
}

// Returns a text for each record.
template <class T, class Text>
std::vector<std::string> Texts(const std::vector<std::shared_ptr<T>>& list, Text text) {
  std::vector<std::string> all;
  for (const auto& one : list)
    if (one) all.push_back(std::invoke(text, *one));
  return all;
}

// Returns the key's value, or a default one when the key is missing.
template <class K, class V>
V Lookup(const engine::Dictionary<K, V>& dictionary, const K& key) {
  const V* value = dictionary.find(key);
  return value ? *value : V();
}

// Appends a list, or merges a dictionary; existing keys keep their values.
template <class T>
void Append(std::vector<T>& to, const std::vector<T>& from) {
  to.insert(to.end(), from.begin(), from.end());
}
template <class K, class V>
void Append(engine::Dictionary<K, V>& to, const engine::Dictionary<K, V>& from) {
  for (const auto& [key, value] : from) to.insert(key, value);
}

}  // namespace data
