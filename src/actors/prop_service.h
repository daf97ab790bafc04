// Everything that flies about just now.
#pragma once

#include <vector>

#include "actors/prop_character.h"
#include "framework/singleton.h"

namespace QV {

class PropService : public SingletonComponent<PropService> {
 public:
  RECORD(PropService)

  std::vector<Ref<PropCharacter>> propList;  // in the order they began

  void AddProp(PropCharacter& prop);
  void RemoveProp(PropCharacter& prop);
  void TimeStop(bool IsTimeStop);
  void Resetting();  // a room is left
};

}  // namespace QV
