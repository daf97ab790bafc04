#include "engine/core/patch.h"

#include <map>
#include <unordered_map>

#include "engine/core/reachable.h"

namespace engine {
namespace {

struct Registry {
  std::unordered_map<std::string, std::vector<Operation*>> byName;
  std::unordered_map<std::string, const std::type_info*> owners;
  // Results of earlier searches by class and short name: animation clips search for each of their events.
  std::unordered_map<const std::type_info*, std::map<std::string, std::vector<Operation*>, std::less<>>>
      lookups;
};

Registry& registry() {
  static Registry all;
  return all;
}

// Names an accessor that a class inherits from a template base after the class itself:
// "QV.Single<QV.Bag>.Instance" becomes "QV.Bag.Instance".
std::string OwnName(const std::string& accessor) {
  const std::size_t open = accessor.find('<'), close = accessor.find('>');
  if (close == std::string::npos) return accessor;
  return accessor.substr(open + 1, close - open - 1) + accessor.substr(close + 1);
}

}  // namespace

Operation::Operation(std::string fullName, std::size_t parameters, Value (*thunk)(std::span<const Value>),
                     bool replaceable, std::uint32_t needed, std::uint32_t references, Accepts* accepts,
                     const std::type_info* owner)
    : name(parameters == 0 ? OwnName(fullName) : std::move(fullName)),
      parameters(parameters),
      thunk(thunk),
      replaceable(replaceable),
      needed(needed),
      references(references),
      accepts(accepts),
      owner(owner) {
  registry().byName[name].push_back(this);
  if (owner) registry().owners.emplace(name.substr(0, name.rfind('.')), owner);
  registry().lookups.clear();
}

// This destroys the old patch, maybe during its own Call: patches must allow for that.
void Operation::Replace(std::unique_ptr<Patch> patch) { patch_ = std::move(patch); }

Value Operation::CallOriginal(std::span<const Value> arguments) {
  if (!thunk) return {};
  original_ = patch_ != nullptr;
  try {
    Value result = thunk(arguments);
    if (!std::exchange(original_, false)) return result;
    Routine* routine = nullptr;  // not begun yet: it will look for a patch when it begins
    if (result.To(routine) && routine) return RunOriginal(std::move(*routine));
    return result;
  } catch (...) {
    original_ = false;
    throw;
  }
}

Routine Operation::RunOriginal(Routine routine) {
  original_ = patch_ != nullptr;
  co_await std::move(routine);
}

const std::vector<Operation*>& findOperations(std::string_view name) {
  static const std::vector<Operation*> none;
  const auto found = registry().byName.find(std::string(name));
  return found == registry().byName.end() ? none : found->second;
}

std::vector<Operation*> findOperations(const std::type_info& type, std::string_view name) {
  std::vector<Operation*> all;
  for (const std::string& owner : lineage(type)) {
    const auto& own = findOperations(owner + "." + std::string(name));
    all.insert(all.end(), own.begin(), own.end());
  }
  return all;
}

std::vector<Operation*> nearestOperations(const std::string& owner, const std::string& name) {
  std::vector<Operation*> operations = findOperations(owner + "." + name);
  const std::type_info* type = findClass(owner);
  // A class inside a .cpp may be known only by its operations.
  if (const auto known = registry().owners.find(owner); !type && known != registry().owners.end())
    type = known->second;
  if (!operations.empty() || !type || name == "new") return operations;  // constructors are not inherited
  operations = findOperations(*type, name);
  std::erase_if(operations, [&](const Operation* o) { return o->name != operations[0]->name; });
  return operations;
}

Operation* findOperation(const std::type_info& type, std::string_view name, std::size_t parameters) {
  auto& lookups = registry().lookups[&type];
  auto known = lookups.find(name);
  if (known == lookups.end()) known = lookups.emplace(name, findOperations(type, name)).first;
  for (Operation* operation : known->second)
    if (operation->parameters == parameters) return operation;
  return nullptr;
}

std::vector<const Operation*> allOperations() {
  std::vector<const Operation*> all;
  for (const auto& [name, operations] : registry().byName)
    all.insert(all.end(), operations.begin(), operations.end());
  return all;
}

void RestoreOperations() {
  for (const auto& [name, operations] : registry().byName)
    for (Operation* operation : operations) operation->Replace(nullptr);
}

Operation detail::makeOperation(std::string_view pretty, std::size_t parameters,
                                Value (*thunk)(std::span<const Value>), std::uint32_t needed,
                                std::uint32_t references, Operation::Accepts* accepts,
                                const std::type_info* owner) {
  // g++: "… [with auto Function = &QV::Bag::Add; …", clang++: "… [Function = &QV::Bag::Add, …"
  std::size_t start = pretty.find("Function = ") + 11;
  while (start < pretty.size() && (pretty[start] == '&' || pretty[start] == '(' || pretty[start] == ' '))
    ++start;
  constexpr std::string_view kEnds = ";,])(", kUnnamed = "(anonymous namespace)";
  std::size_t end = pretty.find_first_of(kEnds, start);
  if (pretty.substr(end).starts_with(kUnnamed)) end = pretty.find_first_of(kEnds, end + kUnnamed.size());
  return Operation(scriptName(pretty.substr(start, end - start)), parameters, thunk, true, needed, references,
                   accepts, owner);
}

}  // namespace engine
