#include "engine/core/place.h"

#include "engine/core/reachable.h"
#include "engine/types/asset.h"

namespace engine {
static Place PlaceAt(const Type& type, void* at) {
  return {&type, at, type.kind == Kind::Record ? static_cast<const RecordType&>(type).info() : nullptr};
}

const Type& ContentType(const TableType& dictionary) {
  return static_cast<const RecordType&>(dictionary.entries.element).Fields()[1].type;
}

std::shared_ptr<void> MakeKey(const TableType& table, const Value& key) {
  std::shared_ptr<void> made = table.Key().Make();
  if (!made || !key.Write(table.Key(), made.get()))
    throw Misfit(key.TypeName() + " is not a key of a " + table.name);
  return made;
}

std::size_t Position(const ListType& list, const void* at, const Value& key) {
  const std::size_t count = list.Count(at);
  const auto position = key.number() ? key.As<std::int64_t>() : 0;
  return position < 1 ? count + 1 : static_cast<std::size_t>(position) - 1;
}

Place MemberOf(const Place& whole, const Value& key) {
  if (key.text() && whole.type->kind == Kind::Record)
    if (const Field* field = static_cast<const RecordType*>(whole.type)->Find(*key.text()))
      return PlaceAt(field->type, field->In(whole.at));
  if (key.text() && whole.object)
    if (const Member* member = findMember(*whole.object, *key.text())) {
      void* at = member->In(whole.at);
      return at ? PlaceAt(*member->type, at) : Place{};
    }
  if (IsList(*whole.type)) {
    const auto& list = static_cast<const ListType&>(*whole.type);
    const std::size_t i = Position(list, whole.at, key);
    return i < list.Count(whole.at) ? PlaceAt(list.element, list.At(whole.at, i)) : Place{};
  }
  if (IsTable(*whole.type)) {
    const auto& table = static_cast<const TableType&>(*whole.type);
    void* found = table.Find(whole.at, MakeKey(table, key).get());
    if (!found) return {};
    static bool isIn = true;
    if (table.kind == Kind::Set) return {&typeOf<bool>(), &isIn};
    return PlaceAt(ContentType(table), found);
  }
  const bool isPlain = whole.type->kind != Kind::Record && whole.type->kind != Kind::Other;
  return isPlain && key.text() && *key.text() == "value" ? whole : Place{};
}

Place PlaceOf(const Value& value) {
  if (value.Gone()) throw std::runtime_error("the object was destroyed");
  const auto [object, address] = value.whole();
  if (value.entity()) return {&value.entity()->Remains()->type(), address, object};
  if (value.record()) return {&(*value.record())->type(), address, object};
  if (value.boxed()) return {value.boxed()->type, address, object};
  return {&detail::nativeType<Asset>(), address, object};
}

Place ContentOf(const Place& place) {
  if (!place.type || place.type->kind != Kind::Optional) return place;
  const auto& optional = static_cast<const OptionalType&>(*place.type);
  void* content = const_cast<void*>(optional.Get(place.at));
  return content ? PlaceAt(optional.value, content) : place;
}

std::optional<std::size_t> CountOf(const Place& place) {
  if (IsList(*place.type)) return static_cast<const ListType*>(place.type)->Count(place.at);
  if (IsTable(*place.type)) return static_cast<const TableType*>(place.type)->Count(place.at);
  return std::nullopt;
}

}  // namespace engine
