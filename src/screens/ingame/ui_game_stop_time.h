// Shows the gauge of Ke, the drops that fly to it, and the look of the world while time is stopped. PlayerService has
// the rules; the game's screen passes on what has changed.
#pragma once

#include <vector>

#include "data/record_vectors.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "framework/names.h"

namespace QV {

class UIGame;

class UIGameStopTime : public Component {
 public:
  Ref<Object> slotParent;     // gauge for mouse and pad: a glass
  Ref<Object> slotLQ;         // the liquid in the glass
  Ref<Object> full, running;  // glow around the glass
  Ref<Object> sliderParent;   // gauge for touch mode
  Ref<Slider> slider;
  Ref<Label> hitNum;
  RECORD(UIGameStopTime, slotParent, slotLQ, full, running, sliderParent, slider, hitNum)

  void Init(UIGame& screen);
  void Display(bool flag);

  // --- Ke
  void KeRefresh();                                    // also shows the seconds left, while Ke is used
  void KeCollect(const SVector3& from, float amount);  // drops fly from that place in the room to the gauge
  void AddKe(float amount);
  void TimeStopMax();

  // --- Time stop
  void TimeStopStart();
  void TimeStopEnd();    // time is about to go on
  void TimeStopClose();  // time goes on

  // --- Hits that count when time goes on
  int hitCount = 0;
  void DisplayHit(bool flag);  // true: shows the number of hits, from 0 on
  void HitNumberChange();
  void TimeStopHitAddOrReduce(bool add);

  void OnDestroy() override;

 private:
  enum class Glow { None, Full, Running };
  void SetGlow(Glow glow);
  void Freeze();  // turns the room gray
  void Thaw();
  void ShowStoppedTime(bool stopped);
  void ShowTimeLeft();
  void SwitchSound(bool on);
  Routine SliderCange(float to);
  Routine KeGet(Vec3 from, float amount);
  Routine KeMove(Vec3 from, float part);
  Routine FreezeSoon();

  Ref<UIGame> uiGame;
  Vec3 slotLQPos;  // position of slotLQ in the empty glass
  Ref<AudioSource> stopTimeSound;
  struct Replaced {
    Ref<SpriteRenderer> picture;
    std::shared_ptr<Material> material;
  };
  std::vector<Replaced> replaceShaderlistmap;  // gray pictures, and their own materials
  bool shown = false;                          // the screen shows stopped time
  RoutineSlot look_, gauge_;
};

}  // namespace QV
