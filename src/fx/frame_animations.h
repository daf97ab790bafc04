// Frame animations, without a rig. They pause while the time scale is 0.
#pragma once

#include <functional>
#include <vector>

#include "data/enums/names.h"
#include "engine/core/object.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/names.h"

namespace QV {

// Shows its frames one after the other. `stop` halts it at the present frame. It starts again whenever its object is
// shown.
class SpriteArrayAnimation : public Component {
 public:
  std::vector<std::shared_ptr<Sprite>> spriteArr;
  float delay = 0;                   // seconds before the first one
  int frameRate = 24;                // a second
  int stayIndex = 0, stayCount = 0;  // the frame stayIndex stays for stayCount more frames
  bool loop = false;
  bool hasOut = false;  // waits a second at its end, and plays backwards
  bool destroyWhenStop = false, inactiveWhenStop = false;
  RECORD(SpriteArrayAnimation, spriteArr, delay, frameRate, stayIndex, stayCount, loop, hasOut,
         destroyWhenStop, inactiveWhenStop)

  bool stop = false;
  std::function<void()> endEvent;
  void Stop();
  void ShowFrame();
  void OnEnable() override;
  void OnFixedUpdate() override;

 private:
  void End();
  int index = 0, held = 0;
  bool backward = false;
  float timeCount = 0, delayCount = 0;
};

// Plays its frames twice; the second time, those of addtitionArr replace the last ones.
class ComposeArrayAnimation : public SpriteArrayAnimation {
 public:
  std::vector<std::shared_ptr<Sprite>> addtitionArr;
  RECORD(ComposeArrayAnimation, addtitionArr)
  void OnCreate() override;
};

// Plays several animations, one after the other.
class MultiArrayAnimation : public Component {
 public:
  std::vector<Ref<SpriteArrayAnimation>> animationArr;
  RECORD(MultiArrayAnimation, animationArr)
  void OnEnable() override;
  void OnFixedUpdate() override;

 private:
  std::size_t nowIndex = 0;
};

// Shows its frames on the TextureWidget of a screen.
class TextureArrayAnimation : public Component {
 public:
  std::vector<std::shared_ptr<Texture>> textureArr;
  float delay = 0;
  int frameRate = 24;
  bool pingPang = false;  // plays forwards and backwards in turn
  bool Loop = false;
  RECORD(TextureArrayAnimation, textureArr, delay, frameRate, pingPang, Loop)

  bool isPlay = true;
  void Play();
  void Pause();
  void PlayBack();         // plays from the first frame
  float PlayTime() const;  // seconds that all frames take once
  void OnDisable() override;
  void OnFixedUpdate() override;

 private:
  int index = 0;
  bool forward = true;
  float timeCount = 0;
};

// Fades its sprite out.
class SpriteAlphaAnimation : public Component {
 public:
  float delay = 0, interval = 0.03f;  // seconds before it begins, and between its steps
  float from = 1, to = 0;
  bool loop = false, endHide = false, endRemove = false;
  RECORD(SpriteAlphaAnimation, delay, interval, from, to, loop, endHide, endRemove)

  bool stop = false;
  std::function<void()> endEvent;
  void Reset();
  void Stop();
  void ShowFrame();
  void OnStart() override;
  void OnDisable() override;
  void OnFixedUpdate() override;

 private:
  float now = 1, timeCount = 0;
};

// Fades out a picture of a role, which can face any direction.
class SpriteAlphaRoleAnimation : public SpriteAlphaAnimation {
 public:
  std::shared_ptr<Sprite> up, down, leftRight, upOblique, downOblique;
  RECORD(SpriteAlphaRoleAnimation, up, down, leftRight, upOblique, downOblique)
  void Direction(EDirection direction);
};

// Repeats its frames without end.
class RedFlag : public Component {
 public:
  std::vector<std::shared_ptr<Sprite>> spriteArr;
  float interval = 0.03f;
  RECORD(RedFlag, spriteArr, interval)
  void OnUpdate() override;

 private:
  std::size_t index = 0;
  float timeCount = 0;
};

// An endless row of equal tiles.
class QVSpriteCycle : public Component {
 public:
  std::vector<Ref<Object>> spriteNodeList;
  float xRange = 0;  // width of a tile
  float offset = 0;  // how far the row is moved to the left, as a share of its width
  RECORD(QVSpriteCycle, spriteNodeList, xRange, offset)
  float Position() const;            // how far the row has moved, in local units
  void SetPosition(float position);  // in units of the world
  void OnCreate() override;

 private:
  float mPosition = 0;
};

// Moves the QVSpriteCycle of its object with the x position of the target.
class QVSpriteCycleParallax : public Component {
 public:
  Ref<Object> target;
  float factorX = 0;
  RECORD(QVSpriteCycleParallax, target, factorX)
  void OnUpdate() override;
};

}  // namespace QV
