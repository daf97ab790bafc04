// The partner, who fights beside the hero: what her two styles, HongLian and FuYe, have in common.
//
// An AI (vod_eziz_ai.h) controls her, and the player does during time stop. Harm never kills her: with one point of
// life left she crouches until she has recovered.
#pragma once

#include "actors/be_attack_param.h"
#include "player/partner/diru_state.h"
#include "player/player.h"
#include "story/interaction/interactive_event.h"

namespace QV {

class OperationProgress;
struct ItemData;

// States of hers that other code starts.
inline constexpr auto kCrouchDefend = static_cast<ERoleState>(101);
// Start data: the next state, and the place to appear.
inline constexpr auto kSmokeShell = static_cast<ERoleState>(102);
inline constexpr auto kAfraid = static_cast<ERoleState>(103);
inline constexpr auto kSlapping = static_cast<ERoleState>(104);
inline constexpr auto kResting = static_cast<ERoleState>(105);
// Start data: the character controlled afterwards.
inline constexpr auto kTransposition = static_cast<ERoleState>(204);
// Only a row with the cooldown, no state.
inline constexpr auto kTimeStopSkill = static_cast<ERoleState>(205);

class VodEziz : public Player {
 public:
  RECORD(VodEziz)

  // Only events and scripts start those of kScriptedStates.
  static const StateTable kScriptedStates, kBaseStates;
  const StateTable& States() const override;
  bool ForbiddenStateChange(ERoleState newState) override;
  bool IsMovable() const override;
  bool IsDefend() const override;
  bool IsResting() const override;
  void TellState(EDiruState state);  // shows her activity on the screen

  // --- Skills
  std::shared_ptr<PlayerSkill> xSkill, ySkill;              // null when she has none
  std::vector<std::shared_ptr<PlayerSkill>> passiveSkills;  // passive skills she has learned
  std::vector<ERoleState> attacksConfigured;                // states of xSkill, ySkill and passiveSkills
  void InitSkill() override;
  void Settle() override;
  void ReleaseXSkill();
  void ReleaseYSkill();
  void ReleaseDodge() override;
  void ReleaseAttack(ERoleState roleState, const StartData& data = {});
  bool ExecuteAttack(const std::shared_ptr<BasicAttack>& attack, const StartData& data = {});
  // Passive skills run beside her current state. Returns false when the skill is unknown or cools down.
  bool ReleasePassive(ERoleState roleState, const StartData& data = {});
  bool ExecutePassive(const std::shared_ptr<BasicAttack>& attack, const StartData& data = {});
  // Checks and pays what a style needs for the attack.
  virtual bool CheckAttackCondition(const BasicAttack& attack);
  void StartTimeStopCD();

  // --- Time stop. StopTimeX() is called when X is pressed, and every 0.1 seconds while it is held.
  void StopTimeX();
  void StopTimeXEnd();
  virtual ERoleState StopTimeAttack() const;  // the state that X starts and prolongs
  void TimeStop(bool isStop) override;

  // --- Her target, marked by a ring
  void SetAttackTarget(Enemy* target);
  bool ChangeATKTarget(Character* newTarget, bool checkPath, bool checkCell) override;

  // --- Rest, snacks, talk
  bool autoIdleOnRestEnd = false;  // she rests after a crouch, and gets up once recovered
  void HandleRest();               // goes to rest beside the hero
  virtual void CheckBuff();        // every 0.1 seconds outside the town: regenerates life and gas
  void EatSnacks();                // eats one of each snack in her pocket
  void UseSnack(const ItemData& itemData);
  void Maximization();     // makes her larger after a certain snack, until the room is left
  void DisplayEventTip();  // shows or hides the sign that she has something to say
  void DisplayChatOP(bool flag);
  Routine MonitorChat();

  // --- Being hit
  virtual float GetMissRate(bool showLog);
  void BeATK(const std::shared_ptr<BeAttackParam>& hit) override;
  void ReduceHP(int harm) override;
  void UpdateHP() override;

  // --- Attacking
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
  void Grow();  // makes her larger once, if she ate the snack
  bool CanChat();
  void ShowHealing(bool shown);
  Routine Approach(Ref<InteractiveEvent> talk);

  Ref<Object> tipGo, hpEffectGo;
  Ref<OperationProgress> operationProgress;  // null while it is hidden
  bool crossYFlag = false;                   // the rest button is held
  int crossYCount = 0;                       // frames for which it has been held
  bool chatActive = false;                   // the button does nothing until it is released
  float xTime = 0, buffTimeCount = 0;
  bool grown = false;
};

}  // namespace QV
