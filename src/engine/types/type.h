// Run-time descriptions of types, used by record files, deep copies, templates, scripts and developer panels.
//
//   struct ItemData : ClonableObject {
//     std::uint32_t itemId = 0;
//     int count = 0;
//     const ItemTable* table = nullptr;   // not listed: not stored
//     RECORD(ItemData, itemId, count)
//   };
//
// AS(content, "_Content") gives a field a stored name that C++ does not allow. Fields of described base
// classes come first. Everything that a file can hold by reference derives from Record; small value types
// derive from nothing. Components are described in the same way, and can then be created by name.
//
// The .cpp beside the header registers its classes; the build adds the code (tools/expose.cpp). A header
// without a .cpp needs a REGISTER(ItemData) in some other source.
#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/types/dictionary.h"
#include "engine/types/enum.h"
#include "engine/types/foreach.h"
#include "engine/types/lent.h"

namespace engine {

class Entity;
class Component;
class Value;
template <class T>
class Ref;

// --- Types that C++ lacks

// 100 ns ticks since midnight of 1 January in year 1, and the kind of clock they come from.
struct DateTime {
  enum class Kind : std::uint8_t { Unspecified = 0, Utc = 1, Local = 2 };
  std::int64_t ticks = 0;
  Kind kind = Kind::Unspecified;
  bool operator==(const DateTime&) const = default;
  static DateTime Now();       // local time
  std::string ToText() const;  // "2021-03-04 05:06:07"
};

struct TimeSpan {
  std::int64_t ticks = 0;
  bool operator==(const TimeSpan&) const = default;
};

// A decimal number as its digits: "12.34".
struct Decimal {
  std::string digits = "0";
  bool operator==(const Decimal&) const = default;
};

// A bool in a list: the elements of std::vector<bool> cannot be pointed at.
struct Flag {
  bool value = false;
  Flag(bool value = false) : value(value) {}  // NOLINT
  operator bool() const { return value; }     // NOLINT
};

// A list that files store as an array of fixed length. All other lists are a std::vector.
template <class T>
struct Array : std::vector<std::conditional_t<std::is_same_v<T, bool>, Flag, T>> {
  using List = std::vector<std::conditional_t<std::is_same_v<T, bool>, Flag, T>>;
  using List::List;
};

// --- Descriptions

enum class Kind : std::uint8_t {
  None,
  Bool,
  Char,
  Int8,
  UInt8,
  Int16,
  UInt16,
  Int32,
  UInt32,
  Int64,
  UInt64,
  Float,
  Double,
  Decimal,
  TimeSpan,
  DateTime,
  Text,
  Enum,
  Record,    // a struct or class, held directly
  Pointer,   // std::shared_ptr to a record, a list, …
  Optional,  // std::optional
  List,
  Array,
  Set,
  Dictionary,
  Any,     // engine::Value
  Handle,  // Ref to an object or component
  Asset,   // std::shared_ptr to an asset
  Other,   // a C++ type without a description
  Member,  // a class's member without a description: a pointer, a callback, …
};

class Type {
 public:
  Type(Kind kind, std::string name, std::size_t size) : kind(kind), name(std::move(name)), size(size) {}
  virtual ~Type() = default;
  Type(const Type&) = delete;

  const Kind kind;
  const std::string name;  // "QV.SaveData", "int", "list of text"
  const std::size_t size;

