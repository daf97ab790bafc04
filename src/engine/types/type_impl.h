// The templates behind type.h. Other code does not use their names.
#pragma once

#include "engine/types/asset.h"
#include "engine/types/type.h"

namespace engine {
namespace detail {

// Converts a compiler's name, "QV::Bag::Add", into the one that scripts and messages use, "QV.Bag.Add".
std::string scriptName(std::string_view name);
// Parses the text of __PRETTY_FUNCTION__ as it reads inside typeName<T>(), so that function's
// signature and this parser have to change together.
std::string cleanTypeName(std::string_view prettyFunction);
// Sets, lists and arrays pass their element's type. Dictionaries and their entries pass the
// value's type, so the key's type takes no part in the name.
std::string listName(std::string_view word, const Type& element);

// Deletes a record, and then, one after another, the records that only it held: recursion through a long
// chain would overflow the stack.
void deleteRecord(Record* record);

// Takes the function that yields a description, not the description, so the type need not be built
// before the registration is.
struct Registration {
  explicit Registration(const RecordType& (*description)());
};

// Removes the next name from a RECORD listing and returns it.
std::string nextFieldName(std::string_view& listing);

// Creates a component and notes which callbacks its class overrides. Defined in core/component.h.
template <class T>
Component* newComponent();

// Supplies the operations that need the real C++ type behind the untyped interface Base. The
// inherited constructors hand their arguments straight to Base.
template <class T, class Base>
class TypeBase : public Base {
 public:
  using Base::Base;
  // For a class derived from Record, returns the address of its Record base, which files and scripts hold.
  std::shared_ptr<void> Make() const override {
    // The choice is made at compile time because "new T" would not compile for an abstract class
    // or one without a default constructor. Callers have to expect null for these and for
    // components, which come from RecordType's NewComponent instead.
    if constexpr (std::is_base_of_v<Component, T> || std::is_abstract_v<T> ||
                  !std::is_default_constructible_v<T>)
      return nullptr;
    else if constexpr (std::is_base_of_v<Record, T>)
      return std::shared_ptr<Record>(new T, deleteRecord);
    else
      return std::make_shared<T>();
  }
  // Both addresses must be those of a T. If T has no copy assignment, the target silently keeps
  // its old value.
  void Assign(void* to, const void* from) const override {
    if constexpr (std::is_copy_assignable_v<T>) *static_cast<T*>(to) = *static_cast<const T*>(from);
  }
};

template <class T>
class ScalarOf : public TypeBase<T, Type> {
 public:
  ScalarOf(Kind kind, const char* name) : TypeBase<T, Type>(kind, name, sizeof(T)) {}
};

// Sorts built-in types by size and sign, not by name: an unsigned short of two bytes gives UInt16,
// and a long of eight bytes gives Int64. bool and char16_t are integral too, so they must be
// tested first, or they would come out as plain integers. None means "not a scalar" and sends
// TypeFor on to its other cases.
template <class T>
constexpr Kind scalarKind() {
  if constexpr (std::is_same_v<T, bool>)
    return Kind::Bool;
  else if constexpr (std::is_same_v<T, char16_t>)
    return Kind::Char;
  else if constexpr (std::is_same_v<T, float>)
    return Kind::Float;
  else if constexpr (std::is_same_v<T, double>)
    return Kind::Double;
  else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, char32_t> && !std::is_same_v<T, wchar_t>) {
    constexpr bool isSigned = std::is_signed_v<T>;
    if constexpr (sizeof(T) == 1)
      return isSigned ? Kind::Int8 : Kind::UInt8;
    else if constexpr (sizeof(T) == 2)
      return isSigned ? Kind::Int16 : Kind::UInt16;
    else if constexpr (sizeof(T) == 4)
      return isSigned ? Kind::Int32 : Kind::UInt32;
    else
      return isSigned ? Kind::Int64 : Kind::UInt64;
  } else
    return Kind::None;
}

// Indexed by the number of a Kind, so the order has to follow that enumeration from None to
// Double. A new scalar kind needs its name at the same place.
constexpr const char* kScalarNames[] = {"none", "bool", "char",  "int8",   "uint8", "int16", "uint16",
                                        "int",  "uint", "int64", "uint64", "float", "double"};

template <class T>
class EnumOf : public TypeBase<T, EnumType> {
 public:
  // Keeps the address of what enumNames returns, so that must be a reference to something that
  // lives as long as this type. T{} only selects the overload; its value has no meaning here.
  EnumOf() : TypeBase<T, EnumType>(Kind::Enum, typeName<T>(), sizeof(T)) {
    this->underlying = scalarKind<std::underlying_type_t<T>>();
    if constexpr (NamedEnum<T>) this->names = &enumNames(T{});
  }
};

template <class L>
class ListOf : public TypeBase<L, ListType> {
  using E = typename L::value_type;
  static_assert(!std::is_same_v<E, bool>, "std::vector<bool> has no addressable elements: use Flag");

