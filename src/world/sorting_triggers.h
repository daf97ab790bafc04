// Zones that change the sorting order or transparency of objects while the hero or his partner is behind, below or
// beside them. Each needs a trigger.
#pragma once

#include "engine/core/object.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/names.h"

namespace QV {

class Player;

// Base of these zones: detects the hero and his partner.
class PlayerZone : public Component {
 public:
  RECORD(PlayerZone)
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 protected:
  virtual void Entered(Player& player);
  virtual void Left(Player& player);
  bool IsEmpty() const;  // neither of them is in the zone
};

// A platform with an aisle below it. While the hero is there, its parts let him pass, and the platform is transparent. It
// stays so until his partner has left, too.
class ObjPlatform : public PlayerZone {
 public:
  Ref<Object> stairTrigger, lamp, box, stairFobidden;
  RECORD(ObjPlatform, stairTrigger, lamp, box, stairFobidden)
  void OnStart() override;
  void OnTriggerStay(Collider& other) override;

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;

 private:
  void LetPass(bool pass);
  Ref<SpriteRenderer> platformSprite, boxSprite;
  int defaultPlatformOrder = 0, defaultBoxOrder = 0;
};

// Once the hero has come, only the first of the platforms is active.
class For2_6Platform : public Component {
 public:
  std::vector<Ref<Object>> platform;
  RECORD(For2_6Platform, platform)
  void OnTriggerStay(Collider& other) override;
};

// An object that stands at an angle, along the line from its child "向量起点" to "向量终点". Characters on one side of the
// line are drawn in front of it, those on the other side behind it.
class ObjChangeRoleSortOrder : public PlayerZone {
 public:
  bool isForwardSlash = false;
  Ref<SpriteRenderer> mySR;
  RECORD(ObjChangeRoleSortOrder, isForwardSlash, mySR)
  void OnTriggerStay(Collider& other) override;

 protected:
  void Left(Player& player) override;

 private:
  float SideOf(const Object& player) const;
};

// Becomes transparent while somebody is in the zone.
class ObjectAlpha : public PlayerZone {
 public:
  RECORD(ObjectAlpha)

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;
};

// The same, but it is also drawn in front of everything, and stays so for another second.
class ObjectPass : public PlayerZone {
 public:
  RECORD(ObjectPass)

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;

 private:
  void Show(float alpha);
};

// Drawn behind the hero while he is in the zone.
class changeSort : public PlayerZone {
 public:
  RECORD(changeSort)
  void OnStart() override;

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;

 private:
  Ref<SpriteRenderer> mySR;
  int defaultOrder = 0;
};

// The same, with another collider meanwhile.
class colliderSwitch : public PlayerZone {
 public:
  Ref<Collider> defaultCollider, changedCollider;
  Ref<SpriteRenderer> mySR;
  RECORD(colliderSwitch, defaultCollider, changedCollider, mySR)

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;

 private:
  void Switch(bool behind);
};

}  // namespace QV
