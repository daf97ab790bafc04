// The Lua interpreter, and the Lua values that C++ holds. Lua is linked as its C++ build, whose errors are
// C++ exceptions, so destructors run as usual.
#pragma once

#include <lauxlib.h>  // not lua.hpp, which declares C functions: since Debian 13, they are C++ functions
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
  // The coroutine that is running.
  lua_State* state() const { return state_; }
  // Calls the function that lies below its arguments on the stack, and leaves `results` results there. Throws
  // ScriptError; then the caller has to restore the stack.
  void Call(int arguments, int results);

  std::vector<ScriptEnvironment::Loader> loaders;
  // The script function that is running in place of an operation, and the original's result if the function
  // has called it.
  struct Replacement {
    const Operation* operation;
    std::optional<Value> original;
    bool endless = false;  // it was stopped because it ran too long
  };
  Replacement* replacement = nullptr;

 private:
  static void Watch(lua_State* L, lua_Debug*);

  friend class Turn;
  lua_State* main_;
  lua_State* state_;
  std::uint64_t frame_ = 0;
  int rounds_ = 0;  // how often kRound instructions were completed in this frame
};

// Makes C++ call Lua in this coroutine as long as the Turn exists.
class Turn {
 public:
  explicit Turn(lua_State* L) : lua_(Interpreter::Of(L)), before_(std::exchange(lua_.state_, L)) {}
  ~Turn() { lua_.state_ = before_; }
  Turn(const Turn&) = delete;

 private:
  Interpreter& lua_;
  lua_State* before_;
};

// Restores the height of the Lua stack at the end of the scope.
struct Stack {
  explicit Stack(lua_State* L) : L(L), top(lua_gettop(L)) {}
  ~Stack() { lua_settop(L, top); }
  lua_State* const L;
  const int top;
};

// Wraps a C++ function for Lua: an exception becomes a Lua error with the script's line.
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

  // Null once the interpreter has ended. Holding the result keeps the interpreter alive.
  std::shared_ptr<Interpreter> Lua() const { return lua_.lock(); }
  void Push(lua_State* L) const { lua_rawgeti(L, LUA_REGISTRYINDEX, index_); }

 private:
  std::weak_ptr<Interpreter> lua_;
  int index_;
};

using Function = std::shared_ptr<const Reference>;

// Calls the function. An error is logged, and nullopt is returned.
std::optional<Value> tryFunction(const Function& function, std::span<const Value> arguments);
// Calls the function. An error is logged, and an empty value is returned.
Value callFunction(const Function& function, std::span<const Value> arguments);
// Runs the function as a Lua coroutine; the values that it yields tell how long to wait. If it fails before
// its first wait, the original of the replaced operation runs instead, unless the function has called it
// already.
Routine runFunction(Function function, std::vector<Value> arguments, Operation* replaced = nullptr);

}  // namespace engine
