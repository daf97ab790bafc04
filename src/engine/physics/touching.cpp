/*
 * Asks Space what each collider of an object meets and joins the answers into one list without
 * duplicates.
 */
#include "engine/physics/touching.h"

#include <algorithm>

#include "engine/physics/space.h"

namespace engine {

std::vector<Ref<Collider>> Touching(const Object& object) {
  std::vector<Collider*> touching;
  for (Component* component : object.components())
    if (const auto* own = component->As<Collider>())
      Space::Get().EachMeeting(*own, [&](Collider& other) { touching.push_back(&other); });
  std::ranges::sort(touching, {}, &Collider::Serial);
  // Sorting has put equal pointers side by side, as std::unique needs.
  return {touching.begin(), std::unique(touching.begin(), touching.end())};
}

}  // namespace engine
