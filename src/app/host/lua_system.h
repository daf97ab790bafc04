// Runs the scripts that come with the asset bundles, and so with updates. They can replace the game's
// operations: see engine/script/environment.h. Registered only when the setup configuration opens it.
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

  void init() override;      // from now on scripts find each other in the bundles
  void loadMain();           // runs the script "LuaMain"; throws ScriptError
  void RunMain();            // the same; errors are logged
  void Renew();              // forgets all scripts, and runs them as they are now
  // Runs "LuaDispose", then restores every operation. Scripts that belong to components still hear of their end.
  void shutdown() override;
  void update(float deltaTime) override;

  ScriptEnvironment* getLuaEnv() const;
  // The text of a module. Its name becomes that of the file, for messages.
  std::optional<std::string> LuaCustomLoader(std::string& filepath) const;

 private:
  std::unique_ptr<ScriptEnvironment> luaEnv;
};

// The classes with operations that scripts can replace, by their full names. Of the engine, scripts see no more
// than it lists for them.
struct HotPatchCfg {
  static std::vector<std::string> by_QV();
  static std::vector<std::string> by_Lodra();
};

}  // namespace QV
