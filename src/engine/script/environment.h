// The Lua environment in which scripts call and replace the game's operations. From a script:
//
//   local original                          -- replaces an operation; returns the original, callable
//   original = patch("QV.PlayerService", "AddExp", function(self, exp)
//     if exp < 100 then return original(self, 2 * exp) end
//   end)
//   patch("QV.PlayerService", "AddExp", nil)             -- restores it
//   patch("QV.Crab", "AddHP", function(self, …) end)     -- an inherited operation: only for this class
//   patch("QV.Timer", "new", function(self, second) end) -- runs after the constructor
//   patch("QV.CharacterModel", "Flash", function(self, seconds)  -- a routine, which can wait:
//     wait(seconds)                                      -- game time; wait(seconds, "real") while paused too
//     nextFrame() fixedStep() endOfFrame()
//     wait(function() return not self:GetStateCombat() end)      -- until it returns true
//     wait(original(self, 1))                            -- until another routine has ended
//   end)
//   self:Run(routine(function() wait(1) end))            -- starts one on a component
//
//   players:AddExp(3)  QV.QVHelper.BoldText("…")         -- operations, static ones too
//   if QV.QVConfig.IsTouchMode() then … end              -- without its brackets it would always be true
//   item.num = item.num + 1                              -- described fields, and all other members in headers:
//   if self.timeCount > 1 then QV.QVConfig.showDebug = true end      -- static members belong to the class
//   local spins, way, angle = object:IsSpinning(0, 0)    -- the result, then the arguments it has written into
//   timer.tick = function() end                          -- replaces all earlier callbacks
//   drop.dropItems[#drop.dropItems + 1] = QV.ItemData{itemId = 5}  -- new records; lists behave like tables
//   OrnamentTable{_id = 70, _attackBuff = 0.5}           -- table rows: without QV., and with underscores
//   local bytes = QV.ByteStreamBuff("…")                 -- other objects: see engine/core/makeable.h
//   for id, info in pairs(save.playerData.infoDic) do … end  -- dictionaries too; set[x] is true when x is in it
//   if player.playerId == QV.EPlayerId["瓦德"] then … end
//   engine.Find("瓦德"):Get("QV.Player")                 -- scene objects: see engine_operations.cpp
//   if alive(player) then … end                          -- false once destroyed; using it then is an error
//
// Of several scripts that replace the same operation, the last one wins, and the log names both.
// For an overloaded operation, the function replaces the overloads with as many parameters as it has itself.
// A function with ... replaces all of them; `original` then always calls the overload that the game called.
// When the function fails, or returns something that does not fit, the original runs instead, unless the
// function has called it already. A routine that fails after its first wait just ends. To return no object on
// purpose, return false.
//
// Pass every argument, even where C++ has a default. Numbers, texts and tables are passed as copies; objects,
// records and their lists by reference. An argument that the operation writes into, listed as &price in its
// PATCHABLE line, is an object, too: price.value is the number or text. It is an error to pass nil where an
// operation needs an object, a number or a place, or to use an unknown name. Do not keep a plain C++ object
// longer than the game does: only classes derived from Lent notice that the object is gone. Main thread only.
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

// An error in a script; the message includes the traceback.
struct ScriptError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A table that scripts use as their own global variables. Empty once the environment has ended.
class ScriptTable {
 public:
  ScriptTable() = default;
  void Set(const std::string& name, const Value& value);
  // Reads a variable. A function can be kept and called later: it logs its errors, and does nothing once the
  // environment has ended.
  Value Get(const std::string& name) const;

 private:
  friend class ScriptEnvironment;
  std::shared_ptr<Reference> table_;
};

// While `forbids` returns true for an object, the operations that scripts call on it do nothing. Keep the
// veto in a static object.
struct ScriptVeto {
  explicit ScriptVeto(bool (*forbids)(const Value& object));
};

class ScriptEnvironment {
 public:
  // Returns the text of a module and replaces `name` by the name of its file. Returns nothing when it has no
  // such module.
  using Loader = std::function<std::optional<std::string>(std::string& name)>;

  ScriptEnvironment();
  ~ScriptEnvironment();  // restores every replaced operation first

  // Adds a loader for the modules that scripts require. Loaders are asked in the order they were added.
  void AddLoader(Loader loader);
  // Creates a table in which scripts can also read the global variables.
  ScriptTable NewTable();
  // Runs a script. Its global variables are those of the table, if one is given; `chunk` is its name in
  // messages. Throws ScriptError.
  Value Run(std::string_view text, const std::string& chunk, const ScriptTable* globals = nullptr);
  // Collects some garbage. Call it once a frame.
  void Tick();

 private:
  std::shared_ptr<Interpreter> lua_;
};

}  // namespace engine
