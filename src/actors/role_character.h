// A character that acts: the hero, the partner, enemies, people. It is in one state at a time, has others beside it, and
// may think for itself. Kinds of roles override what is virtual here and list their states:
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

  // --- Set in the template, or by who places the role
  EDirection defaultDirection = {};
  EModelPosture modelPosture = {};  // only who stands turns towards others
  bool allowControl = false;        // the player may drive it
  bool woodenChild = false;         // a puppet: it never thinks
  float LENTH = 1, LENTH2 = 2;      // a dodge's distance from obstacles, and how thick they may be
  bool setInitState = true;         // begins idle
  RECORD(RoleCharacter, defaultDirection, modelPosture, allowControl, woodenChild, LENTH, LENTH2,
         setInitState)

  // --- What kind of role it is
  static const StateTable kBaseStates;
  virtual const StateTable& States() const;
  // By the tables; null when none has it. The data tells apart several states under one number.
  virtual std::unique_ptr<StateSequent> CreateSequentState(ERoleState state, const StartData& data = {});
  virtual std::unique_ptr<StateConcurrent> CreateConcurrentState(ERoleState state);
  virtual void InitAttribute();
  virtual void InitAI();
  void ThinkBy(std::unique_ptr<AIPolicy> policy);  // from now on
  virtual void CreateMiniMapIcon();
  void PlaceMiniMapIcon(const std::string& path);  // of that template; larger out of doors
  virtual void ChangeRefitWeapon(std::uint32_t weaponItemId);
  // The row of numbers for a state, with a cooldown of its own; null without one.
  virtual std::shared_ptr<BasicAttack> GetAttackData(ERoleState state, EWeaponMode weaponMode);

  // --- States
  ERoleState sequentState = {};
  StateSequent* sequentStateHandler = nullptr;  // null only before the first and after an unknown one
  std::map<ERoleState, StateSequent*> stateSequentDic;
  std::vector<std::shared_ptr<StateConcurrent>> stateConcurrentList;

  ERoleState lastSkill = {};  // the attack that it was at last, or its reaction to one
  bool lastHitFlag = false;   // whether it hit anybody

  // The current one does nothing, except that a hit extends the reaction to the last one. A veto leaves the current
  // state as it is.
  virtual void SetSequentState(ERoleState state, const StartData& data = {});
  virtual void SetConcurrentState(ERoleState state, const StartData& data = {});
  virtual bool ForbiddenStateChange(ERoleState newState);
  virtual StateSequent* GetOrCreateState(ERoleState state, const StartData& data);
  virtual void AddStateSequent(ERoleState stateEnum, StateSequent& state);
  void AddStateConcurrent(const std::shared_ptr<StateConcurrent>& state);
  void RemoveStateConcurrent(const StateConcurrent& state);
  std::uint32_t stateChanges() const;  // 0 once it is destroyed

  virtual bool IsFree() const;  // stands or moves
  virtual bool IsMovable() const;
  bool IsMoving() const;
  bool IsAIFree() const;
  bool StandsStill() const;  // while time does, like everybody but the partner
  bool HasAllTime() const;   // who moves then: no clock of hers runs

  // --- Cooldowns of what it has done before; the rest is ready
  virtual void CheckAttackCD();          // a step passes
  bool CheckAttackCD(ERoleState state);  // still cooling down
  void SetAttackCD(ERoleState state);
  void ClearAttackCD(ERoleState state);

  // --- Thinking
  EAIBehaviour aiState = EAIBehaviour::None;
  AIBehaviour* aiBehaviour = nullptr;
  std::unique_ptr<AIPolicy> aiPolicy;
  std::map<EAIBehaviour, std::unique_ptr<AIBehaviour>> aiDic;
  void SetAI(EAIBehaviour behaviour, const StartData& data = {});
  void AddAI(EAIBehaviour kind, std::unique_ptr<AIBehaviour> instance);
  float Reach() const;  // from how far it fights; 0 when it does not think

  // --- Others
  Ref<Character> ATKTarget, SupportTarget, followRole;
  virtual bool ChangeATKTarget(Character* newTarget, bool checkPath, bool checkCell);
  void ChangeSupportTarget(Character* target);
  Character* GetNearestEnemy();         // of the enemies in the room; null without any
  void SetFollow(int followCharacter);  // 0: nobody
  float GetTargetAngle(
      const Object* target = nullptr) const;  // without one, to its own targets; else where it looks
  std::optional<Vec3> GetTargetPos() const;
  int GetTargetRoleId() const;

  // --- Facing
  EDirection currentDirection = {};
  Vec3 moveTarget;                             // what it turned towards last
  bool SetDirection(EDirection direction);     // false: None, or no change
  void ChangeDirection(EDirection direction);  // the model's side only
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
  // Pushed for 0.3 s, until something is in the way. Several pushes add up.
  void PhysicMove(Vec3 directionMove, float moveDistance, bool roleBlock, PhysicMoveType physicMoveType);
  Vec3 BeforeCollder(float angle, float Length) const;  // where a dodge ends

  // --- Who is in reach, of the other camp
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
  virtual void HandleAttackHarm(const Targets& hitTargetList);  // after each hit
  virtual std::shared_ptr<BeAttackParam> CalculateHarm(const AttackParam& attackParam);
  virtual int GetAttackValue() const;
  virtual float GetBuffAttackAddition() const;
  struct Crit {
    float rate = 0, damage = 0;
  };
  virtual Crit GetCurrentCrit(bool showLog);
  void VibrateScreen(Vec3 directionRange);

  // --- Being hit
  bool invincible = false, isDead = false;
  bool CanBeReached() const override;  // not the dead
  virtual float CalculateDef();
  bool HandleHardStraight(const std::shared_ptr<BeAttackParam>& beAttackParam);  // whether it staggers
  virtual bool IntoHardStraight(const std::shared_ptr<BeAttackParam>& beAttackParam);
  virtual void DirectHarm(int atkValue, int attackId);
  void SetInvincible(bool flag);
  void AutoInvincible(float duration);
  virtual bool CheckInvicible() const;

  // --- Life. Kinds that have one say where it is kept; without it the numbers are 0 and nothing is lost.
  virtual RoleAttribute* GetAttribute() const;
  virtual RoleInfo* GetInfo() const;  // its buffs
  virtual int GetMaxHp() const;
  virtual float GetHpRate() const;
  virtual void FullHP();
  virtual void UpdateHP();
  virtual void ReduceHP(int harm);
  virtual bool AddHP(int value, bool showEffect, Object* effectGo = nullptr);
  void AddHPEffect(Object* effectGo = nullptr);
  // Asked in every step, so it does not matter what took its life. Who reels from a hit does so first, and has a killer.
  virtual bool CheckDie(Character* attacker);
  virtual void Die(int attackerId);  // once. The dead do nothing any more.

  // --- Buffs. They run down, hurt and heal by themselves, while time is not stopped.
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

  // --- Weapons; the player's side fills them
  std::shared_ptr<WeaponConfig> weaponConfigBasic, weaponConfigRefit;
  std::shared_ptr<WeaponInfo> weaponInfoBasic, weaponInfoRefit;

  void PlayMotion(EMotion state, float speed) override;
  bool PlayModelMotion(EMotion state, float speed);
  bool AllowModelMotion(EMotion state) const;  // it shows another one
  void TimeStop(bool isStop) override;
  void EnableCollider(bool flag) override;
  void OnAwake() override;
  void OnStart() override;
  void OnEnable() override;
  void OnFixedUpdate() override;
  void HandleDestroy() override;

 protected:
  void InitHightLight() override;
  // Its copy of a row that others read, too; made once. For GetAttackData.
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
  std::shared_ptr<BasicAttack> CurrentSkill();             // the row of the skill that it is at; may be null
  std::shared_ptr<BasicAttack> UsedRow(ERoleState state);  // null also for what it was never at
  void StartPath(std::vector<Vec3> points, ERoleState state);

  std::vector<std::unique_ptr<StateSequent>> states_;                                   // all that were made
  std::map<std::shared_ptr<const BasicAttack>, std::shared_ptr<BasicAttack>> attacks_;  // by the shared ones
  std::uint32_t stateChanges_ = 0;
  std::map<EBuff, Ref<Object>> buffObjDic;
  std::map<EBuff, RoutineSlot> buffDisplayDic;
  void RunBuffs();
  void RunBuff(RoleInfo& book, BuffInfo& buff);
  void TickBuff(const RoleInfo& book, BuffInfo& buff);
};

}  // namespace QV
