// All active props: things thrown or fired.
#pragma once

#include <vector>

#include "actors/prop_character.h"
#include "framework/singleton.h"

namespace QV {

class Doll;

class PropService : public SingletonComponent<PropService> {
 public:
  RECORD(PropService)

  std::vector<Ref<PropCharacter>> propList;  // in order of activation

  void AddProp(PropCharacter& prop);
  void RemoveProp(PropCharacter& prop);
  void TimeStop(bool IsTimeStop);
  void Resetting();  // called when a room is left

  // The hero's dolls that have not exploded
  std::vector<Doll*> GetActiveDollList();
  Doll* GetEarlestDoll();  // the one that has lain longest; null when none has landed
};
extern template class SingletonComponent<PropService>;

}  // namespace QV
