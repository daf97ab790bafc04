#include "actors/prop_service.h"

namespace QV {

REGISTER(PropService)

void PropService::AddProp(PropCharacter& prop) {
  PATCHABLE(PropService::AddProp, prop);
  propList.push_back(&prop);
}

void PropService::RemoveProp(PropCharacter& prop) {
  PATCHABLE(PropService::RemoveProp, prop);
  std::erase_if(propList, [&](const Ref<PropCharacter>& one) { return !one || one == &prop; });
}

void PropService::TimeStop(bool IsTimeStop) {
  PATCHABLE(PropService::TimeStop, IsTimeStop);
  for (const Ref<PropCharacter>& prop : std::vector(propList))  // some break, and leave the list
    if (prop) prop->TimeStop(IsTimeStop);
}

void PropService::Resetting() {
  PATCHABLE(PropService::Resetting);
  propList.clear();
}

}  // namespace QV
