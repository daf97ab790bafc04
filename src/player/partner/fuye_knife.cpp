#include "player/partner/fuye_knife.h"

#include "actors/states/shared_states.h"
#include "app/audio/audio_system.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/motions.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "engine/animation/animator.h"
#include "engine/assets/template.h"
#include "engine/core/layers.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "engine/physics/body.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/qv_helper.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr int kHarmRow = 201, kHealRow = 202;  // skill rows for the effects of knives on the ground
constexpr float kHarmlessSeconds = 1 / QVConfig::FrameRate;
constexpr Vec2 kPointOffset{0.4f, 0};
constexpr float kPointRadius = 0.2f, kArrowSize = 0.5f, kBurstSize = 1.5f;
constexpr float kThingRadius = 0.5f;  // radius of targets that are not roles
constexpr float kBlastSeconds = 0.2f;
constexpr float kBlastSize = 0.5f;  // its ring is then as wide as the area that the blast harms
constexpr std::uint32_t kThrownSound = 137, kHitSound = 101;

FuYe* Partner() { return dynamic_cast<FuYe*>(PlayerService::Instance()->VodEziz.get()); }

}  // namespace

// --- The puppet's states

class FuYeKnifeStateIdle : public StateIdle {
 public:
  void OnStart() override {
    StateIdle::OnStart();
    roleCharacter->object().SetLocalRotation({});
  }
};

class FuYeKnifeStateAttack : public StateCombat {
 public:
  void OnParam(const StartData& data) override {
    Take(data, 0, attackAngle);
    Take(data, 1, diruSkillData);
    Take(data, 2, knifeInfo);
    Take(data, 3, recycleFlag);
    roleCharacter->object().SetLocalRotation(Quat::AboutZ(attackAngle - roleCharacter->GetDefaultAngle()));
  }
  bool HandleHit() override {
    const auto& fuYe = static_cast<FuYeKnife*>(roleCharacter)->fuYe;
    if (fuYe)
      FuYeKnifeArrow::Throw(roleCharacter->object().position(), attackAngle, *fuYe, diruSkillData, knifeInfo,
                            recycleFlag);
    knifeInfo = nullptr;
    return false;
  }
  // Returns the knife when the state was interrupted before the throw.
  void OnStop() override {
    StateCombat::OnStop();
    const auto& fuYe = static_cast<FuYeKnife*>(roleCharacter)->fuYe;
    if (const auto knife = std::exchange(knifeInfo, nullptr); knife && fuYe && recycleFlag)
      fuYe->RecycleKnife(knife->index);
  }

 private:
  std::shared_ptr<BasicAttack> diruSkillData;
  std::shared_ptr<FuYeKnifeInfo> knifeInfo;
  bool recycleFlag = true;
};

class FuYeKnifeStateDefend : public StateCombat {
 public:
  void OnParam(const StartData& data) override { Take(data, 0, diruSkillData); }
  bool HandleHit() override {
    Hero* hero = PlayerService::Instance()->Hero.get();
    if (!hero || !diruSkillData) return false;
    ShowOn(GoCacheService::Instance()->GetFuYeSupportDrop(), hero->modelParent.get());
    hero->CreateFuYeShield(diruSkillData->liveTime);
    return false;
  }

 private:
  std::shared_ptr<BasicAttack> diruSkillData;
};

const StateTable kStates = {
    RoleCharacter::kBaseStates,
    {1, "闲置", New<FuYeKnifeStateIdle>},
    {4, "进攻", New<FuYeKnifeStateAttack>, Motion::ByFacing(41)},
    {5, "守护", New<FuYeKnifeStateDefend>, Motion::Always(static_cast<EMotion>(MotionFuYeKnife::守护启动))},
};

// --- The puppet

int FuYeKnife::CharacterId() const { return static_cast<int>(EPlayerId::浮叶刀偶); }

std::string FuYeKnife::CharacterName() const { return nameOf(EPlayerId::浮叶刀偶); }

std::string FuYeKnife::GetModelPath() const {
  return "Animation\\角色\\Player\\" + CharacterName() + "\\vantri";
}

const StateTable& FuYeKnife::States() const { return kStates; }

