#include "engine/script/environment.h"

#include <lualib.h>
#include <map>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/reachable.h"
#include "engine/script/interpreter.h"
#include "engine/script/values.h"

namespace engine {
namespace {

// Runs once. Its arguments, LoadModule and the metatable of objects, stay out of the scripts' reach.
constexpr std::string_view kPrelude = R"lua(
local loadModule, objects = ...

dofile, loadfile = nil, nil
-- Only texts: faulty bytecode can change any memory.
local loadAny = load
function load(chunk, name, _, ...) return loadAny(chunk, name, "t", ...) end
package.loadlib, package.searchpath, package.path, package.cpath = nil, nil, nil, nil
package.searchers = {package.searchers[1], loadModule}

function wait(...)
  if not coroutine.isyieldable() then error("only a routine can wait", 2) end
  return coroutine.yield(...)
end
function nextFrame() return wait() end
function fixedStep() return wait("step") end
function endOfFrame() return wait("end") end

objects.__metatable = false  -- nobody else may call __gc
function objects:__pairs()
  local keys, i = objects.__keys(self), 0
  return function()
    while i < #keys do
      i = i + 1
      local value = self[keys[i]]
      if value ~= nil then return keys[i], value end  -- else it went meanwhile
    end
  end
end
)lua";

int LoadModule(lua_State* L) {
  const std::string module = luaL_checkstring(L, 1);
  for (const auto& load : Interpreter::Of(L).loaders) {
    std::string file = module;
    const std::optional<std::string> text = load(file);
    if (!text) continue;
    if (luaL_loadbufferx(L, text->data(), text->size(), ("@" + file).c_str(), "t") != LUA_OK)
      return lua_error(L);
    lua_pushlstring(L, file.data(), file.size());
    return 2;
  }
  lua_pushliteral(L, "no loader has it");
  return 1;
}

int Print(lua_State* L) {
  std::string line;
  for (int i = 1; i <= lua_gettop(L); ++i)
    line.append(i > 1 ? "\t" : "").append(luaL_tolstring(L, i, nullptr)), lua_pop(L, 1);
  Log(line);
  return 0;
}

int Alive(lua_State* L) {
  lua_pushboolean(L, isAlive(L, 1));
  return 1;
}

int MakeRoutine(lua_State* L) {
  luaL_checktype(L, 1, LUA_TFUNCTION);
  lua_settop(L, 1);
  pushValue(L, runFunction(std::make_shared<const Reference>(L), {}));
  return 1;
}

// The full names of all namespaces and classes.
const std::unordered_set<std::string>& Scopes() {
  static const std::unordered_set<std::string> scopes = [] {
    std::unordered_set<std::string> all;
    const auto add = [&](std::string_view full) {
      for (std::size_t dot = full.find('.'); dot != std::string_view::npos; dot = full.find('.', dot + 1))
        all.emplace(full.substr(0, dot));
    };
    for (const RecordType* type : allTypes()) add(type->name + ".");
    for (const std::string& name : classesWithMembers()) add(name + ".");
    for (const Operation* operation : allOperations()) add(operation->name);
    return all;
  }();
  return scopes;
}

// For messages about an unknown name: names the class if it is in another namespace.
std::string Elsewhere(const std::string& name) {
  const auto own = [](std::string_view full) { return full.substr(full.rfind('.') + 1); };
  for (const std::string& scope : Scopes())
    if (scope != name && own(scope) == own(name)) return " (there is " + scope + ")";
  return "";
}

// --- Replacing

// The function's file and line.
std::string PlaceOf(const Function& function) {
  const auto lua = function->Lua();
  if (!lua) return "";
  const Stack stack(lua->state());
  lua_Debug info;
  function->Push(stack.L);
  lua_getinfo(stack.L, ">S", &info);
  return std::string(info.short_src) + ":" + std::to_string(info.linedefined);
}

// Logs that another script's function no longer runs. A script that replaces its own function, or restores the operation
// first, means to do so.
void TellOfTwo(const Operation& operation, const Function& before, const Function& now) {
  if (before->Lua() != now->Lua()) return;
  const std::string one = PlaceOf(before), other = PlaceOf(now);
  if (one.substr(0, one.rfind(':')) == other.substr(0, other.rfind(':'))) return;
  LogWarning("two scripts replace " + operation.name + ": the function at " + other +
             " runs now, the one at " + one + " no longer");
}

class ScriptPatch : public Patch {
 public:
  // The replacing functions by class: a class that inherits the operation may have its own.
  using Functions = std::map<std::string, Function>;
  static constexpr const char* kAllClasses = "";
  ScriptPatch(Operation& operation, Functions functions)
      : functions_(std::move(functions)), operation_(operation) {}

