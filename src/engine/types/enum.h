// Enumerations whose members' names are available at run time.
//
//   NAMED_ENUM(EPlayerId, None = 0, 瓦德 = 1, 红莲 = 2, 凯夏 = 3, 浮叶 = 51)
//   nameOf(EPlayerId::瓦德) == "瓦德";  parse<EPlayerId>("红莲") == EPlayerId::红莲
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace engine {

// The members of one enumeration, parsed from the text of its declaration.
class EnumNames {
 public:
  struct Member {
    std::string name;
    std::int64_t value;
  };

  // declaration: "None = 0, 瓦德 = 1, …"; a member without a value is one more than the member before.
  explicit EnumNames(std::string_view declaration);

  const std::vector<Member>& Members() const { return members_; }
  // The first member with that value, or null.
  const std::string* Name(std::int64_t value) const;
  std::optional<std::int64_t> Value(std::string_view name) const;

 private:
  std::vector<Member> members_;
  std::unordered_map<std::int64_t, std::size_t> byValue_;
  std::unordered_map<std::string_view, std::size_t> byName_;
};

// Use NAMED_ENUM at namespace scope and CLASS_ENUM inside a class.
//
// An enumeration that many headers use and that often grows can be declared apart from its members
// (data/enums/names.h). Sources that only pass its values around, or need their names, are then not compiled
// again when a member is added:
//   NAMED(EPlayerId)                         in a header of its own
//   MEMBERS_OF(EPlayerId, None = 0, 瓦德 = 1)  in another
//   NAMES_OF(EPlayerId)                      in one .cpp
#define NAMED_ENUM(Name, ...) NAMED_ENUM_OF(std::int32_t, Name, __VA_ARGS__)
#define NAMED_ENUM_OF(Underlying, Name, ...)              \
  enum class Name : Underlying { __VA_ARGS__ };           \
  inline const ::engine::EnumNames& enumNames(Name) {     \
    static const ::engine::EnumNames names(#__VA_ARGS__); \
    return names;                                         \
  }
#define CLASS_ENUM(Name, ...)                             \
  enum class Name : std::int32_t { __VA_ARGS__ };         \
  friend const ::engine::EnumNames& enumNames(Name) {     \
    static const ::engine::EnumNames names(#__VA_ARGS__); \
    return names;                                         \
  }
#define NAMED(Name)               \
  enum class Name : std::int32_t; \
  const ::engine::EnumNames& enumNames(Name);
#define MEMBERS_OF(Name, ...) MEMBERS_WRITTEN_OUT(Name, __VA_ARGS__)
#define MEMBERS_WRITTEN_OUT(Name, ...)            \
  enum class Name : std::int32_t { __VA_ARGS__ }; \
  constexpr const char* membersOf(Name) { return #__VA_ARGS__; }
#define NAMES_OF(Name)                                       \
  const ::engine::EnumNames& enumNames(Name name) {          \
    static const ::engine::EnumNames names(membersOf(name)); \
    return names;                                            \
  }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
  enumNames(e);
};

// The name of a value; the decimal number when no member has that value.
template <NamedEnum E>
std::string nameOf(E value) {
  const auto number = static_cast<std::int64_t>(value);
  const std::string* name = enumNames(value).Name(number);
  return name ? *name : std::to_string(number);
}

template <NamedEnum E>
std::optional<E> parse(std::string_view name) {
  if (const auto value = enumNames(E{}).Value(name)) return static_cast<E>(*value);
  return std::nullopt;
}

}  // namespace engine