bool FuYeKnife::ForbiddenStateChange(ERoleState newState) {
  return false;  // the puppet's state numbers do not have their usual meaning
}

void FuYeKnife::InitAttribute() { playerInfo = PlayerInfo::Create(EPlayerId::浮叶刀偶); }

void FuYeKnife::InitAI() {}

void FuYeKnife::ChangeStateDirection(float angle, bool executeMotion) {
  ChangeStateDirection(Player::DirectionOf(angle), executeMotion);
}

std::shared_ptr<PlayerSkill> FuYeKnife::Skill(int state) {
  const auto rows = QVConfig::GetPlayerConfigItem(static_cast<int>(EPlayerId::浮叶刀偶));
  return rows ? rows->GetSkill(static_cast<ERoleState>(state)) : nullptr;
}

std::shared_ptr<BasicAttack> FuYeKnife::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  if (const auto rows = QVConfig::GetPlayerConfigItem(CharacterId()))
    for (const auto& row : rows->physics)
      if (row->roleState == state) return Own(row);
  return Own(Skill(static_cast<int>(state)));
}

// --- In the air

void FuYeKnifeArrow::Throw(Vec3 from, float angle, FuYe& fuYe, const std::shared_ptr<BasicAttack>& row,
                           const std::shared_ptr<FuYeKnifeInfo>& knife, bool recycle) {
  PATCHABLE_STATIC(FuYeKnifeArrow::Throw, from, angle, fuYe, maybe(row), maybe(knife), recycle);
  const auto skill = std::dynamic_pointer_cast<PlayerSkill>(row);
  Object* made = skill ? GoCacheService::Instance()->GetFuYeAttackArrow() : nullptr;
  if (!made) {
    if (recycle && knife) fuYe.RecycleKnife(knife->index);
    return;
  }
  made->SetPosition(from);
  auto* arrow = made->GetOrAdd<FuYeKnifeArrow>();
  arrow->Shooting(angle, fuYe.object().position(), skill, knife, recycle);
  PlayEffect(kThrownSound);
}

void FuYeKnifeArrow::Shooting(float trackAngle, Vec3 posStart, const std::shared_ptr<PlayerSkill>& skill,
                              const std::shared_ptr<FuYeKnifeInfo>& knife, bool recycle) {
  PATCHABLE(FuYeKnifeArrow::Shooting, trackAngle, posStart, skill, maybe(knife), recycle);
  knifeInfo = knife;
  skillData = skill;
  atk = skill->harm;
  beAttackedMove = skill->beAttackedMove;
  liveTime = skill->stayTime;
  rolePosStart = posStart;
  needRecycle = recycle && knife;
  if (auto* circle = object().Get<CircleCollider>()) {
    circle->SetEnabled(false);
    circle->SetOffset(kPointOffset);
    circle->SetRadius(kPointRadius);
  }
  const int layer = Layer(StoppedTime::IsOn() ? "Effect" : "Role");
  object().layer = layer;
  for (Object* part : object().children()) part->layer = layer;
  ShowAt(&object(), object().position(), trackAngle, kArrowSize);
  Run(IEShooting(Vec3(Direction(trackAngle) * skill->propSpeed)));
}

Routine FuYeKnifeArrow::IEShooting(Vec3 velocity) {
  if (auto* body = object().Get<Body>()) body->velocity = velocity.XY();
  // In steps, as it flies: on slow machines, it flew past whoever stands near.
  for (float time = kFixedStep; time < kHarmlessSeconds; time += kFixedStep) co_await FixedStep{};
  if (auto* circle = object().Get<CircleCollider>()) circle->SetEnabled(true);
}

void FuYeKnifeArrow::Recycle() {
  FuYe* fuYe = Partner();
  if (std::exchange(needRecycle, false) && fuYe) fuYe->RecycleKnife(knifeInfo->index);
}

void FuYeKnifeArrow::DifferentCamp(Character& character) {
  const Vec3 place = HandsOf(character);
  AutoDestroyProp::DifferentCamp(character);
  PlayEffect(kHitSound);
  if (!needRecycle) return;
  Explode(place);
  Drop(character);
}

