// The partner's states besides fighting, for both styles: crouching with too little life, resting, fear, and
// vanishing in smoke.
#include "actors/states/shared_states.h"
#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/motions.h"
#include "data/enums/screens.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/partner/vod_eziz_ai.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr int kRestAmongEnemies = 512, kRest = 513;  // motions

constexpr float kCrouchHeadOffset = -0.4f;  // of the icons above her head while she is afraid

constexpr float kSlapSeconds = 0.5f, kHeroSafeSeconds = 1;
constexpr float kSlapPush = 0.3f;

constexpr float kSmokeSafeSeconds = 1.5f, kGoneSeconds = 0.2f, kSlapAimSeconds = 0.4f;

// The cast is not checked, so it may be used only by states that are listed in the tables of
// VodEziz.
VodEziz& Diru(const StateSequent& state) { return static_cast<VodEziz&>(*state.roleCharacter); }

void Murmur(EMurmurOpenType what) {
  if (DialogueMgr* words = GameFacade::GetDialogueMgr()) words->HitMurmurCondition(what);
}

void ShowSmoke(int kind, Vec3 place) { ShowAt(GoCacheService::Instance()->GetSmokeShell(kind), place); }

// Shows the crouch on the game's screen, and explains it the first time.
void ShowCrouch(const StateSequent& state) {
  Diru(state).TellState(EDiruState::蹲防);
  state.sceneProxy->CheckAndOpenGuide(EGameGuide::迪鲁抱头蹲防);
}

}  // namespace

// With one point of life left she crouches; hits during a crouch or a rest return to it.
class DiruStateBeAttack : public StateBeAttack {
 public:
  // Too little life comes before the return to a rest: hit while resting and left with 1 point,
  // she crouches. The murmur is skipped when she was crouching already, so that each further hit
  // does not repeat it. The base call comes last because nextState has to be set by then.
  void NextState() override {
    const VodEziz& diru = Diru(*this);
    if (diru.info && diru.info->attr.HP < 2) {
      if (lastState != kCrouchDefend) Murmur(EMurmurOpenType::迪鲁血量低害怕);
      nextState = kCrouchDefend;
    } else if (lastState == kResting || lastState == kCrouchDefend) {
      nextState = lastState;
    }
    StateBeAttack::NextState();
  }
};

class DiruStateDodge : public VodEzizStateCombat {
 public:
  // Turns to the input first and reads the angle of the dodge afterwards. OnStop takes the
  // invincibility back, also when the dodge is broken off.
  void OnStart() override {
    VodEzizStateCombat::OnStart();
    vodEziz->SetInvincible(true);
    ChangeInputDirection();
    Dodge(vodEziz->GetDefaultAngle());
    vodEziz->ShowAfterImage(GoCacheService::Instance()->GetGhostDiru());
  }

  void OnStop() override {
    VodEzizStateCombat::OnStop();
    vodEziz->SetInvincible(false);
  }

  bool HandleHit() override { return false; }  // sent by the clip of an attack that she broke off
};

// The crouch: she is invincible, and after a while goes to rest until she has recovered.
class DiruStateDefense : public StateSequent {
 public:
  float intoRestTime = 0;  // seconds

  // The early return near the end leaves only the healing out; whatever has to happen at each
  // crouch belongs above it.
  void OnStart() override {
    StateSequent::OnStart();
    VodEziz& diru = Diru(*this);
    if (sceneProxy->saveData) sceneProxy->saveData->openData.diruTriggerDef = true;
    intoRestTime = TableService::Instance()->GetDiruDefenseToRestTime();
    diru.SetInvincible(true);
    diru.SetAttackTarget(nullptr);
    ShowCrouch(*this);
    // The buff heals up to a share of her life, not by it. With hpRate 0.5, 20 points at most and
    // 1 left, upTo is 10 and she gets 9. At or above that share she gets nothing.
    const auto eaten = diru.info ? diru.info->GetBuff(EBuff::萌布朗) : nullptr;
    if (!eaten || eaten->table.hpRate <= diru.GetHpRate()) return;
    const int upTo = Rounded(eaten->table.hpRate * diru.GetMaxHp());
    diru.AddHP(upTo - diru.info->attr.HP, true);
  }

