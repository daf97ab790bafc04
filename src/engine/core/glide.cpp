#include "engine/core/glide.h"

#include <algorithm>

#include "engine/core/object.h"

namespace engine {
namespace {

constexpr float kJumpDistance = 1.5f;  // units in one step; no run or flight is that fast

struct Moving {
  const Object* id;
  Ref<Object> object;
  Vec3 place, way, seen;  // all local: the real position, the movement in the last step, the drawn position
};
std::vector<Moving> moving;  // objects that moved in the last step
float left = 0;              // the fraction of each movement that is not drawn yet
bool isSeen = false;

}  // namespace

void glide::Begin() {
  moving.clear();
  isStepping = true;
}

void glide::WillMove(Object& object) { moving.push_back({&object, &object, object.localPosition(), {}, {}}); }

void glide::End() {
  isStepping = false;
  std::ranges::stable_sort(moving, {}, &Moving::id);  // the first move knows the old place
  moving.erase(std::ranges::unique(moving, {}, &Moving::id).begin(), moving.end());
  std::erase_if(moving, [](Moving& one) {
    if (one.object) one.way = one.object->localPosition() - one.place;
    return !one.object || one.way.SquaredLength() > kJumpDistance * kJumpDistance;
  });
}

void glide::SetTime(float sinceLastStep) { left = std::max(1 - sinceLastStep, 0.0f); }

void WithDrawnPositions(const std::function<void()>& run) {
  if (std::exchange(isSeen, true)) return run();
  for (Moving& one : moving) {
    if (!one.object) continue;
    one.place = one.object->localPosition();
    one.object->SetLocalPosition(one.place - one.way * left);
    one.seen = one.object->localPosition();
  }
  run();
  for (const Moving& one : moving)  // an object that `run` itself moved stays there
    if (one.object && one.object->localPosition() == one.seen) one.object->SetLocalPosition(one.place);
  isSeen = false;
}

}  // namespace engine
