// A hero that doors and people notice, but that does nothing by himself.
#pragma once

#include "player/hero/hero.h"

namespace QV {

struct Visitor : Hero {
  RECORD(Visitor)
  void OnCreate() override {}
  void OnStart() override {}
  void OnEnable() override {}
  void OnUpdate() override {}
  void OnFixedUpdate() override {}
  void OnTriggerEnter(Collider&) override {}
  void OnTriggerExit(Collider&) override {}
  void OnDestroy() override {}
};

}  // namespace QV
