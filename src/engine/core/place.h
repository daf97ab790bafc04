// Places inside objects: a field, an element of a list, an entry of a table. Scripts and play questions use
// them to walk through objects.
#pragma once

#include "engine/core/value.h"

namespace engine {

struct Place {
  const Type* type = nullptr;  // null when there is nothing
  void* at = nullptr;
  const std::type_info* object = nullptr;  // the object's class, or null when this is not an object
};

inline bool IsList(const Type& type) { return type.kind == Kind::List || type.kind == Kind::Array; }
inline bool IsTable(const Type& type) { return type.kind == Kind::Set || type.kind == Kind::Dictionary; }
// True for types whose parts can be changed in place; all others are copied, or refer to something elsewhere.
inline bool IsInPlace(const Type& type) { return type.kind == Kind::Record || IsList(type) || IsTable(type); }

// The object that a value holds. Throws when the object was destroyed.
Place PlaceOf(const Value& value);
// A part of `whole`. The key is the name of a field or other member, a position in a list, from 1, or a key
// of a table.
Place MemberOf(const Place& whole, const Value& key);
// The content of an optional. Returns `place` itself when the optional is empty or the place holds anything
// else.
Place ContentOf(const Place& place);
// The number of elements in a list or table; nothing for other types.
std::optional<std::size_t> CountOf(const Place& place);

// Converts a key to the table's own key type. Throws Misfit when it cannot.
std::shared_ptr<void> MakeKey(const TableType& table, const Value& key);
// Converts a script's position, counted from 1, into an index from 0. A key that is not a position gives an
// index beyond the end, where nothing can be appended either.
std::size_t Position(const ListType& list, const void* at, const Value& key);
const Type& ContentType(const TableType& dictionary);  // the type of the values

}  // namespace engine
