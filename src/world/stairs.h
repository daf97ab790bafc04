// Stairs between two floors of a room. The hero climbs them, and the partner appears at the end that he reached.
// Meanwhile the walls of the upper floor are active, and those of the lower floor are not.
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
  EDirection roleDirection = {};              // the hero's direction on the stairs
  std::vector<Ref<Object>> wallUp, wallDown;  // walls of the upper and the lower floor
  RECORD(Stairs, isUSE, roleDirection, wallUp, wallDown)

  Ref<Object> up, down;   // the ends of the stairs
  bool UpOrDown = false;  // the hero came from below
  bool staying = false;   // somebody is on the stairs

  void SwitchPlatformUp();
  void SwitchPlatformDown();  // does nothing while somebody is on the stairs

  void OnCreate() override;
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 private:
  Hero* FindClimber(const Collider& other) const;
  bool IsAbove(const Hero& hero) const;  // he is in the upper half
  void SwitchDownLater();
};

}  // namespace QV
