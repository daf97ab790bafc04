// Record files: the game's data, saves and settings. Any described type can be the root of one:
//
//   auto save = ReadRecord<std::shared_ptr<SaveData>>(bytes, path);
//   std::string bytes = WriteRecord(save);
//   auto copy = CopyRecord(save);
//
// Shared and circular references survive all three. A field that the file lacks stays zero, one that the
// class lacks is passed over. A property is listed under the name of its hidden field: AS(father,
// "<Father>k__BackingField").
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/types/type.h"

namespace QV {

// Finds the class of a stored object by its name alone, whatever library it is said to come from.
class UBinder {
 public:
  UBinder();
  // Null for a name that is no class of the game.
  const engine::RecordType* BindToType(const std::string& assemblyName, const std::string& typeName);
};

// Base of the configuration and story records.
struct ClonableObject : engine::Record {
  RECORD(ClonableObject)
  // A copy of the record and of everything that it refers to. Callers cast it to the record's own class.
  virtual std::shared_ptr<ClonableObject> DepthClone() const;
};

}  // namespace QV

namespace data {

// Bytes that are no record file or hold something that does not fit; a value that no file can hold.
struct RecordError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

void readRecord(std::string_view bytes, const std::string& file, QV::UBinder* binder,
                const engine::Type& type, void* root);
std::string writeRecord(const engine::Type& type, const void* root);
void copyRecord(const engine::Type& type, const void* from, void* to);

// Throws a RecordError that names the file, the class and the member. Without a binder, classes must come
// from the library that WriteRecord names.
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

// The same as writing and reading again: fields that are not stored are zero in the copy.
template <class T>
T CopyRecord(const T& root) {
  T copy{};
  copyRecord(engine::typeOf<T>(), &root, &copy);
  return copy;
}

// What a file holds, as readable text. Knows no classes, so it can show any record file.
std::string ShowRecord(std::string_view bytes);

}  // namespace data
