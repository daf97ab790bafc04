// Converts values between C++ and Lua.
#pragma once

#include <lua.h>
#include <span>

#include "engine/core/patch.h"

namespace engine {

void pushValue(lua_State* L, const Value& value);
// Throws for a destroyed object: no script may use one.
Value toValue(lua_State* L, int index);
// False for nil and for destroyed objects.
bool isAlive(lua_State* L, int index);
// Pushes a static member; returns false when there is none. Lists, tables and records are pushed by
// reference, so that scripts can change their parts.
bool pushStaticMember(lua_State* L, const std::string& className, const std::string& name);
bool setStaticMember(lua_State* L, const std::string& className, const std::string& name, int index);

// The message for a call, or a replacing function, that has another number of arguments than all of these.
std::string wrongCount(std::span<Operation* const> operations, std::size_t given);
// Pushes a function that calls the one of these operations that accepts the arguments. When there are no
// operations, pushes nothing and returns false.
bool pushOperations(lua_State* L, std::span<Operation* const> operations, bool original = false);

// Creates and pushes the metatable of the objects that scripts hold. Call it once, before the first
// pushValue.
void pushObjectMethods(lua_State* L);

}  // namespace engine
