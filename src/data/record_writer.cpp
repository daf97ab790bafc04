/*
 * Turns an object and what it refers to into binary records in the layout of .NET's
 * BinaryFormatter. Numbers, texts and small values are written at once, while lists, tables and
 * other objects leave a reference and join a queue that Write works off in order. NameOf and
 * Describe translate the engine's types into stored names and member shapes. A class is described
 * in full the first time, and later objects point back to that description. Ids are given out as
 * bytes are written, so a change in the order of calls changes the file.
 */
#include <deque>
#include <unordered_map>

#include "data/record.h"
#include "data/record_types.h"
#include "engine/core/value.h"

namespace data {
namespace {

using namespace engine;

// Library gives this one the id 0 and writes no record for it. A member's class from here is a
// SystemClass, one from elsewhere a Class.
constexpr std::string_view kCore =
    "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
constexpr std::string_view kSystemCore =
    "System.Core, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";

// A type's name in files.
struct Name {
  std::string text;
  std::string_view library;
  std::string Full() const { return "[" + text + ", " + std::string(library) + "]"; }
};

Name NameOf(const Type& type);

Name ArrayOf(const Type& element) {
  Name name = NameOf(element);
  name.text += "[]";
  return name;
}

// Returns the type behind pointers and optionals, which only allow a value to be null.
const Type& PlainType(const Type& type) {
  if (type.kind == Kind::Pointer) return PlainType(static_cast<const PointerType&>(type).target);
  if (type.kind == Kind::Optional) return PlainType(static_cast<const OptionalType&>(type).value);
  return type;
}

// "QV.Map+Door" for a class within the class QV.Map.
std::string StoredClassName(std::string name) {
  // Tests the part before each dot. If only "QV.Map" is a type, "QV.Map.Door" keeps its first dot
  // and the second becomes '+'.
  for (std::size_t dot = name.find('.'); dot != std::string::npos; dot = name.find('.', dot + 1))
    if (findType(std::string_view(name).substr(0, dot))) name[dot] = '+';
  return name;
}

bool IsAbsent(const Type& type, const void* at) {
  if (type.kind == Kind::Pointer) return !static_cast<const PointerType&>(type).Get(at);
  if (type.kind == Kind::Optional) return !static_cast<const OptionalType&>(type).Get(at);
  return type.kind == Kind::Any && static_cast<const Value*>(at)->Empty();
}

// True for small values, which are stored in place. One that may be null has a type name of its own.
bool IsValue(const Type& type) {
  return numberOfKind(type.kind) || type.kind == Kind::Enum ||
         (type.kind == Kind::Record && !IsReference(type));
}

std::string Generic(std::string_view start, const std::string& parameters) {
  return std::string(start) + parameters + "]";
}

Name NameOf(const Type& maybeAbsent) {
  const Type& type = PlainType(maybeAbsent);
  // A number, enum or value record that may be null needs the Nullable wrapper. Texts, lists and
  // reference records can be null under their own name, so for them the pointer or optional leaves
  // no trace.
  if (&type != &maybeAbsent && IsValue(type))
    return {Generic("System.Nullable`1[", NameOf(type).Full()), kCore};
  if (const NumberType* number = numberOfKind(type.kind)) return {number->name, kCore};
  switch (type.kind) {
    case Kind::Text:
      return {"System.String", kCore};
    case Kind::Any:
      return {"System.Object", kCore};
    case Kind::Enum:
      return {StoredClassName(type.name), kGameLibrary};
    case Kind::Record: {
      if (&type == &typeOf<Record>()) return {"System.Object", kCore};
      const auto& record = static_cast<const RecordType&>(type);
      if (!record.isEntry) return {StoredClassName(type.name), kGameLibrary};
      const auto& fields = record.Fields();
      return {Generic(kPair, NameOf(fields[0].type).Full() + "," + NameOf(fields[1].type).Full()), kCore};
    }
    case Kind::Array:
      return ArrayOf(static_cast<const ListType&>(type).element);
    case Kind::List:
      return {Generic(kList, NameOf(static_cast<const ListType&>(type).element).Full()), kCore};
    case Kind::Set:
      return {Generic(kSet, NameOf(static_cast<const TableType&>(type).entries.element).Full()), kSystemCore};
    case Kind::Dictionary: {
      // The pair's name ends with the same parameters and closing bracket, so swapping its start
      // gives the dictionary's name.
      const std::string pair = NameOf(static_cast<const TableType&>(type).entries.element).text;
      return {std::string(kDictionary) + pair.substr(kPair.size()), kCore};
    }
    default:
      throw RecordError(type.name + " cannot be stored");
  }
}

// Returns the comparer of a hash table's keys. The game ignores it, but standard readers need it.
Name ComparerOf(const Type& key) {
  const Kind kind = PlainType(key).kind;
  const std::string_view start = kind == Kind::Enum                         ? "Enum"
                                 : kind == Kind::Text || numberOfKind(kind) ? "Generic"
                                                                            : "Object";
  return {
      "System.Collections.Generic." + std::string(start) + "EqualityComparer`1[" + NameOf(key).Full() + "]",
      kCore};
}

// Returns the capacity of a standard hash table with `count` entries.
std::int32_t TableSize(std::size_t count) {
  constexpr std::int32_t kSizes[] = {0,     3,      7,      17,     37,      89,      197,
                                     431,   919,    1931,   4049,   8419,    17519,   36353,
                                     75431, 156437, 324449, 672827, 1395263, 2893249, 5999471};
  // Takes the first size that fits: 3 entries give 3, and 4 give 7. Beyond the list the count is
  // only made odd, so 5999472 gives 5999473.
  for (const std::int32_t size : kSizes)
    if (count <= static_cast<std::size_t>(size)) return size;
  return static_cast<std::int32_t>(count | 1);
}

// What a class description says about one member. `number` is set just for Number and NumberArray,
// `type` just for SystemClass and Class; PutMemberType relies on that to know which details
// follow.
struct Member {
  std::string_view name;
  Shape shape;
  const NumberType* number = nullptr;
  Name type = {};
};

Member Describe(std::string_view name, const Type& type);

Member DescribeArray(std::string_view name, const Type& element) {
  if (const NumberType* number = numberOfKind(element.kind)) return {name, Shape::NumberArray, number};
  if (PlainType(element).kind == Kind::Text) return {name, Shape::TextArray};
  Name array = ArrayOf(element);
  if (array.text == "System.Object[]") return {name, Shape::ObjectArray};
  return {name, array.library == kCore ? Shape::SystemClass : Shape::Class, nullptr, array};
}

Member Describe(std::string_view name, const Type& type) {
  // Looks at the type itself, not behind an optional, so an optional number falls through and is
  // declared as a Nullable. WriteIfPresent then puts the number's type code before the value.
  if (const NumberType* number = numberOfKind(type.kind)) return {name, Shape::Number, number};
  const Type& plain = PlainType(type);
  if (plain.kind == Kind::Text) return {name, Shape::Text};
  if (plain.kind == Kind::Array) return DescribeArray(name, static_cast<const ListType&>(plain).element);
  Name object = NameOf(type);
  if (object.text == "System.Object") return {name, Shape::Object};
  return {name, object.library == kCore ? Shape::SystemClass : Shape::Class, nullptr, object};
}

class Writer {
 public:
  std::string Write(const Type& type, const void* root);