  // A new instance with default values; null when the type cannot be created.
  virtual std::shared_ptr<void> Make() const = 0;
  virtual void Assign(void* to, const void* from) const = 0;
};

class EnumType : public Type {
 public:
  EnumType(Kind kind, std::string name, std::size_t size);
  const EnumNames* names = nullptr;  // null for a plain enumeration
  Kind underlying = Kind::Int32;
};

// std::vector and Array.
class ListType : public Type {
 public:
  ListType(Kind kind, std::string name, std::size_t size, const Type& element)
      : Type(kind, std::move(name), size), element(element) {}
  const Type& element;
  virtual std::size_t Count(const void* list) const = 0;
  // Elements are contiguous, element.size bytes apart.
  virtual void* At(void* list, std::size_t index) const = 0;
  virtual void Resize(void* list, std::size_t count) const = 0;
  const void* At(const void* list, std::size_t index) const { return At(const_cast<void*>(list), index); }
};

// OrderedSet and Dictionary, read and filled through a list. A dictionary's list holds records {key, value}.
class TableType : public Type {
 public:
  TableType(Kind kind, std::string name, std::size_t size, const ListType& entries)
      : Type(kind, std::move(name), size), entries(entries) {}
  const ListType& entries;
  const Type& Key() const;
  virtual std::size_t Count(const void* table) const = 0;
  // The value of the key (in a set: the key), or null.
  virtual void* Find(void* table, const void* key) const = 0;
  virtual void* Add(void* table, const void* key) const = 0;  // like Find, but adds a missing key
  virtual void Erase(void* table, const void* key) const = 0;
  virtual void CopyTo(const void* table, void* list) const = 0;
  // Replaces the content with the list's entries, of which the first with each key counts. Leaves the list in
  // an unspecified state.
  virtual void Fill(void* table, void* list) const = 0;
};

class OptionalType : public Type {
 public:
  OptionalType(std::string name, std::size_t size, const Type& value)
      : Type(Kind::Optional, std::move(name), size), value(value) {}
  const Type& value;
  virtual const void* Get(const void* optional) const = 0;  // null when absent
  virtual void* Emplace(void* optional) const = 0;
  virtual void Reset(void* optional) const = 0;
};

// std::shared_ptr to a described type. For records, TypeOfTarget returns the object's real class.
class PointerType : public Type {
 public:
  PointerType(std::string name, std::size_t size, const Type& target)
      : Type(Kind::Pointer, std::move(name), size), target(target) {}
  const Type& target;
  virtual std::shared_ptr<void> Get(const void* pointer) const = 0;
  virtual const Type& TypeOfTarget(const void* pointer) const = 0;
  // Returns false and changes nothing when the value's type does not fit. A null value resets the pointer.
  virtual bool Set(void* pointer, std::shared_ptr<void> value, const Type* valueType) const = 0;
};

// Ref<Object>, Ref<SomeComponent>.
class HandleType : public Type {
 public:
  HandleType(std::string name, std::size_t size) : Type(Kind::Handle, std::move(name), size) {}
  virtual Entity* Get(const void* handle) const = 0;
  virtual bool Set(void* handle, Entity* entity) const = 0;  // false when the entity has another class
  virtual bool IsObject() const = 0;                         // true for Ref<Object>, false for a component
};

class Asset;
// std::shared_ptr to an asset; name is the asset's class.
class AssetType : public Type {
 public:
  AssetType(std::string name, std::size_t size) : Type(Kind::Asset, std::move(name), size) {}
  virtual std::shared_ptr<Asset> Get(const void* pointer) const = 0;
  virtual bool Set(void* pointer, std::shared_ptr<Asset> asset) const = 0;
};

// A type without a description that converts to and from an engine::Value.
class MemberType : public Type {
 public:
  MemberType(std::string name, std::size_t size) : Type(Kind::Member, std::move(name), size) {}
  virtual Value Get(const void* member) const = 0;
  virtual bool Set(void* member, const Value& value) const = 0;  // false when the value does not fit
};

struct Field {
  std::string name;  // as stored
  const Type& type;
  std::size_t offset;

  void* In(void* record) const { return static_cast<char*>(record) + offset; }
  const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
};

// A class listed with RECORD.
class RecordType : public Type {
 public:
  using Type::Type;

  bool byReference = false;  // derives from Record: files hold it by reference
  bool isComponent = false;
  bool isEntry = false;  // {key, value} of a dictionary

