// Stairs between two floors of a room. The hero climbs them, the partner follows him to their end; while somebody is on
// them, the upper floor is solid, and the lower one lets him through.
#pragma once

#include <vector>

#include "data/enums/names.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class Hero;

class Stairs : public Component {
 public:
  bool isUSE = true;
  EDirection roleDirection = {};              // that the hero looks in
  std::vector<Ref<Object>> wallUp, wallDown;  // of the two floors
  RECORD(Stairs, isUSE, roleDirection, wallUp, wallDown)

  Ref<Object> up, down;   // their ends
  bool UpOrDown = false;  // he came from below
  bool staying = false;   // somebody is on them

  void SwitchPlatformUp();
  void SwitchPlatformDown();  // not while somebody is

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  Hero* Climber(const Collider& other) const;
  bool IsAbove(const Hero& hero) const;  // nearer to their upper end
  void SwitchDownLater();
};

}  // namespace QV