 private:
  struct Object {
    std::int32_t id;
    const Type* type;
    const void* at;               // null: the comparer for keys of that type
    bool isArray;                 // writes only the array with a collection's elements
    std::shared_ptr<void> owner;  // may be null
  };
  struct KnownClass {
    std::int32_t id = 0;  // 0: not described yet
    Plan plan;
  };

  void WriteObject(const Object& object);
  void WriteRecord(std::int32_t id, const RecordType& type, const void* from);
  void WriteEnum(std::int32_t id, const EnumType& type, const void* from);
  void WriteList(std::int32_t id, const ListType& type, const void* from);
  void WriteTable(std::int32_t id, const TableType& type, const void* from);
  void WriteElements(std::int32_t id, const ListType& type, const void* from);
  void WriteValue(const Type& type, const void* from);
  void WriteIfPresent(const Type& type, const void* from);
  void WriteAnything(const Value& value);
  void WriteText(const std::string& text);

  // Writes a reference to an object that follows later. ReferToShared stores a shared object only once.
  void Refer(const Type& type, const void* at, bool isArray = false, std::shared_ptr<void> owner = nullptr);
  void ReferToShared(const Type& type, const void* at, const void* identity, std::shared_ptr<void> owner);
  template <class Ids, class Key>
  std::int32_t IdOf(Ids& ids, const Key& key, bool& isNew);

