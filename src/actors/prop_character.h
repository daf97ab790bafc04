// Something thrown or fired. It disappears when it hits a character of the other camp, or an obstacle other than the
// map itself and stairs.
//
//   Object* arrow = GoCacheService::Instance()->GetGangsterArrow();
//   arrow->SetActive(true);
//   auto* prop = arrow->Get<PropCharacter>();
//   prop->beAttackParam = hit;  prop->liveTime = 2;  prop->Fly(speed);
#pragma once

#include "actors/contact.h"
#include "engine/physics/body.h"

namespace QV {

class PropCharacter : public Character {
 public:
  EPropId propId = {};
  bool autoDestroy = false;  // disappears after liveTime
  RECORD(PropCharacter, propId, autoDestroy)

  float liveTime = 0;                            // seconds; 0 and less: no limit
  float liveTimeCount = 0;                       // seconds since activation, without time stops
  Vec3 angleSpeed;                               // velocity, units a second
  std::shared_ptr<BeAttackParam> beAttackParam;  // the hit that its target receives
  bool validFlag = true;                         // false: it hits nobody
  Ref<Object> model;
  Ref<Body> propRigidbody;

  void Fly(Vec3 speed);

  virtual void OnActive();
  virtual void OnDeactive();
  virtual void DifferentCamp(Character& character);
  virtual void SameCamp(Character& character);
  virtual void Other(const std::string& tag, Object& node);

  std::string GetModelPath() const override;
  int CharacterId() const override;
  std::string CharacterName() const override;
  void OnAwake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnUpdate() override;
  void HandleTriggerEnter(Collider& other) override;
  // Struck during a time stop, it breaks when time goes on.
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void TimeStop(bool isStop) override;

 private:
  void StopTimeEndHarm();
  void SetVelocity(Vec3 speed);
  HitTargets hitTargets;
  Ref<Object> stopTimeHarmEffect, stopTimeHarmRemain;
  bool struck = false;
};

}  // namespace QV
