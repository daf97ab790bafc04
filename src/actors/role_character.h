// A character that acts: the hero, the partner, enemies, people. It has one current state, passive states beside it,
// and may have an AI. Subclasses override the virtual functions here and list their states:
//
//   class Crab : public Enemy { const StateTable& States() const override; … };   its table names Enemy's
//
// Callbacks may change the state, destroy the role, or both. After calling one, compare stateChanges() with its value
// before, and go on only if it is the same.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "actors/ai/ai.h"
#include "actors/character.h"
#include "actors/states/state.h"
#include "data/characters/attack.h"
#include "data/characters/attributes.h"
#include "data/characters/buffs.h"
#include "engine/ui/layout.h"

namespace QV {

class Enemy;
struct WeaponConfig;
struct MurmurInfo;
struct WeaponInfo;

NAMED_ENUM(PhysicMoveType, 击打后退 = 0, 后坐力)  // fast first, or slow first

class RoleCharacter : public Character {
 public:
  using Targets = std::vector<Character*>;

  // --- Set in the template, or by the code that places the role
  EDirection defaultDirection = {};
  EModelPosture modelPosture = {};  // only a standing role turns towards others
  bool allowControl = false;        // the player may control it
  bool woodenChild = false;         // a puppet: its AI never runs
  // A dodge ends LENTH before an obstacle, and passes obstacles up to LENTH2 thick.
  float LENTH = 1, LENTH2 = 2;
  bool setInitState = true;  // starts in the idle state
  RECORD(RoleCharacter, defaultDirection, modelPosture, allowControl, woodenChild, LENTH, LENTH2,
         setInitState)

  // --- What kind of role it is
  static const StateTable kBaseStates;
  virtual const StateTable& States() const;
  // Makes the state from the role's tables; null when they have none. Where several states share a number, the first
  // value of `data` selects one.
  virtual std::unique_ptr<StateSequent> CreateSequentState(ERoleState state, const StartData& data = {});
  virtual std::unique_ptr<StateConcurrent> CreateConcurrentState(ERoleState state);
  virtual void InitAttribute();
  virtual void InitAI();
  void ThinkBy(std::unique_ptr<AIPolicy> policy);  // replaces the AI policy
  virtual void CreateMiniMapIcon();
  void PlaceMiniMapIcon(const std::string& path);  // made from this template; twice as large outdoors
  virtual void ChangeRefitWeapon(std::uint32_t weaponItemId);
  // The role's own copy of the attack data for a state, with its own cooldown; null when there is none.
  virtual std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode);

  // --- States
  ERoleState sequentState = {};
  StateSequent* sequentStateHandler = nullptr;  // null before the first state and after an unknown one
  std::map<ERoleState, StateSequent*> stateSequentDic;
  std::vector<std::shared_ptr<StateConcurrent>> stateConcurrentList;

  ERoleState lastSkill = {};  // the last finished attack, or the last reaction to a hit
  bool lastHitFlag = false;   // whether the last hit mark or dash of an attack hit anybody

  // Does nothing when the role is in that state already, except that a new hit prolongs the reaction to the last one.
  // Nothing changes either when ForbiddenStateChange returns true.
  virtual void SetSequentState(ERoleState state, const StartData& data = {});
  virtual void SetConcurrentState(ERoleState state, const StartData& data = {});
  virtual bool ForbiddenStateChange(ERoleState newState);
  virtual StateSequent* GetOrCreateState(ERoleState state, const StartData& data);
  virtual void AddStateSequent(ERoleState stateEnum, StateSequent& state);
  void AddStateConcurrent(const std::shared_ptr<StateConcurrent>& state);
  void RemoveStateConcurrent(const StateConcurrent& state);
  std::uint32_t stateChanges() const;  // counts them; 0 once the role is destroyed

  virtual bool IsFree() const;  // idle or moving
  virtual bool IsMovable() const;
  bool IsMoving() const;
  bool IsAIFree() const;
  bool StandsStill() const;        // true while time is stopped, except for the partner
  bool ActsInStoppedTime() const;  // true for the partner in stopped time, whose states' clocks pause