  // Begins an object. Returns false when its class must be described first.
  bool Begin(std::int32_t id, KnownClass& known);
  void DescribeClass(std::int32_t id, const Name& name, const std::vector<Member>& members);
  std::int32_t Library(std::string_view name);

  template <class T>
  void Put(const T& value) {
    out_.append(reinterpret_cast<const char*>(&value), sizeof value);
  }
  void PutText(std::string_view text);
  void PutNumber(const NumberType& number, const void* from);
  void PutNothings(std::size_t count);
  void PutMemberType(const Member& member);

  std::string out_;
  std::int32_t nextId_ = 1;
  std::int32_t lastId_ = 0;
  std::deque<Object> waiting_;  // kept to the end, because the maps below point into it
  // Keyed by address. The queue keeps its owners to the end, so the address of an owned object
  // cannot be reused and taken for that object.
  std::unordered_map<const void*, std::int32_t> objects_;
  std::unordered_map<std::string_view, std::int32_t> texts_;
  std::unordered_map<std::string_view, std::int32_t> libraries_;
  std::unordered_map<const Type*, KnownClass> classes_;
  std::unordered_map<const Type*, KnownClass> emptyTables_;  // their description lacks a member
};

std::string Writer::Write(const Type& type, const void* root) {
  Put(Tag::Header);
  for (const std::int32_t number : {1, -1, 1, 0}) Put(number);  // the root's id, no more headers, version 1.0
  const std::size_t start = out_.size();
  // Puts the root in the queue with id 1, the one in the header. A number, text or enum is written
  // in place and queues nothing, so it ends in the error below.
  WriteValue(type, root);
  if (waiting_.empty()) throw RecordError(type.name + " cannot be a file of its own");
  out_.resize(start);  // drops the reference: the header names the root
  // Writing an object may queue more, so the loop goes by index and asks for the size each time.
  // The deque keeps `waiting_[i]` in place while it grows.
  for (std::size_t i = 0; i < waiting_.size(); ++i) WriteObject(waiting_[i]);
  Put(Tag::End);
  return std::move(out_);
}

void Writer::WriteObject(const Object& object) {
  const Type& type = *object.type;
  // A comparer has no members, so its description is the whole object. isArray must be tested
  // before the kind: a list's elements are queued with the list's own type, and WriteList would
  // queue them again without end.
  if (!object.at)
    DescribeClass(object.id, ComparerOf(type), {});
  else if (object.isArray || type.kind == Kind::Array)
    WriteElements(object.id, static_cast<const ListType&>(type), object.at);
  else if (type.kind == Kind::Record)
    WriteRecord(object.id, static_cast<const RecordType&>(type), object.at);
  else if (type.kind == Kind::Enum)
    WriteEnum(object.id, static_cast<const EnumType&>(type), object.at);
  else if (type.kind == Kind::List)
    WriteList(object.id, static_cast<const ListType&>(type), object.at);
  else
    WriteTable(object.id, static_cast<const TableType&>(type), object.at);
}

void Writer::WriteRecord(std::int32_t id, const RecordType& type, const void* from) {
  // The reference stays valid while nested records add classes, because an unordered_map does not
  // move its elements.
  KnownClass& known = classes_[&type];
  if (!Begin(id, known)) {
    std::vector<Member> members;
    // A deque, since `members` keeps views of these names and growth must not move the strings.
    std::deque<std::string> names;  // as stored
    for (const Field& field : type.Fields()) {
      try {
        members.push_back(Describe(names.emplace_back(storedName(type, field)), field.type));
      } catch (const RecordError& error) {
        throw RecordError(type.name + "." + field.name + ": " + error.what());
      }
      const NumberType* number = members.back().number;
      const bool plain = members.back().shape == Shape::Number && number->IsPlain();
      // Plain numbers are copied straight from memory, and neighbours merge in the plan: two of 4
      // bytes at offsets 8 and 12 become one copy of 8 bytes. Size 0 sends the field through
      // WriteValue.
      known.plan.Add({field.offset, plain ? number->size : std::size_t{0}, &field});
    }
    DescribeClass(id, NameOf(type), members);
  }
  for (const Step& step : known.plan)
    if (step.size > 0)
      out_.append(static_cast<const char*>(from) + step.offset, step.size);
    else
      WriteValue(step.field->type, step.field->In(from));
}

void Writer::WriteEnum(std::int32_t id, const EnumType& type, const void* from) {
  const NumberType* number = numberOfKind(type.underlying);
  if (!Begin(id, classes_[&type])) DescribeClass(id, NameOf(type), {{"value__", Shape::Number, number}});
  PutNumber(*number, from);
}

void Writer::WriteList(std::int32_t id, const ListType& type, const void* from) {
  const NumberType* number = numberOfKind(Kind::Int32);
  if (!Begin(id, classes_[&type]))
    DescribeClass(id, NameOf(type),
                  {DescribeArray("_items", type.element),
                   {"_size", Shape::Number, number},
                   {"_version", Shape::Number, number}});
  // The element array is a separate object at the same address, told apart by isArray. It is
  // exactly as long as the list, so `_size` equals its length.
  Refer(type, from, true);
  const auto count = static_cast<std::int32_t>(type.Count(from));
  Put(count);
  Put(count);  // the version counts changes
}

void Writer::WriteTable(std::int32_t id, const TableType& type, const void* from) {
  const NumberType* number = numberOfKind(Kind::Int32);
  const auto count = static_cast<std::int32_t>(type.Count(from));
  const bool isSet = type.kind == Kind::Set;
  const Type& entry = type.entries.element;
  const Type& key = isSet ? entry : static_cast<const RecordType&>(entry).Fields()[0].type;
  // An empty table has no member for elements, so its description differs from that of a filled
  // one. The two are remembered apart, or an object would point to a description with the wrong
  // members.
  if (!Begin(id, count > 0 ? classes_[&type] : emptyTables_[&type])) {
    std::vector<Member> members = {{"Version", Shape::Number, number},
                                   {"Comparer", Shape::SystemClass, nullptr, ComparerOf(key)},
                                   {isSet ? "Capacity" : "HashSize", Shape::Number, number}};
    if (count > 0) members.push_back(DescribeArray(isSet ? "Elements" : "KeyValuePairs", entry));
    DescribeClass(id, NameOf(type), members);
  }
  Put(count);  // the version counts changes
  // The address of the key's type serves as identity, so tables with that same type object share
  // one comparer. The null address tells WriteObject to write a comparer.
  ReferToShared(key, nullptr, &key, nullptr);
  Put(TableSize(count));
  if (count == 0) return;
  // The entries are copied to a list to be written as an array. Passing it as owner keeps it alive
  // until its turn, and also afterwards, when texts_ may point into it.
  const std::shared_ptr<void> entries = type.entries.Make();
  type.CopyTo(from, entries.get());
  Refer(type.entries, entries.get(), true, entries);
}

void Writer::WriteElements(std::int32_t id, const ListType& type, const void* from) {
  const auto count = static_cast<std::int32_t>(type.Count(from));
  const Type& element = type.element;
  const Member array = DescribeArray("", element), one = Describe("", element);
  // A library record must stand before the array, not inside it. PutMemberType then finds the
  // library known and writes only its id.
  if (array.shape == Shape::Class) Library(array.type.library);
  Put(array.shape == Shape::NumberArray   ? Tag::NumberArray
      : array.shape == Shape::TextArray   ? Tag::TextArray
      : array.shape == Shape::ObjectArray ? Tag::ObjectArray
                                          : Tag::Array);
  Put(id);
  if (array.type.text.empty()) {
    Put(count);
    if (array.number) Put(array.number->code);
  } else {
    Put(std::uint8_t{PlainType(element).kind == Kind::Array});  // an array of arrays
    Put(std::int32_t{1});                                       // dimension
    Put(count);
    Put(one.shape);
    PutMemberType(one);
  }
  if (count == 0) return;
  const char* at = static_cast<const char*>(type.At(from, 0));
  if (array.number && array.number->IsPlain()) {
    out_.append(at, count * element.size);
    return;
  }
  out_.reserve(out_.size() + count * (element.size + 9));  // each value in place has a head of up to 9 bytes
  std::size_t absent = 0;
  for (std::int32_t i = 0; i < count; ++i, at += element.size) {
    if (IsAbsent(element, at)) {
      ++absent;
      continue;
    }
    // Nulls are counted and written as one run before the next value: a, null, null, b becomes a,
    // a run of 2, then b. The exchange resets the count.
    PutNothings(std::exchange(absent, 0));
    WriteValue(element, at);
  }
  PutNothings(absent);
}

void Writer::WriteValue(const Type& type, const void* from) {
  if (const NumberType* number = numberOfKind(type.kind)) return PutNumber(*number, from);
  switch (type.kind) {
    case Kind::Text:
      return WriteText(*static_cast<const std::string*>(from));
    case Kind::Enum:
      // A value in place gets a negative id but still uses up a number: with nextId_ at 7 it is
      // -7, and nextId_ becomes 8.
      return WriteEnum(-nextId_++, static_cast<const EnumType&>(type), from);
    case Kind::Record:
      if (IsReference(type)) return Refer(type, from);
      return WriteRecord(-nextId_++, static_cast<const RecordType&>(type), from);
    case Kind::Any:
      return WriteAnything(*static_cast<const Value*>(from));
    case Kind::Optional:
    case Kind::Pointer:
      return WriteIfPresent(type, from);
    default:
      return Refer(type, from);
  }
}

void Writer::WriteIfPresent(const Type& type, const void* from) {
  if (IsAbsent(type, from)) return PutNothings(1);
  const void* content;
  const Type* target;
  std::shared_ptr<void> owner;
  if (type.kind == Kind::Optional) {
    const auto& optional = static_cast<const OptionalType&>(type);
    target = &optional.value;
    content = optional.Get(from);
  } else {
    const auto& pointer = static_cast<const PointerType&>(type);
    owner = pointer.Get(from);
    target = &pointer.TypeOfTarget(from);
    content = Address(*target, owner);
    // The owner's address is the identity, so pointers that share an object yield one stored copy.
    // Values and texts go on below.
    if (!IsValue(*target) && target->kind != Kind::Text)
      return ReferToShared(*target, content, owner.get(), owner);
  }
  // The member is not declared as a number here, so the value needs a tag and its type code.
  if (const NumberType* number = numberOfKind(target->kind)) {
    Put(Tag::Number);
    Put(number->code);
  }
  WriteValue(*target, content);
}

void Writer::WriteAnything(const Value& value) {
  if (value.Empty()) {
    PutNothings(1);
  } else if (value.text()) {
    WriteText(*value.text());
  } else if (value.record()) {
    WriteIfPresent(typeOf<std::shared_ptr<Record>>(), value.record());
  } else if (value.list()) {
    ReferToShared(typeOf<Value::List>(), value.list()->get(), value.list()->get(), *value.list());
  } else if (value.number() || value.boxed()) {
    const Type& type = value.number() ? *value.number()->type : *value.boxed()->type;
    // A number is first written to a new object of its type. If numberOfKind does not know that
    // type, as with an enum, the object is queued and kept alive as its own owner.
    std::shared_ptr<void> object = value.number() ? type.Make() : value.boxed()->object;
    if (value.number()) value.Write(type, object.get());
    const NumberType* number = numberOfKind(type.kind);
    if (!number) return ReferToShared(type, object.get(), object.get(), object);
    Put(Tag::Number);
    Put(number->code);
    PutNumber(*number, object.get());
  } else {
    throw RecordError("a value of type " + value.TypeName() + " cannot be stored");
  }
}

void Writer::WriteText(const std::string& text) {
  bool isNew;
  // Texts are matched by content, so equal texts in different objects are written once and then
  // referred to. An empty text gets an id too.
  const std::int32_t id = IdOf(texts_, std::string_view(text), isNew);
  Put(isNew ? Tag::Text : Tag::Reference);
  Put(id);
  if (isNew) PutText(text);
}

void Writer::Refer(const Type& type, const void* at, bool isArray, std::shared_ptr<void> owner) {
  lastId_ = nextId_++;
  waiting_.push_back({lastId_, &type, at, isArray, std::move(owner)});
  Put(Tag::Reference);
  Put(lastId_);
}

void Writer::ReferToShared(const Type& type, const void* at, const void* identity,
                           std::shared_ptr<void> owner) {
  bool isNew;
  // The id is fixed at the first reference, before the object itself is written, so a circle of
  // pointers ends at a known id.
  const std::int32_t id = IdOf(objects_, identity, isNew);
  if (isNew) waiting_.push_back({id, &type, at, false, std::move(owner)});
  Put(Tag::Reference);
  Put(id);
}

// Returns the object's id. Like standard writers, uses up a number for each lookup but a repeated one, so that files
// are the same byte by byte.
template <class Ids, class Key>
std::int32_t Writer::IdOf(Ids& ids, const Key& key, bool& isNew) {
  const auto [found, added] = ids.try_emplace(key, nextId_);
  isNew = added;
  // With nextId_ at 5, text a gets 5, and a again uses up nothing. Then b gets 6. A further a is
  // still 5, but 6 came last, so 7 is used up and the next new id is 8.
  if (added || found->second != lastId_) ++nextId_;
  return lastId_ = found->second;
}

// On false the caller must call DescribeClass with the same id, since `known.id` already points
// there. On true the head is written and the values come next.
bool Writer::Begin(std::int32_t id, KnownClass& known) {
  if (known.id == 0) {
    known.id = id;
    return false;
  }
  Put(Tag::KnownClass);
  Put(id);
  Put(known.id);
  return true;
}

void Writer::DescribeClass(std::int32_t id, const Name& name, const std::vector<Member>& members) {
  // Library may write a record of its own, so the libraries of the class and its members are
  // settled before the class's tag. Later the record would be split in the middle.
  const std::int32_t library = Library(name.library);
  for (const Member& member : members)
    if (member.shape == Shape::Class) Library(member.type.library);
  Put(library ? Tag::Class : Tag::SystemClass);
  Put(id);
  PutText(name.text);
  Put(static_cast<std::int32_t>(members.size()));
  for (const Member& member : members) PutText(member.name);
  for (const Member& member : members) Put(member.shape);
  for (const Member& member : members) PutMemberType(member);
  if (library) Put(library);
}

void Writer::PutMemberType(const Member& member) {
  if (member.number) Put(member.number->code);
  if (member.type.text.empty()) return;
  PutText(member.type.text);
  if (member.shape == Shape::Class) Put(Library(member.type.library));
}

// Returns a library's id, and writes the library first when it is new. The system's own has the id 0.
std::int32_t Writer::Library(std::string_view name) {
  if (name == kCore) return 0;
  const auto [found, added] = libraries_.try_emplace(name, nextId_);
  if (added) {
    lastId_ = nextId_++;
    Put(Tag::Library);
    Put(lastId_);
    PutText(name);
  }
  return found->second;
}

void Writer::PutText(std::string_view text) {
  // The length in bytes goes out 7 bits at a time, lowest first, with the top bit set while more
  // follow: 300 becomes AC 02. An empty text still writes one zero byte.
  for (std::size_t length = text.size();; length >>= 7) {
    Put(static_cast<std::uint8_t>((length & 0x7F) | (length > 0x7F ? 0x80 : 0)));
    if (length <= 0x7F) break;
  }
  out_.append(text);
}

void Writer::PutNumber(const NumberType& number, const void* from) {
  if (number.kind == Kind::DateTime) {
    const auto& time = *static_cast<const DateTime*>(from);
    // The kind takes the top two bits, so the ticks must fit in the 62 below. A kind of 1 sets bit
    // 62.
    Put(static_cast<std::uint64_t>(time.ticks) | static_cast<std::uint64_t>(time.kind) << 62);
  } else if (number.kind == Kind::Decimal) {
    PutText(static_cast<const Decimal*>(from)->digits);
  } else if (number.kind == Kind::Char) {
    unsigned letter = *static_cast<const char16_t*>(from);
    if (letter >= 0xD800 && letter < 0xE000) letter = 0xFFFD;  // half of a surrogate pair
    // Encodes the letter as UTF-8, with no length in front: 20AC becomes E2 82 AC, and 00E9
    // becomes C3 A9. The line after the branches writes the last byte, whatever the length.
    if (letter >= 0x800) {
      Put(static_cast<std::uint8_t>(0xE0 | letter >> 12));
      Put(static_cast<std::uint8_t>(0x80 | (letter >> 6 & 0x3F)));
    } else if (letter >= 0x80) {
      Put(static_cast<std::uint8_t>(0xC0 | letter >> 6));
    }
    Put(static_cast<std::uint8_t>(letter < 0x80 ? letter : 0x80 | (letter & 0x3F)));
  } else {
    out_.append(static_cast<const char*>(from), number.size);
  }
}

void Writer::PutNothings(std::size_t count) {
  if (count == 0) return;
  // One null is a tag alone, 2 to 255 add a single byte, and from 256 on the count takes an
  // std::int32_t.
  Put(count == 1 ? Tag::Nothing : count < 256 ? Tag::FewNothings : Tag::ManyNothings);
  if (count >= 256)
    Put(static_cast<std::int32_t>(count));
  else if (count > 1)
    Put(static_cast<std::uint8_t>(count));
}

}  // namespace

std::string writeRecord(const Type& type, const void* root) { return Writer().Write(type, root); }

}  // namespace data
