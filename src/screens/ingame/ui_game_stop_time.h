// The Ke that stops time, how it flies in, and how the world looks while it stands still. PlayerService has the rules;
// this part shows them, and hears from the game's screen when something changes.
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
  Ref<Object> slotParent;     // a glass, for mouse and pad
  Ref<Object> slotLQ;         // what rises in it
  Ref<Object> full, running;  // glow around the glass
  Ref<Object> sliderParent;   // for fingers
  Ref<Slider> slider;
  Ref<Label> hitNum;
  RECORD(UIGameStopTime, slotParent, slotLQ, full, running, sliderParent, slider, hitNum)

  void Init(UIGame& screen);
  void Display(bool flag);

  // --- Ke
  void KeRefresh();                                    // and, while it is used, the seconds that are left
  void KeCollect(const SVector3& from, float amount);  // from that place in the room
  void AddKe(float amount);
  void TimeStopMax();

  // --- Time stands
  void TimeStopStart();
  void TimeStopEnd();    // it is about to go on
  void TimeStopClose();  // it goes on

  // --- Strikes that will count when time goes on
  int hitCount = 0;
  void DisplayHit(bool flag);  // from none on
  void HitNumberChange();
  void TimeStopHitAddOrReduce(bool add);

  void OnDestroy() override;

 private:
  enum class Glow { None, Full, Running };
  void SetGlow(Glow glow);
  void Freeze();  // the look
  void Thaw();
  void ShowStanding(bool stands);
  void ShowTimeLeft();
  void Sound(bool on);
  Routine SliderCange(float to);
  Routine KeGet(Vec3 from, float amount);
  Routine KeMove(Vec3 from, float part);
  Routine FreezeSoon();

  Ref<UIGame> uiGame;
  Vec3 slotLQPos;  // of the empty glass
  Ref<AudioSource> stopTimeSound;
  struct Replaced {
    Ref<SpriteRenderer> picture;
    std::shared_ptr<Material> material;
  };
  std::vector<Replaced> replaceShaderlistmap;  // what is gray meanwhile
  bool shown = false;                          // time stands, for all that is seen
  RoutineSlot look_, gauge_;
};

}  // namespace QV
