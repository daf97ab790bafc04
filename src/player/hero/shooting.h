// State 91, shooting. Every weapon of the hero has its own state object, chosen by the weapon's item id.
//
// Clip events: MotionAim (the weapon is raised), MotionBasicShooting (the first shot), AttackHit, and MotionEnd (the
// weapon is put away), which ends the state.
#pragma once

#include "player/hero/hero_states.h"

struct EquipTable;

namespace QV {

class Enemy;
class Hero;
struct AttackParam;
struct PlayerPhysics;
struct WeaponInfo;

inline constexpr std::uint32_t kLoadedSound = 121;

// The hero's target within the camera's view: the nearest enemy with a pad or touch, else the place under the
// pointer.
struct Seen {
  Enemy* enemy = nullptr;
  std::optional<Vec3> place;
};
Seen SeenTarget(const Hero& hero);

class VadStateShooting : public HeroStateCombat {
 public:
  std::uint32_t weaponItemId = 0;
  const EquipTable* equipTable = nullptr;  // row of weaponItemId
  EDirection lastAimDirection = {};        // direction of the current aiming motion
  bool firstAimFinished = false;           // the weapon is raised

  void SetAttackData() override;
  void OnStart() override;
  void OnClipEvent(std::string_view name, const Value& argument) override;
  virtual void AimMotion(bool motionEnd);
  virtual void DirectShooting(bool motionShooting);  // fires at once; only the nail gun does
  bool OnAttackButton(bool pressed) override;

  const PlayerPhysics& Shot() const;        // attackData, or an empty row without it
  std::shared_ptr<WeaponInfo> Gun() const;  // the weapon's record in the save; may be null
  virtual bool CheckBullet(int need) const;
  void ConsumeBullet(int bulletNum);
  void TopUp(float time);  // refills a weapon that was put away partly loaded, after `time` seconds
  bool CheckShootingCD(const BasicAttack& attack) const;
  void RecoilForce();

  void PlayAction(int action);           // plays the motion of the current direction
  void HoldAim(int action, bool again);  // plays it when he has turned, or if `again`
  void ShootingMotion(int action);       // plays the motion of a shot, with recoil
  // Sum of the bonuses of weapon, upgrades and state.
  float AttackBonus(const std::string& name, float strengthen);

 private:
  Routine FullBullet(float time, int bulletCapacity);
  RoutineSlot fullBulletRoutine;
};

// Shows the flash, which may be null, at the muzzle of the role's part `gun`.
void MuzzleFlash(Object* flash, const RoleCharacter& role, const std::string& gun);

// Harms the targets. The screen shakes for every enemy hit, and a partner without a target chooses one.
void HarmAndShake(RoleCharacter& shooter, const std::vector<Character*>& targets, const AttackParam& attack,
                  float shake);

// Base of the weapons that aim while their button is held, and fire when it is released.
class VadStateAim : public VadStateShooting {
 public:
  Ref<Enemy> targetEnemy;    // the enemy aimed at; kept for the next time
  bool initAim = false;      // the sight is placed and the weapon drawn
  bool targetFocus = false;  // the sight stays on targetEnemy
  Ref<Object> targetIcon;    // the sight; null for the shield
  bool finishShooting = false;
  Vec2 cameraPosOrigin, cameraOffset;
  bool hideUI = false;
  Vec2 lastMousePos;

  void OnStart() override;
  void MyUpdate() override;
  void OnStop() override;
  void OnDestroy() override;

  virtual void CreateTarget();  // gets the sight from its pool
  virtual void EnableTargetIcon();
  virtual void DrawMotion();
  virtual void AimTarget(bool active);  // every few frames while the button is held; false: put away
  virtual void AimShooting();           // the button was released
  virtual void AimMove(Vec2 posOffset, Vec3 newPos);
  virtual void AimChange();   // the stick is at rest
  virtual void BeAttacked();  // he was hit and keeps aiming

  void InitTarget();
  Vec3 GetTargetPos(bool checkEnemy);
  void ChangeTargetEnemy(Enemy* enemy);
  void AimStickMove(float hl, float vl);
  void AimMoveMouse();
  void TakeTarget(Object* sight);  // may be null
  void ShowState(int state);       // sets the state of the sight
  void TurnTo(Vec3 place);
  void HideUI();
  void HideTarget();

 private:
  Routine HideUILater();
  void ShowUI(bool shown);
  void EndAim();
  float releasedSeconds = 0;  // since the button was last held
};

// Create the states of his weapons, each in a file of its own.
std::unique_ptr<StateSequent> NailGun(), Rifle(), Shield(), DollThrow(), GuardianOath(), SpecialAttack();

}  // namespace QV