  // An empty function restores the original for that class.
  static void Set(Operation& operation, const std::string& whose, Function function) {
    const auto* before = dynamic_cast<const ScriptPatch*>(operation.Current());
    auto functions = before ? before->functions_ : Functions();
    Function& place = functions[whose];
    if (place && function) TellOfTwo(operation, place, function);
    place = std::move(function);
    if (!place) functions.erase(whose);
    operation.Replace(functions.empty() ? nullptr : std::make_unique<ScriptPatch>(operation, functions));
  }

  Value Call(std::span<const Value> arguments) override {
    Operation& operation = operation_;  // the patch may be destroyed while it runs
    const auto [whose, function] = For(arguments);
    if (!function) return operation.CallOriginal(arguments);
    Learn(arguments);
    const auto lua = function->Lua();
    if (!lua) return {};
    Interpreter::Replacement running{&operation, {}};
    const bool wasThere = IsThere(arguments);
    auto* const before = std::exchange(lua->replacement, &running);
    std::optional<Value> result = tryFunction(function, arguments);
    lua->replacement = before;
    if (!result && running.endless) {  // the next call would not end either
      LogError(operation.name + " is replaced no more.");
      Set(operation, whose, nullptr);
    }
    if (result && Accepts(operation, *result, running.original, function)) return std::move(*result);
    // The original takes over, but it never runs twice for one call.
    if (running.original) return std::move(*running.original);
    return wasThere && !IsThere(arguments) ? Value() : operation.CallOriginal(arguments);
  }
  Routine Run(std::vector<Value> arguments) override {
    Function function = For(arguments).second;
    if (!function) return std::move(*operation_.CallOriginal(arguments).As<Routine*>());
    Learn(arguments);
    return runFunction(std::move(function), std::move(arguments), &operation_);
  }

