// Runs the scripts in the asset bundles, which updates can change. They can replace the game's operations: see
// engine/script/environment.h. Registered only when SetupConfig::openHotfix is set.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/script/environment.h"
#include "framework/singleton.h"
#include "framework/sub_system.h"

namespace QV {

class LuaSystem : public SingletonNewFirst<LuaSystem>, public IGameSubSystem {
 public:
  LuaSystem();

  void init() override;  // lets scripts load each other from the bundles
  void loadMain();       // runs the script "LuaMain"; throws ScriptError
  void RunMain();        // the same; errors are logged
  void Renew();          // reloads all scripts and runs them
  // Runs "LuaDispose", then restores every operation. Scripts of components still get their ondestroy.
  void shutdown() override;
  void update(float deltaTime) override;

  ScriptEnvironment* getLuaEnv() const;
  // Returns the text of a module. Changes `filepath` from the module's name to that of its file, for messages.
  std::optional<std::string> LuaCustomLoader(std::string& filepath) const;

 private:
  std::unique_ptr<ScriptEnvironment> luaEnv;
};

// The full names of the classes with operations that scripts can replace. Of the engine, scripts can use only what it
// lists for them.
struct HotPatchCfg {
  static std::vector<std::string> by_QV();
  static std::vector<std::string> by_Lodra();
};

}  // namespace QV
