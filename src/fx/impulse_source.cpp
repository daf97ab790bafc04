#include "fx/impulse_source.h"

namespace QV {

REGISTER(ImpulseSource)

void ImpulseSource::Raise(Vec3 position, Vec3 velocity) {
  PATCHABLE(ImpulseSource::Raise, position, velocity);
  (*Raised())(position, velocity * strength);
}

Event<Vec3, Vec3>* ImpulseSource::Raised() {
  PATCHABLE_STATIC(ImpulseSource::Raised);
  static Event<Vec3, Vec3> raised;
  return &raised;
}

}  // namespace QV
