// Where scripts join in: the operations are empty and there to be replaced.
#pragma once

#include "engine/core/component.h"
#include "framework/names.h"

namespace QV {

class NetSystem;

class NetObserver {
 public:
  static void addObservers(NetSystem* net);  // when the network begins
};

class NetTest : public Component {
 public:
  RECORD(NetTest)
  void OnLogin();
};

}  // namespace QV
