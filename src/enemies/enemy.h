// Base of all enemies. Their attributes come from the enemy tables, their attacks from the character configuration.
// Special behaviour is in the enemy's own file in roster.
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
  int Ke = 0, KeBase = 0;  // a shield that takes harm before life does
  float KeDETBase = 0;     // only logged
  RECORD(EnemyAttribute, Ke, KeBase, KeDETBase)

  float GetKeRatio() const;  // 0 without a shield
  void FullKe();
};

struct EnemyInfo : RoleInfo {
  EnemyAttribute attr;
  std::optional<EnemyTableFix> table;  // empty when the enemy tables have no row
  RECORD(EnemyInfo, attr)

  // Without a row in the tables, the enemy has one point of life.
  static std::shared_ptr<EnemyInfo> Create(int characterId, int level, float hpKeRate);
};

// A hit during time stop. It takes life at once, and is shown when time runs again.
struct HarmStopTime : Record {
  int harm = 0;
  EBloodColor harmColor = {};
  float hpRatio = 0;  // share of life left after the hit; below 0: only the effects are shown
  float beAttackedMove = 0;
  bool isCRIT = false;
  Ref<Object> effectGo, effectRemain;
  RECORD(HarmStopTime, harm, harmColor, hpRatio, beAttackedMove, isCRIT, effectGo, effectRemain)

  void PlayEffect();  // resumes the paused effect and hides the mark
};

// Total harm shown while stored hits are replayed.
struct HarmAccumulation : Record {
  int harm = 0;
  std::vector<Ref<Object>> numGos;  // the digits on the screen
  RECORD(HarmAccumulation, harm, numGos)
};

class Enemy : public RoleCharacter {
 public:
  // --- Set in the template
  EEnemyId enemyId = {};
  float choosePosY = 0;            // y offset of the ring that marks the partner's target
  bool hasBeAttackedShake = true;  // hits shake the enemy; its bar shakes in any case
  Vec3 beAttackEffectOffset;       // where effects of hits appear
  std::uint32_t hitSound = 0;      // for skills without a hit sound of their own
  RECORD(Enemy, enemyId, choosePosY, hasBeAttackedShake, beAttackEffectOffset, hitSound)

  virtual bool IsBonus() const;  // true when the fight can end without its death

  // --- Set by the creator before OnStart()
  int movePoint = -1;  // index in the room's enemy list; -1: not in the list
  int level = 1;
  float hpKeRate = 0;           // share of life and shield missing from the start
  bool ignoreCounting = false;  // the fight can end while this enemy is alive
  float buffPosX = 3.2f;        // x offset of the buff icons from the head
  std::string miniMapIconPath = "Prefabs\\MapIco\\Enemy";

  // --- Identity
  int CharacterId() const override;
  std::string CharacterName() const override;
  std::string GetModelPath() const override;
  static const StateTable kBaseStates;
  const StateTable& States() const override;
  // Returns the shared row, not a copy: enemies of a kind share its cooldown, and each that has used it counts it
  // down.
  std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode) override;
  using RoleCharacter::CheckAttackCD;
  void CheckAttackCD() override;
  bool ForbiddenStateChange(ERoleState newState) override;
  void SetSequentState(ERoleState state, const StartData& data = {}) override;

  std::shared_ptr<EnemyInfo> info;  // null before OnStart()
  RoleAttribute* GetAttribute() const override;
  RoleInfo* GetInfo() const override;

  // --- Its target. GetATKTarget() and the next two return null when no player is in the battle area.
  virtual RoleCharacter* GetATKTarget(bool excludeNowTarget);
  // Returns the nearer of the first two players.
  virtual RoleCharacter* ChooseATKTarget(const std::vector<RoleCharacter*>& players);
  RoleCharacter* GetATKTargetRandom();
  Enemy* GetSupportTarget();  // the enemy with the least life; if unhurt, the nearest other, or itself

  // --- Being hit
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  // Returns the side that was hit; None: the enemy parries, and the hit has no effect.
  virtual BeAttackedDirection HandleDefend(const Character* attacker);
  bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) override;
  virtual int ReduceKe(int attackerId, int harm);  // returns the harm taken by the shield
  virtual void UpdateKe(float rate);               // updates the shield's bar
  void UpdateHP() override;
  virtual void ShowDelayedHP(float rate);  // updates the bar of delayed harm
  void ReduceHP(int harm) override;
  // Harm that cannot be parried and causes no hit reaction.
  void DirectHarm(int atkValue, int attackId) override;
  // Does nothing during time stop, or while stored hits are being shown.
  bool CheckDie(Character* attacker) override;
  void Die(int attackerId) override;

  int phase = 1;               // phase of the fight; table rows may limit a skill to one
  int beHarmCount = 0;         // life lost so far; an AI policy may reset it
  bool isSwitchTarget = true;  // the next player that hits it becomes its target
  bool useNianZhu = false;     // an ornament has already spared its last point of life

  // --- Time stop
  std::vector<HarmStopTime> harmList;
  void TimeStop(bool isStop) override;
  void ClearHarmList();

  // --- Marks
  bool beLocked = false;
  virtual void BeLocked(bool flag);          // marks it with a ring as the partner's target
  void BeLockedTip(bool flag);               // marks it as a possible target
  void TouchBeTarget();                      // makes it the partner's target
  virtual bool AllowsDefaultTarget() const;  // false: only the player makes it her target
  virtual bool IsOverlooked() const;         // true: she notices it only when it hits somebody
  void ExtendBuffUI(const std::string& goName) override;
  void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) override;
  void RemoveBuffUI(std::uint32_t buffId, const std::string& goName) override;

  Ref<Object> KeDEF;
  Ref<Object> beLockedGo;  // the ring, with an icon and a line
  Ref<SpriteRenderer> beLockedIcon;
  Ref<LineRenderer> beLockedLine;
  Ref<EnemyBuff> enemyBuff;
  Ref<HPShieldSlider> hpShieldSlider;  // only outside the town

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
  ERoleState WhatFollows() const;  // the state after the hit reactions
  Routine StopTimeEndHarm();
  Routine BeATKShake();
  RoutineSlot replay_;
  std::uint32_t changesBefore_ = 0;  // value of stateChanges() when time was stopped
};

}  // namespace QV
