#include "engine/script/interpreter.h"

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/script/values.h"

namespace engine {
namespace {

// How many instructions scripts may run in one frame, as kRounds times kRound: seconds of work on a phone.
constexpr int kRound = 10'000'000, kRounds = 10;

int Traceback(lua_State* L) {
  luaL_traceback(L, L, luaL_tolstring(L, 1, nullptr), 1);
  return 1;
}

void PushAll(lua_State* L, std::span<const Value> values) {
  for (const Value& value : values) pushValue(L, value);
}

}  // namespace

Interpreter::Interpreter() : main_(luaL_newstate()), state_(main_) {
  if (!main_) throw std::bad_alloc();
  *static_cast<Interpreter**>(lua_getextraspace(main_)) = this;
  lua_sethook(main_, Watch, LUA_MASKCOUNT, kRound);  // coroutines inherit the hook
}

Interpreter::~Interpreter() {
  RestoreOperations();
  lua_close(main_);
}

void Interpreter::Watch(lua_State* L, lua_Debug*) {
  Interpreter& lua = Of(L);
  const std::uint64_t before = std::exchange(lua.frame_, World::Get().FrameCount());
  if (before != lua.frame_) lua.rounds_ = 0;
  if (++lua.rounds_ < kRounds) return;
  lua.rounds_ = 0;
  if (lua.replacement) lua.replacement->endless = true;
  luaL_error(L, "this does not end");
}

void Interpreter::Call(int arguments, int results) {
  lua_State* L = state_;
  const int function = lua_gettop(L) - arguments;
  lua_pushcfunction(L, Traceback);
  lua_insert(L, function);
  const int status = lua_pcall(L, arguments, results, function);
  lua_remove(L, function);
  if (status == LUA_OK) return;
  throw ScriptError(lua_tostring(L, -1));
}

Reference::Reference(lua_State* L)
    : lua_(Interpreter::Of(L).weak_from_this()), index_(luaL_ref(L, LUA_REGISTRYINDEX)) {}

Reference::~Reference() {
  if (const auto lua = Lua()) luaL_unref(lua->state(), LUA_REGISTRYINDEX, index_);
}

std::optional<Value> tryFunction(const Function& function, std::span<const Value> arguments) {
  const auto lua = function->Lua();
  if (!lua) return Value();
  const Stack stack(lua->state());
  try {
    function->Push(stack.L);
    PushAll(stack.L, arguments);
    lua->Call(static_cast<int>(arguments.size()), 1);
    return toValue(stack.L, -1);
  } catch (const std::exception& error) {
    LogError(error.what());
    return {};
  }
}

Value callFunction(const Function& function, std::span<const Value> arguments) {
  return tryFunction(function, arguments).value_or(Value());
}

namespace {

enum class Progress { Waits, Ended, Failed };

// Runs the coroutine up to its next wait or its end, and returns the values that it yields or returns there.
std::vector<Value> Resume(const Reference& coroutine, std::span<const Value> arguments, Progress& progress) {
  progress = Progress::Ended;
  const auto lua = coroutine.Lua();
  if (!lua) return {};
  const Stack stack(lua->state());
  coroutine.Push(stack.L);
  lua_State* L = lua_tothread(stack.L, -1);
  PushAll(L, arguments);
  const Turn turn(L);
  int count = 0;
  const int status = lua_resume(L, stack.L, static_cast<int>(arguments.size()), &count);
  if (status != LUA_OK && status != LUA_YIELD) {
    const char* message = lua_tostring(L, -1);
    luaL_traceback(stack.L, L, message ? message : "unknown error", 0);
    LogError(lua_tostring(stack.L, -1));
    progress = Progress::Failed;
    return {};
  }
  if (status == LUA_YIELD) progress = Progress::Waits;
  std::vector<Value> results;
  for (int i = count; i > 0; --i) results.push_back(toValue(L, -i));
  lua_pop(L, count);
  return results;
}

}  // namespace

Routine runFunction(Function function, std::vector<Value> arguments, Operation* replaced) {
  std::optional<Reference> coroutine;
  std::vector<Value> wait;
  Progress progress = Progress::Ended;
  if (const auto lua = function->Lua()) {
    lua_State* L = lua_newthread(lua->state());
    function->Push(L);
    coroutine.emplace(lua->state());
    Interpreter::Replacement running{replaced, {}};
    auto* const before = std::exchange(lua->replacement, replaced ? &running : nullptr);
    wait = Resume(*coroutine, arguments, progress);
    lua->replacement = before;
    if (progress == Progress::Failed && replaced && !running.original)
      wait = {replaced->CallOriginal(arguments)};
  }
  arguments.clear();
  for (;; wait = Resume(*coroutine, {}, progress)) {
    const Value what = wait.empty() ? Value() : wait.front();
    const std::string how = what.text() ? *what.text() : wait.size() > 1 ? wait[1].ToText() : "";
    Routine* routine = nullptr;
    if (what.To(routine) && routine) {  // also at the end: it may return the original's routine
      co_await std::move(*routine);
      if (progress != Progress::Waits) co_return;
    } else if (progress != Progress::Waits) {
      co_return;
    } else if (what.number()) {
      co_await Seconds{what.As<float>(), how == "real" ? Clock::Real : Clock::Game};
    } else if (what.function()) {
      co_await Until{what.As<std::function<bool()>>()};
    } else if (how == "step") {
      co_await FixedStep{};
    } else if (how == "end") {
      co_await EndOfFrame{};
    } else {
      co_await NextFrame{};
    }
  }
}

}  // namespace engine
