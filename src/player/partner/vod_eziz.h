// The partner, who fights beside the hero: what both of her styles share. HongLian and FuYe add their skills.
//
// She thinks for herself (vod_eziz_ai.h) until time stands still, when the player drives her. Harm never kills her: at her
// last point of life she crouches until she has recovered.
#pragma once

#include "actors/be_attack_param.h"
#include "player/partner/diru_state.h"
#include "player/player.h"
#include "story/interaction/interactive_event.h"

namespace QV {

class OperationProgress;
struct ItemData;

// Her states that others ask for, besides those that every player has
inline constexpr auto kCrouchDefend = static_cast<ERoleState>(101);
inline constexpr auto kSmokeShell = static_cast<ERoleState>(102);  // started with the next state, and where
inline constexpr auto kAfraid = static_cast<ERoleState>(103);
inline constexpr auto kSlapping = static_cast<ERoleState>(104);
inline constexpr auto kResting = static_cast<ERoleState>(105);
inline constexpr auto kTransposition = static_cast<ERoleState>(204);  // started with who is driven afterwards
inline constexpr auto kTimeStopSkill = static_cast<ERoleState>(205);  // a row of numbers only

class VodEziz : public Player {
 public:
  RECORD(VodEziz)

  static const StateTable kScriptedStates, kBaseStates;  // only events and scripts send her into the first
  const StateTable& States() const override;
  bool ForbiddenStateChange(ERoleState newState) override;
  bool IsMovable() const override;
  bool IsDefend() const override;
  bool IsResting() const override;
  void TellState(EDiruState state);  // to the screen: what she is busy with

  // --- Skills
  std::shared_ptr<PlayerSkill> xSkill, ySkill;              // rows; null when she has none
  std::vector<std::shared_ptr<PlayerSkill>> passiveSkills;  // that she learned
  std::vector<ERoleState> attacksConfigured;                // all of these
  void InitSkill() override;
  void Settle() override;
  void ReleaseXSkill();
  void ReleaseYSkill();
  void ReleaseDodge() override;
  void ReleaseAttack(ERoleState roleState, const StartData& data = {});
  bool ExecuteAttack(const std::shared_ptr<BasicAttack>& attack, const StartData& data = {});
  // Passive ones run beside whatever she does. False: she has not learned it, or it cools down.
  bool ReleasePassive(ERoleState roleState, const StartData& data = {});
  bool ExecutePassive(const std::shared_ptr<BasicAttack>& attack, const StartData& data = {});
  virtual bool CheckAttackCondition(const BasicAttack& attack);  // what a style wants besides, and takes
  void StartTimeStopCD();

  // --- Time stop: X pressed, and again for every tenth of a second that it is held
  void StopTimeX();
  void StopTimeXEnd();
  virtual ERoleState StopTimeAttack() const;  // the state that it starts and prolongs
  void TimeStop(bool isStop) override;

  // --- Whom she attacks; a ring marks it
  void SetAttackTarget(Enemy* target);
  bool ChangeATKTarget(Character* newTarget, bool checkPath, bool checkCell) override;

  // --- Rest, snacks, talk
  bool autoIdleOnRestEnd = false;  // she recovers from her crouch, and gets up by herself
  void HandleRest();               // beside the hero
  virtual void CheckBuff();        // ten times a second in the wilds: what comes back by itself
  void EatSnacks();                // one of each kind in her pocket
  void UseSnack(const ItemData& itemData);
  void Maximization();     // what she ate makes her grow, as long as she is in this room
  void DisplayEventTip();  // that she has something to say
  void DisplayChatOP(bool flag);
  Routine MonitorChat();

  // --- Being hit
  virtual float GetMissRate(bool showLog);
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void ReduceHP(int harm) override;
  void UpdateHP() override;

  // --- Striking
  void HandleAttackHarm(const Targets& hitTargetList) override;
  Crit GetCurrentCrit(bool showLog) override;

  void OnAwake() override;
  void InitAI() override;
  void OnStart() override;
  void OnUpdate() override;
  void HandleDestroy() override;

 protected:
  static constexpr float buffTimeInterval = 0.1f;

 private:
  void HandleTimeStopInput();
  void HandleRestInput();
  void ForgetRestInput();
  void GetUp();
  void Grow();  // once
  bool MayChat();
  void ShowHealing(bool shown);
  Routine Approach(Ref<InteractiveEvent> talk);

  Ref<Object> tipGo, hpEffectGo;
  Ref<OperationProgress> operationProgress;  // while it is shown
  bool crossYFlag = false;                   // the button is held
  int crossYCount = 0;                       // for so many frames
  bool chatActive = false;  // it has done its part, and does nothing more until it was let go
  float xTime = 0, buffTimeCount = 0;
  bool grown = false;
};

}  // namespace QV