 public:
  // Asking for a list's type builds the element's type first, since its name and address go into
  // the base.
  ListOf(Kind kind, const char* word)
      : TypeBase<L, ListType>(kind, listName(word, typeOf<E>()), sizeof(L), typeOf<E>()) {}
  std::size_t Count(const void* list) const override { return static_cast<const L*>(list)->size(); }
  // Does not check the index, which must be below Count. The address holds until the list is
  // resized or otherwise reallocated.
  void* At(void* list, std::size_t index) const override { return static_cast<L*>(list)->data() + index; }
  // Growing adds value-initialized elements, so numbers start at 0; shrinking destroys those at
  // the end.
  void Resize(void* list, std::size_t count) const override { static_cast<L*>(list)->resize(count); }
};

// What sets and dictionaries have in common. Entry is the element of their list form.
template <class C, class Entry, class K>
class TableOf : public TypeBase<C, TableType> {
 protected:
  using L = std::vector<Entry>;
  // The cast holds because TypeFor describes each std::vector as a ListOf, which derives from
  // ListType. Content only serves the name; the list form has its own element type, Entry.
  TableOf(Kind kind, const char* word, const Type& content)
      : TypeBase<C, TableType>(kind, listName(word, content), sizeof(C),
                               static_cast<const ListType&>(typeOf<L>())) {}

 public:
  std::size_t Count(const void* table) const override { return static_cast<const C*>(table)->size(); }
  void Erase(void* table, const void* key) const override {
    static_cast<C*>(table)->erase(*static_cast<const K*>(key));
  }
  // Replaces whatever the list held, in the table's order of iteration. The list must be a
  // std::vector<Entry>, and the table stays as it is.
  void CopyTo(const void* table, void* list) const override {
    const C& from = *static_cast<const C*>(table);
    static_cast<L*>(list)->assign(from.begin(), from.end());
  }
};

template <class T>
class SetOf : public TableOf<OrderedSet<T>, T, T> {
  using S = OrderedSet<T>;
  using L = std::vector<T>;

 public:
  SetOf() : TableOf<S, T, T>(Kind::Set, "set", typeOf<T>()) {}
  // Answers with the caller's own key, not with an address inside the set. The result therefore
  // lives only as long as that key, and writing through it does not change the set.
  void* Find(void* set, const void* key) const override {
    return static_cast<S*>(set)->contains(*static_cast<const T*>(key)) ? const_cast<void*>(key) : nullptr;
  }
  void* Add(void* set, const void* key) const override {
    static_cast<S*>(set)->insert(*static_cast<const T*>(key));
    return const_cast<void*>(key);
  }
  // Moves the elements out, so the list keeps its length but its elements are left in a moved-from
  // state. Earlier contents of the set are dropped first.
  void Fill(void* set, void* list) const override {
    S& to = *static_cast<S*>(set);
    to.clear();
    to.reserve(static_cast<L*>(list)->size());
    for (T& e : *static_cast<L*>(list)) to.insert(std::move(e));
  }
};

// An entry of a dictionary, described like a record with the fields key and value.
template <class K, class V>
class EntryOf : public TypeBase<DictionaryEntry<K, V>, RecordType> {
  using E = DictionaryEntry<K, V>;

 public:
  // The name mentions only the value: an entry with int values is named from "entry" and int,
  // whatever its key. Code that must tell entries apart should compare the types, not their names.
  EntryOf() : TypeBase<E, RecordType>(Kind::Record, listName("entry", typeOf<V>()), sizeof(E)) {
    this->isEntry = true;
  }

 protected:
  void Describe(std::vector<Field>& own) const override {
    own.push_back({"key", typeOf<K>(), offsetof(E, key)});
    own.push_back({"value", typeOf<V>(), offsetof(E, value)});
  }
};

template <class K, class V>
class DictionaryOf : public TableOf<Dictionary<K, V>, DictionaryEntry<K, V>, K> {
  using D = Dictionary<K, V>;
  using L = std::vector<DictionaryEntry<K, V>>;

 public:
  DictionaryOf() : TableOf<D, DictionaryEntry<K, V>, K>(Kind::Dictionary, "dictionary", typeOf<V>()) {}
  void* Find(void* table, const void* key) const override {
    return static_cast<D*>(table)->find(*static_cast<const K*>(key));
  }
  // Unlike a set's Add, this returns the address of the value inside the dictionary, so what is
  // written there is stored.
  void* Add(void* table, const void* key) const override {
    return &(*static_cast<D*>(table))[*static_cast<const K*>(key)];
  }
  // Like a set's Fill, it empties the table and then moves keys and values out of the list, which
  // is not usable as a copy afterwards.
  void Fill(void* table, void* list) const override {
    D& to = *static_cast<D*>(table);
    to.clear();
    to.reserve(static_cast<L*>(list)->size());
    for (auto& e : *static_cast<L*>(list)) to.insert(std::move(e.key), std::move(e.value));
  }
};

template <class T>
class OptionalOf : public TypeBase<std::optional<T>, OptionalType> {
  using O = std::optional<T>;

