// Small components for effects and things in rooms: their size, sorting order, end and movement. The game itself does
// not use ParticleSize, ParticleSortingOrder, AutoHide and DestroyLater: they are for scripts and for templates to
// come.
#pragma once

#include <vector>

#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

// --- Particles

// Scales particles and trails; 1 is their own size. Also scales the object, unless alsoScaleObject is off.
class ParticleSize : public Component {
 public:
  float particleScale = 1;
  bool alsoScaleObject = true;
  RECORD(ParticleSize, particleScale, alsoScaleObject)
  void Init(float newScale);
};

// Adds `sorting` to the particles' own sorting orders, whenever the object is enabled.
class ParticleSortingOrder : public Component {
 public:
  int sorting = 0;
  RECORD(ParticleSortingOrder, sorting)
  void Set(int order);
  void OnCreate() override;
  void OnEnable() override;

 private:
  std::vector<int> selfnum;
};

// Deactivates the effect when its last particle is gone. With stopWhenTimeStop, the particles pause during a time
// stop.
class ParticleDeactive : public Component {
 public:
  bool stopWhenTimeStop = false;
  RECORD(ParticleDeactive, stopWhenTimeStop)
  void OnUpdate() override;
};

// Sets how wide the fire of a gun spreads: its own particles, and "Slash Opposite", "Sparks" and "Sparks Opposite"
// below it.
class FireGunAdjust : public Component {
 public:
  float fixedangle1 = 12, fixedangle2 = 20, burstCount1 = 4, burstCount2 = 10, angleRate = 1;
  RECORD(FireGunAdjust, fixedangle1, fixedangle2, burstCount1, burstCount2, angleRate)
  void Adjust(float newAngleRate);  // 0 keeps the last rate
  void OnEnable() override;
};

// While its particles are paused, it stays at the origin of the world; then it rises a little.
class ParticleMove : public Component {
 public:
  RECORD(ParticleMove)
  void OnUpdate() override;

 private:
  Routine Rise();
  RoutineSlot rising;
};

// The values of a guard's effect, for scripts that show it.
class ShouHuAni : public Component {
 public:
  float size = 10, rotation = 10, lifetime = 10;
  RECORD(ShouHuAni, size, rotation, lifetime)

  float timer = 0;
  bool play = false;
  void Play();
};

// --- Things

class ObjectScale : public Component {
 public:
  RECORD(ObjectScale)
  void Scale(Vec3 value);  // grows from 0 to this scale

 private:
  RoutineSlot growth;
};

class AutoHide : public Component {
 public:
  float activeTime = 3;  // seconds until it hides, each time that it is shown
  RECORD(AutoHide, activeTime)
  void OnEnable() override;
  void OnUpdate() override;

 private:
  float timeCount = 0;
};

class DestroyLater : public Component {
 public:
  float lifetime = 2;
  RECORD(DestroyLater, lifetime)
  void OnCreate() override;
};

// A light that reaches to the hero and a little farther.
class dynamicShadow : public Component {
 public:
  float modiRadius = 0, maxDistance = 0;
  RECORD(dynamicShadow, modiRadius, maxDistance)
  void OnUpdate() override;
};

// Gives waves their own material, and keeps their speed in `num`, for scripts that stop them.
class HaiLangShiTing : public Component {
 public:
  RECORD(HaiLangShiTing)
  float num = 0;
  void OnStart() override;
};

// A boulder that rolls down a slope, again and again. The slope runs from oPoint to xPoint. Between the triggers "起落点"
// and "地面" it falls towards yPoint; after "停止点" it starts again.
class GunShiAni : public Component {
 public:
  float rotateSpeed = 2, angularAcceleration = 0.04f;
  float angle = 1;  // degrees per step, times rotateSpeed
  float axScale = 1, ayScale = 1;
  Ref<Object> bornPoint, oPoint, xPoint, yPoint;
  RECORD(GunShiAni, rotateSpeed, angularAcceleration, angle, axScale, ayScale, bornPoint, oPoint, xPoint,
         yPoint)
  void Restart();
  void OnFixedUpdate() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  Vec2 Towards(const Ref<Object>& point) const;
  bool isFalling = false;
  Vec2 held_;       // its velocity before time stopped
  float rest_ = 0;  // seconds until it starts again; 0 while it rolls
};

}  // namespace QV
