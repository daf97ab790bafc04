// Functions that the clips of small animated things call: effects, icons, lifts.
#pragma once

#include "framework/names.h"

namespace QV {

class ModelEvent : public Component {
 public:
  RECORD(ModelEvent)

  void DeactiveOnStop();
  void ShowWordPeng();
  void HideExpress();  // hides the little face above a head
  void EnterVolatilization();
  void CheckTimeStop();  // during a time stop, pauses all animations below it

  // The drawing order of a lift
  void Change_SpriteRendering_Layer_Reduce();  // behind the walls
  void Change_SpriteRendering_Layer_Add();     // in front, its doors open
  void Change_SpriteRendering_Layer_Add2();    // in front, its doors closed

 private:
  Routine StandStill();
  void SortLift(std::size_t place);
};

}  // namespace QV
