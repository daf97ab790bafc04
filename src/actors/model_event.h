// On small animated things, such as effects, icons and lifts: what their clips call at the frames that count.
#pragma once

#include "framework/names.h"

namespace QV {

class ModelEvent : public Component {
 public:
  RECORD(ModelEvent)

  void DeactiveOnStop();
  void ShowWordPeng();
  void HideExpress();  // a little face above somebody's head
  void EnterVolatilization();
  void CheckTimeStop();  // all below it stays at this frame while time is stopped

  // Who hides whom about a lift
  void Change_SpriteRendering_Layer_Reduce();  // it is below the walls
  void Change_SpriteRendering_Layer_Add();     // in front, its doors open
  void Change_SpriteRendering_Layer_Add2();    // in front, its doors closed

 private:
  Routine StandStill();
  void SortLift(std::size_t place);
};

}  // namespace QV
