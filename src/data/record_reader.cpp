/*
 * Rebuilds a graph of objects from the bytes of a record file. Store compares an item of the file
 * with the wanted type and fills the value; members of classes are read by a plan that PlanFor
 * makes once for a stored class and a type. Pointers get empty objects from Make, which queues
 * them for Read to fill. Sets and dictionaries are gathered as lists of entries and filled last. A
 * mismatch throws, and readRecord adds the file and member to the message.
 */
#include <cstring>
#include <deque>
#include <forward_list>
#include <unordered_map>
#include <unordered_set>

#include "data/record.h"
#include "data/record_types.h"
#include "engine/core/value.h"

namespace data {
namespace {

using namespace engine;

// Sets a value to zero. Defaults of the class do not apply to what a file lacks.
void Clear(const Type& type, void* at) {
  // Records are cleared field by field, since a new object would bring the defaults of its class:
  // the name of an EquipStrengthen becomes empty here, not "新强化". Pointers are reset without being
  // followed, so circles do no harm.
  if (type.kind == Kind::Record)
    for (const Field& field : static_cast<const RecordType&>(type).Fields()) Clear(field.type, field.In(at));
  else if (type.kind == Kind::Pointer)
    static_cast<const PointerType&>(type).Set(at, nullptr, nullptr);
  else
    type.Assign(at, type.Make().get());
}

class Reader {
 public:
  // The allowance is 16 MiB plus 256 times the file's size, at most 1 GiB: a file of 1 MiB may use
  // 272 MiB. stream_ must stay declared before plans_, whose size comes from it.
  Reader(std::string_view bytes, QV::UBinder* binder)
      : stream_(bytes),
        binder_(binder),
        allowance_(std::min<std::size_t>((16u << 20) + 256 * bytes.size(), 1u << 30)),
        plans_(stream_.ClassCount()) {}

  void Read(const Type& type, void* root) {
    Store(stream_.Root(), type, root);
    for (; !waiting_.empty(); waiting_.pop_front()) {
      const Waiting next = waiting_.front();
      // The place was noted when the object was first met, so an error in its class names the
      // member that refers to it.
      place_ = next.place;
      Store(next.item, *next.made.type, Address(*next.made.type, next.made.object));
    }
    // The newest table first, so that one within another's entries is complete before these move.
    for (; !tables_.empty(); tables_.pop_back())
      tables_.back().type->Fill(tables_.back().table, tables_.back().entries.get());
  }

  // Clears the records read before an error, so that references in circles do not keep them alive.
  void Abandon() {
    // made_ still holds the objects during this loop, so resetting a pointer from one to another
    // destroys neither.
    for (auto& [id, made] : made_) Clear(*made.type, Address(*made.type, made.object));
  }

  // Returns the class and member being read: "QV.SaveData.items: ".
  std::string Place() const {
    if (!place_.type) return {};
    return place_.type->name + (place_.field ? "." + place_.field->name : "") + ": ";
  }

 private:
  struct Made {
    const Type* type = nullptr;
    std::shared_ptr<void> object;
  };
  struct At {
    const Type* type = nullptr;
    const Field* field = nullptr;
  };
  struct TypePlan {
    const Type* type;
    Plan plan;
  };
  struct Table {
    const TableType* type;
    void* table;
    std::shared_ptr<void> entries;
  };
  struct Waiting {
    Item item;
    Made made;
    At place;
  };

  void Next(Cursor& in, const StoredType& stored, const Type& type, void* to);
  void Store(const Item& item, const Type& type, void* to);
  void StoreElements(const Item& array, const ListType& type, void* list);
  void StorePointer(const Item& item, const PointerType& type, void* to);
  void StoreAnything(const Item& item, Value& to);
  void Members(Cursor& in, const StoredClass& stored, const Type& type, void* to);
  const Plan& PlanFor(const StoredClass& stored, const Type& type);
  const RecordType& ClassOf(const StoredClass& stored);
  Made Make(const Item& item, const Type& type);
  void Spend(std::size_t bytes) {
    // The comparison comes first because the allowance is unsigned and would wrap around below
    // zero.
    if (bytes > allowance_) throw RecordError("more content than such a file can have");
    allowance_ -= bytes;
  }
  [[noreturn]] void ThrowMismatch(const Item& item, const Type& type) const;

