// Record files: the game's data, saves and settings. Any described type can be the root of one:
//
//   auto save = ReadRecord<std::shared_ptr<SaveData>>(bytes, path);
//   std::string bytes = WriteRecord(save);
//   auto copy = CopyRecord(save);
//
// All three preserve shared and circular references. Fields that the file lacks become zero; stored members that the
// class lacks are skipped. A property is listed under the name of its backing field: AS(father,
// "<Father>k__BackingField").
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/types/type.h"

namespace QV {

// Finds the class of a stored object by its name alone; the library does not matter.
class UBinder {
 public:
  UBinder();
  // Returns null for a name that is no class of the game.
  const engine::RecordType* BindToType(const std::string& assemblyName, const std::string& typeName);
};

// Base of the configuration and story records.
struct ClonableObject : engine::Record {
  RECORD(ClonableObject)
  // Returns a deep copy. Callers cast it to the record's own class.
  virtual std::shared_ptr<ClonableObject> DepthClone() const;
};

}  // namespace QV

namespace data {

// Thrown for a faulty record file, and for a value that cannot be stored.
struct RecordError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

void readRecord(std::string_view bytes, const std::string& file, QV::UBinder* binder,
                const engine::Type& type, void* root);
std::string writeRecord(const engine::Type& type, const void* root);

// A RecordError names the file, the class and the member. Without a binder, classes must come from the library that
// WriteRecord names.
template <class T>
T ReadRecord(std::string_view bytes, const std::string& file, QV::UBinder* binder = nullptr) {
  T root{};
  readRecord(bytes, file, binder, engine::typeOf<T>(), &root);
  return root;
}

template <class T>
std::string WriteRecord(const T& root) {
  return writeRecord(engine::typeOf<T>(), &root);
}

// Writes the record and reads it: fields that are not stored have their default values in the copy.
template <class T>
std::shared_ptr<T> CopyRecord(const std::shared_ptr<T>& root) {
  return root ? ReadRecord<std::shared_ptr<T>>(WriteRecord(root), "copy") : nullptr;
}

// Returns a readable text of any record file. Needs no classes of the game.
std::string ShowRecord(std::string_view bytes);

}  // namespace data
