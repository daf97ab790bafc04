/*
 * Owns the script environment and ties its life to the subsystem's. init installs the loader
 * through which `require` finds modules in the bundles, so it must come before loadMain.
 */
#include "app/host/lua_system.h"

#include <set>

#include "app/resources/resource_mgr.h"
#include "engine/assets/assets.h"
#include "engine/core/log.h"

namespace QV {
namespace {

constexpr const char* kChunk = "chunk";

// The set drops duplicates, as a class usually has several operations, and sorts the names.
// Cutting at the last dot turns "QV.Hero.Move" into "QV.Hero".
std::vector<std::string> ReplaceableClasses(std::string_view scope) {
  std::set<std::string> classes;
  for (const Operation* operation : allOperations())
    if (operation->replaceable && operation->name.starts_with(scope))
      classes.insert(operation->name.substr(0, operation->name.rfind('.')));
  return {classes.begin(), classes.end()};
}

}  // namespace

std::vector<std::string> HotPatchCfg::by_QV() { return ReplaceableClasses("QV."); }
std::vector<std::string> HotPatchCfg::by_Lodra() { return ReplaceableClasses("Lodra."); }

LuaSystem::LuaSystem() : luaEnv(std::make_unique<ScriptEnvironment>()) {}

void LuaSystem::init() {
  luaEnv->AddLoader([this](std::string& name) { return LuaCustomLoader(name); });
}

// `require` runs a module once per environment, so calling this again does not reload it; Renew
// makes a new environment for that.
void LuaSystem::loadMain() { luaEnv->Run("require('LuaMain')", kChunk); }

// A faulty script must not keep the game from starting and from downloading its correction.
void LuaSystem::RunMain() {
  try {
    loadMain();
  } catch (...) {
    LogException("LuaMain");
  }
}

void LuaSystem::Renew() {
  luaEnv = std::make_unique<ScriptEnvironment>();
  // The new environment has no loader yet, and without it RunMain would not find the scripts in
  // the bundles.
  init();
  RunMain();
}

void LuaSystem::shutdown() {
  try {
    luaEnv->Run("require('LuaDispose')", kChunk);
  } catch (...) {
    LogException("LuaDispose");
  }
  // Reached even when LuaDispose fails, so that no operation stays replaced.
  RestoreOperations();
}

void LuaSystem::update(float deltaTime) { luaEnv->Tick(); }

ScriptEnvironment* LuaSystem::getLuaEnv() const { return luaEnv.get(); }

std::optional<std::string> LuaSystem::LuaCustomLoader(std::string& filepath) const {
  const std::string file = filepath + ".lua.txt";
  const auto text = ResourceMgr::Load<TextAsset>("Lua\\" + file);
  if (!text) return std::nullopt;
  filepath = assets::DataFolder() + "/Main/AB/Lua/" + file;
  return text->bytes;
}

}  // namespace QV
