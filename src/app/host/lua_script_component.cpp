/*
 * Binds a script's functions to the component's events. OnCreate runs the script in a fresh table
 * and keeps the functions it finds there; the later events call those that exist.
 */
#include "app/host/lua_script_component.h"

#include "app/host/lua_system.h"
#include "app/resources/resource_mgr.h"

namespace QV {

void LuaScriptComponent::OnCreate() {
  ScriptEnvironment* luaEnv = LuaSystem::Get()->getLuaEnv();
  // Without an environment the functions stay empty, and the later events do nothing.
  if (!luaEnv) return;
  scriptEnv = luaEnv->NewTable();
  // Filled before the script runs, so that its top-level code can already use these names.
  scriptEnv.Set("self", this);
  for (const Injection& injection : injections) scriptEnv.Set(injection.name, injection.value.get());
  luaEnv->Run(loadLua(luaFile), "LuaScriptComponent", &scriptEnv);

  const auto function = [&](const char* name) { return scriptEnv.Get(name).As<std::function<void()>>(); };
  luaStart = function("start");
  luaUpdate = function("update");
  luaOnDestroy = function("ondestroy");
  if (const auto awake = function("awake")) awake();
}

void LuaScriptComponent::OnStart() {
  if (luaStart) luaStart();
}

void LuaScriptComponent::OnUpdate() {
  if (luaUpdate) luaUpdate();
}

void LuaScriptComponent::OnDestroy() {
  if (luaOnDestroy) luaOnDestroy();
}

std::string LuaScriptComponent::loadLua(const std::string& filepath) {
  const auto text = ResourceMgr::Load<TextAsset>("Lua\\" + filepath + ".lua.txt");
  return text ? text->bytes : "";
}

}  // namespace QV