  RecordStream stream_;
  QV::UBinder* binder_;
  std::size_t allowance_;  // bytes that may still be used: a small faulty file can claim huge lists
  int nesting_ = 0;
  At place_;
  std::vector<std::forward_list<TypePlan>> plans_;  // by the index of the stored class
  std::unordered_map<const StoredClass*, const RecordType*> known_;
  std::unordered_map<std::int32_t, Made> made_;
  std::deque<Waiting> waiting_;  // created, but not filled yet
  std::vector<Table> tables_;    // hash sets and dictionaries, to be filled once their keys are complete
};

// Reads the item at the cursor into a value and leaves the cursor behind it. Records and enums
// held by value are read in passing; other objects and arrays are skipped, and Store then reads
// them through a cursor of its own. That way an item found through a reference takes the same path
// as one in place.
void Reader::Next(Cursor& in, const StoredType& stored, const Type& type, void* to) {
  Item item = stream_.Next(in, stored);
  if (item.kind == Item::Reference) return Store(stream_.Find(item.id), type, to);
  if (item.kind == Item::Object && (type.kind == Kind::Record || type.kind == Kind::Enum))
    return Members(in, *item.type, type, to);
  if (item.kind == Item::Object || item.kind == Item::Array) stream_.Skip(in, item);
  Store(item, type, to);
}

void Reader::Store(const Item& item, const Type& type, void* to) {
  if (item.kind == Item::Nothing) return Clear(type, to);
  if (++nesting_ > kMaxNesting) throw RecordError("values nested too deeply");
  // Content is charged whenever it is read, because a text or list that is referred to 1000 times
  // is also copied 1000 times. Pointers are exempt: Make charges for their object once.
  if (type.kind != Kind::Pointer)
    Spend(item.bytes.size() + static_cast<std::size_t>(item.contentEnd - item.content));
  switch (type.kind) {
    case Kind::Text:
      if (item.kind != Item::Text) ThrowMismatch(item, type);
      *static_cast<std::string*>(to) = item.bytes;
      break;
    case Kind::Enum:
    case Kind::Record: {
      if (item.kind != Item::Object) ThrowMismatch(item, type);
      Cursor in = stream_.Content(item);
      Members(in, *item.type, type, to);
      break;
    }
    case Kind::Pointer:
      StorePointer(item, static_cast<const PointerType&>(type), to);
      break;
    case Kind::Optional: {
      const auto& optional = static_cast<const OptionalType&>(type);
      Store(item, optional.value, optional.Emplace(to));
      break;
    }
    case Kind::List:
    case Kind::Array:
      if (type.kind == Kind::Array ? item.kind != Item::Array : !item.IsA(kList)) ThrowMismatch(item, type);
      StoreElements(item, static_cast<const ListType&>(type), to);
      break;
    case Kind::Set:
    case Kind::Dictionary: {
      if (!item.IsA(type.kind == Kind::Set ? kSet : kDictionary)) ThrowMismatch(item, type);
      const auto& table = static_cast<const TableType&>(type);
      // The entry goes in before its elements are read, so tables nested in them come later in
      // tables_ and are filled earlier. The vector may grow meanwhile, but the list of entries is
      // a separate object and stays where it is.
      tables_.push_back({&table, to, table.entries.Make()});
      StoreElements(item, table.entries, tables_.back().entries.get());
      break;
    }
    case Kind::Any:
      StoreAnything(item, *static_cast<Value*>(to));
      break;
    default:
      // The kind must match exactly, without conversion: once a field changes from int to float,
      // files with the old number are refused.
      if (item.kind != Item::Number || item.number->kind != type.kind) ThrowMismatch(item, type);
      readNumber(item, to);
  }
  // The cases end with break, not return, so that this line balances the count. After an exception
  // the reader is given up anyway.
  --nesting_;
}

void Reader::StoreElements(const Item& collection, const ListType& type, void* list) {
  const Item array = stream_.ElementsOf(collection);
  if (array.kind == Item::Nothing) return type.Resize(list, 0);
  if (array.kind != Item::Array) ThrowMismatch(array, type);
  // Charged before Resize, so that a false count fails before it takes memory.
  Spend(array.count * type.element.size);
  // The list has its final size from here on. Tables within the elements are noted by address and
  // filled much later, so the elements must not move.
  type.Resize(list, array.count);
  if (array.count == 0) return;
  Cursor in = stream_.Content(array);
  char* at = static_cast<char*>(type.At(list, 0));
  const NumberType* number = array.element.number;
  // Plain numbers of the same kind are copied in one block: three of 4 bytes take 12 bytes. Others
  // go one by one, where Store checks them.
  if (array.element.shape == Shape::Number && number->kind == type.element.kind && number->IsPlain()) {
    const std::string_view bytes = in.Take(array.count * number->size);
    std::memcpy(at, bytes.data(), bytes.size());
    return;
  }
  for (std::size_t i = 0; i < array.count; ++i) {
    Next(in, array.element, type.element, at + i * type.element.size);
    // Absent elements can follow in a run, which is taken at once. With 5 elements and i = 0, a
    // run of 3 clears 1 to 3, and the loop goes on at 4. The limit keeps i within the list.
    for (std::size_t absent = in.TakeNothings(array.count - i - 1); absent > 0; --absent)
      Clear(type.element, at + ++i * type.element.size);
  }
}

void Reader::StorePointer(const Item& item, const PointerType& type, void* to) {
  const bool isClass = type.target.kind == Kind::Record;
  // Only classes that fit are created, since others could have effects: a second Game replaces the running one.
  if (isClass &&
      (item.kind != Item::Object || !ClassOf(*item.type).Is(static_cast<const RecordType&>(type.target))))
    ThrowMismatch(item, type.target);
  // The class named in the file is created, which may be derived from the pointer's target.
  const Made made = Make(item, isClass ? ClassOf(*item.type) : type.target);
  // Make may return an object that an earlier reference created as another type; Set then refuses
  // it.
  if (!type.Set(to, made.object, made.type)) ThrowMismatch(item, type.target);
}

void Reader::StoreAnything(const Item& item, Value& to) {
  // Without a declared type, the number keeps the type it has in the file.
  if (item.kind == Item::Number) {
    const Type& type = item.number->type();
    const std::shared_ptr<void> number = type.Make();
    readNumber(item, number.get());
    to = Value::Read(type, number.get());
  } else if (item.kind == Item::Text) {
    to = item.bytes;
  } else if (item.kind == Item::Array || item.IsA(kList)) {
    to = Value::List();
    StoreElements(item, static_cast<const ListType&>(typeOf<Value::List>()), to.list()->get());
  } else if (item.IsEnum()) {
    // An enum becomes its bare number, so its class need not be known.
    Cursor in = stream_.Content(item);
    Next(in, item.type->members[0].type, typeOf<Value>(), &to);
  } else {
    const Made made = Make(item, ClassOf(*item.type));
    if (IsReference(*made.type))
      to = std::static_pointer_cast<Record>(made.object);
    else
      to = Value::Read(*made.type, made.object.get(), made.object);
  }
}

// Creates the object. Read fills it later, so that a long chain of records needs no deep recursion.
Reader::Made Reader::Make(const Item& item, const Type& type) {
  const auto known = made_.find(item.id);
  // Further references to the same id get the same object, with the type it was created as.
  if (known != made_.end()) return known->second;
  Spend(type.size);
  const Made made{&type, type.Make()};
  if (!made.object) throw RecordError(type.name + " has no objects of its own");
  // Listed before it is filled, so that a circle leads back to this object. Items without a
  // positive id are not shared.
  if (item.id > 0) made_.emplace(item.id, made);
  waiting_.push_back({item, made, place_});
  return made;
}

void Reader::Members(Cursor& in, const StoredClass& stored, const Type& type, void* to) {
  const At outer = place_;
  // The steps follow the order of the file, so a member that the class lacks must still be skipped
  // to reach the next one. Fields that the file lacks have steps of their own, which read nothing.
  for (const Step& step : PlanFor(stored, type)) {
    if (step.size > 0) {
      std::memcpy(static_cast<char*>(to) + step.offset, in.Take(step.size).data(), step.size);
    } else if (step.isMissing) {
      Clear(step.field->type, step.field->In(to));
    } else if (step.field) {
      place_ = {&type, step.field};
      Next(in, step.stored, step.field->type, step.field->In(to));
    } else {
      stream_.SkipNext(in, step.stored);
    }
  }
  // Objects behind pointers may still be empty at this moment, and sets and dictionaries are not
  // filled yet.
  if (type.kind == Kind::Record) static_cast<const RecordType&>(type).WasRead(to);
  // An exception passes this line by, so Place then names the innermost member.
  place_ = outer;
}

const Plan& Reader::PlanFor(const StoredClass& stored, const Type& type) {
  // One stored class can be read as several types, hence a list. Members may still be following
  // one plan while a nested value adds another; a forward_list leaves existing plans in place.
  auto& plans = plans_[stored.index];
  for (const TypePlan& known : plans)
    if (known.type == &type) return known.plan;

  Plan plan;
  bool fits;
  // Gives the number of bytes that can be copied unseen, or 0 if the kinds differ or the number is
  // not plain. With 0, a field goes through Next, where Store converts or refuses it.
  const auto plainSize = [](const StoredType& member, Kind wanted) -> std::size_t {
    const bool same = member.shape == Shape::Number && member.number->kind == wanted;
    return same && member.number->IsPlain() ? member.number->size : 0;
  };
  if (type.kind == Kind::Enum) {
    const Kind number = static_cast<const EnumType&>(type).underlying;
    const std::size_t size = stored.IsEnum() ? plainSize(stored.members[0].type, number) : 0;
    // Both the name and the underlying number of the enum must match.
    fits = size > 0 && className(stored.name) == type.name;
    plan.Add({0, size});
  } else {
    const auto& record = static_cast<const RecordType&>(type);
    // Entries of dictionaries are accepted as any stored pair, and their members are checked when
    // read. A record held by value needs exactly its own class, since a derived one would not fit
    // in its place.
    fits = record.isEntry ? stored.name.starts_with(kPair) : &ClassOf(stored) == &type;
    std::unordered_set<const Field*> known;
    for (const auto& member : stored.members) {
      // fieldOf gives null for a member that the class lacks. Null in the set is harmless, because
      // the loop below asks for addresses of real fields.
      const Field* field = *known.insert(fieldOf(record, member.name)).first;
      plan.Add(field ? Step{field->offset, plainSize(member.type, field->type.kind), field, member.type}
                     : Step{0, 0, nullptr, member.type});
    }
    for (const Field& field : record.Fields())
      if (!known.contains(&field)) plan.Add({.field = &field, .isMissing = true});
  }
  // Thrown before the plan is kept, so a plan that does not fit cannot be found later.
  if (!fits) throw RecordError("holds " + std::string(stored.name) + ", where " + type.name + " is expected");
  return plans.emplace_front(TypePlan{&type, std::move(plan)}).plan;
}

const RecordType& Reader::ClassOf(const StoredClass& stored) {
  const RecordType*& type = known_[&stored];
  if (type) return *type;
  const std::string name(stored.name), library(stream_.Library(stored));
  // With a binder, the binder alone decides; without one, classes of other libraries are refused.
  if (binder_)
    type = binder_->BindToType(library, name);
  else if (library == kGameLibrary)
    type = findType(className(name));
  if (!type) throw RecordError("unknown class " + name + " of " + (library.empty() ? "the system" : library));
  return *type;
}

void Reader::ThrowMismatch(const Item& item, const Type& type) const {
  // Store and StoreElements deal with Nothing beforehand, so the last case is an object, which has
  // a class to name.
  const std::string held = item.kind == Item::Text     ? "a text"
                           : item.kind == Item::Number ? item.number->name
                           : item.kind == Item::Array  ? "an array"
                                                       : std::string(item.type->name);
  throw RecordError("holds " + held + ", where " + type.name + " is expected");
}

}  // namespace

void readRecord(std::string_view bytes, const std::string& file, QV::UBinder* binder, const Type& type,
                void* root) {
  // Declared outside the try block, so that the handler can still ask for the place. It is empty
  // if the constructor itself threw.
  std::optional<Reader> reader;
  try {
    reader.emplace(bytes, binder);
    reader->Read(type, root);
  } catch (const RecordError& error) {
    const std::string place = reader ? reader->Place() : "";
    if (reader) reader->Abandon();
    throw RecordError(file + ": " + place + error.what());
  }
}

}  // namespace data
