#include "actors/prop_service.h"

#include "player/hero/doll.h"

namespace QV {

void PropService::AddProp(PropCharacter& prop) { propList.push_back(&prop); }

void PropService::RemoveProp(PropCharacter& prop) {
  std::erase_if(propList, [&](const Ref<PropCharacter>& one) { return !one || one == &prop; });
}

void PropService::TimeStop(bool IsTimeStop) {
  // A copy: props that break leave the list.
  for (const Ref<PropCharacter>& prop : std::vector(propList))
    if (prop) prop->TimeStop(IsTimeStop);
}

void PropService::Resetting() { propList.clear(); }

std::vector<Doll*> PropService::GetActiveDollList() {
  std::vector<Doll*> dolls;
  for (const Ref<PropCharacter>& prop : propList)
    if (auto* doll = dynamic_cast<Doll*>(prop.get()); doll && !doll->explodeFlag) dolls.push_back(doll);
  return dolls;
}

Doll* PropService::GetEarlestDoll() {
  Doll* earliest = nullptr;
  for (Doll* doll : GetActiveDollList())
    if (doll->activeTimeCount > (earliest ? earliest->activeTimeCount : 0)) earliest = doll;
  return earliest;
}

}  // namespace QV
