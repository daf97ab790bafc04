/*
 * Copies a graph of objects directly in memory, guided by the type descriptions. CopyValue walks
 * through one value; at a pointer, CopyOf creates an empty object, remembers it by the address of
 * its source and queues the pair. Copy works through that queue and fills the sets and
 * dictionaries at the very end.
 */
#include <deque>
#include <unordered_map>

#include "data/record.h"
#include "data/record_types.h"
#include "engine/core/value.h"

namespace data {
namespace {

using namespace engine;

// A shared object with its actual type.
struct Held {
  const Type* type;
  std::shared_ptr<void> object;
  void* address() const { return Address(*type, object); }
};

class Copier {
 public:
  void Copy(const Type& type, const void* from, void* to) {
    CopyValue(type, from, to);
    for (; !waiting_.empty(); waiting_.pop_front()) {
      const auto [source, copy] = waiting_.front();
      CopyValue(*source.type, source.address(), copy.address());
    }
    // Keys may be or contain objects that were still waiting, so the tables are filled after the
    // queue is empty.
    tables_.Fill();
  }

 private:
  void CopyValue(const Type& type, const void* from, void* to) {
    if (isSimple(type)) return type.Assign(to, from);
    switch (type.kind) {
      case Kind::Record:
        for (const Field& field : static_cast<const RecordType&>(type).Fields())
          CopyValue(field.type, field.In(from), field.In(to));
        // The record's own fields are set by now, but objects behind its pointers may still be
        // empty, and its sets and dictionaries are not filled yet.
        static_cast<const RecordType&>(type).WasRead(to);
        break;
      case Kind::Pointer: {
        const auto& pointer = static_cast<const PointerType&>(type);
        // The type comes from the object rather than from the pointer, so a derived record keeps
        // its class.
        const Held source{&pointer.TypeOfTarget(from), pointer.Get(from)};
        pointer.Set(to, source.object ? CopyOf(source) : nullptr, source.type);
        break;
      }
      case Kind::Optional: {
        const auto& optional = static_cast<const OptionalType&>(type);
        if (const void* content = optional.Get(from))
          CopyValue(optional.value, content, optional.Emplace(to));
        else
          optional.Reset(to);
        break;
      }
      case Kind::List:
      case Kind::Array: {
        const auto& list = static_cast<const ListType&>(type);
        if (isSimple(list.element)) return list.Assign(to, from);
        const std::size_t count = list.Count(from);
        // The list gets its full size before its elements are copied: later growth could move
        // them, while nested tables are still to be filled at their addresses.
        list.Resize(to, count);
        for (std::size_t i = 0; i < count; ++i) CopyValue(list.element, list.At(from, i), list.At(to, i));
        break;
      }
      case Kind::Set:
      case Kind::Dictionary: {
        const auto& table = static_cast<const TableType&>(type);
        // The table is first unrolled into a temporary list. The copies of its entries go to a
        // second list, which tables_ holds until Fill.
        const std::shared_ptr<void> entries = table.entries.Make();
        table.CopyTo(from, entries.get());
        CopyValue(table.entries, entries.get(), tables_.Entries(table, to));
        break;
      }
      case Kind::Any:
        CopyAnything(*static_cast<const Value*>(from), *static_cast<Value*>(to));
        break;
      default:
        throw RecordError(type.name + " cannot be stored");
    }
  }

  void CopyAnything(const Value& from, Value& to) {
    if (from.record()) {
      if (*from.record())
        to = std::static_pointer_cast<Record>(CopyOf({&(*from.record())->type(), *from.record()}));
    } else if (from.boxed()) {
      // Going through CopyOf lets two values that box the same object share one copy too.
      const std::shared_ptr<void> copy = CopyOf({from.boxed()->type, from.boxed()->object});
      to = Value::Read(*from.boxed()->type, copy.get(), copy);
    } else if (from.list()) {
      to = Value::List((*from.list())->size());
      CopyValue(typeOf<Value::List>(), from.list()->get(), to.list()->get());
    } else if (from.Empty() || from.number() || from.text()) {
      to = from;
    } else {
      throw RecordError("a value of type " + from.TypeName() + " cannot be stored");
    }
  }

  // Creates the copy. Copy fills it later, so that a long chain of records needs no deep recursion.
  std::shared_ptr<void> CopyOf(const Held& source) {
    // The copy is listed before it is filled, which ends circles: if A points to B and B back to
    // A, B finds the copy of A here.
    const auto [found, added] = copies_.try_emplace(source.object.get());
    if (added) {
      found->second = source.type->Make();
      if (!found->second) throw RecordError(source.type->name + " cannot be stored");
      waiting_.push_back({source, {source.type, found->second}});
    }
    return found->second;
  }

  std::unordered_map<const void*, std::shared_ptr<void>> copies_;
  std::deque<std::pair<Held, Held>> waiting_;
  Tables tables_;
};

}  // namespace

// The list of copies lives for one call, so two calls with the same source give separate objects.
void copyRecord(const Type& type, const void* from, void* to) { Copier().Copy(type, from, to); }

}  // namespace data
