/*
 * Sorts what an attack touches into camps by comparing tags, and remembers the characters already
 * hit. HitTargets::Tell joins the two: it passes on a character when Add accepts it for the first
 * time.
 */
#include "actors/contact.h"

namespace QV {

Touched WhoWasTouched(const Object& self, const Collider& other) {
  const std::string& tag = other.object().tag;
  if (tag == "Untagged") return {};
  auto* character = other.object().InParents<Character>();
  if (character && !character->CanBeReached()) return {};
  // A thing with the attack's own tag but no character above it counts as not touched.
  if (tag == self.tag) return character ? Touched{Contact::SameCamp, character} : Touched{};
  return {character ? Contact::OtherCamp : Contact::Other, character};
}

bool IsInCircle(const Character& who, Vec3 middle, float radius) {
  // With radius 2 and a body of 0.5, a distance of exactly 2.5 still touches.
  return Distance(middle, who.object().position()) <= radius + who.GetColliderRadius(false);
}

bool HitTargets::Add(Character* character) {
  PATCHABLE(HitTargets::Add, character);
  if (std::find(hit_.begin(), hit_.end(), character) != hit_.end()) return false;
  hit_.push_back(character);
  return true;
}

// Lets the same attack hit this one character again, while Clear does so for all.
void HitTargets::Forget(const Character* character) {
  PATCHABLE(HitTargets::Forget, character);
  std::erase_if(hit_, [&](const Ref<Character>& one) { return one == character; });
}

void HitTargets::Clear() { hit_.clear(); }

}  // namespace QV
