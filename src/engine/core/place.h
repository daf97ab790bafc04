// Places inside objects: a field, an element of a list, an entry of a table. Scripts and the questions of plays walk
// through objects from one to the next.
#pragma once

#include "engine/core/value.h"

namespace engine {

struct Place {
  const Type* type = nullptr;  // null: there is nothing
  void* at = nullptr;
  const std::type_info* object = nullptr;  // the class when an object stands there
};

inline bool IsList(const Type& type) { return type.kind == Kind::List || type.kind == Kind::Array; }
inline bool IsTable(const Type& type) { return type.kind == Kind::Set || type.kind == Kind::Dictionary; }
// Whose parts are changed where they are; of all else there are copies, or references that lead elsewhere.
inline bool IsInPlace(const Type& type) { return type.kind == Kind::Record || IsList(type) || IsTable(type); }

// The object that a value holds. Throws when that was destroyed.
Place PlaceOf(const Value& value);
// By a field's or another member's name, by a list's position from 1 on, or by a table's key.
Place MemberOf(const Place& whole, const Value& key);
// What an optional holds; itself when it holds nothing, and any other place.
Place ContentOf(const Place& place);
// Of a list or table; nothing for all else.
std::optional<std::size_t> CountOf(const Place& place);

// A key as that table has them. Throws Misfit.
std::shared_ptr<void> MakeKey(const TableType& table, const Value& key);
// The position in a list, from 0; one behind the last for what is none.
std::size_t Position(const ListType& list, const void* at, const Value& key);
const Type& ContentType(const TableType& dictionary);  // of what stands under the keys

}  // namespace engine