void FuYeKnifeArrow::Drop(const Character& behind) {
  const MapMgr* map = GameFacade::GetMapMgr();
  const auto pattern = ResourceMgr::Load<Template>("Prefabs\\MapObject\\浮叶刀");
  if (!map || !map->nowMapTrans || !pattern) return Recycle();
  needRecycle = false;
  const Vec3 place = behind.object().position();
  const float radius =
      QVHelper::IsRole(behind.CharacterId()) ? behind.GetColliderRadius(false) : kThingRadius;
  Object* made = pattern->Make(map->nowMapTrans.get());
  made->name = "浮叶刀" + nameOf(knifeInfo->knifeType);
  made->SetPosition(place + (place - rolePosStart).Normalized() * (radius + Random(0.0f, 0.3f)));
  if (auto* knife = made->Get<FuYeKnifeObject>()) {
    knife->knifeInfo = knifeInfo;
    knife->liveTime = skillData->stayTime;
  }
}

void FuYeKnifeArrow::SameCamp(Character& character) {
  auto* hero = dynamic_cast<Hero*>(&character);
  if (needRecycle || !hero) return;
  hero->AddHP(Rounded(skillData->hpRate * static_cast<float>(hero->GetMaxHp())), true);
  Explode(HandsOf(*hero));
  AutoDestroyProp::OnDeactive();
}

void FuYeKnifeArrow::Other(const std::string& tag, Object& node) {
  AutoDestroyProp::Other(tag, node);
  if (!object().active()) Recycle();
}

void FuYeKnifeArrow::OnDeactive() {
  Recycle();
  AutoDestroyProp::OnDeactive();
}

void FuYeKnifeArrow::Explode(Vec3 position) {
  ShowAt(GoCacheService::Instance()->GetFuYeAttackExplode(), position, 0, kBurstSize);
}

// --- On the ground

int FuYeKnifeObject::CharacterId() const { return static_cast<int>(EObjectId::浮叶刀); }

void FuYeKnifeObject::OnStart() {
  Character::OnStart();
  auto* look = object().Get<Animator>();
  if (look && knifeInfo) look->SetInt("EMotion", static_cast<int>(knifeInfo->knifeType));
}

void FuYeKnifeObject::OnUpdate() {
  if (recycleFlag) return;
  if (timeCount > liveTime) return Disappear();
  timeCount += FrameTime();
}

void FuYeKnifeObject::Disappear() {
  if (std::exchange(recycleFlag, true)) return;
  if (FuYe* fuYe = Partner(); fuYe && knifeInfo) fuYe->RecycleKnife(knifeInfo->index);
  Run(IEDesappear());
}

Routine FuYeKnifeObject::IEDesappear() {
  const EFuYeKnifeType kind = knifeInfo ? knifeInfo->knifeType : EFuYeKnifeType::None;
  PlayerService& players = *PlayerService::Instance();
  const auto heals = FuYeKnife::Skill(kHealRow);
  if (kind == EFuYeKnifeType::敏捷型 && players.VodEziz)
    players.VodEziz->ClearAttackCD(ERoleState::闪避);
  else if (kind == EFuYeKnifeType::恢复型 && players.Hero && heals)
    players.Hero->AddHP(heals->hpIncrease, true);
  else if (kind == EFuYeKnifeType::伤害型)
    co_await Explode();
  co_await Seconds{kBlastSeconds};
  Destroy(&object());
}

Routine FuYeKnifeObject::Explode() {
  const Vec3 place = object().position();
  ShowAt(GoCacheService::Instance()->GetAttackDiruFanJi(), place, 0, kBlastSize);
  co_await Seconds{kBlastSeconds};
  const auto harms = FuYeKnife::Skill(kHarmRow);
  FuYe* fuYe = Partner();
  if (!harms || !fuYe) co_return;
  const auto hits = CastBox(place.XY(), QVConfig::GetHitRangeByRadius(harms->hitRange), 0);
  fuYe->Log(FormatText("爆炸攻击加成{0}=技能加成{0}+强化加成0", {harms->attackBuff}));
  fuYe->AttackHarm(QVGraphic::GetColliderCharacter(hits, {"Enemy"}),
                   {.attackBuff = harms->attackBuff, .beAttackedMove = harms->beAttackedMove});
}

}  // namespace QV
