#include "engine/script/values.h"

#include <set>

#include "engine/core/place.h"
#include "engine/core/reachable.h"
#include "engine/script/interpreter.h"
#include "engine/types/asset.h"

namespace engine {
namespace {

constexpr const char* kObject = "object";  // the meta table's name
const char kKnownObjects = 0;              // its address is the registry key of the table of known objects

std::vector<bool (*)(const Value&)>& vetoes() {
  static std::vector<bool (*)(const Value&)> all;
  return all;
}

// What an object in a script refers to: a value, or a place inside it. The place is looked up at each use, so
// that it never dangles when a list grows or an object is destroyed.
struct Held {
  Value value;
  std::vector<Value> path;                 // field names, list positions and table keys
  const std::type_info* object = nullptr;  // its class at first; a lent object may be gone by now
};

Place Find(const Held& held) {
  Place place = PlaceOf(held.value);
  for (const Value& key : held.path) {
    place = ContentOf(MemberOf(place, key));
    if (!place.type || !IsInPlace(*place.type))
      throw std::runtime_error(key.ToText() + " is no longer there");
  }
  return place;
}

void PushHeld(lua_State* L, Held held) {
  new (lua_newuserdatauv(L, sizeof(Held), 0)) Held(std::move(held));
  luaL_setmetatable(L, kObject);
}

// True when the object may be destroyed while the value still exists.
bool IsLent(const Value& value) {
  const std::shared_ptr<void> object = value.record()  ? *value.record()
                                       : value.boxed() ? value.boxed()->object
                                                       : nullptr;
  return object && (object.use_count() == 0 || Lent::IsLife(object));
}

// True when two values with one address are the same object. A newer object may have got the address of an
// old one, and the first part of an object has the same address as the whole.
bool IsSame(const Held& known, const Value& value) {
  if (known.value.Gone() || !known.value.boxed() != !value.boxed()) return false;
  const std::type_info* object = value.whole().type;
  if (known.object && object) return *known.object == *object;
  return !value.boxed() || known.value.boxed()->type == value.boxed()->type;
}

// Pushes the same Lua value for the same object each time, so that scripts can use it as a key.
void PushObject(lua_State* L, const Value& value) {
  const void* address = value.whole().address;
  if (!address) return PushHeld(L, {value, {}});
  const auto pushKey = [&] {
    if (value.entity())
      lua_pushinteger(L, static_cast<lua_Integer>(value.entity()->Remains()->Serial()));
    else
      lua_pushlightuserdata(L, const_cast<void*>(address));
  };
  lua_rawgetp(L, LUA_REGISTRYINDEX, &kKnownObjects);
  pushKey();
  if (lua_rawget(L, -2) == LUA_TUSERDATA) {
    Held& known = *static_cast<Held*>(lua_touserdata(L, -1));
    if (IsSame(known, value)) {
      if (IsLent(known.value)) known.value = value;  // the new value may own the object
      lua_remove(L, -2);
      return;
    }
  }
  lua_pop(L, 1);
  PushHeld(L, {value, {}, value.whole().type});
  pushKey();
  lua_pushvalue(L, -2);
  lua_rawset(L, -4);
  lua_remove(L, -2);
}

// Calls the game's function in its upvalue.
int CallFunction(lua_State* L) {
  std::vector<Value> arguments;
  for (int i = 1; i <= lua_gettop(L); ++i) arguments.push_back(toValue(L, i));
  const auto* held = static_cast<Held*>(lua_touserdata(L, lua_upvalueindex(1)))->value.function();
  if (!held) throw std::runtime_error("the function is gone");  // see Collect
  const auto function = *held;
  pushValue(L, (*function)(arguments));
  return 1;
}

Value FunctionValue(lua_State* L, int index) {
  if (lua_tocfunction(L, index) == entry<CallFunction>) {
    const Stack stack(L);
    lua_getupvalue(L, index, 1);
    return static_cast<Held*>(lua_touserdata(L, -1))->value;
  }
  lua_pushvalue(L, index);
  return Value::Function([function = std::make_shared<const Reference>(L)](std::span<const Value> arguments) {
    return callFunction(function, arguments);
  });
}

Value TableValue(lua_State* L, int index) {
  static int depth = 0;
  struct Depth {
    Depth() { ++depth; }
    ~Depth() { --depth; }
  } const deeper;
  if (depth > 50 || !lua_checkstack(L, LUA_MINSTACK))
    throw std::runtime_error("a table that contains itself cannot be passed to the game");
  const auto length = static_cast<lua_Integer>(lua_rawlen(L, index));
  Value::List list(static_cast<std::size_t>(length));
  Value::Fields fields;
  index = lua_absindex(L, index);
  for (lua_pushnil(L); lua_next(L, index); lua_pop(L, 1)) {
    const lua_Integer position = lua_isinteger(L, -2) ? lua_tointeger(L, -2) : 0;
    if (position >= 1 && position <= length)
      list[static_cast<std::size_t>(position) - 1] = toValue(L, -1);
    else
      fields[toValue(L, -2).ToText()] = toValue(L, -1);
  }
  if (fields.empty()) return list;
  for (std::size_t i = 0; i < list.size(); ++i) fields[std::to_string(i + 1)] = list[i];
  return fields;
}

// The value that an object in a script refers to. A place inside another object is copied, so that it can be
// kept, unless `itself` is true: then it may be used only until the call ends.
Value HeldValue(const Held& held, bool itself) {
  if (held.value.Gone()) throw std::runtime_error("the object was destroyed");
  if (held.path.empty()) return held.value;
  const Place place = Find(held);
  return Value::Read(*place.type, place.at,
                     itself ? std::shared_ptr<void>(std::shared_ptr<void>(), place.at) : nullptr);
}

Held& ThisObject(lua_State* L) { return *static_cast<Held*>(luaL_checkudata(L, 1, kObject)); }

// --- What scripts do with objects

bool PushMethod(lua_State* L, const std::type_info& type, const std::string& name) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &type) != LUA_TTABLE) {
    lua_newtable(L);
    lua_pushvalue(L, -1);
    lua_rawsetp(L, LUA_REGISTRYINDEX, &type);
  }
  if (lua_getfield(L, -1, name.c_str()) != LUA_TNIL) return true;
  if (!pushOperations(L, findOperations(type, name))) return false;
  lua_pushvalue(L, -1);
  lua_setfield(L, -4, name.c_str());
  return true;
}