 public:
  // The name is built from the content's, so std::optional<int> becomes "optional int".
  OptionalOf() : TypeBase<O, OptionalType>("optional " + typeOf<T>().name, sizeof(O), typeOf<T>()) {}
  // Null stands for an empty optional. Otherwise the address points into the optional and is lost
  // at the next Reset or Emplace.
  const void* Get(const void* optional) const override {
    const O& o = *static_cast<const O*>(optional);
    return o ? &*o : nullptr;
  }
  // Destroys a value that is already there and starts with a fresh T, so it is no way to reach an
  // existing value; Get is.
  void* Emplace(void* optional) const override { return &static_cast<O*>(optional)->emplace(); }
  void Reset(void* optional) const override { static_cast<O*>(optional)->reset(); }
};

template <class T>
class PointerOf : public TypeBase<std::shared_ptr<T>, PointerType> {
  using P = std::shared_ptr<T>;
  static constexpr bool kIsRecord = std::is_base_of_v<Record, T>;

 public:
  PointerOf() : TypeBase<P, PointerType>("pointer to " + typeOf<T>().name, sizeof(P), typeOf<T>()) {}

  // For records, returns the address of the Record base, whatever class the pointer has.
  std::shared_ptr<void> Get(const void* pointer) const override {
    // The step through shared_ptr<Record> matters: converting directly to shared_ptr<void> would
    // keep the address of the T, which differs when Record is not its first base.
    const P& p = *static_cast<const P*>(pointer);
    if constexpr (kIsRecord)
      return std::shared_ptr<Record>(p);
    else
      return p;
  }
  // For a record, asks the object itself, so a pointer declared for a base class reports the
  // derived class. Null pointers and other targets give the declared type.
  const Type& TypeOfTarget(const void* pointer) const override {
    if constexpr (kIsRecord)
      if (const P& p = *static_cast<const P*>(pointer)) return p->type();
    return this->target;
  }
  // Returns false and leaves the pointer untouched when the value does not fit. A null value
  // always fits and clears the pointer, whatever valueType is.
  bool Set(void* pointer, std::shared_ptr<void> value, const Type* valueType) const override {
    P& p = *static_cast<P*>(pointer);
    if (!value) {
      p.reset();
      return true;
    }
    if constexpr (kIsRecord) {
      if (!valueType || valueType->kind != Kind::Record) return false;
      const auto& record = static_cast<const RecordType&>(*valueType);
      // The static casts below check nothing, so this test is what keeps a record of an unrelated
      // class out.
      if (!record.byReference || !record.Is(static_cast<const RecordType&>(this->target))) return false;
      // The void pointer holds the address of the Record base, as Get and Make return it. It must
      // go back through Record before the cast to T, which can shift the address.
      p = std::static_pointer_cast<T>(std::static_pointer_cast<Record>(std::move(value)));
      return true;
    } else {
      // Comparing addresses is enough, as each type is described by a single static object.
      if (valueType != &this->target) return false;
      p = std::static_pointer_cast<T>(std::move(value));
      return true;
    }
  }
};

template <class T>
class AssetOf : public TypeBase<std::shared_ptr<T>, AssetType> {
  using P = std::shared_ptr<T>;

 public:
  AssetOf() : TypeBase<P, AssetType>(typeName<T>(), sizeof(P)) {}
  std::shared_ptr<Asset> Get(const void* pointer) const override { return *static_cast<const P*>(pointer); }
  // A null asset clears the pointer. An asset that AssetAs cannot turn into a T is refused, and
  // the old one stays.
  bool Set(void* pointer, std::shared_ptr<Asset> asset) const override {
    auto typed = AssetAs<T>(asset);
    if (asset && !typed) return false;
    *static_cast<P*>(pointer) = std::move(typed);
    return true;
  }
};

template <class T>
class RecordOf : public TypeBase<T, RecordType> {
 public:
  // Sets the flags that tell the kinds of record apart: plain structs have both false, and
  // components are created by NewComponent while Make gives null for them.
  RecordOf() : TypeBase<T, RecordType>(Kind::Record, typeName<T>(), sizeof(T)) {
    this->byReference = std::is_base_of_v<Record, T>;
    this->isComponent = std::is_base_of_v<Component, T>;
    this->info_ = &typeid(T);
  }
  Component* NewComponent() const override {
    if constexpr (std::is_base_of_v<Component, T> && !std::is_abstract_v<T>)
      return newComponent<T>();
    else
      return nullptr;
  }
  // Calls the hook only if the class has a WasRead of its own or inherits one; for others this
  // compiles to nothing.
  void WasRead([[maybe_unused]] void* record) const override {
    if constexpr (requires(T & one) { one.WasRead(); }) static_cast<T*>(record)->WasRead();
  }

