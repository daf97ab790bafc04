/*
 * Checks scripts and pool templates against the operations, types and assets that the program
 * itself knows. A script is compiled but not run, then searched line by line for patches of
 * operations that cannot be replaced; the first fault ends the check with a DataError. Faults in
 * pools are logged instead, so one run can report several: first for the catalogue built from
 * POOLS, then for the pools from QV::AllPools.
 */
#include "pack/code.h"

#include <algorithm>
#include <regex>
#include <sstream>

#include "actors/prop_character.h"
#include "data/enums/characters.h"
#include "engine/assets/assets.h"
#include "engine/assets/described_json.h"
#include "engine/assets/template.h"
#include "engine/core/patch.h"
#include "engine/script/environment.h"
#include "fx/pool.h"
#include "fx/pool_catalogue.h"

namespace pack {

using engine::DataError;

namespace {

// The templates of object pools, each with the component that the game's code needs on it.
constexpr std::pair<const char*, std::string_view> kCatalogue[] = {
#define POOL(getter, folder, path, component, ...) {path, #component},
    POOLS(POOL)
#undef POOL
};

// The short names of a class's replaceable operations, sorted.
std::vector<std::string> OperationsOf(const std::string& owner) {
  std::vector<std::string> names;
  // The dot keeps out classes whose names merely begin alike: for Hero, "Hero.Jump" gives Jump,
  // while "HeroPart.Jump" is passed over.
  for (const engine::Operation* operation : engine::allOperations())
    if (operation->replaceable && operation->name.starts_with(owner + "."))
      names.push_back(operation->name.substr(owner.size() + 1));
  std::ranges::sort(names);
  return names;
}

}  // namespace

void CheckScript(const std::string& script) {
  engine::ScriptEnvironment lua;
  engine::ScriptTable globals = lua.NewTable();
  globals.Set("script", script);
  // On success load returns just the function, so select(2, …) yields nothing. On failure it
  // yields the message, which begins with a colon because the chunk name "=" is empty; substr(1)
  // drops that colon.
  const engine::Value fault = lua.Run("return select(2, load(script, '='))", "CheckScript", &globals);
  if (fault.text()) throw DataError("line " + fault.text()->substr(1));  // ":2: unexpected symbol near …"

  static const std::regex kPatch(R"re(\bpatch\(\s*"([^"]+)"\s*,\s*"([^"]+)")re");
  std::istringstream lines(script);
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    // Without a comment mark find gives npos, and min keeps the whole line.
    line.resize(std::min(line.find("--"), line.size()));
    for (std::sregex_iterator patch(line.begin(), line.end(), kPatch), end; patch != end; ++patch) {
      const std::string owner = (*patch)[1], name = (*patch)[2];
      const auto meant = engine::nearestOperations(owner, name);
      // One replaceable match is enough; an empty result counts as a miss.
      if (std::ranges::any_of(meant, &engine::Operation::replaceable)) continue;
      throw DataError(
          "there is no operation " + name + " in " + owner + engine::Known(name, OperationsOf(owner)),
          "line " + std::to_string(number));
    }
  }
}

void CheckPools(const std::set<std::string>& assets) {
  const auto check = [&](const std::string& path, const std::string& component) {
    const std::string shown = "the pool of " + path + ": ";
    if (!assets.contains(path)) return engine::LogError(shown + "there is no such template");
    const auto pattern = engine::assets::Load<engine::Template>(path);
    const engine::Object* made = pattern ? pattern->prototype() : nullptr;
    if (!made) return;
    const engine::RecordType* type = engine::findTypeByShortName(component);
    // A component name without a known type fits no part, so the pool is reported.
    const auto fits = [&](const engine::Component* part) { return type && part->type().Is(*type); };
    if (!component.empty() && std::ranges::none_of(made->components(), fits))
      return engine::LogError(shown + "it has no " + component + ", which its code looks for");
    const auto* thrown = made->Get<QV::PropCharacter>();
    if (thrown && !made->Get<engine::Body>()) engine::LogError(shown + "it has no Body: it could not fly");
    if (thrown && !made->FirstInChildren<engine::Collider>(true))
      engine::LogError(shown + "it has no collider: it would hit nobody");
    // Only a prop character with a propId needs a model among the assets.
    if (!thrown || thrown->propId == QV::EPropId::None) return;
    const std::string model = engine::NormalPath(thrown->GetModelPath());
    if (!assets.contains(model)) engine::LogError(shown + "there is no " + model + " for its propId");
  };
  // The macro made the component a string, hence these comparisons with words. For "Object" an
  // empty name is passed, which turns off the search for a component.
  for (const auto& [path, component] : kCatalogue)
    if (component != "NotShipped") check(path, component == "Object" ? "" : std::string(component));
  for (const QV::Pool* pool : QV::AllPools()) check(pool->path, pool->component);
}

}  // namespace pack
