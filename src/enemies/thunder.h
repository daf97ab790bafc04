// Balls of lightning.
#pragma once

#include <functional>

#include "actors/prop_character.h"

namespace QV {

// Flies straight, after somebody, or as a shield to a friend.
class ThunderBall : public PropCharacter {
 public:
  RECORD(ThunderBall)
  void Shooting(float trackAngle, float speed, float time, const std::shared_ptr<BeAttackParam>& hit);
  void Tracking(Object& target, float speed, float time, const std::shared_ptr<BeAttackParam>& hit);
  // It bears so many hits. One of the two is called, once.
  void Protecting(Character& whom, float speed, int hits, std::function<void()> arrived,
                  std::function<void()> broken);
  void Explode();

  std::string GetModelPath() const override;
  void OnAwake() override;
  void OnUpdate() override;
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void DifferentCamp(Character& character) override;
  void SameCamp(Character& character) override;

 private:
  Routine SetOff(Vec3 speed);
  void Follow(Object& target, float speed, float interval);
  void Resize();
  Ref<Object> trackTarget;  // none: it flies straight
  Vec3 trackTargetPos;
  float moveSpeed = 0, updateTrackTime = 0, trackTimeInterval = 0;
  Ref<Character> ward;  // whose shield it will be
  std::function<void()> arrived, broken;
  int protectCount = 0, protectMax = 0;
};

}  // namespace QV