int Index(lua_State* L) {
  const Held& held = ThisObject(L);
  const Place place = Find(held);
  const Value key = toValue(L, 2);
  const Place member = ContentOf(MemberOf(place, key));
  if (member.type && IsInPlace(*member.type)) {
    Held inner = held;
    inner.path.push_back(key);
    PushHeld(L, std::move(inner));
  } else if (member.type) {
    pushValue(L, Value::Read(*member.type, member.at));
  } else if (IsList(*place.type) || IsTable(*place.type)) {
    lua_pushnil(L);
  } else {
    const std::type_info* type = place.object;
    if (!type || !key.text() || !PushMethod(L, *type, *key.text()))
      throw std::runtime_error((type ? lineage(*type)[0] : place.type->name) + " has no " + key.ToText());
  }
  return 1;
}

void Write(const Place& place, const Value& value) {
  if (!value.Write(*place.type, place.at))
    throw Misfit(value.TypeName() + " was given where " + place.type->name + " is wanted");
}

// Works as in a Lua table: writing behind the last element adds one, and writing nil to the last element
// removes it.
void SetElement(const ListType& list, void* at, const Value& key, const Value& value) {
  const std::size_t count = list.Count(at), i = Position(list, at, key);
  if (i > count || (i == count && list.kind == Kind::Array))
    throw std::runtime_error("a list of " + std::to_string(count) + " has no place " + key.ToText());
  if (value.Empty() && i + 1 >= count && list.kind == Kind::List) return list.Resize(at, std::min(i, count));
  if (i == count) list.Resize(at, count + 1);
  try {
    Write({&list.element, list.At(at, i)}, value);
  } catch (const Misfit&) {
    list.Resize(at, count);
    throw;
  }
}

