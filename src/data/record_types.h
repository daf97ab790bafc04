// Shared by the reader and the writer of records.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "data/record_stream.h"

namespace data {

// The library that every class of the game is stored with.
inline constexpr std::string_view kGameLibrary = "gen, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";

// "QV.Map.Door" for the stored name "QV.Map+Door" of a class within a class.
inline std::string className(std::string_view storedName) {
  std::string name(storedName);
  std::replace(name.begin(), name.end(), '+', '.');
  return name;
}

// Returns a field's name in files. The backing field of an inherited property begins with the name of the base:
// "Task+<IsHide>k__BackingField".
inline std::string storedName(const engine::RecordType& type, const engine::Field& field) {
  if (!field.name.starts_with('<')) return field.name;
  const engine::RecordType* owner = &type;
  while (owner->Base() && owner->Base()->Find(field.name)) owner = owner->Base();
  return owner == &type ? field.name : owner->name.substr(owner->name.rfind('.') + 1) + "+" + field.name;
}
// Returns the field with that stored name, with or without a base; null when the class lacks it.
inline const engine::Field* fieldOf(const engine::RecordType& type, std::string_view storedName) {
  const std::size_t base = storedName.find("+<");
  return type.Find(base == storedName.npos ? storedName : storedName.substr(base + 1));
}

// One step of reading or writing an object. Copies `size` bytes as they are; with size 0, handles a single field.
struct Step {
  std::size_t offset = 0;
  std::size_t size = 0;
  const engine::Field* field = nullptr;  // null: a stored member that the class lacks
  StoredType stored = {};
  bool isMissing = false;  // the file lacks it
};

class Plan {
 public:
  // Merges steps for adjacent bytes.
  void Add(const Step& step) {
    if (!steps_.empty() && steps_.back().size > 0 && step.size > 0 &&
        steps_.back().offset + steps_.back().size == step.offset)
      steps_.back().size += step.size;
    else
      steps_.push_back(step);
  }
  auto begin() const { return steps_.begin(); }
  auto end() const { return steps_.end(); }

 private:
  std::vector<Step> steps_;
};

}  // namespace data
