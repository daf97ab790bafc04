#include "player/partner/diru_states.h"

#include "data/enums/bearing.h"
#include "data/enums/fighting.h"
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
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/world/scene_proxy.h"

namespace QV {

namespace {

constexpr int kRestAmongEnemies = 512, kRest = 513;  // motions

constexpr float kHeadLower = -0.4f;  // while she crouches in fear

constexpr float kSlapAfter = 0.5f, kHeroSafe = 1;  // seconds
constexpr float kSlapPush = 0.3f;

constexpr float kSafeInSmoke = 1.5f, kGone = 0.2f, kAimsSlap = 0.4f;  // seconds

VodEziz& Diru(const StateSequent& state) { return static_cast<VodEziz&>(*state.roleCharacter); }

void Murmur(EMurmurOpenType what) {
  if (DialogueMgr* words = GameFacade::GetDialogueMgr()) words->HitMurmurCondition(what);
}

void ShowSmoke(int kind, Vec3 place) { ShowAt(GoCacheService::Instance()->GetSmokeShell(kind), place); }

// What the player sees and learns when she covers her head.
void ShowCrouch(const StateSequent& state) {
  Diru(state).TellState(EDiruState::蹲防);
  state.sceneProxy->CheckAndOpenGuide(EGameGuide::迪鲁抱头蹲防);
}

}  // namespace

// --- Hit

void DiruStateBeAttack::NextState() {
  PATCHABLE(DiruStateBeAttack::NextState);
  const VodEziz& diru = Diru(*this);
  if (diru.info && diru.info->attr.HP < 2) {
    if (lastState != kCrouchDefend) Murmur(EMurmurOpenType::迪鲁血量低害怕);
    nextState = kCrouchDefend;
  } else if (lastState == kResting || lastState == kCrouchDefend) {
    nextState = lastState;
  }
  StateBeAttack::NextState();
}

// --- The dodge

void DiruStateDodge::OnStart() {
  PATCHABLE(DiruStateDodge::OnStart);
  VodEzizStateCombat::OnStart();
  vodEziz->SetInvincible(true);
  ChangeInputDirection();
  Dodge(vodEziz->GetDefaultAngle());
  vodEziz->ShowAfterImage(GoCacheService::Instance()->GetGhostDiru());
}

void DiruStateDodge::OnStop() {
  PATCHABLE(DiruStateDodge::OnStop);
  VodEzizStateCombat::OnStop();
  vodEziz->SetInvincible(false);
}

// --- The crouch

void DiruStateDefense::OnStart() {
  PATCHABLE(DiruStateDefense::OnStart);
  StateSequent::OnStart();
  VodEziz& diru = Diru(*this);
  if (sceneProxy->saveData) sceneProxy->saveData->openData.diruTriggerDef = true;
  intoRestTime = TableService::Instance()->GetDiruDefenseToRestTime();
  diru.SetInvincible(true);
  diru.SetAttackTarget(nullptr);
  ShowCrouch(*this);
  const auto eaten = diru.info ? diru.info->GetBuff(EBuff::萌布朗) : nullptr;
  if (!eaten || eaten->table.hpRate <= diru.GetHpRate()) return;
  const int upTo = Rounded(eaten->table.hpRate * diru.GetMaxHp());
  diru.AddHP(upTo - diru.info->attr.HP, true);
}

void DiruStateDefense::MyUpdate() {
  PATCHABLE(DiruStateDefense::MyUpdate);
  StateSequent::MyUpdate();
  if (timeCount <= intoRestTime) return;
  timeCount = 0;
  Diru(*this).autoIdleOnRestEnd = true;
  Diru(*this).HandleRest();
}

void DiruStateDefense::OnStop() {
  PATCHABLE(DiruStateDefense::OnStop);
  StateSequent::OnStop();
  roleCharacter->SetInvincible(false);
  Diru(*this).TellState(EDiruState::随行);
}

// --- Rest

void DiruStateRest::OnStart() {
  PATCHABLE(DiruStateRest::OnStart);
  StateSequent::OnStart();
  Diru(*this).SetAttackTarget(nullptr);
  Diru(*this).TellState(EDiruState::休息);
}

void DiruStateRest::OnMotion() {
  PATCHABLE(DiruStateRest::OnMotion);
  if (Diru(*this).autoIdleOnRestEnd) return PlayMotion(Motion::Always(EMotion::蹲防));
  PlayMotion({EnemyService::Instance()->CheckEnemyAllDead() ? kRest : kRestAmongEnemies});
}

void DiruStateRest::MyUpdate() {
  PATCHABLE(DiruStateRest::MyUpdate);
  StateSequent::MyUpdate();
  VodEziz& diru = Diru(*this);
  wound_.Step(diru);
  if (!diru.autoIdleOnRestEnd || diru.GetHpRate() < 1) return;
  diru.autoIdleOnRestEnd = false;
  Idle();
  PlayerService::Instance()->DiruDefaultATKTarget(nullptr);
}

void DiruStateRest::OnStop() {
  PATCHABLE(DiruStateRest::OnStop);
  StateSequent::OnStop();
  Diru(*this).TellState(EDiruState::随行);
  roleCharacter->ShowExpress(ECharacterExpress::舒一口气);
}

// --- Fear

void DiruStateFear::OnStart() {
  PATCHABLE(DiruStateFear::OnStart);
  StateSequent::OnStart();
  roleCharacter->OffsetHead(kHeadLower);
  roleCharacter->ShowExpress(ECharacterExpress::蛇);
  ShowCrouch(*this);
}

void DiruStateFear::MyUpdate() {
  PATCHABLE(DiruStateFear::MyUpdate);
  StateSequent::MyUpdate();
  wound_.Step(Diru(*this));
}

void DiruStateFear::OnStop() {
  PATCHABLE(DiruStateFear::OnStop);
  StateSequent::OnStop();
  Diru(*this).TellState(EDiruState::随行);
  roleCharacter->OffsetHead(0);
  roleCharacter->ShowExpress(ECharacterExpress::舒一口气);
}

// --- The slap

void DiruStateSlap::OnStart() {
  PATCHABLE(DiruStateSlap::OnStart);
  StateSequent::OnStart();
  if (Hero* hero = PlayerService::Instance()->Hero.get()) hero->AutoInvincible(kHeroSafe);
  Murmur(EMurmurOpenType::迪鲁呼巴掌);
}

void DiruStateSlap::OnMotion() {
  PATCHABLE(DiruStateSlap::OnMotion);
  roleCharacter->FaceToRole(PlayerService::Instance()->Hero.get());
  StateSequent::OnMotion();
}

void DiruStateSlap::MyUpdate() {
  PATCHABLE(DiruStateSlap::MyUpdate);
  StateSequent::MyUpdate();
  if (timeCount <= kSlapAfter) return;
  timeCount = 0;
  if (Hero* hero = PlayerService::Instance()->Hero.get()) {
    const auto slap = BeAttackParam::Create(roleCharacter, 0, kSlapPush);
    slap->beAttackedDirection = BeAttackedDirection::正面;
    hero->Weaken(1);
    hero->ChangeStateDirection(EDirection::下左, false);
    hero->SetSequentState(ERoleState::被攻击, {slap});
  }
  roleCharacter->StartIdle(EDirection::下右);
}

// --- Smoke

void DiruStateBoloGrenadet::OnStart() {
  PATCHABLE(DiruStateBoloGrenadet::OnStart);
  StateSequent::OnStart();
  roleCharacter->AutoInvincible(kSafeInSmoke);
}

void DiruStateBoloGrenadet::OnParam(const StartData& data) {
  PATCHABLE(DiruStateBoloGrenadet::OnParam, data);
  dogeeTarget = roleCharacter->object().position();
  Take(data, 0, nextState);
  Take(data, 1, dogeeTarget);
  Run(Jump());
}

Routine DiruStateBoloGrenadet::Jump() {
  PATCHABLE_ROUTINE(DiruStateBoloGrenadet::Jump);
  Object& body = roleCharacter->object();
  scale_ = body.localScale() == Vec3{} ? Vec3{1, 1, 1} : body.localScale();
  vanished_ = true;
  ShowSmoke(1, body.position());
  ShowSmoke(2, dogeeTarget);
  body.SetLocalScale({});
  co_await Seconds{kGone};
  body.SetPosition(dogeeTarget);
  Appear();
  if (nextState == kSlapping) co_await Seconds{kAimsSlap};
  NextState();
}

void DiruStateBoloGrenadet::Appear() {
  PATCHABLE(DiruStateBoloGrenadet::Appear);
  if (std::exchange(vanished_, false)) roleCharacter->object().SetLocalScale(scale_);
}

void DiruStateBoloGrenadet::OnStop() {
  PATCHABLE(DiruStateBoloGrenadet::OnStop);
  StateSequent::OnStop();
  Appear();
}

// --- Changing places

void DiruStateTransposition::OnParam(const StartData& data) {
  PATCHABLE(DiruStateTransposition::OnParam, data);
  cameraBindRole = 0;
  Take(data, 0, cameraBindRole);
  PlayerService& players = *PlayerService::Instance();
  if (players.Hero) {
    Object &self = vodEziz->object(), &hero = players.Hero->object();
    const Vec3 here = self.position(), there = hero.position();
    ShowSmoke(2, here);
    ShowSmoke(2, there);
    hero.SetPosition(here);
    self.SetPosition(there);
    if (cameraBindRole != 0) players.SwitchPlayerControl(QVHelper::IsTimeSoul(cameraBindRole));
  }
  Idle();
}

}  // namespace QV
