// Depth in rooms that are seen from the side: things that change when the hero or his partner walks behind, under or past
// them. Each has a trigger.
#pragma once

#include "engine/core/object.h"
#include "engine/graphics/sprite_renderer.h"
#include "framework/names.h"

namespace QV {

class Player;

// Notices the hero and his partner.
class PlayerZone : public Component {
 public:
  RECORD(PlayerZone)
  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;

 protected:
  virtual void Entered(Player& player);
  virtual void Left(Player& player);
  bool IsEmpty() const;  // neither stands in it now
};

// A platform with an aisle below it: one sees who is there, and he walks through what carries the others.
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

// Of three platforms the first one is there from when the hero comes.
class For2_6Platform : public Component {
 public:
  std::vector<Ref<Object>> platform;
  RECORD(For2_6Platform, platform)
  void OnTriggerStay(Collider& other) override;
};

// Stands slanting, from its child "向量起点" to "向量终点": who is on one side of that line is before it, the others behind.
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

// One sees through it.
class ObjectAlpha : public PlayerZone {
 public:
  RECORD(ObjectAlpha)

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;
};

// The same, but it stands before everything else meanwhile, and a second longer.
class ObjectPass : public PlayerZone {
 public:
  RECORD(ObjectPass)

 protected:
  void Entered(Player& player) override;
  void Left(Player& player) override;

 private:
  void Show(float alpha);
};

// Goes behind the hero.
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

// And is solid elsewhere.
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
