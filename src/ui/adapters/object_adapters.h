// Components that make small changes to their object.
#pragma once

#include "framework/names.h"

namespace QV {

// Enlarges the object in touch mode.
class AdapterMobile : public Component {
 public:
  float mobileScale = 1.15f;
  RECORD(AdapterMobile, mobileScale)
  void OnCreate() override;
};

// Part of the templates of scrolling lists, without effect.
class AdapterScrollItem : public Component {
 public:
  RECORD(AdapterScrollItem)
};

// Replays the object's finished tweens whenever it is enabled.
class TweenReplayer : public Component {
 public:
  RECORD(TweenReplayer)
  void OnEnable() override;
};

}  // namespace QV
