// The running Lua interpreter, and what C++ holds of it. Lua is linked as the C++ build, whose errors are C++
// exceptions: they leave functions like any other, destructors and all.
#pragma once

#include <lua.hpp>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/patch.h"
#include "engine/script/environment.h"

namespace engine {

class Interpreter : public std::enable_shared_from_this<Interpreter> {
 public:
  Interpreter();
  ~Interpreter();
  Interpreter(const Interpreter&) = delete;

  static Interpreter& Of(lua_State* L) { return **static_cast<Interpreter**>(lua_getextraspace(L)); }
  // The coroutine that runs now.
  lua_State* state() const { return state_; }
  // Calls the function below the arguments on the stack and leaves so many results. Throws ScriptError, and
  // leaves the stack to the caller.
  void Call(int arguments, int results);

  std::vector<ScriptEnvironment::Loader> loaders;
  // The replacement that runs now, and what the original answered if it was called from there.
  struct Replacement {
    const Operation* operation;
    std::optional<Value> original;
    bool endless = false;  // went round in circles until it was stopped
  };
  Replacement* replacement = nullptr;

 private:
  static void Watch(lua_State* L, lua_Debug*);

  friend class Turn;
  lua_State* main_;
  lua_State* state_;
  std::uint64_t frame_ = 0;
  int rounds_ = 0;  // of kRound instructions in this frame
};

// While it lives, calls from C++ go to this coroutine.
class Turn {
 public:
  explicit Turn(lua_State* L) : lua_(Interpreter::Of(L)), before_(std::exchange(lua_.state_, L)) {}
  ~Turn() { lua_.state_ = before_; }
  Turn(const Turn&) = delete;

 private:
  Interpreter& lua_;
  lua_State* before_;
};

// Puts the stack back as it was.
struct Stack {
  explicit Stack(lua_State* L) : L(L), top(lua_gettop(L)) {}
  ~Stack() { lua_settop(L, top); }
  lua_State* const L;
  const int top;
};

// What Lua calls: an exception becomes a Lua error that tells the script's line.
template <int (*Body)(lua_State*)>
int entry(lua_State* L) {
  const Turn turn(L);
  try {
    return Body(L);
  } catch (const std::exception& error) {
    return luaL_error(L, "%s", error.what());
  }
}

// A Lua value that C++ holds. It may outlive the interpreter.
class Reference {
 public:
  explicit Reference(lua_State* L);  // takes the value from the top of the stack
  ~Reference();
  Reference(const Reference&) = delete;

  // Null once the interpreter has ended. While it is held, it does not end.
  std::shared_ptr<Interpreter> Lua() const { return lua_.lock(); }
  void Push(lua_State* L) const { lua_rawgeti(L, LUA_REGISTRYINDEX, index_); }

 private:
  std::weak_ptr<Interpreter> lua_;
  int index_;
};

using Function = std::shared_ptr<const Reference>;

// Errors are logged, and give no value at all.
std::optional<Value> tryFunction(const Function& function, std::span<const Value> arguments);
// Errors are logged, and give nothing.
Value callFunction(const Function& function, std::span<const Value> arguments);
// Runs the function as a Lua coroutine; what it yields says how long to wait. Where it fails before its first wait, the
// original of the operation that it replaces runs instead, unless the function had called that already.
Routine runFunction(Function function, std::vector<Value> arguments, Operation* replaced = nullptr);

}  // namespace engine
