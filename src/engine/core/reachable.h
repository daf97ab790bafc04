// Members that scripts, developer panels and play questions can read and set, but files do not store. A
// script that replaces an operation needs the same members as the operation itself:
//
//   REACHABLE(StateSequent, roleCharacter, currentState, timeCount)
//
// The build writes these lists (tools/expose.cpp). Write one by hand only for classes in anonymous namespaces,
// engine classes, constants other than numbers, and members that scripts know by another name. Subclasses
// inherit the list. It may name private members and static ones; a static one belongs to the class:
// QV.MapMgr.nowMapId. Constants are read-only.
#pragma once

#include <cstring>

#include "engine/core/value.h"

namespace engine {

struct Member {
  std::string name;
  const Type* type;
  std::ptrdiff_t offset;                     // bytes from the beginning of the object
  void* atClass = nullptr;                   // the address of a static member
  void* (*elsewhere)(void* here) = nullptr;  // finds a member in another object; may return null

  void* In(void* object) const {
    if (atClass) return atClass;
    void* here = static_cast<char*>(object) + offset;
    return elsewhere ? elsewhere(here) : here;
  }
};

// The member that this class or one of its bases lists, or null.
const Member* findMember(const std::type_info& type, std::string_view name);
// The static member of a class, given by its full name ("QV.MapMgr"), or null.
const Member* findStaticMember(const std::string& className, std::string_view name);
// The full names of the classes that have a list.
std::vector<std::string> classesWithMembers();
// The class with that full name, if it has a list or is registered; else null.
const std::type_info* findClass(const std::string& name);

// --- Behind the macro

namespace detail {

template <class P>
inline constexpr bool isEvent = requires(P& event) {
  typename P::Callback;
  event.Clear();
};
template <class P>
inline constexpr bool isMap = requires {
  typename P::mapped_type;
};
template <class K, class V>
inline constexpr bool isMap<Dictionary<K, V>> = true;
template <class P>
inline constexpr bool isSequence = std::is_array_v<P> || requires(const P& content) {
  typename P::value_type;
  content.begin();
  content.size();
};
template <class P>
inline constexpr bool isCode = std::is_function_v<std::remove_pointer_t<P>>;
template <class P>
inline constexpr bool isLentList = false;  // a list whose elements cannot be copied
template <class T>
inline constexpr bool isLentList<std::vector<T>> = !std::is_copy_constructible_v<T> && !isUnique<T>;
template <class P>
inline constexpr bool converts = (std::is_scalar_v<P> && !isCode<P>) || isDescribed<P> ||
                                 (isList<P> && !isLentList<P>) || isShared<P> || isUnique<P> || requires {
  &FunctionParts<P>::Wrap;
};
// False for lists whose elements only the owner can create: those are read-only.
template <class P>
inline constexpr bool canBeFilled = true;
template <class T>
inline constexpr bool canBeFilled<std::vector<T>> = std::is_default_constructible_v<T> && !isUnique<T>;

template <class K>
std::string keyText(const K& key) {
  if constexpr (std::is_same_v<K, std::string>)
    return key;
  else if constexpr (std::is_same_v<K, const RecordType*>)
    return key->name;
  else if constexpr (requires { key.x, key.y, key.z; })
    return std::to_string(key.x) + "," + std::to_string(key.y) + "," + std::to_string(key.z);
  else if constexpr (isShared<K>)
    return std::to_string(reinterpret_cast<std::uintptr_t>(key.get()));  // the address names it
  else
    return std::to_string(static_cast<std::int64_t>(key));
}

template <class P>
Value handMember(const P& content) {
  if constexpr (isCode<P>) {
    return {};
  } else if constexpr (isEvent<P>) {
    return typename P::Callback([event = content](auto&&... arguments) mutable { event(arguments...); });
  } else if constexpr (converts<P>) {
    return Value(content);
  } else if constexpr (isMap<P>) {  // copied into a new table, with the keys as text
    Value::Fields table;
    for (const auto& [key, entry] : content) table[keyText(key)] = handMember(entry);
    return table;
  } else if constexpr (isSequence<P>) {
    Value::List list;
    for (const auto& entry : content) list.push_back(handMember(entry));
    return list;
  } else {
    return Value(&content);
  }
}

// The type of a member without a description. Get returns objects by reference, not as copies; Set on an
// event removes all its listeners and adds the given one.
template <class T>
class MemberOf : public MemberType {
  using P = std::remove_const_t<T>;

 public:
  MemberOf() : MemberType(typeName<T>(), sizeof(T)) {}
  std::shared_ptr<void> Make() const override { return nullptr; }
  void Assign(void*, const void*) const override {}
  Value Get(const void* member) const override { return handMember(*static_cast<const P*>(member)); }
  bool Set([[maybe_unused]] void* member, [[maybe_unused]] const Value& value) const override {
    if constexpr (isEvent<P>) {
      typename P::Callback callback;
      if (!value.To(callback)) return false;
      static_cast<P*>(member)->Clear();
      if (callback) static_cast<P*>(member)->Add(std::move(callback));
      return true;
    } else if constexpr (!std::is_const_v<T> && converts<P> && std::is_default_constructible_v<P> &&
                         canBeFilled<P>) {
      P content{};
      if (!value.To(content)) return false;
      *static_cast<P*>(member) = std::move(content);
      return true;
    } else {
      return false;
    }
  }
};

template <class T>
const Type* memberType() {
  if constexpr (isDescribed<T> && !std::is_const_v<T>) {
    return &typeOf<T>();
  } else {
    static const MemberOf<T> type;
    return &type;
  }
}

template <class C>
struct MemberAdder {
  std::vector<Member>& members;
  std::string_view names;
  template <class T, class Owner>
  void operator()(T Owner::*member) {
    T C::*const own = member;
    std::ptrdiff_t offset;  // a pointer to a member holds exactly this
    static_assert(sizeof own == sizeof offset);
    std::memcpy(&offset, &own, sizeof offset);
    members.push_back({nextFieldName(names), memberType<T>(), offset});
  }
  template <class T>
  void operator()(T* member) {
    members.push_back(
        {nextFieldName(names), memberType<T>(), 0, const_cast<std::remove_const_t<T>*>(member)});
  }
};

struct MemberList {
  MemberList(const std::type_info& type, void (*describe)(std::vector<Member>&));
};

}  // namespace detail

// Uses an explicit template instantiation, because only that may name private members.
#define REACHABLE(Class, ...)                                                         \
  namespace {                                                                         \
  namespace ENGINE_UNIQUE(reachable_) {                                               \
    using Self = Class;                                                               \
    template <auto... Members>                                                        \
    struct List {                                                                     \
      static void Describe(std::vector<::engine::Member>& members) {                  \
        ::engine::detail::MemberAdder<Self> add{members, #__VA_ARGS__};               \
        (add(Members), ...);                                                          \
      }                                                                               \
      static inline const ::engine::detail::MemberList list{typeid(Self), &Describe}; \
    };                                                                                \
    template struct List<ENGINE_MEMBERS(__VA_ARGS__)>;                                \
  }                                                                                   \
  }
#define ENGINE_MEMBERS(first, ...) &Self::first FOR_EACH_FIELD(ENGINE_MEMBER, __VA_ARGS__)
#define ENGINE_MEMBER(name) , &Self::name

}  // namespace engine
