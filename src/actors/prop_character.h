// Something thrown or fired: flies, hits everybody of the other camp once, and is gone.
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
  bool autoDestroy = false;  // whether its time counts
  RECORD(PropCharacter, propId, autoDestroy)

  float liveTime = 0;                            // seconds; 0 and less: no limit
  float liveTimeCount = 0;                       // since it is shown, while time was not stopped
  Vec3 angleSpeed;                               // where it flies, units a second
  std::shared_ptr<BeAttackParam> beAttackParam;  // what it does to whom it hits
  bool validFlag = true;                         // else it touches nobody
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
  void BeATK(
      const std::shared_ptr<BeAttackParam>& hit) override;  // struck while time is stopped: breaks afterwards
  void TimeStop(bool isStop) override;

 private:
  void StopTimeEndHarm();
  void SetVelocity(Vec3 speed);
  HitTargets hitTargets;
  Ref<Object> stopTimeHarmEffect, stopTimeHarmRemain;
  bool struck = false;
};

}  // namespace QV
