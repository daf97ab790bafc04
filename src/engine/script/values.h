// Values on their way between C++ and Lua.
#pragma once

#include <lua.hpp>
#include <span>

#include "engine/core/patch.h"

namespace engine {

void pushValue(lua_State* L, const Value& value);
// Throws for a destroyed object: no script may use one.
Value toValue(lua_State* L, int index);
// Something that is no destroyed object.
bool isAlive(lua_State* L, int index);
// A static member; false when there is none. It is itself, not a copy, where scripts could change its parts.
bool pushStaticMember(lua_State* L, const std::string& className, const std::string& name);
bool setStaticMember(lua_State* L, const std::string& className, const std::string& name, int index);

// Pushes a function that calls whichever of the operations takes the arguments. False, and nothing pushed,
// when there are none.
bool pushOperations(lua_State* L, std::span<Operation* const> operations, bool original = false);

// Once, before the first value: pushes the meta table of the objects that scripts hold.
void pushObjectMethods(lua_State* L);

}  // namespace engine