 protected:
  // Names and fields come from two separate sources and are matched by position alone: the nth
  // call of the adder takes the nth name. Both must list the fields in the same order.
  void Describe(std::vector<Field>& own) const override {
    std::string_view names = T::fieldNames();
    T::eachField(FieldAdder{own, names});
  }

 private:
  struct FieldAdder {
    std::vector<Field>& own;
    // A reference, so that each call shortens the one listing in Describe, even if the adder is
    // copied on the way.
    std::string_view& names;
    template <class F>
    void operator()(std::size_t offset) {
      own.push_back({nextFieldName(names), typeOf<F>(), offset});
    }
  };
};

// Finds the one description of T. Scalars and enumerations are handled here, any other type needs
// a specialization below or a static description(). The function-local statics are built on first
// use, which lets types refer to each other across files without depending on the order of static
// initialization.
template <class T>
struct TypeFor {
  static const Type& Get() {
    if constexpr (scalarKind<T>() != Kind::None) {
      static const ScalarOf<T> type(scalarKind<T>(), kScalarNames[static_cast<int>(scalarKind<T>())]);
      return type;
    } else if constexpr (std::is_enum_v<T>) {
      static const EnumOf<T> type;
      return type;
    } else {
      return T::description();
    }
  }
};
// The arguments after Cpp must declare a variable called "type". Cpp itself may not contain a
// comma, which would split it into two arguments; that is why the templates with K and V are
// written out below.
#define ENGINE_TYPE_FOR(Cpp, ...) \
  struct TypeFor<Cpp> {           \
    static const Type& Get() {    \
      static const __VA_ARGS__;   \
      return type;                \
    }                             \
  };
template <>
struct TypeFor<Flag> {
  // Lists of Flag thus look like lists of bool, which requires a Flag to have the size and layout
  // of a bool.
  static const Type& Get() { return typeOf<bool>(); }
};
template <>
ENGINE_TYPE_FOR(std::string, ScalarOf<std::string> type(Kind::Text, "text"))
template <>
ENGINE_TYPE_FOR(DateTime, ScalarOf<DateTime> type(Kind::DateTime, "date-time"))
template <>
ENGINE_TYPE_FOR(TimeSpan, ScalarOf<TimeSpan> type(Kind::TimeSpan, "time span"))
template <>
ENGINE_TYPE_FOR(Decimal, ScalarOf<Decimal> type(Kind::Decimal, "decimal"))
template <class T>
ENGINE_TYPE_FOR(std::vector<T>, ListOf<std::vector<T>> type(Kind::List, "list"))
template <class T>
ENGINE_TYPE_FOR(Array<T>, ListOf<Array<T>> type(Kind::Array, "array"))
template <class T>
ENGINE_TYPE_FOR(OrderedSet<T>, SetOf<T> type)
template <class T>
ENGINE_TYPE_FOR(std::optional<T>, OptionalOf<T> type)
template <class K, class V>
struct TypeFor<Dictionary<K, V>> {
  static const Type& Get() {
    static const DictionaryOf<K, V> type;
    return type;
  }
};
template <class K, class V>
struct TypeFor<DictionaryEntry<K, V>> {
  static const Type& Get() {
    static const EntryOf<K, V> type;
    return type;
  }
};
template <class T>
struct TypeFor<std::shared_ptr<T>> {
  static const Type& Get() {
    // The test needs the complete class T: a forward declaration is not enough where the type of a
    // pointer is asked for.
    if constexpr (std::is_base_of_v<Asset, T>) {
      static const AssetOf<T> type;
      return type;
    } else {
      static const PointerOf<T> type;
      return type;
    }
  }
};
// The type of pointers to any record.
template <>
struct TypeFor<Record> {
  static const Type& Get();
};
template <>
struct TypeFor<Value> {
  static const Type& Get();
};

}  // namespace detail

template <class T>
const Type& typeOf() {
  // Without const and volatile, so const int and int share one description.
  return detail::TypeFor<std::remove_cv_t<T>>::Get();
}

template <class T>
std::string typeName() {
  // Must be called right here, since the text contains T only within a function that has T as its
  // template parameter. It is an extension of GCC and Clang.
  return detail::cleanTypeName(__PRETTY_FUNCTION__);
}

}  // namespace engine