  // --- Cooldowns. A state that the role was never in has none.
  virtual void CheckAttackCD();          // counts all cooldowns down by one step
  bool CheckAttackCD(ERoleState state);  // true while the state is cooling down
  void SetAttackCD(ERoleState state);
  void ClearAttackCD(ERoleState state);

  // --- AI
  EAIBehaviour aiState = EAIBehaviour::None;
  AIBehaviour* aiBehaviour = nullptr;
  std::unique_ptr<AIPolicy> aiPolicy;
  std::map<EAIBehaviour, std::unique_ptr<AIBehaviour>> aiDic;
  void SetAI(EAIBehaviour behaviour, const StartData& data = {});
  void AddAI(EAIBehaviour kind, std::unique_ptr<AIBehaviour> instance);
  float Reach() const;  // attack distance of its AI policy; 0 without one

  // --- Others
  Ref<Character> ATKTarget, SupportTarget, followRole;
  virtual bool ChangeATKTarget(Character* newTarget, bool checkPath, bool checkCell);
  void ChangeSupportTarget(Character* target);
  Character* GetNearestEnemy();         // of the enemies in the room; null without any
  void SetFollow(int followCharacter);  // 0: nobody
  // The angle to `target`, or to the role's own target; without either, the direction that it faces.
  float GetTargetAngle(const Object* target = nullptr) const;
  std::optional<Vec3> GetTargetPos() const;
  int GetTargetRoleId() const;

  // --- Facing
  EDirection currentDirection = {};
  Vec3 moveTarget;                             // the last place it turned to
  bool SetDirection(EDirection direction);     // false for None and for the present direction
  void ChangeDirection(EDirection direction);  // turns only the model
  virtual void ChangeStateDirection(float angle, bool executeMotion);
  void ChangeStateDirection(EDirection direction, bool executeMotion);
  void UpdateMoveDirection(Vec3 target, float angleOffset = 0);
  void FaceToTarget();
  void FaceToRole(const Character* role);
  float GetDefaultAngle() const override;

