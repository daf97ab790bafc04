// What the hero throws to draw enemies onto it. Dolls are made ahead, and numbered.
#pragma once

#include "actors/prop_character.h"

namespace QV {

class Doll : public PropCharacter {
 public:
  RECORD(Doll)

  int dollIndex = 0;
  bool explodeFlag = false;   // it has begun to
  float activeTimeCount = 0;  // seconds on the ground
  bool usable = true;         // not from a throw until its slot has cooled down

  void ExplodeImmediately();

  void OnActive() override;
};

}  // namespace QV
