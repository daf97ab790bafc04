// Shot or thrown by an enemy: flies straight, and hits the first player in its way. Everybody else lets it pass.
// EnemyStateSkill::Shoot sends one off. Its template hangs its picture below, tip to the right.
#pragma once

#include "actors/prop_character.h"
#include "data/enums/names.h"

namespace QV {

class EnemyMissile : public PropCharacter {
 public:
  // --- Set in the template
  EBuff buff = {};          // that whoever it hits gets as well
  float delay = 0;          // seconds before it flies and can hit
  float turned = 0;         // degrees that its picture is off its course
  bool lies = false;        // its picture does not turn with its course
  bool passesWalls = true;  // and stairs; things end it
  bool flips = false;       // keeps its upper side up: it is drawn, and hits, as it flies to the left
  int hits = 1;             // at once
  RECORD(EnemyMissile, buff, delay, turned, lies, passesWalls, flips, hits)

  void Shooting(float angle, float speed, float time, const std::shared_ptr<BeAttackParam>& hit);

  std::string GetModelPath() const override;
  void OnAwake() override;
  void DifferentCamp(Character& character) override;
  void Other(const std::string& tag, Object& node) override;

 private:
  Routine SetOff(Vec3 speed);
};

}  // namespace QV