  const RecordType* Base() const;            // the nearest described base, or null
  const std::vector<Field>& Fields() const;  // bases first, then in the order listed
  const Field* Find(std::string_view field) const;
  bool Is(const RecordType& other) const;  // the same class or derived from it

  virtual Component* NewComponent() const { return nullptr; }
  // Called after an instance was read from a file or copied. Calls the class's own WasRead, if it has one.
  virtual void WasRead(void*) const {}
  const std::type_info* info() const { return info_; }  // null for Record and the entries of dictionaries

 protected:
  virtual void Describe(std::vector<Field>& own) const = 0;
  const std::type_info* info_ = nullptr;

 private:
  void Complete() const;
  mutable std::atomic<bool> complete_ = false;
  mutable const RecordType* base_ = nullptr;
  mutable std::vector<Field> fields_;
};

// True for Record and the classes derived from it.
inline bool IsReference(const Type& type) {
  return type.kind == Kind::Record && static_cast<const RecordType&>(type).byReference;
}
// Returns the address that the offsets of fields count from. For a class derived from Record, `object` holds the
// address of its Record base instead.
void* Address(const Type& type, const std::shared_ptr<void>& object);

// The registered class with that full name ("QV.SaveData"), or null.
const RecordType* findType(std::string_view name);
// The registered class with that name without namespaces; null when there is none or more than one.
const RecordType* findTypeByShortName(std::string_view name);
std::vector<const RecordType*> allTypes();
// The enumeration with that full name, if a described field uses it or MoreEnums lists it; else null.
const EnumType* findEnum(std::string_view name);
// Lists enumerations for findEnum, which describes them with its first call. The build writes these lists
// from the headers (tools/expose.cpp).
struct MoreEnums {
  MoreEnums(std::initializer_list<const Type& (*)()> enums);
};
// The full names of a class and all its bases, nearest first, whether they are described or not.
const std::vector<std::string>& lineage(const std::type_info& type);

struct BaseClass {
  const std::type_info* type;
  std::ptrdiff_t offset;  // bytes from the beginning of the derived class
};
// The classes that this one names as its bases, described or not, except virtual ones.
std::vector<BaseClass> basesOf(const std::type_info& type);

// Base of every class that a file or another record can hold by reference.
class Record : public std::enable_shared_from_this<Record>, public Lent {
 public:
  virtual ~Record() = default;
  virtual const RecordType& type() const = 0;
};

// The description of a C++ type.
template <class T>
const Type& typeOf();

// "QV.SaveData" for QV::SaveData.
template <class T>
std::string typeName();

// --- Listing

#define RECORD(Class, ...)                                           \
  using Self = Class;                                                \
  static const ::engine::RecordType& description();                  \
  const ::engine::RecordType& type() const;                          \
  static constexpr const char* fieldNames() { return #__VA_ARGS__; } \
  template <class Visitor>                                           \
  static void eachField([[maybe_unused]] Visitor&& visit) {          \
    FOR_EACH_FIELD(ENGINE_FIELD, __VA_ARGS__)                        \
  }
#define ENGINE_FIELD(field) visit.template operator()<decltype(Self::field)>(offsetof(Self, field));
#define AS(field, storedName) field

// Registers classes, so that they can be found by name. Use it in one .cpp, inside the classes' namespace.
#define REGISTER(...) FOR_EACH_FIELD(ENGINE_REGISTER, __VA_ARGS__)
#define ENGINE_REGISTER(Class)                                              \
  const ::engine::RecordType& Class::description() {                        \
    static const ::engine::detail::RecordOf<Class> description;             \
    return description;                                                     \
  }                                                                         \
  const ::engine::RecordType& Class::type() const { return description(); } \
  static const ::engine::detail::Registration ENGINE_UNIQUE(registration_){&Class::description};
#define ENGINE_UNIQUE(name) ENGINE_JOIN(name, __COUNTER__)
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)
#define ENGINE_JOIN_(a, b) a##b

}  // namespace engine

#include "engine/types/type_impl.h"  // IWYU pragma: keep
