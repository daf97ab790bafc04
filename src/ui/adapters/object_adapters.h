// Small changes of an object for the way it is used.
#pragma once

#include "framework/names.h"

namespace QV {

// Larger for fingers.
class AdapterMobile : public Component {
 public:
  float mobileScale = 1.15f;
  RECORD(AdapterMobile, mobileScale)
  void OnCreate() override;
};

// Stands in the templates of scrolling lists, and has no effect.
class AdapterScrollItem : public Component {
 public:
  RECORD(AdapterScrollItem)
};

// Plays the object's tweens again whenever it is switched on, except those that still run.
class TweenReplayer : public Component {
 public:
  RECORD(TweenReplayer)
  void OnEnable() override;
};

}  // namespace QV