  // --- Moving
  std::vector<Vec3> pathPoints;
  Vec3 pathTarget;
  int pathIndex = 0;
  void StartIdle(EDirection direction = {});
  void StartWalking(const std::vector<Vec3>& points);
  void StartRunning(const std::vector<Vec3>& points);
  void StartBacking(const std::vector<Vec3>& points);
  void StopMoving();
  virtual float GetMoveSpeed() const;
  // Pushes the role for 0.3 s, or until something is in the way. Several pushes add up.
  void PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock, PhysicMoveType physicMoveType);
  Vec3 BeforeCollder(float angle, float Length) const;  // where a dodge ends

  // --- Characters of the other camp in reach
  Targets RayGroupAtkRange(const BasicAttack& basicAttack, float offAngle, float attackLen);
  Targets RayBoxAtk(float length, float wight, float angle, std::optional<Vec3> center = {});
  Targets RayCircleAtk(float radius, float angle, float offAngle, std::optional<Vec3> center = {});
  bool RayMonomerAtkRange(const BasicAttack& basicAttack, Character* target);
  Targets GetAroundRole(float range);  // of any camp
  std::vector<Enemy*> GetAroundEnemy(float range);
  Object* DrawAttackRange(const BasicAttack& basicSkill, float len, float offAngle,
                          const std::string& meshName, Object* meshParent, bool hitFlag);

  // --- Attacking
  void AttackHarm(const Targets& hitTargetList, AttackParam attackParam);
  virtual void HandleAttackHarm(const Targets& hitTargetList);  // called after each hit
  virtual std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam);
  virtual int GetAttackValue() const;
  virtual float GetBuffAttackAddition() const;
  struct Crit {
    float rate = 0, damage = 0;
    RECORD(Crit, rate, damage)
  };
  virtual Crit GetCurrentCrit(bool showLog);
  void VibrateScreen(Vec3 directionRange);

  // --- Being hit
  bool invincible = false, isDead = false;
  bool CanBeReached() const override;  // false when dead
  virtual float CalculateDef();
  // True when the role staggers.
  bool HandleHardStraight(const std::shared_ptr<BeAttackParam>& beAttackParam);
  virtual bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& beAttackParam);
  virtual void DirectHarm(int atkValue, int attackId);
  void SetInvincible(bool flag);
  void AutoInvincible(float duration);
  virtual bool CheckInvicible() const;

  // --- Life. Subclasses with health override GetAttribute; for the others all values are 0 and harm does nothing.
  virtual RoleAttribute* GetAttribute() const;
  virtual RoleInfo* GetInfo() const;  // its buffs
  virtual int GetMaxHp() const;
  virtual float GetHpRate() const;
  virtual void FullHP();
  virtual void UpdateHP();
  virtual void ReduceHP(int harm);
  virtual bool AddHP(int value, bool showEffect, Object* effectGo = nullptr);
  void AddHPEffect(Object* effectGo = nullptr);
  // Kills the role when it has no health left; true when it has died now. Called in every step, but during a hit
  // reaction only at its end, with the attacker.
  virtual bool CheckDie(Character* attacker);
  virtual void Die(int attackerId);  // no other state follows death

  // --- Buffs. They expire, hurt and heal by themselves; a time stop pauses them.
  void BuffDisplay(EBuff buff);
  void BuffDisplayBegin(EBuff eBuff, Object* debuffObj);
  void BuffDisplayEnd(EBuff buff);
  void BuffClear();
  virtual void RefreshBuffUI();
  virtual void ExtendBuffUI(const std::string& goName);
  virtual void CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo);
  virtual void RemoveBuffUI(std::uint32_t buffId, const std::string& goName);

  // --- Above its head
  Ref<Grid> headGrid;
  Ref<Object> expressGo;
  InteractiveEvent* CreateInteractiveIcon(Object* icon, bool addEvent) override;
  void ResortHeadGrid();
  void ShowExpress(ECharacterExpress express);
  void HideExpress();
  bool IsExpressPlaying() const;
  void PlayMurmur(const std::shared_ptr<MurmurInfo>& murmurInfo, float delayTime);
  void DisplayBottom(bool flag);

  // --- Weapons; only the player's characters have them
  std::shared_ptr<WeaponConfig> weaponConfigBasic, weaponConfigRefit;
  std::shared_ptr<WeaponInfo> weaponInfoBasic, weaponInfoRefit;

  void PlayMotion(EMotion state, float speed) override;
  bool PlayModelMotion(EMotion state, float speed);
  bool AllowModelMotion(EMotion state) const;  // true when another motion is playing
  void TimeStop(bool isStop) override;
  void EnableCollider(bool flag) override;
  void OnAwake() override;
  void OnStart() override;
  void OnEnable() override;
  void OnFixedUpdate() override;
  void HandleDestroy() override;

 protected:
  void InitHightLight() override;
  // The role's own copy of a shared row, made at the first call. For GetAttackData.
  template <class Row>
  std::shared_ptr<BasicAttack> Own(const std::shared_ptr<Row>& shared) {
    if (!shared) return nullptr;
    auto& own = attacks_[shared];
    if (!own) own = std::make_shared<Row>(*shared);
    return own;
  }

 private:
  Routine HarmRoutine(std::vector<Ref<Character>> targets, AttackParam attackParam);
  Routine Push(Vec3 direction, float distance, bool roleBlock, PhysicMoveType kind);
  Routine InvincibleFor(float seconds);
  Routine BuffColor(EBuff buff);
  void EndPulse(EBuff buff);
  Routine SayMurmur(std::shared_ptr<MurmurInfo> murmurInfo, float delayTime);

  void LoadModel();
  bool CanStrike(const Character& other) const;
  std::shared_ptr<BasicAttack> CurrentSkill();             // the current skill's data; may be null
  std::shared_ptr<BasicAttack> UsedRow(ERoleState state);  // null also for a state it was never in
  void StartPath(std::vector<Vec3> points, ERoleState state);

  std::vector<std::unique_ptr<StateSequent>> states_;  // owns all states made so far
  // Own copies, by shared row.
  std::map<std::shared_ptr<const BasicAttack>, std::shared_ptr<BasicAttack>> attacks_;
  std::uint32_t stateChanges_ = 0;
  std::map<EBuff, Ref<Object>> buffObjDic;
  std::map<EBuff, RoutineSlot> buffDisplayDic;
  void RunBuffs();
  void RunBuff(RoleInfo& book, BuffInfo& buff);
  void TickBuff(const RoleInfo& book, BuffInfo& buff);
};

}  // namespace QV
