#include "player/partner/vod_eziz_ai.h"

#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/geometry/qv_graphic.h"
#include "player/hero/hero.h"
#include "player/hero/hero_states.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "ui/screen/ui_service.h"
#include "world/map_mgr.h"
#include "world/resource_character.h"

namespace QV {

namespace {

constexpr double kSlapCooldownSeconds = 10;
constexpr Vec3 kSlapOffset{-0.8f, -0.05f, 0};
constexpr float kMinSlapDistance = 0.5f;

constexpr float kApproachSeconds = 0.3f;  // between two searches for a way
constexpr float kFlightDistance = 3;
constexpr int kFlightTries = 10;

constexpr float kFollowSeconds = 0.1f;
constexpr int kFaceChecks = 5;
constexpr int kMurmurChance = 50;  // percent

constexpr float kArrivalDistance = 0.5f;
constexpr float kStaySeconds = 2;
constexpr int kPathSteps = 30;

constexpr float kPositionSeconds = 1.5f;

}  // namespace

// --- Decisions

void VodEzizAIPolicy::OnInit() {
  vodEziz = static_cast<VodEziz*>(aiRole);
  if (const auto item = QVConfig::GetPlayerConfigItem(vodEziz->CharacterId()))
    attackRange = item->aiSetting.attackDistance;
}

void VodEzizAIPolicy::Update() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  if (!hero || hero->sequentState != kClimbing) AIPolicy::Update();
}

void VodEzizAIPolicy::ThinkFunction() {
  if (CheckStatic()) return;
  if (!vodEziz->ATKTarget) {
    FollowHero();
  } else if (EnemyService::Instance()->CheckEnemyEffective(dynamic_cast<Enemy*>(vodEziz->ATKTarget.get()))) {
    ThinkStyle();
  } else {
    vodEziz->ChangeATKTarget(nullptr, true, true);
    return;
  }
  SlapHero();
}

void VodEzizAIPolicy::FollowHero() {
  if (!vodEziz->IsMovable() || vodEziz->aiState == EAIBehaviour::探索) return;
  if (PlayerService::Instance()->GetTwoRoleDistance() > AIFollow::StartDistance())
    vodEziz->SetAI(EAIBehaviour::跟随);
}

void VodEzizAIPolicy::SlapHero() {
  const Hero* hero = PlayerService::Instance()->Hero.get();
  const double now = World::Get().GameTime();
  if (!hero || hero->sequentState != ERoleState::眩晕 || !vodEziz->IsControllable()) return;
  if (now - timeSlap <= kSlapCooldownSeconds) return;
  Vec3 place = hero->PlaceBeside(kSlapOffset);
  if (Distance(place, hero->object().position()) < kMinSlapDistance)  // a wall is in the way
    place = hero->PlaceBeside({-kSlapOffset.x, kSlapOffset.y, 0});
  vodEziz->SetSequentState(kSmokeShell, {kSlapping, place});
  timeSlap = now;
}

void VodEzizAIPolicy::VadClimbStairs() {
  AIPolicy::VadClimbStairs();
  vodEziz->SetAI(EAIBehaviour::静止);
}

void VodEzizAIPolicy::ThinkStyle() {
  const auto target = vodEziz->GetTargetPos();
  if (!target) return;
  if (Distance(vodEziz->object().position(), *target) >= attackRange)
    return vodEziz->SetAI(EAIBehaviour::靠近);
  const auto skill = GetAttack();
  if (!skill) return vodEziz->SetAI(WaitingBehaviour());
  if (auto* fight = dynamic_cast<StyleAICombat*>(vodEziz->aiBehaviour))
    return fight->Combat(skill->roleState);
  vodEziz->SetAI(EAIBehaviour::战斗, {skill->roleState});
}

std::shared_ptr<PlayerSkill> VodEzizAIPolicy::GetAttack() { return nullptr; }

EAIBehaviour VodEzizAIPolicy::WaitingBehaviour() const { return EAIBehaviour::静止; }

void StyleAICombat::OnStart() {
  AICombat::OnStart();
  static_cast<VodEziz*>(aiRole)->TellState(EDiruState::参战);
}

void StyleAICombat::Combat(ERoleState roleState) { static_cast<VodEziz*>(aiRole)->ReleaseAttack(roleState); }

// --- Approaching the target

void DiruAINear::OnInit() {
  AINear::OnInit();
  interval = kApproachSeconds;
}

void DiruAINear::MyUpdate() {
  closeFlag = timeCount < 1 && aiRole->sequentState == kAfraid;  // fear does not stop the first check
  AINear::MyUpdate();
}

