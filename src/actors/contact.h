// Finds whom an attack has touched: an arrow, a blast, a beam. The tag of the attack's object is its camp.
#pragma once

#include <algorithm>
#include <vector>

#include "actors/character.h"
#include "engine/physics/physics.h"

namespace QV {

enum class Contact { None, SameCamp, OtherCamp, Other };

struct Touched {
  Contact kind = Contact::None;
  Character* character = nullptr;  // null for Other
};
// None for untagged colliders and for characters that CanBeReached excludes.
Touched WhoWasTouched(const Object& self, const Collider& other);

// Whether the circle that a character stands on touches a circle on the ground, wherever the head is.
bool IsInCircle(const Character& who, Vec3 middle, float radius);

// Calls `find` for each collider that a cast met. Returns what it finds, each once, in the order of the hits; null is
// left out.
template <class Find>
auto EachOnce(const std::vector<Hit>& hits, Find find) {
  std::vector<decltype(find(std::declval<const Collider&>()))> found;
  for (const Hit& hit : hits) {
    auto* one = hit.collider ? find(*hit.collider) : nullptr;
    if (one && std::find(found.begin(), found.end(), one) == found.end()) found.push_back(one);
  }
  return found;
}

// Remembers who was hit, so that an attack hits everybody only once until Clear.
class HitTargets {
 public:
  bool Add(Character* character);  // false: was hit already
  void Forget(const Character* character);
  void Clear();

  // Calls the attack's Other, SameCamp or DifferentCamp for what it touched; for a character only the first time.
  template <class Attack>
  void Tell(Attack& attack, const Touched& touched, const Collider& other) {
    if (touched.kind == Contact::Other) return attack.Other(other.object().tag, other.object());
    if (touched.kind == Contact::None || !Add(touched.character)) return;
    if (touched.kind == Contact::SameCamp)
      attack.SameCamp(*touched.character);
    else
      attack.DifferentCamp(*touched.character);
  }

 private:
  std::vector<Ref<Character>> hit_;
};

}  // namespace QV
