// What a role is doing. One state at a time is the current one (StateSequent: standing, running, an attack); any number
// of passive ones run beside it (StateConcurrent).
//
// A role lists what it can do in one table: its states, and how it behaves by itself, with the mind that decides about
// that (ai.h). The table names that of its base: what is not in it, the base knows. A state that differs only in numbers
// is a row; one that differs in kind is a short class:
//
//   const StateTable& Crab::States() const {
//     static const StateTable kStates = {
//         Enemy::kBaseStates,
//         {41, "横冲", New<CrabDash>, Motion::ByFacing(41), {.word = EHeadWord::嗖, .near = 30, .far = 80}},
//         {42, "投钳", New<EnemyStateSkill>, Motion::ByAttackAngle(42), {.hitSound = 101, .near = 70, .far = 20}},
//         {EAIBehaviour::战斗, New<CrabAICombat>},
//         {New<EnemyAttackAIPolicy>}};
//     return kStates;
//   }
//
// The life of a state: New, then Init, once a role; then each time OnStart, OnParam with what it was started with,
// OnMotion, MyUpdate every fixed step, OnStop. A routine that it runs ends with that visit.
#pragma once

#include <cassert>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/enums/states.h"
#include "engine/audio/audio_source.h"
#include "engine/core/patch.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

class AIBehaviour;
class AIPolicy;
enum class EAIBehaviour : std::int32_t;
class RoleCharacter;
struct BasicAttack;
class SceneProxy;
struct SettingData;
class StateConcurrent;
class StateSequent;

// What a state or behaviour is started with. Each says what it takes; what is missing is left at its default.
using StartData = Value::List;
template <class T>
bool Take(const StartData& data, std::size_t index, T& to) {
  return index < data.size() && !data[index].Empty() && data[index].To(to);
}

// One of nine values, by facing. Files and scripts may have set that to anything: then it is the first.
template <class T>
constexpr T OfFacing(EDirection facing, const T (&values)[9]) {
  const auto number = static_cast<std::size_t>(facing);
  return values[number < 9 ? number : 0];
}

// The motion that a state shows. Actions are the last two digits of EMotion; a direction makes the hundreds.
struct Motion {
  enum class By { Nothing, Facing, Slant, AttackAngle };
  int number = 0;  // 0: the state sees to it itself
  By direction = By::Nothing;

  static constexpr Motion Always(EMotion motion) { return {static_cast<int>(motion)}; }
  static constexpr Motion ByFacing(int action) { return {action, By::Facing}; }
  // Of the slanting ones only: by facing, and none when it looks straight; or to where it strikes.
  static constexpr Motion BySlant(int action) { return {action, By::Slant}; }
  static constexpr Motion ByAttackAngle(int action) { return {action, By::AttackAngle}; }
};

// What a state does besides. What is left out is not done.
struct StateRules {
  std::uint32_t sound = 0;             // audio ids: when it starts,
  std::uint32_t hitSound = 0;          // and when it hits
  EHeadWord word = {};                 // about the head, when it starts
  ERoleState next = ERoleState::闲置;  // that follows it
  EWeaponMode weapon = {};             // whose row of numbers it takes
  bool ownCooldown = false;            // begins when the state says so, not with its start
  bool endless = false;                // of an enemy's skills: it may last longer than ten seconds
  bool unturned = false;               // and begins without a look at the target
  int near = 0, far = 0;  // its share of an enemy's choice of skills, within its reach and beyond
  int phase = 0;          // of the fight, in which alone the enemy chooses it; 0: in each
  int startedWith = 0;    // of several under one number, it is the one for this first start value
};

template <class Base>
using Make = std::unique_ptr<Base> (*)();
// Makes states, behaviours and minds, for the tables that ask for them: New<StateIdle>; what follows, they are made with.
template <class S, auto... arguments>
struct Maker {
  template <class Base>
  requires std::derived_from<S, Base>
  operator Make<Base>() const {  // NOLINT
    return [] { return std::unique_ptr<Base>(new S(arguments...)); };
  }
};
template <class S, auto... arguments>
inline constexpr Maker<S, arguments...> New{};

class StateTable;
// One thing that a role can do: a state, a passive one, or a behaviour; or the mind that chooses among them.
struct StateRow {
  int state = 0;
  std::string_view name;  // for logs and developers
  Make<StateSequent> make = nullptr;
  Motion motion;
  StateRules rules;
  Make<StateConcurrent> makePassive = nullptr;
  EAIBehaviour behaviour = {};
  Make<AIBehaviour> makeBehaviour = nullptr;
  Make<AIPolicy> makeMind = nullptr;
  const StateTable* base = nullptr;  // of the first row, which is none of them

