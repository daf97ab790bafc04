// Hooks for scripts: empty operations that they may replace.
#pragma once

#include "engine/core/component.h"
#include "framework/names.h"

namespace QV {

class NetSystem;

class NetObserver {
 public:
  static void addObservers(NetSystem* net);  // called when the network starts
};

class NetTest : public Component {
 public:
  RECORD(NetTest)
  void OnLogin();
};

}  // namespace QV
