// Pictures that follow each other without a rig. They stand while their time scale is 0.
#pragma once

#include <functional>
#include <vector>

#include "data/enums/names.h"
#include "engine/core/object.h"
#include "engine/core/patch.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/names.h"

namespace QV {

// Frame after frame on its sprite. Setting stop halts it where it is; it begins anew whenever its object is shown.
class SpriteArrayAnimation : public Component {
 public:
  std::vector<std::shared_ptr<Sprite>> spriteArr;
  float delay = 0;                   // seconds before the first one
  int frameRate = 24;                // a second
  int stayIndex = 0, stayCount = 0;  // one frame that stays for so many more
  bool loop = false;
  bool hasOut = false;  // waits a second at its end, and goes back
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

// The same frames twice; the second time they end with others.
class ComposeArrayAnimation : public SpriteArrayAnimation {
 public:
  std::vector<std::shared_ptr<Sprite>> addtitionArr;
  RECORD(ComposeArrayAnimation, addtitionArr)
  void OnCreate() override;
};

// One animation after the other.
class MultiArrayAnimation : public Component {
 public:
  std::vector<Ref<SpriteArrayAnimation>> animationArr;
  RECORD(MultiArrayAnimation, animationArr)
  void OnEnable() override;
  void OnFixedUpdate() override;

 private:
  std::size_t nowIndex = 0;
};

// On screens
class TextureArrayAnimation : public Component {
 public:
  std::vector<std::shared_ptr<Texture>> textureArr;
  float delay = 0;
  int frameRate = 24;
  bool pingPang = false;  // there and back
  bool Loop = false;
  RECORD(TextureArrayAnimation, textureArr, delay, frameRate, pingPang, Loop)

  bool isPlay = true;
  void Play();
  void Pause();
  void PlayBack();         // from the first one
  float PlayTime() const;  // seconds, once through
  void OnDisable() override;
  void OnFixedUpdate() override;

 private:
  int index = 0;
  bool forward = true;
  float timeCount = 0;
};

// Fades away.
class SpriteAlphaAnimation : public Component {
 public:
  float delay = 0, interval = 0.03f;  // seconds before it begins, and of a step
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

// And looks as somebody does who faces that way.
class SpriteAlphaRoleAnimation : public SpriteAlphaAnimation {
 public:
  std::shared_ptr<Sprite> up, down, leftRight, upOblique, downOblique;
  RECORD(SpriteAlphaRoleAnimation, up, down, leftRight, upOblique, downOblique)
  void Direction(EDirection direction);
};

// Round and round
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

// A row of equal tiles that has no end.
class QVSpriteCycle : public Component {
 public:
  std::vector<Ref<Object>> spriteNodeList;
  float xRange = 0;  // of a tile
  float offset = 0;  // of the row to the left, as a share of it
  RECORD(QVSpriteCycle, spriteNodeList, xRange, offset)
  float Position() const;            // how far the row has gone, in its own units
  void SetPosition(float position);  // in the world's
  void OnCreate() override;

 private:
  float mPosition = 0;
};

// Moves it by where something else is.
class QVSpriteCycleParallax : public Component {
 public:
  Ref<Object> target;
  float factorX = 0;
  RECORD(QVSpriteCycleParallax, target, factorX)
  void OnUpdate() override;
};

}  // namespace QV