void SetEntry(const TableType& table, void* at, const Value& key, const Value& value) {
  const std::shared_ptr<void> made = MakeKey(table, key);
  const bool isSet = table.kind == Kind::Set;
  if (isSet ? !value.As<bool>() : value.Empty()) return table.Erase(at, made.get());
  const bool isNew = !table.Find(at, made.get());
  void* entry = table.Add(at, made.get());
  if (isSet) return;
  try {
    Write({&ContentType(table), entry}, value);
  } catch (const Misfit&) {
    if (isNew) table.Erase(at, made.get());
    throw;
  }
}

int NewIndex(lua_State* L) {
  const Place place = Find(ThisObject(L));
  const Value key = toValue(L, 2), value = toValue(L, 3);
  if (IsList(*place.type)) {
    SetElement(static_cast<const ListType&>(*place.type), place.at, key, value);
  } else if (IsTable(*place.type)) {
    SetEntry(static_cast<const TableType&>(*place.type), place.at, key, value);
  } else {
    const Place member = MemberOf(place, key);
    if (!member.type) throw std::runtime_error(place.type->name + " has no " + key.ToText());
    Write(member, value);
  }
  return 0;
}

int Length(lua_State* L) {
  const Place place = Find(ThisObject(L));
  const auto count = CountOf(place);
  if (!count) throw std::runtime_error(place.type->name + " is not a list");
  lua_pushinteger(L, static_cast<lua_Integer>(*count));
  return 1;
}

// Keys(object): the keys of all its members, as a list.
int Keys(lua_State* L) {
  const Place place = Find(ThisObject(L));
  Value::List keys;
  if (place.type->kind == Kind::Record) {
    for (const Field& field : static_cast<const RecordType*>(place.type)->Fields())
      keys.emplace_back(field.name);
  } else if (IsList(*place.type)) {
    for (std::size_t i = 1; i <= *CountOf(place); ++i) keys.emplace_back(i);
  } else if (IsTable(*place.type)) {
    const auto& table = static_cast<const TableType&>(*place.type);
    const std::shared_ptr<void> entries = table.entries.Make();
    table.CopyTo(place.at, entries.get());
    for (std::size_t i = 0; i < *CountOf(place); ++i)  // an entry begins with its key
      keys.push_back(Value::Read(table.Key(), table.entries.At(entries.get(), i)));
  }
  pushValue(L, keys);
  return 1;
}

int ToString(lua_State* L) {
  const Held& held = ThisObject(L);
  const std::string text = held.path.empty() ? held.value.TypeName() : Find(held).type->name;
  lua_pushlstring(L, text.data(), text.size());
  return 1;
}

// Leaves an empty object: the finalizer of a script's table may still use it.
int Collect(lua_State* L) {
  ThisObject(L) = {};
  return 0;
}

// The number, from 1, of the first argument that is nil but must not be; 0 when there is none.
std::size_t Missing(const Operation& operation, const std::vector<Value>& arguments) {
  for (std::size_t i = 0; i < arguments.size(); ++i)
    if (operation.needed >> i & 1 && arguments[i].Empty()) return i + 1;
  return 0;
}

// Pushes the numbers and texts that the operation has written into, and returns how many.
int PushWritten(lua_State* L, const std::vector<Value>& arguments) {
  const int before = lua_gettop(L);
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const int type = lua_type(L, static_cast<int>(i) + 1);
    const bool wasPlain = type == LUA_TBOOLEAN || type == LUA_TNUMBER || type == LUA_TSTRING;
    if (const Value::Boxed* written = arguments[i].boxed(); written && wasPlain)
      pushValue(L, Value::Read(*written->type, written->object.get()));
  }
  return lua_gettop(L) - before;
}

