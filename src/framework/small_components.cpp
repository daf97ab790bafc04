/*
 * Destroys the object after its delay, either by handing the delay to the world or by waiting in a
 * routine of this component.
 */
#include "framework/small_components.h"

#include "engine/core/world.h"

namespace QVFw {

void DestroySelf::OnStart() {
  if (_destroySelfType == 0)
    World::Get().Destroy(Ref<Object>(&object()), _destroySelfTime);
  else
    Run(DelayedDestroySelf());
}

void DestroySelf::InvokeDestroySelf() { Destroy(&object()); }

Routine DestroySelf::DelayedDestroySelf() {
  co_await Seconds{_destroySelfTime};
  InvokeDestroySelf();
}

}  // namespace QVFw