void DiruAINear::HandleNear(Vec3 targetPos) {
  const Vec3 self = aiRole->object().position();
  const float reach = aiRole->Reach();
  if (Distance(self, targetPos) <= reach) return aiRole->StopMoving();
  const auto path =
      PathTo(*aiRole, MoveToward(targetPos, self, reach - aiRole->GetColliderRadius(false)), true);
  closeFlag = path.empty();
  if (!closeFlag) aiRole->StartRunning(path);
}

void DiruAIPosition::OnInit() {
  AIPosition::OnInit();
  runningInterval = kPositionSeconds;
}

// --- Fleeing

void DiruAIElud::MyUpdate() {
  if (!aiRole->ATKTarget || !vector3s.empty()) return;
  auto& diru = static_cast<VodEziz&>(*aiRole);
  for (int i = 0; i < kFlightTries && vector3s.empty(); ++i)
    vector3s = PathTo(
        *aiRole,
        QVGraphic::GetAnglePosOfDistance(diru.object().position(), diru.GetSecurityAngle(), kFlightDistance),
        true);
  if (vector3s.empty()) return diru.SetAI(EAIBehaviour::静止);
  diru.StartRunning(vector3s);
}

void DiruAIElud::OnEnd() {
  AIBehaviour::OnEnd();
  vector3s.clear();
}

// --- Following the hero

void DiruAIFollow::OnInit() {
  AIFollow::OnInit();
  moveInterval = kFollowSeconds;
}

void DiruAIFollow::OnStart() {
  AIFollow::OnStart();
  static_cast<VodEziz&>(*aiRole).TellState(EDiruState::随行);
}

void DiruAIFollow::MyUpdate() {
  AIFollow::MyUpdate();
  murmurTimer += kFixedStep;
  if (murmurTimer < TableService::Instance()->GetMurMurInterval()) return;
  murmurTimer = 0;
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (!words || Random(0, 100) >= kMurmurChance || UIService::IsDialogOpen) return;
  if (const auto murmur = words->GetMurmurRandom()) aiRole->PlayMurmur(murmur, 0);
}

void DiruAIFollow::Follow(Character* aimCharacter) {
  if (!aiRole->IsFree()) return aiRole->SetAI(EAIBehaviour::静止);
  AIFollow::Follow(aimCharacter);
  const bool stands = aiRole->sequentState == ERoleState::闲置 && !AnyEventRuns();
  faceCount = stands ? faceCount + 1 : 0;
  if (faceCount <= kFaceChecks) return;
  faceCount = 0;
  FaceVad();
}

void DiruAIFollow::FaceVad() {
  if (!StoppedTime::IsOn() && !aiRole->woodenChild && !aiRole->ATKTarget)
    aiRole->FaceToRole(PlayerService::Instance()->Hero.get());
}

// --- Exploring

void DiruAIExplore::OnStart() {
  AIBehaviour::OnStart();
  handleFlag = false;
  pathTimeCount = kPathSteps;
  if (auto* diru = dynamic_cast<VodEziz*>(aiRole)) diru->TellState(EDiruState::探索);
}

void DiruAIExplore::OnEnable(const StartData& data) {
  Character* found = nullptr;
  Take(data, 0, found);
  resourceCharacter = dynamic_cast<ResourceCharacter*>(found);
  const auto map = QVConfig::mapData ? QVConfig::mapData->data.find(MapMgr::nowMapId) : nullptr;
  mapResourcePoint = resourceCharacter && map ? (*map)->GetResource(found->CharacterId()) : nullptr;
  if (!mapResourcePoint) return;
  const SVector2 offset = mapResourcePoint->posOffset;
  targetPos = found->object().position() + Vec3{offset.x, offset.y, 0};
}

void DiruAIExplore::MyUpdate() {
  AIBehaviour::MyUpdate();
  if (timeCount > timeMax || AnyEventRuns() || !resourceCharacter || !mapResourcePoint)
    return aiRole->SetAI(EAIBehaviour::跟随);
  if (handleFlag) return;
  if (Distance(aiRole->object().position(), targetPos) < kArrivalDistance) return Reveal();
  if (++pathTimeCount <= kPathSteps) return;
  pathTimeCount = 0;
  aiRole->StartRunning(PathTo(*aiRole, targetPos, true));
}

void DiruAIExplore::Reveal() {
  handleFlag = true;
  timeCount = timeMax - kStaySeconds;
  aiRole->StopMoving();
  if (resourceCharacter->modelParent) resourceCharacter->modelParent->SetActive(true);
  if (SaveData* save = aiRole->sceneProxy->saveData.get())
    save->UpdateResourceStatus(MapMgr::nowMapId, resourceCharacter->CharacterId(), EResourceStatus::显示,
                               true);
  aiRole->FaceToRole(resourceCharacter.get());
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->PlayMurmurFixed(static_cast<std::uint32_t>(mapResourcePoint->murmurId));
}

}  // namespace QV
