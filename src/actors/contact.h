// Who was touched by something that hits: an arrow, a blast, a beam. Its own tag is its camp.
#pragma once

#include <vector>

#include "actors/character.h"

namespace QV {

enum class Contact { None, SameCamp, OtherCamp, Other };

struct Touched {
  Contact kind = Contact::None;
  Character* character = nullptr;  // null for Other
};
// Untagged colliders are nobody.
Touched WhoWasTouched(const Object& self, const Collider& other);

// Hits everybody once until it is cleared.
class HitTargets {
 public:
  bool Add(Character* character);  // false: was hit already
  void Forget(const Character* character);
  void Clear();

 private:
  std::vector<Ref<Character>> hit_;
};

}  // namespace QV
