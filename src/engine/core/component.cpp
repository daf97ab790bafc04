/*
 * Connects a component to its surroundings: switching it on or off goes through its object's
 * Refresh, routines go through the World, and messages reach a named operation or else OnMessage.
 */
#include "engine/core/component.h"

#include "engine/core/log.h"
#include "engine/core/patch.h"
#include "engine/core/world.h"

namespace engine {

// Numbers end at 1023, so that they can index isA. Later classes share 0, for which As keeps no
// result.
std::uint16_t detail::newClassNumber() {
  static std::uint16_t last = 0;
  return last + 1u < kMaxClasses ? ++last : 0;
}

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (object_) object_->Refresh(*this);
}

Running Component::Run(Routine routine) {
  if (!Alive() || !object_->active()) {
    Log("A routine was started on an inactive object: " + object_->name, LogType::Error);
    return {};
  }
  hasRoutines_ = true;
  return World::Get().routines().Run(this, std::move(routine));
}

void Component::StopRoutines() {
  if (std::exchange(hasRoutines_, false)) World::Get().routines().StopAll(this);
}

void Component::Receive(std::string_view message, const Value& argument) {
  // The component itself is the first argument, so an operation without parameters is looked up
  // with a count of one.
  const Value arguments[] = {Value(this), argument};
  if (Operation* plain = findOperation(typeid(*this), message, 1))
    plain->Call({arguments, 1});
  else if (Operation* with = findOperation(typeid(*this), message, 2))
    with->Call({arguments, 2});
  else
    OnMessage(message, argument);
}

void Component::LogFault() const { LogException(type().name); }

}  // namespace engine