// The values on the stack as the operation takes them.
std::vector<Value> ArgumentsFor(const Operation& operation, lua_State* L) {
  std::vector<Value> arguments;
  arguments.reserve(operation.parameters);
  for (std::size_t i = 0; i < operation.parameters; ++i) {
    const int index = static_cast<int>(i) + 1;
    const bool inPlace = operation.references >> i & 1;
    const auto* held = inPlace ? static_cast<Held*>(luaL_testudata(L, index, kObject)) : nullptr;
    arguments.push_back(held ? HeldValue(*held, true) : toValue(L, index));
  }
  return arguments;
}

// Calls the first of the operations in its upvalues that accepts the arguments.
template <bool Original>
int CallOperation(lua_State* L) {
  const auto count = static_cast<std::size_t>(lua_gettop(L));
  std::vector<Operation*> operations;
  for (int i = 1; auto* operation = static_cast<Operation*>(lua_touserdata(L, lua_upvalueindex(i))); ++i)
    operations.push_back(operation);
  auto* const running = Original ? Interpreter::Of(L).replacement : nullptr;
  if (running) {  // the original of the running replacement comes first
    const auto replaced = std::find(operations.begin(), operations.end(), running->operation);
    if (replaced != operations.end()) std::iter_swap(operations.begin(), replaced);
  }
  std::string fault;
  for (Operation* operation : operations) {
    if (operation->parameters != count) continue;
    std::vector<Value> arguments = ArgumentsFor(*operation, L);
    for (const auto forbids : vetoes())
      if (!Original && count > 0 && forbids(arguments[0])) return 0;
    if (const std::size_t missing = Missing(*operation, arguments)) {
      fault = operation->name + ": argument " + std::to_string(missing) +
              (operation->owner ? " (its object is the first)" : "") + " must not be nil";
      continue;
    }
    try {
      const Value result = Original ? operation->CallOriginal(arguments) : operation->Call(arguments);
      if (running && running->operation == operation) running->original = result;
      pushValue(L, result);
      return 1 + PushWritten(L, arguments);
    } catch (const Misfit& misfit) {
      fault = operation->name + ": " + misfit.what();
    }
  }
  throw std::runtime_error(fault.empty() ? wrongCount(operations, count) : fault);
}

}  // namespace

ScriptVeto::ScriptVeto(bool (*forbids)(const Value& object)) { vetoes().push_back(forbids); }

// Pushes a member's name. A whole number is pushed as a number, as it was in the table that the members come
// from.
static void PushKey(lua_State* L, const std::string& name) {
  if (lua_stringtonumber(L, name.c_str())) {
    if (lua_isinteger(L, -1) && std::to_string(lua_tointeger(L, -1)) == name) return;
    lua_pop(L, 1);
  }
  lua_pushlstring(L, name.data(), name.size());
}

void pushValue(lua_State* L, const Value& value) {
  if (!lua_checkstack(L, LUA_MINSTACK)) throw std::runtime_error("stack overflow");
  if (const Value::Number* number = value.number()) {
    if (number->type->kind == Kind::Bool)
      lua_pushboolean(L, number->whole != 0);
    else if (number->isReal())
      lua_pushnumber(L, number->real);
    else
      lua_pushinteger(L, number->whole);
  } else if (value.text()) {
    lua_pushlstring(L, value.text()->data(), value.text()->size());
  } else if (value.list()) {
    lua_newtable(L);
    lua_Integer i = 0;
    for (const Value& element : **value.list()) {
      pushValue(L, element);
      lua_rawseti(L, -2, ++i);
    }
  } else if (value.fields()) {
    lua_newtable(L);
    for (const auto& [name, member] : **value.fields()) {
      PushKey(L, name);
      pushValue(L, member);
      lua_rawset(L, -3);
    }
  } else if (value.function()) {
    PushHeld(L, {value, {}});
    lua_pushcclosure(L, entry<CallFunction>, 1);
  } else if (value.Empty() || value.Gone()) {
    lua_pushnil(L);
  } else {
    PushObject(L, value);
  }
}

