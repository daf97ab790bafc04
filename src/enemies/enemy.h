// A character that fights the player's side. Its numbers come from the enemy tables, its attacks from the character
// configuration. What is special about a kind stands in the kind's own file, in roster.
#pragma once

#include "actors/role_character.h"
#include "data/characters/attributes.h"
#include "data/enums/names.h"
#include "data/tables/characters.h"
#include "ui/hud/qv_number.h"

namespace engine {
class LineRenderer;
class SpriteRenderer;
}  // namespace engine

namespace QV {

class EnemyBuff;
class HPShieldSlider;

struct EnemyAttribute : RoleAttribute {
  int Ke = 0, KeBase = 0;  // a shield that takes harm first
  float KeDETBase = 0;     // only told
  RECORD(EnemyAttribute, Ke, KeBase, KeDETBase)

  float GetKeRatio() const;  // 0 for who never had a shield
  void FullKe();
};

struct EnemyInfo : RoleInfo {
  EnemyAttribute attr;
  std::optional<EnemyTableFix> table;  // none for who has no rows
  RECORD(EnemyInfo, attr)

  // Without rows in the tables it has one point of life.
  static std::shared_ptr<EnemyInfo> Create(int characterId, int level, float hpKeRate);
};

// A hit that was taken while time was stopped. It hurt at once, and shows afterwards.
struct HarmStopTime : Record {
  int harm = 0;
  EBloodColor harmColor = {};
  float hpRatio = 0;  // what was left of its life; below 0 nothing but the marks is shown
  float beAttackedMove = 0;
  bool isCRIT = false;
  Ref<Object> effectGo, effectRemain;
  RECORD(HarmStopTime, harm, harmColor, hpRatio, beAttackedMove, isCRIT, effectGo, effectRemain)

  void PlayEffect();  // its marks go
};

// The sum that grows with each of them.
struct HarmAccumulation : Record {
  int harm = 0;
  std::vector<Ref<Object>> numGos;  // its digits
  RECORD(HarmAccumulation, harm, numGos)
};

class Enemy : public RoleCharacter {
 public:
  // --- Set in the template
  EEnemyId enemyId = {};
  float choosePosY = 0;            // of the ring that shows the partner's target
  bool hasBeAttackedShake = true;  // a hit shakes it, and not only its bar
  Vec3 beAttackEffectOffset;       // where hits show
  std::uint32_t hitSound = 0;      // of its skills that have none of their own
  RECORD(Enemy, enemyId, choosePosY, hasBeAttackedShake, beAttackEffectOffset, hitSound)

  virtual bool IsBonus() const;  // nobody has to beat it

  // --- Set by who makes it, before it starts
  int movePoint = -1;  // which of the room's enemies it is; -1: none of them
  int level = 1;
  float hpKeRate = 0;           // share of its life and shield that it lacks from the start
  bool ignoreCounting = false;  // the room can be left while it lives
  float buffPosX = 3.2f;        // of the row of buffs, from its head
  std::string miniMapIconPath = "Prefabs\\MapIco\\Enemy";

  // --- Who it is
  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  static const StateTable kBaseStates;
  const StateTable& States() const override;
  // The row itself: enemies of a kind share its cooldown, and each who has used it counts it down.
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  using RoleCharacter::CheckAttackCD;
  void CheckAttackCD() override;
  bool ForbiddenStateChange(ERoleState newState) override;
  void SetSequentState(ERoleState state, const StartData& data = {}) override;

  std::shared_ptr<EnemyInfo> info;  // null until it starts
  RoleAttribute* GetAttribute() const override;
  RoleInfo* GetInfo() const override;

  // --- Whom it attacks. These give null when nobody is in the battle area.
  virtual RoleCharacter* GetATKTarget(bool excludeNowTarget);
  virtual RoleCharacter* ChooseATKTarget(
      const std::vector<RoleCharacter*>& players);  // the nearer of the first two
  RoleCharacter* GetATKTargetRandom();
  Enemy* GetSupportTarget();  // whom it helps: who is hurt most, else who is near, else itself

  // --- Being hit
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  virtual BeAttackedDirection HandleDefend(
      const Character* attacker);  // None: it parries, and nothing happens
  bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) override;
  virtual int ReduceKe(int attackerId, int harm);  // what the shield took
  virtual void UpdateKe(float rate);               // shows it
  void UpdateHP() override;
  virtual void ShowDelayedHP(float rate);  // what was left of its life after a hit that shows only now
  void ReduceHP(int harm) override;
  void DirectHarm(int atkValue, int attackId) override;  // whatever it does against hits
  // Not while time is stopped, or hits are still to be shown.
  bool CheckDie(Character* attacker) override;
  void Die(int attackerId) override;

  int phase = 1;               // of the fight. Some skills belong to one, as their rows say
  int beHarmCount = 0;         // life lost so far; who thinks for it may begin anew
  bool isSwitchTarget = true;  // the next who hits it becomes its target
  bool useNianZhu = false;     // an ornament has left it its last point of life, once

  // --- While time is stopped
  std::vector<HarmStopTime> harmList;
  void TimeStop(bool isStop) override;
  void ClearHarmList();

  // --- Marks
  bool beLocked = false;
  virtual void BeLocked(bool flag);          // the partner attacks it: a ring shows it
  void BeLockedTip(bool flag);               // she could
  void TouchBeTarget();                      // she shall
  virtual bool AllowsDefaultTarget() const;  // she may choose it by herself
  void ExtendBuffUI(const std::string& goName) override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;
  void RemoveBuffUI(std::uint32_t buffId, const std::string& goName) override;

  Ref<Object> KeDEF;
  Ref<Object> beLockedGo;  // the ring, with its icon and its line
  Ref<SpriteRenderer> beLockedIcon;
  Ref<LineRenderer> beLockedLine;
  Ref<EnemyBuff> enemyBuff;
  Ref<HPShieldSlider> hpShieldSlider;  // in the wilds only

  void OnAwake() override;
  void OnStart() override;
  void OnEnable() override;
  void HandleTriggerEnter(Collider& other) override;
  void InitAttribute() override;
  void InitAI() override;
  virtual void StartAI();
  virtual void InitHpSlider();
  virtual void InitBuff();
  void CreateMiniMapIcon() override;

 private:
  void SwitchTarget(Character* attacker);
  void StoreHit(const BeAttackParam& hit, int harm, Object* effect);
  void Execute();
  void CollectKe(float amount) const;
  void InitLockRing();

  EBloodColor GetNumberColor(int attackerId, bool isCrit) const;
  void ShowHarm(int harm, int attackerId, bool isCrit);
  void ShowTimeHarm(int num, EBloodColor harmColor, HarmAccumulation& harmAL, bool isCrit);
  void ShowStoredHit(const HarmStopTime& hit, HarmAccumulation& sum);
  ERoleState WhatFollows() const;  // what the hits have led to
  Routine StopTimeEndHarm();
  Routine BeATKShake();
  RoutineSlot replay_;
  std::uint32_t changesBefore_ = 0;  // of its state, when time was stopped
};

}  // namespace QV
