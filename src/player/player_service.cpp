#include "player/player_service.h"

#include <algorithm>

#include "actors/character_model.h"
#include "actors/prop_service.h"
#include "app/host/game.h"
#include "app/input/input_service.h"
#include "data/characters/partner.h"
#include "data/config/qv_config.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/items.h"
#include "data/enums/players.h"
#include "data/enums/screens.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "data/story/event_data.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/math/rounded.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/timer_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/doll.h"
#include "player/hero/hero.h"
#include "player/hero/hero_states.h"
#include "player/hero/shooting.h"
#include "player/partner/vod_eziz.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"

namespace QV {

bool QVConfig::stopTimeSign = false, QVConfig::stopTimeForce = false, QVConfig::stopTimeExtra = false;
bool QVConfig::cameraTimeStopLock = false, QVConfig::chatSign = false;
static const PerRun perRun(QVConfig::chatSign);

namespace {

constexpr float kViewWidth = 9;  // units of distance that always fit on the screen
constexpr float kMaxZoomOut = 2;
constexpr int kStretchSteps = 6;

constexpr std::uint32_t kEmptyMurmur = 13, kNoTimeStopMurmur = 14;
constexpr float kNewTargetSeconds = 0.5f;
constexpr float kPointerReach = 1.5f;

bool IsAimed(std::uint32_t item) {
  return item == EItemId::盾牌改装 || item == EItemId::狙击改装 || item == EItemId::娃娃改装;
}

}  // namespace

void PlayerService::Resetting() {
  FinishTimeStop();
  Hero = nullptr;
  VodEziz = nullptr;
  QVConfig::chatSign = isGoingHome = false;
}

void PlayerService::ResetPlayer() {}

bool PlayerService::IsUndisturbed() {
  return !AnyEventRuns() && !UIService::IsGlobalOpened() && !UIService::Instance()->HasFuntionUIOpened();
}

bool PlayerService::CheckControllable() {
  return !isGoingHome && IsUndisturbed() && !(Hero && Hero->sequentState == ERoleState::死亡);
}

void PlayerService::SwitchPlayerControl(bool isVodEziz) {
  for (Player* player : GetAllPlayer()) player->allowControl = false;
  if (isVodEziz)
    characterControlled = VodEziz;
  else
    characterControlled = Hero;
  if (VodEziz) VodEziz->SetAI(isVodEziz ? EAIBehaviour::None : EAIBehaviour::跟随);
  if (characterControlled) characterControlled->allowControl = true;
}

// --- Characters

std::vector<Player*> PlayerService::GetAllPlayer() const {
  std::vector<Player*> players;
  if (Hero) players.push_back(Hero.get());
  if (VodEziz) players.push_back(VodEziz.get());
  return players;
}

Player* PlayerService::GetPlayer(EPlayerId playerId) const {
  for (Player* player : GetAllPlayer())
    if (StoryNumber(static_cast<int>(player->playerId)) == StoryNumber(static_cast<int>(playerId)))
      return player;
  return nullptr;
}

EPlayerId PlayerService::GetCurrentHeroId() const { return Hero ? Hero->playerId : EPlayerId::None; }

// Returns the first player with the smallest measure; null without players.
template <class Measure>
static Player* FindMin(const std::vector<Player*>& players, Measure measure) {
  const auto found = std::min_element(players.begin(), players.end(),
                                      [&](Player* a, Player* b) { return measure(*a) < measure(*b); });
  return found == players.end() ? nullptr : *found;
}

Player* PlayerService::GetNearestPlayer(Vec3 pos) const {
  return FindMin(GetAllPlayer(), [pos](const Player& one) { return Distance(one.object().position(), pos); });
}

Player* PlayerService::GetLowerHpPlayer() const {
  return FindMin(GetAllPlayer(), [](const Player& one) { return one.info ? one.info->attr.HP : 0; });
}

Character* PlayerService::GetRandomPlayer() const {
  std::vector<Character*> all;
  for (Player* player : GetAllPlayer()) all.push_back(player);
  for (Doll* doll : PropService::Instance()->GetActiveDollList()) all.push_back(doll);
  return all.empty() ? nullptr : RandomItem(all);
}

float PlayerService::GetTwoRoleDistance() const {
  return Hero && VodEziz ? Distance(Hero->object().position(), VodEziz->object().position()) : 0;
}

Vec3 PlayerService::GetVector3VadToDiru() const {
  if (!Hero || !VodEziz) return {};
  return {0, 0, QVGraphic::LineToStartXAngle(Hero->object().position(), VodEziz->object().position())};
}

void PlayerService::AddExp(int exp) {
  for (Player* player : GetAllPlayer()) player->UpdateLevel(exp);
}

void PlayerService::UpdateKeMax() {
  const SceneProxy* scene = SceneProxy::Get();
  const auto partner = scene && scene->saveData ? scene->GetPlayerInfo(scene->saveData->currentVodEzizId)
                                                : nullptr;  // the save knows her before she joins the hero
  const int more = partner ? Rounded(partner->GetLearned(EVodEzizAttribute::刻最大值)) : 0;
  const int before = std::exchange(keMax, TableService::Instance()->GetKeMax() + more);
  Log("Ke最大值更新：" + std::to_string(before) + "->" + std::to_string(keMax));
  Notify(QVEventType::CV_KE_REFRESH);
}

// --- Time stop

void PlayerService::StopTime(bool IsTimeStop, bool forceOpen) {
  if (IsTimeStop == StoppedTime::IsOn()) return;
  SaveData* save = SceneProxy::CurrentSave();
  if (!save) return;
  if (!IsTimeStop) {
    // The characters are changing back already; another start would swap them again.
    if (stoppedTime.isEnding) return Notify(QVEventType::CV_TIMESTOP_END);
    // Only a story ends the time stop of a story.
    if (!forceOpen && (StoppedTime::IsChangingPlaces() || StoppedTime::IsForced())) return;
    stoppedTime.End();
    return Notify(QVEventType::CV_TIMESTOP_END);
  }
  if (QVConfig::runningMode == ERunningMode::测试演出) save->playerData.keCount = static_cast<float>(keMax);
  if (!forceOpen) {
    if (!save->openData.openTimeStop || !VodEziz || !CheckControllable()) return;
    if (save->playerData.keCount <= 0) {
      if (QVConfig::showDebug) UIService::Instance()->ShowFloatText("没有时停点", 0);
      return;
    }
    if (VodEziz->sequentState == kCrouchDefend) {
      if (DialogueMgr* words = GameFacade::GetDialogueMgr()) words->PlayMurmurFixed(kNoTimeStopMurmur);
      return;
    }
  }
  StoppedTime::Enter(forceOpen ? StoppedTime::Phase::Forced : StoppedTime::Phase::Stands);
  StopTimeRole(true);
  Notify(QVEventType::CV_TIMESTOP_USE);
  stoppedTime.Begin();
}

void PlayerService::FinishTimeStop() {
  if (!StoppedTime::IsOn()) return;
  stoppedTime.Stop();
  StopTimeRole(false);
  if (VodEziz) VodEziz->StartTimeStopCD();
  Notify(QVEventType::CV_TIMESTOP_CLOSE);
}

void PlayerService::AddKe(float amount) {
  SaveData* save = SceneProxy::CurrentSave();
  if (!save) return;
  float& ke = save->playerData.keCount;
  const auto most = static_cast<float>(keMax);
  ke = std::min(ke + amount, most);
  if (ke == most) Notify(QVEventType::CV_TIMESTOP_MAX);
  Notify(QVEventType::CV_KE_REFRESH);
}

void PlayerService::StopTimeRole(bool flag) {
  EnemyService::Instance()->TimeStop(flag);
  PropService::Instance()->TimeStop(flag);
  for (Player* player : GetAllPlayer()) player->TimeStop(flag);
}

// --- The hero's weapons

void PlayerService::WeaponX() {
  if (!Hero || !Hero->weaponInfoBasic || !CheckControllable() || !Hero->IsAttackable()) return;
  const bool pressed = InputService::CheckXDown();  // otherwise X is held
  auto* attack = dynamic_cast<HeroStateCombat*>(Hero->sequentStateHandler);
  if (attack && attack->OnAttackButton(pressed)) return;
  if (Hero->weaponInfoBasic->bulletCount > 0)
    Hero->SetSequentState(ERoleState::射击, {static_cast<int>(Hero->weaponInfoBasic->weaponItemId)});
  else if (Hero->IsFree())  // strikes while the nail gun reloads
    Hero->ReleaseAttack(ERoleState::攻击1);
}

VadStateAim* PlayerService::AimedWeapon() const {
  auto* weapon = Hero ? dynamic_cast<VadStateAim*>(Hero->sequentStateHandler) : nullptr;
  // A weapon that is being put away no longer aims.
  return weapon && !weapon->finishShooting ? weapon : nullptr;
}

void PlayerService::WeaponY(bool trigger) {
  if (!Hero || !Hero->weaponInfoRefit || !CheckControllable() || !Hero->IsAttackable()) return;
  const std::uint32_t item = Hero->weaponInfoRefit->weaponItemId;
  const bool guardian = item == EItemId::守护之誓改装;
  if (!guardian && !IsAimed(item)) return;
  if (trigger) {
    if (Hero->weaponInfoRefit->bulletCount <= 0) {
      DialogueMgr* words = GameFacade::GetDialogueMgr();
      if (std::exchange(reloadMurmur, false) && words) words->PlayMurmurFixed(kEmptyMurmur);
      return;
    }
    if (Hero->IsFree()) {
      reloadMurmur = true;
      return Hero->SetSequentState(guardian ? kGuardianOath : ERoleState::射击, {static_cast<int>(item)});
    }
  }
  if (Hero->sequentState != ERoleState::射击) return;
  reloadMurmur = true;
  if (VadStateAim* weapon = AimedWeapon()) weapon->AimTarget(trigger);
}

void PlayerService::WeaponYUp() {
  if (!Hero || !Hero->weaponInfoRefit || !CheckControllable() || !Hero->IsAttackable()) return;
  if (Hero->weaponInfoRefit->bulletCount <= 0) return;
  if (Hero->sequentState == kGuardianOath) return Hero->SetSequentState(ERoleState::闲置);
  auto* weapon = dynamic_cast<VadStateAim*>(Hero->sequentStateHandler);
  if (weapon) weapon->AimShooting();  // also while the weapon is being put away
}

void PlayerService::LStickMoveATKTarget(float hl, float vl) {
  if (VadStateAim* weapon = AimedWeapon()) weapon->AimStickMove(hl, vl);
}

void PlayerService::MouseMoveATKTarget() {
  if (VadStateAim* weapon = AimedWeapon()) weapon->AimMoveMouse();
}

void PlayerService::LStickChangeATKTarget() {
  if (VadStateAim* weapon = AimedWeapon()) weapon->AimChange();
}

// --- The partner's target

bool PlayerService::IgnoreAttackTarget(const Enemy& enemy) const { return !enemy.AllowsDefaultTarget(); }

void PlayerService::DiruDefaultATKTarget(Enemy* target) {
  if (!VodEziz || VodEziz->woodenChild) return;
  // An enemy that hits her becomes her target while she still reels: she has recovered when she begins to fight.
  if (!VodEziz->IsMovable() && VodEziz->sequentState != ERoleState::被攻击) return;
  EnemyService& enemies = *EnemyService::Instance();
  if (!enemies.allowLockEnemy || VodEziz->ATKTarget) return;
  Log("迪鲁切换默认攻击目标");
  if (target && IgnoreAttackTarget(*target)) target = nullptr;
  if (!target && Hero) {
    for (const DistanceEnemy& one : enemies.GetSortedDistanceEnemyList(Hero->object().position())) {
      if (IgnoreAttackTarget(*one.enemy) || one.enemy->IsOverlooked()) continue;
      target = one.enemy;
      break;
    }
  }
  if (target) Run(DiruStartAttack(target));
}

Routine PlayerService::DiruStartAttack(Ref<Enemy> target) {
  co_await Seconds{kNewTargetSeconds};
  if (!VodEziz || !EnemyService::Instance()->CheckEnemyEffective(target.get())) co_return;
  const ERoleState state = VodEziz->sequentState;
  if (state == kCrouchDefend || state == kResting) co_return;  // she looks for one when she gets up
  VodEziz->SetAttackTarget(target.get());
  if (!StoppedTime::IsOn() && VodEziz->playerId == EPlayerId::红莲) VodEziz->ReleaseYSkill();
}

void PlayerService::RStickNextATKTarget() {
  if (VodEziz) VodEziz->SetAttackTarget(EnemyService::Instance()->GetNextDiruATK());
}

void PlayerService::RStickLastATKTarget() {
  if (VodEziz) VodEziz->SetAttackTarget(EnemyService::Instance()->GetLastDiruATK());
}

void PlayerService::MouseChangeATKTarget(Vec3 mousePos) {
  if (!VodEziz) return;
  const Vec2 place = QVConfig::ChangeScreenWordPos(mousePos).XY();
  const auto hits = CastSegment(place, place - Vec2{0, kPointerReach});
  const auto enemies = QVGraphic::GetColliderRole(hits, {"Enemy"});
  VodEziz->SetAttackTarget(enemies.empty() ? nullptr : dynamic_cast<Enemy*>(enemies.front()));
}

void PlayerService::DiruClimbStair(const Object& end) {
  if (VodEziz && VodEziz->sequentState != kResting)
    VodEziz->SetSequentState(kSmokeShell, {ERoleState::闲置, end.position()});
}

void PlayerService::DiruFear(bool isFear) {
  if (!VodEziz) return;
  if (isFear)
    VodEziz->SetSequentState(kAfraid);
  else if (VodEziz->sequentState == kAfraid)
    VodEziz->SetSequentState(ERoleState::闲置);
}

// --- The camera

void PlayerService::StretchCamera(float len) {
  if (!Hero || !Hero->modelFollow) return;
  if (len == 0)
    Hero->modelFollow->SetLocalPosition({});
  else
    Run(IEStretchCamera(len));
}

Routine PlayerService::IEStretchCamera(float len) {
  const Ref<Object> follow = Hero->modelFollow;
  for (int i = 0; i < kStretchSteps && follow; ++i) {
    follow->SetLocalPosition(follow->localPosition() + Vec3{0, 0, len / kStretchSteps});
    co_await FixedStep{};
  }
  if (follow && len < 0) follow->SetLocalPosition({});
}

std::optional<Vec3> PlayerService::GetControllerPos() {
  if (!characterControlled || AimedWeapon()) return {};  // while he aims, the camera follows the sight
  Vec3 place = characterControlled->Middle().position();
  const Object* follow = characterControlled->modelFollow.get();
  place.z = follow ? follow->localPosition().z : 0;  // StretchCamera() moves modelFollow
  if (!Hero || !VodEziz) return place;

  const Vec3 apart = Hero->object().position() - VodEziz->object().position();
  const Vec2 screen = ScreenSize();
  const float tooWide = std::abs(apart.x) - kViewWidth;
  const float tooHigh = std::abs(apart.y) - kViewWidth * screen.y / screen.x;
  const float excess = tooWide > 0 ? tooWide : tooHigh;
  if (excess > 0) place.z -= std::min(excess, kMaxZoomOut);
  return place;
}

}  // namespace QV
