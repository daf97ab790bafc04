// The life and the shield of an enemy, over its head or on a screen. Behind each bar, a shadow shows for a moment what
// was lost, and marks divide it into equal amounts. The template HpShieldSlider has all parts:
//
//   bar->Init(maxHp, maxShield, level);
//   bar->UpdateHPValue(rate);     after a hit: the bar follows at once,
//   bar->ReduceHpDelay(rate);     and its shadow half a second later
#pragma once

#include "engine/core/object.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "framework/names.h"

namespace QV {

class HPShieldSlider : public Component {
 public:
  Ref<SpriteWidget> hp, hpDelay, shield, shieldDelay;
  // These may be missing:
  Ref<Object> dead;           // shown when the life is 0
  Ref<Object> splitTemplate;  // pattern of a mark
  Ref<Label> lv;
  RECORD(HPShieldSlider, hp, hpDelay, shield, shieldDelay, dead, splitTemplate, lv)

  void Init(int hpMax, int shieldMax, int level);  // called once

  // Rates are shares from 0 to 1. Nothing moves while the bar is hidden.
  void UpdateHPValue(float rate);
  void UpdateShieldValue(float rate);
  void ReduceHpDelay(float ratio);
  void ReduceShieldDelay(float rate);
  void ReturnShieldDelay(float rate);  // the shield grows again

  void SetSplit(int max, int splitUnit, int spriteLen, Object* parent);
  Routine ChangeSlider(float rateStart, float rateEnd, Ref<SpriteWidget> slider, float clipTime, float delay);

 private:
  RoutineSlot hpRoutine, hpDelayRoutine, shieldRoutine, shieldDelayRoutine;
};

}  // namespace QV
