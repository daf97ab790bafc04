// Who was touched by something that hits: an arrow, a blast, a beam. Its own tag is its camp.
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
// Untagged colliders are nobody, and so is who cannot be reached.
Touched WhoWasTouched(const Object& self, const Collider& other);

// Whether half his body at least stands in a circle that is drawn on the ground, wherever his head is.
bool StandsIn(const Character& who, Vec3 middle, float radius);

// What the question finds at the colliders that a cast met, each once, in the order of the hits. It may find nothing.
template <class Find>
auto EachOnce(const std::vector<Hit>& hits, Find find) {
  std::vector<decltype(find(std::declval<const Collider&>()))> found;
  for (const Hit& hit : hits) {
    auto* one = hit.collider ? find(*hit.collider) : nullptr;
    if (one && std::find(found.begin(), found.end(), one) == found.end()) found.push_back(one);
  }
  return found;
}

// Hits everybody once until it is cleared.
class HitTargets {
 public:
  bool Add(Character* character);  // false: was hit already
  void Forget(const Character* character);
  void Clear();

  // Tells an attack what it touched there.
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
