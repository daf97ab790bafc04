#include "engine/core/value.h"

#include <cxxabi.h>

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/types/asset.h"

namespace engine {

namespace detail {

const Type& TypeFor<Value>::Get() {
  static const ScalarOf<Value> type(Kind::Any, "anything");
  return type;
}

}  // namespace detail

namespace {

Kind NumberKind(const Type& type) {
  return type.kind == Kind::Enum ? static_cast<const EnumType&>(type).underlying : type.kind;
}

bool IsNumber(Kind kind) { return kind >= Kind::Bool && kind <= Kind::Double; }

// Calls `call` with the number at that address, as its real type. Does nothing for other kinds.
template <class Call>
void WithNumber(Kind kind, void* at, Call call) {
  switch (kind) {
    case Kind::Bool:
      return call(*static_cast<bool*>(at));
    case Kind::Char:
      return call(*static_cast<char16_t*>(at));
    case Kind::Int8:
      return call(*static_cast<std::int8_t*>(at));
    case Kind::UInt8:
      return call(*static_cast<std::uint8_t*>(at));
    case Kind::Int16:
      return call(*static_cast<std::int16_t*>(at));
    case Kind::UInt16:
      return call(*static_cast<std::uint16_t*>(at));
    case Kind::Int32:
      return call(*static_cast<std::int32_t*>(at));
    case Kind::UInt32:
      return call(*static_cast<std::uint32_t*>(at));
    case Kind::Int64:
      return call(*static_cast<std::int64_t*>(at));
    case Kind::UInt64:
      return call(*static_cast<std::uint64_t*>(at));
    case Kind::Float:
      return call(*static_cast<float*>(at));
    case Kind::Double:
      return call(*static_cast<double*>(at));
    default:
      return;
  }
}

void StoreNumber(const Value::Number& from, Kind kind, void* to) {
  WithNumber(kind, to, [&]<class T>(T& number) {
    using Limits = std::numeric_limits<T>;
    if constexpr (std::is_floating_point_v<T>)
      number = static_cast<T>(from.AsReal());
    else if (!from.isReal())
      number = static_cast<T>(from.whole);
    else if (std::is_same_v<T, bool>)
      number = from.real != 0;
    else if (std::isnan(from.real))
      number = 0;
    else if (from.real <= static_cast<double>(Limits::min()))
      number = Limits::min();
    else if (from.real >= static_cast<double>(Limits::max()))
      number = Limits::max();
    else
      number = static_cast<T>(from.real);
  });
}

bool FillList(const ListType& type, void* to, const Value::List& values) {
  const std::shared_ptr<void> list = type.Make();
  type.Resize(list.get(), values.size());
  for (std::size_t i = 0; i < values.size(); ++i)
    if (!values[i].Write(type.element, type.At(list.get(), i))) return false;
  type.Assign(to, list.get());
  return true;
}

bool FillRecord(const RecordType& type, void* to, const Value::Fields& fields) {
  for (const auto& [name, value] : fields) {
    const Field* field = type.Find(name);
    if (!field || !value.Write(field->type, field->In(to))) return false;
  }
  return true;
}

bool FillTable(const TableType& type, void* to, const Value& value) {
  const std::shared_ptr<void> list = type.entries.Make();
  if (value.list()) {
    if (!FillList(type.entries, list.get(), **value.list())) return false;
  } else if (value.fields() && type.kind == Kind::Dictionary) {
    const auto& entry = static_cast<const RecordType&>(type.entries.element);
    const Field &key = entry.Fields()[0], &content = entry.Fields()[1];
    type.entries.Resize(list.get(), (*value.fields())->size());
    std::size_t i = 0;
    for (const auto& [name, member] : **value.fields()) {
      void* at = type.entries.At(list.get(), i++);
      Value keyValue(name);
      if (IsNumber(key.type.kind)) keyValue = std::strtod(name.c_str(), nullptr);
      if (!keyValue.Write(key.type, key.In(at)) || !member.Write(content.type, content.In(at))) return false;
    }
  } else {
    return false;
  }
  type.Fill(to, list.get());
  return true;
}

}  // namespace

Value::Value(const char* text) : data_(std::string(text)) {}
Value::Value(std::string_view text) : data_(std::string(text)) {}
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

double Value::Number::AsReal() const {
  if (isReal()) return real;
  return NumberKind(*type) == Kind::UInt64 ? static_cast<double>(static_cast<std::uint64_t>(whole))
                                           : static_cast<double>(whole);
}

void Value::SetNumber(const Type& type, const void* from) {
  Number number{&type, 0, 0};
  WithNumber(NumberKind(type), const_cast<void*>(from), [&]<class T>(T given) {
    if constexpr (std::is_floating_point_v<T>)
      number.real = given;
    else
      number.whole = static_cast<std::int64_t>(given);
  });
  data_ = number;
}

void Value::SetText(std::string text) { data_ = std::move(text); }

void Value::SetEntity(Entity* entity) { data_ = Ref<Entity>(entity); }

void Value::SetRecord(Record* record) {
  auto shared = record->weak_from_this().lock();
  if (!shared) shared = {record->life(), record};  // part of another object
  data_ = std::move(shared);
}

void Value::SetBoxed(const Type& type, std::shared_ptr<void> object) {
  data_ = Boxed{&type, std::move(object)};
}

Value Value::Read(const Type& type, const void* from, const std::shared_ptr<void>& owner) {
  Value value;
  switch (type.kind) {
    case Kind::Text:
      value.data_ = *static_cast<const std::string*>(from);
      break;
    case Kind::Any:
      return *static_cast<const Value*>(from);
    case Kind::Handle:
      if (Entity* entity = static_cast<const HandleType&>(type).Get(from)) value.data_ = Ref<Entity>(entity);
      break;
    case Kind::Asset:
      if (auto asset = static_cast<const AssetType&>(type).Get(from)) value.data_ = std::move(asset);
      break;
    case Kind::Optional: {
      const auto& optional = static_cast<const OptionalType&>(type);
      if (const void* content = optional.Get(from)) return Read(optional.value, content, owner);
      break;
    }
    case Kind::Pointer: {
      const auto& pointer = static_cast<const PointerType&>(type);
      std::shared_ptr<void> target = pointer.Get(from);
      if (!target) break;
      if (IsReference(pointer.target))
        value.data_ = std::static_pointer_cast<Record>(std::move(target));
      else
        value.data_ = Boxed{&pointer.TypeOfTarget(from), std::move(target)};
      break;
    }
    case Kind::Member:
      return static_cast<const MemberType&>(type).Get(from);
    case Kind::None:
    case Kind::Other:
      break;
    default:
      if (IsNumber(NumberKind(type))) {
        value.SetNumber(type, from);
        break;
      }
      std::shared_ptr<void> object =
          owner ? std::shared_ptr<void>(owner, const_cast<void*>(from)) : type.Make();
      if (!object) break;
      if (!owner) type.Assign(object.get(), from);
      if (IsReference(type))
        value.data_ = std::static_pointer_cast<Record>(std::move(object));
      else
        value.data_ = Boxed{&type, std::move(object)};
  }
  return value;
}

bool Value::Write(const Type& type, void* to) const {
  const Kind wanted = NumberKind(type);
  if (IsNumber(wanted)) {
    if (number()) {
      StoreNumber(*number(), wanted, to);
      return true;
    }
    if (Empty() && wanted == Kind::Bool) {  // as in Lua
      *static_cast<bool*>(to) = false;
      return true;
    }
    const auto* names = type.kind == Kind::Enum ? static_cast<const EnumType&>(type).names : nullptr;
    const auto member = text() && names ? names->Value(*text()) : std::nullopt;
    if (member) StoreNumber({&typeOf<std::int64_t>(), *member, 0}, wanted, to);
    return member.has_value();
  }
  if (boxed() && boxed()->type == &type) {
    type.Assign(to, boxed()->object.get());
    return true;
  }
  switch (type.kind) {
    case Kind::Text:
      if (text())
        *static_cast<std::string*>(to) = *text();
      else if (Empty())
        static_cast<std::string*>(to)->clear();
      else
        return false;
      return true;
    case Kind::Any:
      *static_cast<Value*>(to) = *this;
      return true;
    case Kind::Member:
      return static_cast<const MemberType&>(type).Set(to, *this);
    case Kind::Handle:
      return (entity() || Empty()) &&
             static_cast<const HandleType&>(type).Set(to, entity() ? entity()->get() : nullptr);
    case Kind::Asset:
      return (asset() || Empty()) &&
             static_cast<const AssetType&>(type).Set(to, asset() ? *asset() : nullptr);
    case Kind::Optional: {
      const auto& optional = static_cast<const OptionalType&>(type);
      if (Empty()) return optional.Reset(to), true;
      if (Write(optional.value, optional.Emplace(to))) return true;
      optional.Reset(to);
      return false;
    }
    case Kind::Pointer: {
      const auto& pointer = static_cast<const PointerType&>(type);
      if (Empty()) return pointer.Set(to, nullptr, nullptr);
      if (record()) return pointer.Set(to, *record(), &(*record())->type());
      if (boxed() && pointer.Set(to, boxed()->object, boxed()->type)) return true;
      std::shared_ptr<void> target = pointer.target.Make();  // from a list or from members by name
      if (!target) return false;
      return Write(pointer.target, Address(pointer.target, target)) &&
             pointer.Set(to, target, &pointer.target);
    }
    case Kind::List:
    case Kind::Array:
      return list() && FillList(static_cast<const ListType&>(type), to, **list());
    case Kind::Set:
    case Kind::Dictionary:
      return FillTable(static_cast<const TableType&>(type), to, *this);
    case Kind::Record: {
      const auto& wantedRecord = static_cast<const RecordType&>(type);
      if (record() && wantedRecord.byReference && (*record())->type().Is(wantedRecord)) {
        type.Assign(to, dynamic_cast<void*>(record()->get()));
        return true;
      }
      return fields() && FillRecord(wantedRecord, to, **fields());
    }
    default:
      return false;
  }
}

bool Value::Gone() const {
  if (entity()) return !entity()->Remains();
  if (record()) return Lent::IsGone(*record());
  return boxed() && Lent::IsGone(boxed()->object);
}

Value::Whole Value::whole() const {
  if (Gone()) return {};
  const auto object = [](auto* part) { return Whole{&typeid(*part), dynamic_cast<void*>(part)}; };
  if (entity()) return object(entity()->Remains());
  if (record()) return object(record()->get());
  if (asset()) return object(asset()->get());
  if (!boxed()) return {};
  Whole whole{nullptr, boxed()->object.get()};
  if (boxed()->type->kind == Kind::Other)
    whole.type = &static_cast<const detail::NativeType*>(boxed()->type)->Whole(whole.address);
  if (boxed()->type->kind == Kind::Record) whole.type = static_cast<const RecordType*>(boxed()->type)->info();
  return whole;
}

void* Value::Part(const std::type_info& wanted, const Type& type) const {
  if (boxed() && boxed()->type == &type) return Gone() ? nullptr : boxed()->object.get();
  // An operation is about to write into a number or text argument: this value then holds the result.
  if ((number() || text()) && (IsNumber(NumberKind(type)) || type.kind == Kind::Text)) {
    const std::shared_ptr<void> place = type.Make();
    if (!Write(type, place.get())) return nullptr;
    const_cast<Value*>(this)->data_ = Boxed{&type, place};
    return place.get();
  }
  auto [whole, object] = this->whole();
  if (!whole || *whole == wanted) return whole ? object : nullptr;
  const auto* base = dynamic_cast<const abi::__class_type_info*>(&wanted);
  return base && whole->__do_upcast(base, &object) ? object : nullptr;
}

std::string Value::TypeName() const {
  if (number()) return number()->type->kind == Kind::Bool ? "bool" : "number";
  if (text()) return "text";
  if (entity()) return entity()->get() ? (*entity())->type().name : "destroyed object";
  if (record()) return *record() ? (*record())->type().name : "nothing";
  if (list()) return "list";
  if (fields()) return "members by name";
  if (function()) return "function";
  if (asset()) return "asset";
  if (boxed()) return boxed()->type->name;
  return "nothing";
}

std::string Value::ToText() const {
  if (text()) return *text();
  if (const Number* n = number()) {
    if (n->type->kind == Kind::Bool) return n->whole ? "True" : "False";
    if (n->type->kind == Kind::Enum)
      if (const auto* names = static_cast<const EnumType*>(n->type)->names)
        if (const std::string* name = names->Name(n->whole)) return *name;
    if (!n->isReal())
      return NumberKind(*n->type) == Kind::UInt64 ? std::to_string(static_cast<std::uint64_t>(n->whole))
                                                  : std::to_string(n->whole);
    char digits[32];
    const int precision = n->type->kind == Kind::Float ? 7 : 15;
    return {digits,
            std::to_chars(digits, std::end(digits), n->real, std::chars_format::general, precision).ptr};
  }
  if (boxed() && boxed()->type->kind == Kind::DateTime)
    return static_cast<const DateTime*>(boxed()->object.get())->ToText();
  return Empty() ? "" : TypeName();
}

void Value::LogMisfit(const std::string& wanted) const {
  LogError(TypeName() + " was given where " + wanted + " is wanted.");
}
void Value::ThrowMisfit(const std::string& wanted) const {
  throw Misfit(TypeName() + " was given where " + wanted + " is wanted.");
}

}  // namespace engine
