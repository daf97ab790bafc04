// The Lua environment in which scripts call and replace the game's operations. From a script:
//
//   local original                          -- replaces an operation; returns the original, callable
//   original = patch("QV.PlayerService", "AddExp", function(self, exp)
//     if exp < 100 then return original(self, 2 * exp) end
//   end)
//   patch("QV.PlayerService", "AddExp", nil)             -- restores it
//   patch("QV.Crab", "AddHP", function(self, …) end)     -- what a class inherits: for its objects alone
//   patch("QV.Timer", "new", function(self, second) end) -- runs after the constructor
//   patch("QV.CharacterModel", "Flash", function(self, seconds)  -- a routine, which can wait:
//     wait(seconds)                                      -- game time; wait(seconds, "real") while paused too
//     nextFrame() fixedStep() endOfFrame()
//     wait(function() return not self:GetStateCombat() end)      -- until it is so
//     wait(original(self, 1))                            -- for another routine
//   end)
//   self:Run(routine(function() wait(1) end))            -- starts one on a component
//
//   players:AddExp(3)  QV.QVHelper.BoldText("…")         -- operations, static ones too
//   item.num = item.num + 1                              -- described fields, and whatever else a header names:
//   if self.timeCount > 1 then QV.QVConfig.showDebug = true end      -- static ones belong to the class
//   local spins, way, angle = object:IsSpinning(0, 0)    -- the result, then what it wrote into its arguments
//   timer.tick = function() end                          -- takes the place of the callbacks that were there
//   drop.dropItems[#drop.dropItems + 1] = QV.ItemData{itemId = 5}  -- new records; lists behave like tables
//   OrnamentTable{_id = 70, _attackBuff = 0.5}           -- rows of tables: no QV., and underscores
//   local bytes = QV.ByteStreamBuff("…")                 -- other objects: see engine/core/makeable.h
//   for id, info in pairs(save.playerData.infoDic) do … end  -- as do dictionaries; set[x] tells whether x is in it
//   if player.playerId == QV.EPlayerId["瓦德"] then … end
//   engine.Find("瓦德"):Get("QV.Player")                 -- scene objects: see engine_operations.cpp
//   if alive(player) then … end                          -- false once destroyed; using it then is an error
//
// An overloaded operation is replaced where the function's parameters are as many as its own; with ... it replaces
// all of them, and the original is each time the one that was called. When the function fails, or returns nil where an
// object is wanted, the original does its work, unless the function had called it already; of a routine that had
// waited before, the rest is left out. A function that means to return no object returns false.
//
// Every argument has to be given, also where C++ has a default. Numbers, texts and tables are handed on as copies;
// objects, records and their lists as themselves. What an operation writes into, and lists in its PATCHABLE line as
// &price, is an object too: price.value is the number or text. nil where an operation needs an object is an error, as
// is a name that nobody knows. A plain object that the game only lends stays valid no longer than in the game; only
// those that derive from Lent notice. Main thread only.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/value.h"

namespace engine {

class Interpreter;
class Reference;

// What went wrong in a script, with its traceback.
struct ScriptError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A table that scripts use as their own global variables. Of an environment that has ended: empty.
class ScriptTable {
 public:
  ScriptTable() = default;
  void Set(const std::string& name, const Value& value);
  // A function comes as one that can be kept: it logs its errors, and does nothing once the environment has
  // ended.
  Value Get(const std::string& name) const;

 private:
  friend class ScriptEnvironment;
  std::shared_ptr<Reference> table_;
};

// While it says yes, whatever a script calls on such an object does nothing. Keep it in a static object.
struct ScriptVeto {
  explicit ScriptVeto(bool (*forbids)(const Value& object));
};

class ScriptEnvironment {
 public:
  // Gives the text of a module, and puts the name of its file in the place of the module's; or nothing.
  using Loader = std::function<std::optional<std::string>(std::string& name)>;

  ScriptEnvironment();
  ~ScriptEnvironment();  // restores every replaced operation first

  // Asked in turn when a script requires a module.
  void AddLoader(Loader loader);
  // A new table that also shows the global variables.
  ScriptTable NewTable();
  // Runs a text, whose global variables are those of the table if one is given. The chunk's name stands in
  // messages. Throws ScriptError.
  Value Run(std::string_view text, const std::string& chunk, const ScriptTable* globals = nullptr);
  // Housekeeping, once a frame.
  void Tick();

 private:
  std::shared_ptr<Interpreter> lua_;
};

}  // namespace engine
