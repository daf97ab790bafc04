// A missile of an enemy: flies straight and hits the first player on its way; other characters let it pass. Started
// by EnemyStateSkill::Shoot. Its template has the picture as a child, pointing to the right.
#pragma once

#include "actors/prop_character.h"
#include "data/enums/names.h"

namespace QV {

class EnemyMissile : public PropCharacter {
 public:
  // --- Set in the template
  EBuff buff = {};          // given to the player that is hit
  float delay = 0;          // seconds before it flies and can hit
  float turned = 0;         // degrees between the picture and the course
  bool lies = false;        // the picture does not turn with the course
  bool passesWalls = true;  // walls and stairs do not stop it; other objects do
  // Mirrored by its course, so that its upper side stays up; drawn for flying to the left.
  bool flips = false;
  int hits = 1;  // the number of times that one hit counts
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
