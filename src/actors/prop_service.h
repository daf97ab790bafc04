// Everything that flies about just now.
#pragma once

#include <vector>

#include "actors/prop_character.h"
#include "framework/singleton.h"

namespace QV {

class Doll;

class PropService : public SingletonComponent<PropService> {
 public:
  RECORD(PropService)

  std::vector<Ref<PropCharacter>> propList;  // in the order they began

  void AddProp(PropCharacter& prop);
  void RemoveProp(PropCharacter& prop);
  void TimeStop(bool IsTimeStop);
  void Resetting();  // a room is left

  // The hero's dolls that have not exploded
  std::vector<Doll*> GetActiveDollList();
  Doll* GetEarlestDoll();  // that has lain there longest; null when none has landed
};

}  // namespace QV
