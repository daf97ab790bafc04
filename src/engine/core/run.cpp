#include "engine/core/run.h"

#include <vector>

#include "engine/core/patch.h"
#include "engine/core/world.h"

namespace engine {
namespace {

std::vector<std::function<void()>>& resets() {
  static std::vector<std::function<void()>> all;
  return all;
}

}  // namespace

void PerRun::Add(std::function<void()> reset) { resets().push_back(std::move(reset)); }

void ResetAll() {
  RestoreOperations();
  ResetWorld();
  for (const auto& reset : resets()) reset();
}

}  // namespace engine
