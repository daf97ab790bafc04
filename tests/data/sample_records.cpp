/*
 * Registers the sample classes, loads the sample files under the class names used here, and takes
 * finished object graphs apart. For the last, takeApart works through a growing list: Release
 * empties one value and appends the objects it referred to, which are then emptied in turn.
 */
#include "tests/data/sample_records.h"

#include <fstream>
#include <iterator>

#include "data/record_types.h"

REGISTER(TestTable)

namespace {

using namespace engine;

// A shared object and its actual type.
struct Held {
  const Type* type;
  std::shared_ptr<void> object;
};

// Moves every reference out of a value.
void Release(const Type& type, void* from, std::vector<Held>& held) {
  switch (type.kind) {
    case Kind::Record:
      for (const Field& field : static_cast<const RecordType&>(type).Fields())
        Release(field.type, field.In(from), held);
      break;
    case Kind::Pointer: {
      const auto& pointer = static_cast<const PointerType&>(type);
      // The actual type is asked for while the reference is still in place; Set clears it
      // afterwards.
      if (auto target = pointer.Get(from)) held.push_back({&pointer.TypeOfTarget(from), std::move(target)});
      pointer.Set(from, nullptr, nullptr);
      break;
    }
    case Kind::Optional: {
      const auto& optional = static_cast<const OptionalType&>(type);
      if (const void* content = optional.Get(from)) Release(optional.value, const_cast<void*>(content), held);
      break;
    }
    case Kind::List:
    case Kind::Array: {
      const auto& list = static_cast<const ListType&>(type);
      if (data::numberOfKind(list.element.kind)) break;
      for (std::size_t i = 0; i < list.Count(from); ++i) Release(list.element, list.At(from, i), held);
      break;
    }
    case Kind::Set:
    case Kind::Dictionary: {
      const auto& table = static_cast<const TableType&>(type);
      // The entries are copied out and the table is refilled from an empty list, which drops its
      // own references before the copies are released.
      const std::shared_ptr<void> entries = table.entries.Make(), none = table.entries.Make();
      table.CopyTo(from, entries.get());
      table.Fill(from, none.get());
      Release(table.entries, entries.get(), held);
      break;
    }
    case Kind::Any: {
      const Value value = std::exchange(*static_cast<Value*>(from), Value());
      if (value.record() && *value.record()) held.push_back({&(*value.record())->type(), *value.record()});
      if (value.boxed()) held.push_back({value.boxed()->type, value.boxed()->object});
      if (value.list()) Release(typeOf<Value::List>(), value.list()->get(), held);
      break;
    }
    default:
      break;
  }
}

}  // namespace

void takeApart(const Type& type, void* root) {
  std::vector<Held> held;
  Release(type, root, held);
  // Cycles end by themselves: going from a to b and back to a, the second visit finds the
  // references of a already gone. The list keeps the objects alive until the loop is done, so a
  // long chain is not destroyed recursively.
  for (std::size_t i = 0; i < held.size(); ++i) {
    // A copy, because Release may grow the vector and move its elements.
    const Held next = held[i];
    Release(*next.type, engine::Address(*next.type, next.object), held);
  }
}

namespace Qv {

REGISTER(SaveFileInfo, SaveFileTrap, CharacterStyle, ItemData, ResourceStatus, Save)

std::string Renamed(std::string bytes) {
  const auto replace = [&](std::string_view from, std::string_view to) {
    for (std::size_t at = bytes.find(from); at != std::string::npos; at = bytes.find(from, at + to.size()))
      bytes.replace(at, from.size(), to);
  };
  // The order matters: the first replacement also renames the vectors, and the second gives them
  // back their QV. Each pair has equal length, which keeps the stored text lengths right.
  replace("QV.", "Qv.");
  replace("Qv.SVector", "QV.SVector");
  replace("ItemTable", "TestTable");
  return bytes;
}

std::string Sample(const std::string& file) {
  // The path is relative to the working directory; a file that does not open gives an empty
  // string.
  std::ifstream in(std::string("tests/data/records/") + file, std::ios::binary);
  return Renamed({std::istreambuf_iterator<char>(in), {}});
}

}  // namespace Qv