Value toValue(lua_State* L, int index) {
  switch (lua_type(L, index)) {
    case LUA_TNIL:
    case LUA_TNONE:
      return {};
    case LUA_TBOOLEAN:
      return lua_toboolean(L, index) != 0;
    case LUA_TNUMBER:
      if (lua_isinteger(L, index)) return std::int64_t{lua_tointeger(L, index)};
      return lua_tonumber(L, index);
    case LUA_TSTRING: {
      std::size_t length = 0;
      const char* text = lua_tolstring(L, index, &length);
      return std::string_view(text, length);
    }
    case LUA_TFUNCTION:
      return FunctionValue(L, index);
    case LUA_TTABLE:
      return TableValue(L, index);
    default:
      if (const auto* held = static_cast<Held*>(luaL_testudata(L, index, kObject)))
        return HeldValue(*held, false);
      throw Misfit(std::string("a ") + luaL_typename(L, index) + " cannot be passed to the game");
  }
}

bool isAlive(lua_State* L, int index) {
  const auto* held = static_cast<Held*>(luaL_testudata(L, index, kObject));
  if (!held) return !lua_isnoneornil(L, index);
  return held->value.entity() ? bool(*held->value.entity()) : !held->value.Gone();
}

bool pushStaticMember(lua_State* L, const std::string& className, const std::string& name) {
  const Member* member = findStaticMember(className, name);
  if (!member) return false;
  void* at = member->In(nullptr);
  const std::shared_ptr<void> lasting(std::shared_ptr<void>(), at);
  pushValue(L, Value::Read(*member->type, at, IsInPlace(*member->type) ? lasting : nullptr));
  return true;
}

bool setStaticMember(lua_State* L, const std::string& className, const std::string& name, int index) {
  const Member* member = findStaticMember(className, name);
  if (member) Write({member->type, member->In(nullptr)}, toValue(L, index));
  return member;
}

std::string wrongCount(std::span<Operation* const> operations, std::size_t given) {
  std::set<std::size_t> counts;
  for (const Operation* operation : operations) counts.insert(operation->parameters);
  std::string text = operations[0]->name + " takes ";
  for (const std::size_t count : counts)
    text += (count == *counts.begin() ? "" : " or ") + std::to_string(count);
  return text + (*counts.rbegin() == 1 ? " argument" : " arguments") +
         (operations[0]->owner ? " with its object" : "") + ", not " + std::to_string(given);
}

bool pushOperations(lua_State* L, std::span<Operation* const> operations, bool original) {
  constexpr int kMaxUpvalues = 250;  // upvalues that a Lua function can hold
  if (!lua_checkstack(L, kMaxUpvalues)) throw std::runtime_error("stack overflow");
  int count = 0;
  for (Operation* operation : operations)
    if (operation->thunk && (operation->replaceable || !original) && count < kMaxUpvalues) {
      lua_pushlightuserdata(L, operation);
      ++count;
    }
  if (count > 0)
    lua_pushcclosure(L, original ? entry<CallOperation<true>> : entry<CallOperation<false>>, count);
  return count > 0;
}

void pushObjectMethods(lua_State* L) {
  const luaL_Reg methods[] = {
      {"__index", entry<Index>}, {"__newindex", entry<NewIndex>}, {"__len", entry<Length>},
      {"__keys", entry<Keys>},   {"__tostring", entry<ToString>}, {"__gc", entry<Collect>},
      {nullptr, nullptr},
  };
  lua_newtable(L);
  lua_newtable(L);
  lua_pushstring(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  lua_rawsetp(L, LUA_REGISTRYINDEX, &kKnownObjects);

  luaL_newmetatable(L, kObject);
  luaL_setfuncs(L, methods, 0);
}

}  // namespace engine
