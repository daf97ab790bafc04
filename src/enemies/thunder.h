// Balls of lightning.
#pragma once

#include <functional>

#include "actors/prop_character.h"

namespace QV {

// Flies straight, follows a player, or carries a shield to another enemy.
class ThunderBall : public PropCharacter {
 public:
  RECORD(ThunderBall)
  void Shooting(float trackAngle, float speed, float time, const std::shared_ptr<BeAttackParam>& hit);
  void Tracking(Object& target, float speed, float time, const std::shared_ptr<BeAttackParam>& hit);
  // Bears `hits` hits on its way. Either `arrived` or `broken` is called, once.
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
  Ref<Object> trackTarget;  // null: it flies straight
  Vec3 trackTargetPos;
  float moveSpeed = 0, updateTrackTime = 0, trackTimeInterval = 0;
  Ref<Character> ward;  // the character that gets the shield; null: the ball is an attack
  std::function<void()> arrived, broken;
  int protectCount = 0, protectMax = 0;
};

}  // namespace QV
