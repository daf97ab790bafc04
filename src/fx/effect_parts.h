// Small things that effects and things in rooms carry: for their size, their order, their end, and how they move. The game
// itself puts some of them nowhere: ParticleSize, ParticleSortingOrder, AutoHide and DestroyLater are for scripts and for
// templates to come.
#pragma once

#include <vector>

#include "engine/core/object.h"
#include "engine/core/patch.h"
#include "framework/names.h"

namespace QV {

// --- Particles

// Makes them, and trails, larger or smaller; 1 is as they were made. The object goes with them, unless told not to.
class ParticleSize : public Component {
 public:
  float particleScale = 1;
  bool alsoScaleObject = true;
  RECORD(ParticleSize, particleScale, alsoScaleObject)
  void Init(float newScale);
};

// Puts them into somebody's order, each with its own on top. Takes effect when they are shown.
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

// Hides the effect when the last one is gone. It may stand with time.
class ParticleDeactive : public Component {
 public:
  bool stopWhenTimeStop = false;
  RECORD(ParticleDeactive, stopWhenTimeStop)
  void OnUpdate() override;
};

// The fire of a gun: how wide it spreads, with "Slash Opposite", "Sparks" and "Sparks Opposite" below it.
class FireGunAdjust : public Component {
 public:
  float fixedangle1 = 12, fixedangle2 = 20, burstCount1 = 4, burstCount2 = 10, angleRate = 1;
  RECORD(FireGunAdjust, fixedangle1, fixedangle2, burstCount1, burstCount2, angleRate)
  void Adjust(float newAngleRate);  // 0: as before
  void OnEnable() override;
};

// While its particles pause it waits in the middle of the world; then it rises a little.
class ParticleMove : public Component {
 public:
  RECORD(ParticleMove)
  void OnUpdate() override;

 private:
  Routine Rise();
  RoutineSlot rising;
};

// How somebody's guard should look, and since when, for scripts that show it.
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
  void Scale(Vec3 value);  // grows to it from nothing

 private:
  RoutineSlot growth;
};

class AutoHide : public Component {
 public:
  float activeTime = 3;  // seconds, each time that it is shown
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

// Waves with a material of their own: who stills them knows how fast they ran.
class HaiLangShiTing : public Component {
 public:
  RECORD(HaiLangShiTing)
  float num = 0;
  void OnStart() override;
};

// A boulder that rolls down a slope, again and again. The slope runs from oPoint to xPoint, and it falls towards yPoint,
// from "起落点" to "地面". At "停止点" it is over.
class GunShiAni : public Component {
 public:
  float rotateSpeed = 2, angularAcceleration = 0.04f;
  float angle = 1;  // degrees a step, times the speed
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
};

}  // namespace QV