  // The flag is set before HandleRest because the rest reads it to choose its motion and its end.
  // Setting timeCount back means that, if she is still in this state, the next try comes after a
  // full intoRestTime and not in the next frame.
  void MyUpdate() override {
    StateSequent::MyUpdate();
    if (timeCount <= intoRestTime) return;
    timeCount = 0;
    Diru(*this).autoIdleOnRestEnd = true;
    Diru(*this).HandleRest();
  }

  // The protection belongs to the crouch alone, so she can be hit during the rest that follows.
  void OnStop() override {
    StateSequent::OnStop();
    roleCharacter->SetInvincible(false);
  }
};

// Comes in two kinds, told apart by autoIdleOnRestEnd. After a crouch she keeps the crouching
// motion and gets up by herself at full life; otherwise something else has to end the rest.
class DiruStateRest : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    Diru(*this).SetAttackTarget(nullptr);
    Diru(*this).TellState(EDiruState::休息);
  }

  void OnMotion() override {
    if (Diru(*this).autoIdleOnRestEnd) return PlayMotion(Motion::Always(EMotion::蹲防));
    PlayMotion({EnemyService::Instance()->CheckEnemyAllDead() ? kRest : kRestAmongEnemies});
  }

  // The flag stays set until her life is full, so a rest that a hit has interrupted goes on as the
  // same kind. It is cleared before Idle, or the next ordinary rest would be taken for one after a
  // crouch.
  void MyUpdate() override {
    StateSequent::MyUpdate();
    VodEziz& diru = Diru(*this);
    if (!diru.autoIdleOnRestEnd || diru.GetHpRate() < 1) return;
    diru.autoIdleOnRestEnd = false;
    Idle();
    PlayerService::Instance()->DiruDefaultATKTarget(nullptr);
  }

  void OnStop() override {
    StateSequent::OnStop();
    roleCharacter->ShowExpress(ECharacterExpress::舒一口气);
  }
};

// Ends when PlayerService::DiruFear(false) is called.
class DiruStateFear : public StateSequent {
 public:
  void OnStart() override {
    StateSequent::OnStart();
    roleCharacter->OffsetHead(kCrouchHeadOffset);
    roleCharacter->ShowExpress(ECharacterExpress::蛇);
    ShowCrouch(*this);
  }

  // Puts the icons back to offset 0, whatever ended the fear.
  void OnStop() override {
    StateSequent::OnStop();
    roleCharacter->OffsetHead(0);
    roleCharacter->ShowExpress(ECharacterExpress::舒一口气);
  }
};

// Wakes the dizzy hero; she already stands beside him.
class DiruStateSlap : public StateSequent {
 public:
  // The hero is protected for 1 second, longer than the 0.5 seconds until the slap, so that other
  // blows do not get in first.
  void OnStart() override {
    StateSequent::OnStart();
    if (Hero* hero = PlayerService::Instance()->Hero.get()) hero->AutoInvincible(kHeroSafeSeconds);
    Murmur(EMurmurOpenType::迪鲁呼巴掌);
  }

  void OnMotion() override {
    roleCharacter->FaceToRole(PlayerService::Instance()->Hero.get());
    StateSequent::OnMotion();
  }

  // The hero is looked up again, since he may be gone or awake by now. She goes to idle in either
  // case, so the state cannot hang when there is nobody to slap.
  void MyUpdate() override {
    StateSequent::MyUpdate();
    if (timeCount <= kSlapSeconds) return;
    Hero* hero = PlayerService::Instance()->Hero.get();
    if (hero && hero->sequentState == ERoleState::眩晕) {  // he may have recovered
      const auto slap = BeAttackParam::Create(roleCharacter, 0, kSlapPush);
      slap->beAttackedDirection = BeAttackedDirection::正面;
      hero->Weaken(1);
      // He is turned before the hit state starts, and the direction of the hit is given as a fixed
      // value instead of being worked out from where the two stand.
      hero->ChangeStateDirection(EDirection::下左, false);
      hero->SetSequentState(ERoleState::被攻击, {slap});
    }
    roleCharacter->StartIdle(EDirection::下右);
  }
};

// Vanishes and appears elsewhere. Start data: the next state, and the place.
class DiruStateBoloGrenadet : public StateSequent {
 public:
  Vec3 dogeeTarget;

  // The 1.5 seconds cover the whole jump, which takes 0.2 seconds, or 0.6 with a slap to follow,
  // and go on for a moment after it.
  void OnStart() override {
    StateSequent::OnStart();
    roleCharacter->AutoInvincible(kSmokeSafeSeconds);
  }

