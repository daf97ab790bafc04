// What a role is doing. One state at a time is the current one (StateSequent: standing, running, an attack); any number
// of passive ones run beside it (StateConcurrent).
//
// A role lists its states in a table. A state that differs only in numbers is a row; one that differs in kind is a
// short class:
//
//   const StateTable kStates = {
//       {41, "横冲", New<CrabDash>, Motion::ByFacing(41)},
//       {42, "投钳", New<CrabPincer>, Motion::ByFacing(42)},
//   };
//   const StateTable& Crab::States() const { return kStates; }   what is not in it, Enemy knows
//
// The life of a state: New, then Init, once a role; then each time OnStart, OnParam with what it was started with,
// OnMotion, MyUpdate every fixed step, OnStop.
#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/enums/motions.h"
#include "engine/audio/audio_source.h"
#include "engine/core/patch.h"
#include "engine/math/vector.h"
#include "framework/names.h"

namespace QV {

class RoleCharacter;
struct BasicAttack;
class SceneProxy;
class StateConcurrent;
class StateSequent;

// What a state or behaviour is started with. Each says what it takes; what is missing is left at its default.
using StartData = Value::List;
template <class T>
bool Take(const StartData& data, std::size_t index, T& to) {
  return index < data.size() && !data[index].Empty() && data[index].To(to);
}

// The motion that a state shows. Actions are the last two digits of EMotion; the facing makes the hundreds.
struct Motion {
  int number = 0;  // 0: the state sees to it itself
  bool facing = false;

  static constexpr Motion ByFacing(int action) { return {action, true}; }
  static constexpr Motion Always(EMotion motion) { return {static_cast<int>(motion), false}; }
};

template <class Base>
using Make = std::unique_ptr<Base> (*)();
// Makes states, behaviours and the like, for the tables that ask for them: New<StateIdle>.
template <class S>
struct Maker {
  template <class Base>
  operator Make<Base>() const {  // NOLINT
    return [] { return std::unique_ptr<Base>(new S); };
  }
};
template <class S>
inline constexpr Maker<S> New{};

template <class Base>
struct StateRow {
  int state;
  std::string_view name;  // for logs and developers
  Make<Base> make;
  Motion motion = {};
};
template <class Base>
class StateRows {
 public:
  StateRows(std::initializer_list<StateRow<Base>> rows) : rows_(rows) {}
  const StateRow<Base>* Find(int state) const {
    for (const auto& row : rows_)
      if (row.state == state) return &row;
    return nullptr;
  }

 private:
  std::vector<StateRow<Base>> rows_;
};
using StateTable = StateRows<StateSequent>;
using ConcurrentTable = StateRows<StateConcurrent>;

class StateSequent : public Lent {
 public:
  StateSequent() = default;
  StateSequent(const StateSequent&) = delete;
  virtual ~StateSequent() = default;

  RoleCharacter* roleCharacter = nullptr;  // who owns it
  SceneProxy* sceneProxy = nullptr;
  const StateRow<StateSequent>* row = nullptr;  // in the role's table
  ERoleState currentState = ERoleState::闲置;   // its own number
  ERoleState lastState = ERoleState::闲置;      // that led here
  ERoleState nextState = ERoleState::闲置;      // that follows it; idle again with every start
  float timeCount = 0;                          // seconds since the start
  bool freezeFrame = false;                     // the motion halts at its freeze mark
  Ref<Object> skillMeshGo;                      // the range, as developers see it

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

  AudioSource* CreateSound(std::uint32_t audioId);
  void PlayEffectSound();
  void StopEffectSound(bool handleUnLoop);
  Vec3 LimitMove(Vec3 pos, Vec3 move) const;  // none when it leads off the map

 protected:
  void PlayMotion(const Motion& motion);  // nothing by facing without a facing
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
