#include "player/partner/diru_skills.h"

#include "actors/skill_range.h"
#include "app/host/game.h"
#include "data/config/qv_config.h"
#include "data/enums/players.h"
#include "data/enums/story.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/event_types.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "fx/scene_camera_mgr.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/hud/hud_text.h"

namespace QV {

REGISTER(Dagger)

namespace {

constexpr float kBesideHero = 0.6f, kBackTime = 2 / QVConfig::FrameRate;
constexpr float kBehindEnemy = 1, kAtEnemy = 0.1f;  // the second where walls leave no room
constexpr float kStrikesAgainAfter = 0.2f, kSecondStrike = 0.5f;
constexpr float kAround = 10;
constexpr float kButtonRests = 0.2f;  // seconds

constexpr int kDaggerHeals = 5;
constexpr float kDaggerEvery = 0.1f, kDaggerStep = 4, kDaggerArrives = 0.1f;  // seconds, units

void ProtectForAWhile(const VodEzizStateCombat& state) {
  if (const auto* skill = dynamic_cast<const PlayerSkill*>(state.attackData.get()))
    state.vodEziz->AutoInvincible(skill->invincibleTime);
}

void RiseOver(const RoleCharacter& role, const std::string& text) {
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HudText(&role.object(), text, {1, 1, 1, 1}, HudGuidance::Up, static_cast<float>(Random(2, 5)), 35,
                   static_cast<float>(Random(20, 30)));
}

bool IsOver(const StateConcurrent& state) {
  return !state.attackData || state.timeCount > state.attackData->attackDuration;
}

}  // namespace

// --- Back to the hero

void DiruStateHLGuiChao::OnStart() {
  PATCHABLE(DiruStateHLGuiChao::OnStart);
  VodEzizStateCombat::OnStart();
  const Vec3 self = vodEziz->object().position();
  const Hero* hero = PlayerService::Instance()->Hero.get();
  DashTo(hero ? MoveToward(hero->object().position(), self, kBesideHero) : self,
         {.seconds = kBackTime, .passes = true, .idleAfter = true});
}

void DiruStateHLGuiChao::OnMotion() {
  PATCHABLE(DiruStateHLGuiChao::OnMotion);
  VodEzizStateCombat::OnMotion();
  EnableCombat(true);
}

void DiruStateHLGuiChaoPlus::OnStart() {
  PATCHABLE(DiruStateHLGuiChaoPlus::OnStart);
  DiruStateHLGuiChao::OnStart();
  ProtectForAWhile(*this);
}

// --- Through the enemies

void DiruStateHLGuiJiFeng::OnStart() {
  PATCHABLE(DiruStateHLGuiJiFeng::OnStart);
  FaceNearestEnemy(true, true);
  VodEzizStateCombat::OnStart();
  vodEziz->object().SetPosition(GetSkillTarget());
}

Vec3 DiruStateHLGuiJiFeng::GetSkillTarget() {
  PATCHABLE(DiruStateHLGuiJiFeng::GetSkillTarget);
  const Vec3 self = vodEziz->object().position();
  const Vec3 ahead{Direction(vodEziz->GetTargetAngle())};
  const Vec2 from = self.XY(), to = (self + ahead * attackRange).XY();
  float farthest = 0;
  for (const RoleCharacter* enemy : QVGraphic::GetColliderRole(CastSegment(from, to), {"Enemy"}))
    farthest = std::max(farthest, Distance(self, enemy->object().position()));
  if (farthest > 0) {
    const Vec3 behind = self + ahead * (farthest + kBehindEnemy);
    const bool blocked = QVGraphic::CheckMapRangeBlock(vodEziz, self, behind);
    return blocked ? self + ahead * (farthest + kAtEnemy) : behind;
  }
  for (const Hit& hit : CastSegment(from, to, {LayerMask("Collision")}))
    if (hit.collider->object().tag == "Map") return self + ahead * hit.distance;
  return self + ahead * attackRange;
}

void DiruStateHLGuiJiFeng::HandleHarm(const std::vector<Character*>& targets) {
  PATCHABLE(DiruStateHLGuiJiFeng::HandleHarm, targets);
  const auto* skill = dynamic_cast<const PlayerSkill*>(attackData.get());
  if (!skill) return;
  vodEziz->AttackHarm(targets, {.damageTime = skill->damageTime,
                                .attackBuff = CaculateAttackBuff(),
                                .beAttackedMove = skill->beAttackedMove});
}

// --- All around

void DiruStateSanHua::OnStart() {
  PATCHABLE(DiruStateSanHua::OnStart);
  VodEzizStateCombat::OnStart();
  EnableCombat(true);
  const auto around = vodEziz->GetAroundEnemy(kAround);
  enemyList.assign(around.begin(), around.end());
  index = 0;
}

float DiruStateSanHua::GetAngle() {
  PATCHABLE(DiruStateSanHua::GetAngle);
  std::erase_if(enemyList, [](const Ref<Enemy>& enemy) { return !enemy; });
  if (enemyList.empty()) return static_cast<float>(Random(0, 360));
  const std::size_t next = static_cast<std::size_t>(index) % enemyList.size();
  index = static_cast<int>((next + 1) % enemyList.size());
  return vodEziz->GetTargetAngle(&enemyList[next]->object());
}

void DiruStateScreenAttack::OnMotion() {
  PATCHABLE(DiruStateScreenAttack::OnMotion);
  const SceneCameraMgr* camera = GameFacade::GetCameraMgr();
  if (!camera) return Idle();
  std::vector<Character*> seen;
  for (const DistanceEnemy& one :
       EnemyService::Instance()->GetSortedDistanceEnemyList(vodEziz->object().position()))
    if (camera->IsInView(one.enemy->object().position())) seen.push_back(one.enemy);
  JiFengAttack(seen, 1);
  ShowAt(GoCacheService::Instance()->GetEffectTimeStopExtraAttack(), camera->RadomWordPosInView(),
         static_cast<float>(Random(-180, 180)));
  Idle();
}

// --- HongLian's own, stronger

void DiruStateHLFeiNiaoPlus::OnStart() {
  PATCHABLE(DiruStateHLFeiNiaoPlus::OnStart);
  HongLianStateFeiNiao::OnStart();
  ProtectForAWhile(*this);
}

void DiruStateHLJiFengPlus::OnStart() {
  PATCHABLE(DiruStateHLJiFengPlus::OnStart);
  attackIndex = 0;
  hitTargetList.clear();
  HongLianStateJiFeng::OnStart();
}

void DiruStateHLJiFengPlus::HandleHarm(const std::vector<Character*>& targets) {
  PATCHABLE(DiruStateHLJiFengPlus::HandleHarm, targets);
  if (targets.empty()) return;
  if (attackIndex == 0) hitTargetList.assign(targets.begin(), targets.end());
  JiFengAttack(targets, damageTime);
  ++attackIndex;
}

float DiruStateHLJiFengPlus::CaculateAttackBuff() {
  PATCHABLE(DiruStateHLJiFengPlus::CaculateAttackBuff);
  return HongLianStateJiFeng::CaculateAttackBuff() * (attackIndex == 0 ? 1 : kSecondStrike);
}

void DiruStateHLJiFengPlus::MyUpdate() {
  PATCHABLE(DiruStateHLJiFengPlus::MyUpdate);
  HongLianStateJiFeng::MyUpdate();
  if (timeCount <= kStrikesAgainAfter) return;
  timeCount = 0;
  std::vector<Character*> targets;
  for (const auto& target : hitTargetList)
    if (target) targets.push_back(target.get());
  HandleHarm(targets);
  Idle();
}

void DiruStateHLJiFengPlus::NextState() { PATCHABLE(DiruStateHLJiFengPlus::NextState); }

// --- Passive ones

void DiruStateHuiTian::OnStart() {
  PATCHABLE(DiruStateHuiTian::OnStart);
  StateConcurrent::OnStart();
  RiseOver(*roleCharacter, "回天");
  const bool near = PlayerService::Instance()->GetTwoRoleDistance() <= attackRange;
  if (StoppedTime::IsOn())
    After(kButtonRests, roleCharacter, [] {
      Game::Get()->SendNotification(QVEventType::CV_SKILL_FOCUS, Value::List{0, 0});
    });
  if (StoppedTime::IsOn() || near)
    timeCount = static_cast<float>(waitTime);
  else if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HitMurmurCondition(EMurmurOpenType::迪鲁使用回天);
}

void DiruStateHuiTian::MyUpdate() {
  PATCHABLE(DiruStateHuiTian::MyUpdate);
  StateConcurrent::MyUpdate();
  if (startFlag) {
    if (IsOver(*this)) OnStop();
  } else if (timeCount >= static_cast<float>(waitTime) ||
             PlayerService::Instance()->GetTwoRoleDistance() <= attackRange) {
    OpenSkill();
  }
}

void DiruStateHuiTian::OpenSkill() {
  PATCHABLE(DiruStateHuiTian::OpenSkill);
  timeCount = 0;
  startFlag = true;
  Object* circle = GoCacheService::Instance()->GetSkillRange(roleCharacter->CharacterId());
  skillRange = circle ? circle->Get<SkillRange>() : nullptr;
  if (!skillRange) return;
  skillRange->Init(roleCharacter->object().position(), attackRange, true, false, false);
  skillRange->Show(0, 0, 0);
  circle->GetOrAdd<FollowTarget>()->Follow(&roleCharacter->object(), {});
}

void DiruStateHuiTian::OnStop() {
  PATCHABLE(DiruStateHuiTian::OnStop);
  if (const auto circle = std::exchange(skillRange, nullptr)) circle->Deactive();
  StateConcurrent::OnStop();
}

void DiruStateYuHui::OnStart() {
  PATCHABLE(DiruStateYuHui::OnStart);
  StateConcurrent::OnStart();
  RiseOver(*roleCharacter, "余晖");
}

void DiruStateYuHui::MyUpdate() {
  PATCHABLE(DiruStateYuHui::MyUpdate);
  StateConcurrent::MyUpdate();
  if (IsOver(*this)) OnStop();
}

// --- The knife

void Dagger::OnEnable() {
  PATCHABLE(Dagger::OnEnable);
  PropAttack::OnEnable();
  HoverSign = EDaggerState::攻击;
}

// Whoever met it in flight meets it anew.
void Dagger::Stand(EDaggerState state) {
  PATCHABLE(Dagger::Stand, state);
  if (auto* body = object().Get<Body>()) body->velocity = {};
  HoverSign = state;
  hitTargets.Clear();
}

void Dagger::DifferentCamp(Character& character) {
  PATCHABLE(Dagger::DifferentCamp, character);
  if (HoverSign != EDaggerState::落地) PropAttack::DifferentCamp(character);
  Stand(EDaggerState::落地);
}

void Dagger::Other(const std::string& tag, Object& node) {
  PATCHABLE(Dagger::Other, tag, node);
  Stand(EDaggerState::落地);
}

void Dagger::SameCamp(Character& character) {
  PATCHABLE(Dagger::SameCamp, character);
  if (HoverSign == EDaggerState::攻击) return;
  if (auto* hero = dynamic_cast<Hero*>(&character); hero && HoverSign == EDaggerState::落地) {
    hero->AddHP(kDaggerHeals, true);
    Stand(EDaggerState::飞回);
    Run(FlyDiru());
  }
  auto* diru = dynamic_cast<VodEziz*>(&character);
  if (!diru || diru->playerId != EPlayerId::浮叶 || !diru->info) return;
  object().SetActive(false);
  HoverSign = EDaggerState::攻击;
  ++diru->info->attr.Knife;
  Game::Get()->SendNotification(QVEventType::CV_VODEZIZ_KNIFE_REFRESH);
}

Routine Dagger::FlyDiru() {
  PATCHABLE_ROUTINE(Dagger::FlyDiru);
  while (HoverSign == EDaggerState::飞回) {
    co_await Seconds{kDaggerEvery};
    const auto* diru = PlayerService::Instance()->VodEziz.get();
    if (!diru) co_return;
    const Vec3 place = object().position(), goal = diru->object().position();
    if (Distance(place, goal) <= kDaggerArrives) co_return;
    object().SetPosition(MoveToward(place, goal, kDaggerStep));
  }
}

}  // namespace QV