  // The number, or a constant that names it.
  StateRow(auto state, std::string_view name, Make<StateSequent> make, Motion motion = {},
           StateRules rules = {})
      : state(static_cast<int>(state)), name(name), make(make), motion(motion), rules(rules) {}
  StateRow(auto state, std::string_view name, Make<StateConcurrent> make)
      : state(static_cast<int>(state)), name(name), makePassive(make) {}
  StateRow(EAIBehaviour behaviour, Make<AIBehaviour> make) : behaviour(behaviour), makeBehaviour(make) {}
  StateRow(Make<AIPolicy> make) : makeMind(make) {}  // NOLINT
  StateRow(const StateTable& base) : base(&base) {}  // NOLINT
  StateRow(std::nullptr_t) {}                        // NOLINT: RoleCharacter's table has no base
};
class StateTable {
 public:
  StateTable(std::initializer_list<StateRow> rows)
      : base_(rows.begin()->base), rows_(rows.begin() + 1, rows.end()) {
    assert(!rows.begin()->make && "a table of states begins with that of its base");
  }
  StateTable(const StateTable&) = delete;
  StateTable& operator=(const StateTable&) = delete;

  // These look in its own rows, then in those of its base; null when none has it.
  const StateRow* Find(int state, int startedWith = 0) const {
    return First([&](const StateRow& row) {
      return row.make && row.state == state &&
             (!row.rules.startedWith || row.rules.startedWith == startedWith);
    });
  }
  const StateRow* FindPassive(int state) const {
    return First([state](const StateRow& row) { return row.makePassive && row.state == state; });
  }
  const StateRow* FindBehaviour(EAIBehaviour kind) const {
    return First([kind](const StateRow& row) { return row.makeBehaviour && row.behaviour == kind; });
  }
  const StateRow* FindMind() const {
    return First([](const StateRow& row) { return row.makeMind; });
  }
  const std::vector<StateRow>& rows() const { return rows_; }  // its own
  const StateTable* base() const { return base_; }

 private:
  template <class Test>
  const StateRow* First(Test test) const {
    for (const StateTable* table = this; table; table = table->base_)
      for (const StateRow& row : table->rows_)
        if (test(row)) return &row;
    return nullptr;
  }

  const StateTable* base_;
  std::vector<StateRow> rows_;
};
inline const StateRow kNoRow = nullptr;

class StateSequent : public Lent {
 public:
  StateSequent() = default;
  StateSequent(const StateSequent&) = delete;
  virtual ~StateSequent() = default;

  RoleCharacter* roleCharacter = nullptr;  // who owns it
  SceneProxy* sceneProxy = nullptr;
  std::shared_ptr<SettingData> settingData;    // the player's
  const StateRow* row = &kNoRow;               // in the role's table
  ERoleState currentState = ERoleState::闲置;  // its own number
  ERoleState lastState = ERoleState::闲置;     // that led here
  ERoleState nextState = ERoleState::闲置;     // that follows it; its row's again with every start
  float timeCount = 0;                         // seconds since the start
  bool freezeFrame = false;                    // the motion halts at its freeze mark
  Ref<Object> skillMeshGo;                     // the range, as developers see it

  // A sound that goes with the state. Subclasses set the id before Init, or in InitEffectSound.
  std::uint32_t effectSoundId = 0;
  Ref<AudioSource> effectSound;
  float effectVolumnOffset = 1, effectVolumnDefault = 1;

  virtual void Init(RoleCharacter& character, ERoleState roleState);
  virtual void CacheSequent();  // among the role's states
  virtual void InitEffectSound();

  virtual void OnStart();
  virtual void OnParam(const StartData& data);
  virtual void OnMotion();  // its row's; again when the role turns
  virtual void MyUpdate();
  virtual void OnStop();
  virtual void OnDestroy();  // the role goes

  // Marks in the clip
  virtual void MotionEffect();
  virtual void MotionMove();
  virtual void OnClipEvent(std::string_view name, const Value& argument);

  std::string StateName() const;
  virtual std::string GetCustomStateName() const;  // its row's

  virtual void Idle();
  virtual void NextState();
  void LastState();

  Running Run(Routine routine);  // ends with this visit of the state at the latest
  void EndVisit();               // the role does, before OnStop

  AudioSource* CreateSound(std::uint32_t audioId);
  void PlayEffectSound();
  void StopEffectSound(bool handleUnLoop);
  Vec3 LimitMove(Vec3 pos, Vec3 move) const;  // none when it leads off the map

 protected:
  void PlayMotion(const Motion& motion);  // nothing by facing without a facing
  virtual float MotionAngle() const;      // to which it goes, in degrees: where the role looks

 private:
  std::vector<Running> routines_;
};

class StateConcurrent : public Lent {
 public:
  StateConcurrent() = default;
  StateConcurrent(const StateConcurrent&) = delete;
  virtual ~StateConcurrent() = default;

  RoleCharacter* roleCharacter = nullptr;
  SceneProxy* sceneProxy = nullptr;
  ERoleState currentState = ERoleState::闲置;
  std::shared_ptr<BasicAttack> attackData;  // may be null
  float attackRange = 0;
  float timeCount = 0;
  bool stop = false;  // set by itself: ends with the next step
  Ref<Object> skillMeshGo;

  virtual void Init(RoleCharacter& character, ERoleState roleState);
  void SetAttackData();
  virtual void OnStart();
  virtual void OnEnable(const StartData& data);
  virtual void MyUpdate();
  virtual void OnStop();
  virtual void OnDestroy();
};

}  // namespace QV
