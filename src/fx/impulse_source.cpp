#include "fx/impulse_source.h"

namespace QV {

void ImpulseSource::Raise(Vec3 position, Vec3 velocity) { (*Raised())(position, velocity * strength); }

Event<Vec3, Vec3>* ImpulseSource::Raised() {
  static Event<Vec3, Vec3> raised;
  return &raised;
}

}  // namespace QV
