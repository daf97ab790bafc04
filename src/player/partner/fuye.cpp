#include "player/partner/fuye.h"

#include "app/host/game.h"
#include "app/resources/resource_mgr.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "framework/event_types.h"
#include "player/hero/hero.h"
#include "player/partner/fuye_knife.h"
#include "player/player_service.h"

namespace QV {

namespace {

constexpr Vec3 kPuppetOffset{-0.6f, 0.1f, 0};
constexpr int kAttacksBeforeGuard = 3;

}  // namespace

void FuYe::OnStart() {
  VodEziz::OnStart();
  if (!info) return;
  FullKnife();  // knives left in the last room return
  const auto puppet = ResourceMgr::Load<Template>("Prefabs\\Characters\\Player\\浮叶刀偶");
  if (!puppet || !modelHead) return;
  Object* made = puppet->Make(modelHead.get(), false);
  made->SetLocalPosition(kPuppetOffset);
  made->SetLocalScale({1, 1, 1});
  FuYeKnife = made->Get<QV::FuYeKnife>();
  if (FuYeKnife) FuYeKnife->fuYe = this;
  made->SetActive(true);
}

void FuYe::ChangeStateDirection(float angle, bool executeMotion) {
  VodEziz::ChangeStateDirection(angle, executeMotion);
  if (FuYeKnife) FuYeKnife->ChangeStateDirection(angle, executeMotion);
}

// --- Her knives

void FuYe::ChangeKnives(int change) {
  info->attr.Knife += change;
  Notify(QVEventType::CV_VODEZIZ_KNIFE_REFRESH);
}

void FuYe::UpdateMaxKnife() {
  const int before = maxKnife;
  maxKnife = info->MostKnives();
  for (int index = static_cast<int>(knifeSlot.size()); index < maxKnife; ++index) {
    knifeSlot.push_back(std::make_shared<FuYeKnifeInfo>());
    knifeSlot.back()->index = index;
  }
  ChangeKnives(maxKnife - before);
}

void FuYe::Settle() {
  VodEziz::Settle();
  if (info) UpdateMaxKnife();
}

void FuYe::FullKnife() { ChangeKnives(maxKnife - info->attr.Knife); }

void FuYe::FullAttribute() {
  VodEziz::FullAttribute();
  FullKnife();
}

bool FuYe::CheckKnife() const {
  return info && info->attr.Knife > 0 && !std::ranges::all_of(knifeSlot, &FuYeKnifeInfo::used);
}

std::shared_ptr<FuYeKnifeInfo> FuYe::GetKnife() {
  if (!CheckKnife()) return nullptr;
  const auto slot = *std::ranges::find(knifeSlot, false, &FuYeKnifeInfo::used);
  slot->used = true;
  slot->knifeType = static_cast<EFuYeKnifeType>(Random(1, 4));
  ChangeKnives(-1);
  return slot;
}

void FuYe::RecycleKnife(int index) {
  if (index < 0 || index >= static_cast<int>(knifeSlot.size()) || !knifeSlot[index]->used) return;
  knifeSlot[index]->used = false;
  ChangeKnives(1);
}

bool FuYe::CheckAttackCondition(const BasicAttack& attack) {
  return attack.roleState != ERoleState(RoleStateFuYe::指令进攻) || CheckKnife();
}

// --- Stopped time

ERoleState FuYe::StopTimeAttack() const { return ERoleState(RoleStateFuYe::时停射击); }

// --- AI

std::shared_ptr<PlayerSkill> FuYeAIPolicy::GetAttack() {
  const auto ready = [](const auto& skill) { return skill && skill->nowCooldownDuration <= 0; };
  if (ready(vodEziz->ySkill) && xSkillCount >= kAttacksBeforeGuard) {
    xSkillCount = 0;
    const Hero* hero = PlayerService::Instance()->Hero.get();
    if (hero && !hero->hasFuYeShield) return vodEziz->ySkill;
  }
  if (!ready(vodEziz->xSkill)) return nullptr;
  ++xSkillCount;
  return vodEziz->xSkill;
}

void FuYeAICombat::OnEnable(const StartData& data) {
  ERoleState skill{};
  if (Take(data, 0, skill)) Combat(skill);
}

void FuYeAICombat::Combat(ERoleState roleState) {
  attackSkill = roleState;
  if (roleState == ERoleState(RoleStateFuYe::指令进攻) && !static_cast<const FuYe*>(aiRole)->CheckKnife())
    return aiRole->SetAI(EAIBehaviour::静止);
  StyleAICombat::Combat(roleState);
}

}  // namespace QV
