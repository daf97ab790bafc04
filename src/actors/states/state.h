// What a role is doing. One state at a time is the current one (StateSequent: standing, running, an attack); any number
// of passive ones run beside it (StateConcurrent).
//
// A role lists what it can do in one table: its states, its AI behaviours, and the AI policy that chooses among these
// (ai.h). The first row names the table of the base class; it is searched for what this table lacks. A state that
// differs only in numbers is a row; one that differs in kind is a short class:
//
//   const StateTable& Crab::States() const {
//     static const StateTable kStates = {
//         Enemy::kBaseStates,
//         {41, "横冲", New<CrabDash>, Motion::ByFacing(41), {.word = EHeadWord::嗖, .near = 30, .far = 80}},
//         {42, "投钳", New<EnemyStateSkill>, Motion::ByAttackAngle(42), {.hitSound = 166, .near = 70, .far = 20}},
//         {EAIBehaviour::战斗, New<CrabAICombat>},
//         {New<EnemyAttackAIPolicy>}};
//     return kStates;
//   }
//
// The life of a state: it is made once for a role, and gets Init. Each visit then calls OnStart, OnParam with the
// start data, OnMotion, MyUpdate in every fixed step, and OnStop. Routines that the state runs end with the visit.
#pragma once

#include <cassert>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/enums/states.h"
#include "engine/audio/audio_source.h"
#include "engine/core/value.h"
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

// The values that a state or behaviour is started with. Each class says what it takes; missing values keep their
// defaults.
using StartData = Value::List;
template <class T>
bool Take(const StartData& data, std::size_t index, T& to) {
  return index < data.size() && !data[index].Empty() && data[index].To(to);
}

// One of nine values, by facing. A facing out of range, which files and scripts may set, gets the first value.
template <class T>
constexpr T OfFacing(EDirection facing, const T (&values)[9]) {
  const auto number = static_cast<std::size_t>(facing);
  return values[number < 9 ? number : 0];
}

// The motion that a state shows. In an EMotion, the last two digits are the action and the hundreds are the direction.
struct Motion {
  enum class By { Nothing, Facing, Slant, AttackAngle };
  int number = 0;  // 0: the state plays its motion itself
  By direction = By::Nothing;
  float speed = 1;  // of its clip

  static constexpr Motion Always(EMotion motion) { return {static_cast<int>(motion)}; }
  static constexpr Motion ByFacing(int action) { return {action, By::Facing}; }
  // Diagonal motions only. BySlant goes by facing, and shows none when the role faces straight; ByAttackAngle goes by
  // the direction of the attack.
  static constexpr Motion BySlant(int action) { return {action, By::Slant}; }
  static constexpr Motion ByAttackAngle(int action) { return {action, By::AttackAngle}; }
};

// Optional settings of a state.
struct StateRules {
  std::uint32_t sound = 0;             // audio id, played when the state starts
  std::uint32_t hitSound = 0;          // audio id, played when it hits
  EHeadWord word = {};                 // shown near the head when the state starts
  ERoleState next = ERoleState::闲置;  // the state that follows
  EWeaponMode weapon = {};             // the weapon whose attack data it takes
  bool ownCooldown = false;            // the state starts its cooldown itself, later than its start
  bool endless = false;                // for enemies: the skill may last longer than ten seconds
  bool unturned = false;               // for enemies: the skill starts without turning to the target
  int near = 0, far = 0;               // for enemies: weights of the choice, within reach and beyond
  int phase = 0;                       // for enemies: the only phase of the fight that allows it; 0: all do
  // Where several states share a number: the first start value that selects this one.
  int startedWith = 0;
};

template <class Base>
using Make = std::unique_ptr<Base> (*)();
// Makes a table's states, behaviours and AI policies: New<StateIdle>. Further arguments go to the constructor.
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
// One row of a table: a state, a passive state, a behaviour, or the AI policy ("mind") that chooses among them.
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
  const StateTable* base = nullptr;  // only set in the first row, which is nothing else

  // `state` is a number, or an enum constant.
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

  // These search the table's own rows, then those of its base; null when none matches.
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
  const std::vector<StateRow>& rows() const { return rows_; }  // without those of its base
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

  RoleCharacter* roleCharacter = nullptr;  // its owner
  SceneProxy* sceneProxy = nullptr;
  std::shared_ptr<SettingData> settingData;    // the player's settings
  const StateRow* row = &kNoRow;               // its row in the role's table
  ERoleState currentState = ERoleState::闲置;  // its own number
  ERoleState lastState = ERoleState::闲置;     // the state before this one
  ERoleState nextState = ERoleState::闲置;     // the state that follows; every start resets it to the row's
  float timeCount = 0;                         // seconds since the start
  bool freezeFrame = false;                    // the clip pauses at its MotionFreeze mark
  Ref<Object> skillMeshGo;                     // debug drawing of the range

  // A sound that goes with the state. Subclasses set the id before Init, or in InitEffectSound.
  std::uint32_t effectSoundId = 0;
  Ref<AudioSource> effectSound;
  float effectVolumnOffset = 1, effectVolumnDefault = 1;

  virtual void Init(RoleCharacter& character, ERoleState roleState);
  virtual void CacheSequent();  // adds it to the role's stateSequentDic
  virtual void InitEffectSound();

  virtual void OnStart();
  virtual void OnParam(const StartData& data);
  virtual void OnMotion();  // shows the row's motion; called again when the role turns
  virtual void MyUpdate();
  virtual void OnStop();
  virtual void OnDestroy();  // called when the role is destroyed

  // Called by marks in the clip
  virtual void MotionEffect();
  virtual void MotionMove();
  virtual void OnClipEvent(std::string_view name, const Value& argument);

  std::string StateName() const;
  virtual std::string GetCustomStateName() const;  // the row's name, by default

  virtual void Idle();
  virtual void NextState();
  void LastState();

  Running Run(Routine routine);  // ends when the role leaves the state, at the latest
  void EndVisit();               // called by the role, before OnStop

  AudioSource* CreateSound(std::uint32_t audioId);
  void PlayEffectSound();
  void StopEffectSound(bool handleUnLoop);
  Vec3 LimitMove(Vec3 pos, Vec3 move) const;  // zero when it leads off the map

 protected:
  // Does nothing when the motion needs a facing and the role has none.
  void PlayMotion(const Motion& motion);
  // For Motion::ByAttackAngle, in degrees; by default where the role faces.
  virtual float MotionAngle() const;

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
  bool stop = false;  // set by the state itself, to end with the next step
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
