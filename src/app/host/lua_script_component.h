// A component whose behaviour is a script. The script defines the functions that it needs, in a table of its own:
//
//   function awake()  self:object():SetActive(true) end      -- self is this component
//   function start()  print(player) end                      -- an object of `injections`
//   function update() end
//   function ondestroy() end
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "engine/script/environment.h"
#include "framework/names.h"

namespace QV {

struct Injection : Record {
  std::string name;
  Ref<Object> value;
  RECORD(Injection, name, value)
};

// Works only while LuaSystem is registered.
class LuaScriptComponent : public Component {
 public:
  std::string luaFile;  // without folder and extension
  std::vector<Injection> injections;
  RECORD(LuaScriptComponent, luaFile, injections)

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

  static std::string loadLua(const std::string& filepath);  // empty when there is no such script

 private:
  ScriptTable scriptEnv;
  std::function<void()> luaStart, luaUpdate, luaOnDestroy;
};

}  // namespace QV