  // Her own position is the fallback: without a place in the start data she reappears where she
  // was. Jump reads both values, so it is started last.
  void OnParam(const StartData& data) override {
    dogeeTarget = roleCharacter->object().position();
    Take(data, 0, nextState);
    Take(data, 1, dogeeTarget);
    Run(Jump());
  }

  // Also makes her visible when the state is interrupted.
  void OnStop() override {
    StateSequent::OnStop();
    Appear();
  }

 private:
  // She is hidden by a scale of zero, moved while nobody sees her, and shown again. The object
  // stays active all the while. If the state ends during the 0.2 seconds, OnStop shows her at the
  // old place, because the position has not been set yet.
  Routine Jump() {
    Object& body = roleCharacter->object();
    // A scale of zero is not saved, or Appear would give her back a size at which she cannot be
    // seen.
    scale_ = body.localScale() == Vec3{} ? Vec3{1, 1, 1} : body.localScale();
    vanished_ = true;
    ShowSmoke(1, body.position());
    ShowSmoke(2, dogeeTarget);
    body.SetLocalScale({});
    co_await Seconds{kGoneSeconds};
    body.SetPosition(dogeeTarget);
    Appear();
    // Before a slap she stands there visibly for another 0.4 seconds.
    if (nextState == kSlapping) co_await Seconds{kSlapAimSeconds};
    NextState();
  }

  // Clearing the flag makes this work once per jump. The call in OnStop after a finished jump does
  // nothing, so it cannot overwrite a scale that was changed since.
  void Appear() {
    if (std::exchange(vanished_, false)) roleCharacter->object().SetLocalScale(scale_);
  }

  Vec3 scale_{1, 1, 1};
  bool vanished_ = false;
};

// Changes places with the hero. Start data: the character that the player controls afterwards; 0 keeps the current
// one.
class DiruStateTransposition : public VodEzizStateCombat {
 public:
  int cameraBindRole = 0;

  // Everything happens at once and ends in idle, also when there is no hero to change with.
  void OnParam(const StartData& data) override {
    cameraBindRole = 0;
    Take(data, 0, cameraBindRole);
    PlayerService& players = *PlayerService::Instance();
    if (players.Hero) {
      Object &self = vodEziz->object(), &hero = players.Hero->object();
      // Both places are read before either of the two is moved; otherwise the second would be sent
      // to where it already stands.
      const Vec3 here = self.position(), there = hero.position();
      ShowSmoke(2, here);
      ShowSmoke(2, there);
      hero.SetPosition(here);
      self.SetPosition(there);
      // The number is turned into a yes or no by IsTimeSoul, so 0 has to be kept out here, as it
      // would be taken for a choice as well.
      if (cameraBindRole != 0) players.SwitchPlayerControl(QVHelper::IsTimeSoul(cameraBindRole));
    }
    Idle();
  }
};

// Rows without a motion leave it to their class: the rest picks one in OnMotion, and the jump in
// smoke hides her instead. Fear shares the motion of the crouch but not its invincibility. The AI
// rows are keyed by behaviour and not by number, and the last one carries the policy alone.
const StateTable VodEziz::kBaseStates = {
    kScriptedStates,
    {8, "死亡", New<StateDead>, Motion::Always(EMotion::倒地)},
    {46, "闪避", New<DiruStateDodge>, {}, {.sound = 107, .word = EHeadWord::唰}},
    {99, "被攻击", New<DiruStateBeAttack>, Motion::Always(EMotion::被攻击)},
    {101, "蹲防", New<DiruStateDefense>, Motion::Always(EMotion::蹲防), {.sound = 165}},
    {102, "烟雾弹", New<DiruStateBoloGrenadet>, {}, {.sound = 132, .word = EHeadWord::嗵1}},
    {103, "害怕", New<DiruStateFear>, Motion::Always(EMotion::蹲防)},
    {104, "呼巴掌", New<DiruStateSlap>, {511}, {.sound = 112}},
    {105, "休息", New<DiruStateRest>},
    {204, "换位", New<DiruStateTransposition>, {}, {.sound = 132, .word = EHeadWord::嗵1}},

    {EAIBehaviour::靠近, New<DiruAINear>},
    {EAIBehaviour::躲避, New<DiruAIElud>},
    {EAIBehaviour::跟随, New<DiruAIFollow>},
    {EAIBehaviour::跑位, New<DiruAIPosition>},
    {New<VodEzizAIPolicy>},
};

}  // namespace QV
