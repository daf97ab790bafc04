// State 91: a weapon that shoots. Each of the hero's has its own object of that state; the item's number chooses it.
//
// Clips say what happens: MotionAim when the weapon is up, MotionBasicShooting for a first shot, AttackHit, and MotionEnd
// when it has been put away, which ends the state.
#pragma once

#include "player/hero/hero_states.h"

struct EquipTable;

namespace QV {

class Enemy;
class Hero;
struct AttackParam;
struct PlayerPhysics;
struct WeaponInfo;

// What he means in his view: with a pad or fingers the nearest enemy, else the place under the pointer.
struct Seen {
  Enemy* enemy = nullptr;
  std::optional<Vec3> place;
};
Seen SeenTarget(const Hero& hero);

class VadStateShooting : public HeroStateCombat {
 public:
  std::uint32_t weaponItemId = 0;
  const EquipTable* equipTable = nullptr;  // of that item
  EDirection lastAimDirection = {};        // that he was last seen to aim in
  bool firstAimFinished = false;           // the weapon is up

  void SetAttackData() override;
  void OnStart() override;
  void OnClipEvent(std::string_view name, const Value& argument) override;
  virtual void AimMotion(bool motionEnd);
  virtual void DirectShooting(bool motionShooting);  // fires at once; only the nail gun can
  bool OnAttackButton(bool pressed) override;

  const PlayerPhysics& Shot() const;        // attackData; an empty one without
  std::shared_ptr<WeaponInfo> Gun() const;  // what the save knows of it; may be null
  virtual bool CheckBullet(int need) const;
  void ConsumeBullet(int bulletNum);
  void TopUp(float time);  // put away with something left, it is full again after so long
  bool CheckShootingCD(const BasicAttack& attack) const;
  void RecoilForce();

  void PlayAction(int action);                                   // a motion by where he faces
  void HoldAim(int action, bool again);                          // the same once he has turned, or again
  void ShootingMotion(int action);                               // that of a shot, which pushes him back
  void MuzzleFlash(Object* flash, const std::string& gun);       // at the end of that part of his
  float AttackBonus(const std::string& name, float strengthen);  // of the weapon, its making and this state

 private:
  Routine FullBullet(float time, int bulletCapacity);
  RoutineSlot fullBulletRoutine;
};

// A shot lands: the screen shakes with every enemy that it harms, and the partner may turn to them.
void HarmAndShake(RoleCharacter& shooter, const std::vector<Character*>& targets, const AttackParam& attack,
                  float shake);

// Weapons that are aimed, as long as their button is held, and fire when it is let go.
class VadStateAim : public VadStateShooting {
 public:
  Ref<Enemy> targetEnemy;    // that he has in his sights; it is still there the next time
  bool initAim = false;      // the sight was placed, and the weapon drawn
  bool targetFocus = false;  // the sight stays on targetEnemy
  Ref<Object> targetIcon;    // the sight; the shield has none
  bool finishShooting = false;
  Vec2 cameraPosOrigin, cameraOffset;
  bool hideUI = false;
  Vec2 lastMousePos;

  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
  void OnDestroy() override;

  virtual void CreateTarget();  // takes the sight
  virtual void EnableTargetIcon();
  virtual void DrawMotion();
  virtual void AimTarget(
      bool active);            // every few frames while the button is held; false puts the weapon away
  virtual void AimShooting();  // it is let go
  virtual void AimMove(Vec2 posOffset, Vec3 newPos);
  virtual void AimChange();   // the stick rests
  virtual void BeAttacked();  // and was not thrown off his aim

  void InitTarget();
  Vec3 GetTargetPos(bool checkEnemy);
  void ChangeTargetEnemy(Enemy* enemy);
  void AimStickMove(float hl, float vl);
  void AimMoveMouse();
  void TakeTarget(Object* sight);  // may be null
  void ShowState(int state);       // of the sight
  void TurnTo(Vec3 place);
  void HideUI();
  void HideTarget();

 private:
  Routine HideUILater();
  void ShowUI(bool shown);
  void LeaveSight();
  float untended = 0;  // seconds that nobody has held the button
};

// His weapons, each in a file of its own; for his table of states
std::unique_ptr<StateSequent> NailGun(), Rifle(), Shield(), DollThrow(), GuardianOath(), SpecialAttack();

}  // namespace QV