 private:
  std::pair<std::string, Function> For(std::span<const Value> arguments) const {
    if (const std::type_info* type = arguments.empty() ? nullptr : arguments[0].whole().type)
      for (const std::string& owner : lineage(*type))
        if (const auto own = functions_.find(owner); own != functions_.end()) return *own;
    const auto all = functions_.find(kAllClasses);
    if (all == functions_.end()) return {};
    return *all;
  }
  // True while the object of the call is in memory, even if it is destroyed already.
  static bool IsThere(std::span<const Value> arguments) {
    const Ref<Entity>* object = arguments.empty() ? nullptr : arguments[0].entity();
    return object && object->Remains();
  }
  // When the game itself passes null for an argument, the script may pass nil for it to the original.
  void Learn(std::span<const Value> arguments) {
    for (std::size_t i = 0; i < arguments.size(); ++i)
      if (arguments[i].Empty()) operation_.needed &= ~(1u << i);
  }
  static bool Accepts(const Operation& operation, Value& answer, const std::optional<Value>& original,
                      const Function& function) {
    const char* const wanted = operation.accepts ? operation.accepts(answer) : nullptr;
    const bool isOriginal = answer.Empty() && original && original->Empty();
    if (!wanted || isOriginal) return true;
    LogOnce(PlaceOf(function) + ": " + operation.name + " has to return " + wanted + ", not " +
            answer.TypeName() + ". The original's result is taken.");
    return false;
  }
  const Functions functions_;
  Operation& operation_;
};

// patch(class, operation, function or nil)
int PatchOperation(lua_State* L) {
  const std::string owner = luaL_checkstring(L, 1), name = luaL_checkstring(L, 2);
  lua_settop(L, 3);
  std::vector<Operation*> operations = nearestOperations(owner, name);
  const bool inherits = !operations.empty() && operations[0]->name != owner + "." + name;
  const std::string whose = inherits ? owner : ScriptPatch::kAllClasses;
  // A static operation does not know for which class it is called.
  std::erase_if(operations, [&](const Operation* o) { return !o->replaceable || (inherits && !o->owner); });
  Function function;
  std::string fault = "there is no such operation to replace: " + owner + "." + name;
  if (!Scopes().contains(owner)) fault += Elsewhere(owner);
  if (!lua_isnil(L, 3)) {
    luaL_checktype(L, 3, LUA_TFUNCTION);
    lua_Debug info;
    lua_pushvalue(L, 3);
    lua_getinfo(L, ">u", &info);
    if (operations.size() > 1 && !info.isvararg) {
      fault = wrongCount(operations, info.nparams);
      std::erase_if(operations, [&](const Operation* o) { return o->parameters != info.nparams; });
    }
    function = std::make_shared<const Reference>(L);
  }
  if (operations.empty()) {  // only logged, so that the rest of an older script still runs
    luaL_where(L, 1);
    LogError(lua_tostring(L, -1) + fault);
    return 0;
  }
  for (Operation* operation : operations) ScriptPatch::Set(*operation, whose, function);
  return pushOperations(L, operations, true);
}

// --- Namespaces, classes and enumerations by name

void OpenScope(lua_State* L, const std::string& name);

void PushEnum(lua_State* L, const EnumNames& names, const std::string& name) {
  lua_newtable(L);
  for (const auto& [member, value] : names.Members()) {
    lua_pushinteger(L, value);
    lua_setfield(L, -2, member.c_str());
    lua_pushstring(L, member.c_str());
    lua_rawseti(L, -2, value);
  }
  OpenScope(L, name);
}

void Fill(const RecordType& type, void* record, const std::string& name, const Value& value) {
  const Field* field = type.Find(name);
  if (!field) throw std::runtime_error(type.name + " has no " + name);
  if (!value.Write(field->type, field->In(record)))
    throw Misfit(type.name + "." + name + ": " + value.ToText() + " is no " + field->type.name);
}

// Creates an object: QV.ItemData{count = 2}, QV.ByteStreamBuff(bytes)
int New(lua_State* L) {
  const std::string name = lua_tostring(L, lua_upvalueindex(1));
  const RecordType* type = findType(name);
  const bool byFields = lua_gettop(L) == 1 || (lua_gettop(L) == 2 && lua_istable(L, 2));
  const std::shared_ptr<void> made = type && byFields ? type->Make() : nullptr;
  if (!made && pushOperations(L, findOperations(name + ".new"))) {
    lua_replace(L, 1);
    if (lua_pcall(L, lua_gettop(L) - 1, 1, 0) == LUA_OK) return 1;
    throw std::runtime_error(lua_tostring(L, -1));  // the script's line is added here
  }
  const char* const kByFields = " is made of its fields by name";
  if (!made)
    throw std::runtime_error(name + (type && !byFields && type->Make() ? kByFields : " cannot be made"));
  const Value fields = toValue(L, 2);
  if (fields.fields())
    for (const auto& [key, value] : **fields.fields()) Fill(*type, made.get(), key, value);
  else if (!fields.Empty() && !(fields.list() && (*fields.list())->empty()))  // QV.ItemData{}
    throw Misfit(name + kByFields);
  pushValue(L, Value::Read(*type, made.get(), made));
  return 1;
}

void PushScope(lua_State* L, const std::string& name);

// Finds a name in the scope that upvalue 1 names, and stores the result in the scope's table.
int FindInScope(lua_State* L) {
  if (lua_type(L, 2) != LUA_TSTRING) return 0;
  const std::string scope = lua_tostring(L, lua_upvalueindex(1)), key = lua_tostring(L, 2);
  const std::string name = scope.empty() ? key : scope + "." + key;
  const RecordType* type = findType(scope);
  if (pushStaticMember(L, scope, key)) return 1;  // not stored, since it may change
  if (!pushOperations(L, type ? findOperations(*type->info(), key) : findOperations(name))) {
    if (Scopes().contains(name))
      PushScope(L, name);
    else if (const EnumType* enumeration = findEnum(name); enumeration && enumeration->names)
      PushEnum(L, *enumeration->names, name);
    else if (scope.empty())
      return 0;  // a global variable without a value
    else
      throw std::runtime_error("there is no " + name + Elsewhere(name));
  }
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

// Sets a static member or, outside of all scopes, a global variable. Scripts can set nothing else.
int SetInScope(lua_State* L) {
  const std::string scope = lua_tostring(L, lua_upvalueindex(1));
  if (scope.empty())
    lua_rawset(L, 1);
  else if (const std::string name = luaL_checkstring(L, 2); !setStaticMember(L, scope, name, 3))
    throw std::runtime_error(scope + " has no " + name + " to set");
  return 0;
}

// Makes the table on top of the stack find the names of the scope. Those found once are in a table behind it, so
// that setting one still calls SetInScope.
void OpenScope(lua_State* L, const std::string& name) {
  constexpr luaL_Reg kFind[] = {{"__index", entry<FindInScope>}, {nullptr, nullptr}};
  constexpr luaL_Reg kMethods[] = {
      {"__newindex", entry<SetInScope>}, {"__call", entry<New>}, {nullptr, nullptr}};
  const auto pushMethods = [&](const luaL_Reg* methods) {
    lua_newtable(L);
    lua_pushstring(L, name.c_str());
    luaL_setfuncs(L, methods, 1);
    lua_pushboolean(L, false);  // hides them from scripts: they don't check what they get
    lua_setfield(L, -2, "__metatable");
  };
  pushMethods(kMethods);
  lua_newtable(L);
  pushMethods(kFind);
  lua_setmetatable(L, -2);
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
}

void PushScope(lua_State* L, const std::string& name) {
  lua_newtable(L);
  OpenScope(L, name);
}

}  // namespace

// --- Tables

void ScriptTable::Set(const std::string& name, const Value& value) {
  const auto lua = table_ ? table_->Lua() : nullptr;
  if (!lua) return;
  const Stack stack(lua->state());
  table_->Push(stack.L);
  lua_pushstring(stack.L, name.c_str());
  pushValue(stack.L, value);
  lua_rawset(stack.L, -3);
}

Value ScriptTable::Get(const std::string& name) const {
  const auto lua = table_ ? table_->Lua() : nullptr;
  if (!lua) return {};
  const Stack stack(lua->state());
  table_->Push(stack.L);
  lua_pushstring(stack.L, name.c_str());
  lua_rawget(stack.L, -2);
  return toValue(stack.L, -1);
}

// --- The environment

ScriptEnvironment::ScriptEnvironment() : lua_(std::make_shared<Interpreter>()) {
  lua_State* L = lua_->state();
  const luaL_Reg libraries[] = {
      {"_G", luaopen_base},     {"package", luaopen_package}, {"coroutine", luaopen_coroutine},
      {"table", luaopen_table}, {"string", luaopen_string},   {"math", luaopen_math},
      {"utf8", luaopen_utf8},
  };
  for (const luaL_Reg& library : libraries) {
    luaL_requiref(L, library.name, library.func, 1);
    lua_pop(L, 1);
  }
  lua_register(L, "print", entry<Print>);
  lua_register(L, "alive", entry<Alive>);
  lua_register(L, "routine", entry<MakeRoutine>);
  lua_register(L, "patch", entry<PatchOperation>);
  lua_pushglobaltable(L);
  OpenScope(L, "");
  lua_pop(L, 1);

  luaL_loadbuffer(L, kPrelude.data(), kPrelude.size(), "@prelude");
  lua_pushcfunction(L, entry<LoadModule>);
  pushObjectMethods(L);
  lua_->Call(2, 0);
}

ScriptEnvironment::~ScriptEnvironment() = default;

void ScriptEnvironment::AddLoader(Loader loader) { lua_->loaders.push_back(std::move(loader)); }

ScriptTable ScriptEnvironment::NewTable() {
  lua_State* L = lua_->state();
  lua_newtable(L);
  lua_newtable(L);
  lua_pushglobaltable(L);
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
  ScriptTable table;
  table.table_ = std::make_shared<Reference>(L);
  return table;
}

Value ScriptEnvironment::Run(std::string_view text, const std::string& chunk, const ScriptTable* globals) {
  const auto lua = lua_;  // a script may end its own environment; this keeps the interpreter
  const Stack stack(lua->state());
  lua_State* L = stack.L;
  if (luaL_loadbufferx(L, text.data(), text.size(), ("@" + chunk).c_str(), "t") != LUA_OK)
    throw ScriptError(lua_tostring(L, -1));
  if (globals && globals->table_) {
    globals->table_->Push(L);
    lua_setupvalue(L, -2, 1);
  }
  lua->Call(0, 1);
  return toValue(L, -1);
}

void ScriptEnvironment::Tick() { lua_gc(lua_->state(), LUA_GCSTEP, 0); }

}  // namespace engine
