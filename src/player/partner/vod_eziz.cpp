#include "player/partner/vod_eziz.h"

#include "actors/character_model.h"
#include "app/host/game.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/enemies.h"
#include "data/enums/equipment.h"
#include "data/enums/fighting.h"
#include "data/enums/game.h"
#include "data/enums/head_words.h"
#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "data/enums/screens.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_service.h"
#include "data/save/setting_data.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "framework/event_types.h"
#include "framework/helper/text.h"
#include "fx/go_cache_service.h"
#include "player/bag/bag_mgr.h"
#include "player/bag/ornaments.h"
#include "player/hero/hero.h"
#include "player/partner/vod_eziz_ai.h"
#include "player/partner/vod_eziz_combat.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/interaction/player_event_listener.h"
#include "story/operations/express_mgr.h"
#include "story/world/scene_proxy.h"
#include "world/map_mgr.h"

namespace QV {

namespace {

constexpr auto kDodge = ERoleState::闪避;
using enum RoleStateHongLian;
// The swordsman's attack; she complains when it hits her.
constexpr auto kThrownSword = static_cast<ERoleState>(207);

constexpr float kGiantScale = 1.5f;

}  // namespace

const StateTable& VodEziz::States() const { return kBaseStates; }

// --- Creation

void VodEziz::OnAwake() {
  Player::OnAwake();
  DisplayEventTip();
}

void VodEziz::InitAI() { ThinkBy(States().FindMind()->makeMind()); }

void VodEziz::DisplayEventTip() {
  if (PlayerEventListener::showDiruEventTip == static_cast<bool>(tipGo)) return;
  if (tipGo) {
    tipGo->SetActive(false);
    return ResortHeadGrid();
  }
  tipGo = GoCacheService::Instance()->GetInteractiveTip();
  CreateInteractiveIcon(tipGo.get(), false);
}

void VodEziz::OnStart() {
  RoleCharacter::OnStart();
  if (!info) return;
  Settle();
  Notify(QVEventType::CV_VODEZIZ_SKILL_DISPLAY, playerId);
  Grow();
}

void VodEziz::Settle() {
  Player::Settle();
  if (!info) return;
  PlayerService::Instance()->UpdateKeMax();
  Notify(QVEventType::CV_SKILL_REFRESH_ALL);
}

void VodEziz::EatSnacks() {
  const BagMgr* bag = GameFacade::GetBagMgr();
  if (!info || !bag) return;
  for (const auto& snack : bag->GetItemListByIdList(info->pocket.idList)) UseSnack(*snack);
  Grow();
}

void VodEziz::Grow() {
  if (grown || MapMgr::currentMapType != EMapType::副本 || !info->HasBuff(EBuff::巨大化)) return;
  grown = true;
  Maximization();
}

void VodEziz::UseSnack(const ItemData& itemData) {
  const std::uint32_t id = itemData.itemId;  // a copy: the bag may delete itemData
  Log("使用零食Buff" + itemData.name);
  ShowExpress(ECharacterExpress::零食);
  GameFacade::GetBagMgr()->DecreaseItemInBag(id, 1, EItemType::None);
  const auto* food = ConfigDataManager::GetDataById<FoodTable>(id);
  if (food && food->buffId != 0) info->AddBuff(static_cast<EBuff>(food->buffId), *this, true);
  Settle();
}

void VodEziz::Maximization() {
  if (characterModel) characterModel->SetScale(kGiantScale);
}

void VodEziz::InitSkill() {
  allAttacks.clear();
  attacksConfigured.clear();
  passiveSkills.clear();
  const auto learn = [this](ERoleState state, bool configured) {
    const auto row = std::dynamic_pointer_cast<PlayerSkill>(GetAttackData(state, EWeaponMode::None));
    if (!row) return row;
    if (!allAttacks.emplace(state, row).second) LogOnce("技能重复 " + nameOf(state));
    if (configured) attacksConfigured.push_back(state);
    return row;
  };
  if (const auto& skill = info->skill) {
    for (const ERoleState state : skill->GetPassiveSkills())
      if (const auto row = learn(state, true)) passiveSkills.push_back(row);
    xSkill = learn(skill->xSkill, true);
    ySkill = learn(skill->ySkill, true);
  }
  for (const ERoleState state : {kTimeStopSkill, kDodge, kTransposition}) learn(state, false);
}

// --- Skills

void VodEziz::ReleaseXSkill() {
  if (ExecuteAttack(xSkill)) Notify(QVEventType::CV_SKILL_FOCUS, ESkillButtonType::X技能, xSkill->roleState);
}

void VodEziz::ReleaseYSkill() {
  if (IsFree() && ExecuteAttack(ySkill))
    Notify(QVEventType::CV_SKILL_FOCUS, ESkillButtonType::Y技能, ySkill->roleState);
}

void VodEziz::ReleaseDodge() { ReleaseAttack(kDodge); }

void VodEziz::ReleaseAttack(ERoleState roleState, const StartData& data) {
  ExecuteAttack(GetAttack(roleState), data);
}

bool VodEziz::ExecuteAttack(const std::shared_ptr<BasicAttack>& attack, const StartData& data) {
  PATCHABLE(VodEziz::ExecuteAttack, maybe(attack), data);
  if (!attack) return false;
  if (!StoppedTime::IsWithoutCooldowns()) {
    if (attack->nowCooldownDuration > 0) return false;
  } else if (auto* now = dynamic_cast<VodEzizStateCombat*>(sequentStateHandler);
             now && sequentState == attack->roleState && now->IsReplayed()) {
    now->OnMotion();
    return true;
  }
  if (!CheckAttackCondition(*attack)) return false;
  if (attack->roleState == kTransposition && sequentState == kCrouchDefend) SetSequentState(ERoleState::闲置);
  SetSequentState(attack->roleState, data);
  return true;
}

bool VodEziz::ReleasePassive(ERoleState roleState, const StartData& data) {
  return ExecutePassive(GetAttack(roleState), data);
}

bool VodEziz::ExecutePassive(const std::shared_ptr<BasicAttack>& attack, const StartData& data) {
  PATCHABLE(VodEziz::ExecutePassive, maybe(attack), data);
  if (!attack || (!StoppedTime::IsWithoutCooldowns() && attack->nowCooldownDuration > 0)) return false;
  SetConcurrentState(attack->roleState, data);
  return true;
}

bool VodEziz::CheckAttackCondition(const BasicAttack& attack) { return true; }

void VodEziz::StartTimeStopCD() {
  if (const auto row = GetAttack(kTimeStopSkill)) row->nowCooldownDuration = row->cooldownDuration;
}

void VodEziz::HandleDestroy() {
  ShowHealing(false);
  Player::HandleDestroy();
}

// --- Her target

bool VodEziz::ChangeATKTarget(Character* newTarget, bool checkPath, bool checkCell) {
  if (auto* enemy = dynamic_cast<Enemy*>(ATKTarget.get()); enemy && enemy != newTarget)
    enemy->BeLocked(false);
  return Player::ChangeATKTarget(newTarget, checkPath, checkCell);
}

void VodEziz::SetAttackTarget(Enemy* target) {
  if (!target) EnemyService::Instance()->ClearLocked();
  if (ChangeATKTarget(target, false, true)) EnemyService::Instance()->BeLocked(target);
}

// --- Being hit

float VodEziz::GetMissRate(bool showLog) {
  const auto giant = info->GetBuff(EBuff::巨大化);
  const float basic = info->attr.MissRateBase, skill = info->GetLearned(EVodEzizAttribute::回避率),
              ornament = Ornaments::MissRate(CharacterId()), buff = giant ? giant->table.missRateBuff : 0;
  const float sum = basic + skill + ornament + buff;
  if (showLog)
    Log(FormatText("回避率{0}=基础回避率{1}+技能学习加成{2}+形影加成{3}+Buff加成{4}",
                   {sum, basic, skill, ornament, buff}));
  return sum;
}

void VodEziz::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  if (!info || CheckInvicible() || sequentState == ERoleState::死亡) return;
  const auto misses = [this] { return Random(0.0f, 1.0f) < GetMissRate(true); };
  if (misses() && ReleasePassive(ERoleState(回避反击), {hit->attacker.get()})) return;
  if (misses() && ReleasePassive(ERoleState(回避回血))) return;
  hit->beHarm = std::max(info->attr.CalculateATK(hit->attackValue, CalculateDef()), 0);
  hit->beAttackedDirection = GetBeAttackedDirection(hit->attacker.get());
  HandleHardStraight(hit);
  ReduceHP(hit->beHarm);
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (words && SaveService::Instance()->settingData->showHarm)
    words->ShowNumbers(hit->beHarm, GetTipPos(), EBloodColor::红色, 1, 0);
  if (const auto* by = dynamic_cast<const RoleCharacter*>(hit->attacker.get());
      words && by && by->CharacterId() == static_cast<int>(EEnemyId::雇佣剑客) &&
      by->sequentState == kThrownSword)
    words->HitMurmurCondition(EMurmurOpenType::迪鲁被雇佣剑客乾坤一掷命中);
  Player::BeATK(hit);
}

void VodEziz::ReduceHP(int harm) {
  if (harm <= 0 || !info) return;
  const float before = GetHpRate();
  Player::ReduceHP(harm);
  const bool yellow = before >= QVConfig::diruHpLevelYellow && GetHpRate() < QVConfig::diruHpLevelYellow;
  if (ExpressMgr* faces = GameFacade::GetExpressMgr(); faces && yellow)
    faces->HitMurmurExpress(EMurmurExpressOpenType::迪鲁血量进入黄色状态时, {&object()});
  const Hero* hero = PlayerService::Instance()->Hero.get();
  if (yellow && hero && hero->info->harmCount >= 1) sceneProxy->CheckAndOpenGuide(EGameGuide::迪鲁抱头蹲防);
  if (info->attr.HP > 0) return;
  info->attr.HP = 1;
  UpdateHP();
}

void VodEziz::UpdateHP() { Notify(QVEventType::CV_VODEZIZ_HP); }

// --- Attacking

void VodEziz::HandleAttackHarm(const Targets& hitTargetList) {
  ReleasePassive(ERoleState(红刃), {hitTargetList});
}

RoleCharacter::Crit VodEziz::GetCurrentCrit(bool showLog) {
  Crit crit = Player::GetCurrentCrit(false);
  const float learned = sceneProxy->GetPlayerAttributeCrit(playerId);
  if (showLog)
    Log(FormatText("暴击率{0}=属性暴击率{1}+当前技能暴击率{2}", {crit.rate + learned, learned, crit.rate}));
  crit.rate += learned;
  return crit;
}

// --- Current state

bool VodEziz::IsDefend() const { return sequentState == kCrouchDefend || sequentState == kAfraid; }

bool VodEziz::IsResting() const {
  return Player::IsResting() || sequentState == kResting || sequentState == kAfraid;
}

bool VodEziz::IsMovable() const {
  return Player::IsMovable() && !IsDefend() && sequentState != kSmokeShell && sequentState != kResting;
}

void VodEziz::TellState(EDiruState state) { Notify(QVEventType::CV_VODEZIZ_STATE, state); }

void VodEziz::TimeStop(bool isStop) {
  Player::TimeStop(isStop);
  if (isStop && !IsMovable()) SetSequentState(ERoleState::闲置);
}

bool VodEziz::ForbiddenStateChange(ERoleState newState) {
  using enum ERoleState;
  const auto allows = [newState](std::initializer_list<ERoleState> states) {
    return std::find(states.begin(), states.end(), newState) != states.end();
  };
  // During time stop these states would not end, since their ends depend on time.
  if (ActsInStoppedTime() && allows({被攻击, 眩晕, 束缚, kAfraid})) return true;
  if (sequentState == 眩晕 && newState == kSmokeShell) return false;
  if (sequentState == 被攻击)
    return !allows({闲置, 眩晕, 死亡, 束缚, kCrouchDefend, kSmokeShell, kAfraid, kResting});
  if (sequentState == kCrouchDefend) return !allows({闲置, 死亡, 被攻击, kSmokeShell, kResting});
  if (sequentState == kAfraid && newState == ERoleState(飞燕)) return true;
  // Her AI may still want to run.
  if ((sequentState == kSmokeShell || sequentState == kSlapping) && newState == 奔跑) return true;
  return Player::ForbiddenStateChange(newState);
}

// --- Time stop

ERoleState VodEziz::StopTimeAttack() const { return ERoleState::None; }

void VodEziz::StopTimeX() {
  if (sequentState != StopTimeAttack()) return SetSequentState(StopTimeAttack());
  if (auto* attack = dynamic_cast<VodEzizStateCombat*>(sequentStateHandler)) attack->ResetBackTime();
}

void VodEziz::StopTimeXEnd() {
  auto* attack = dynamic_cast<VodEzizStateCombat*>(sequentStateHandler);
  if (attack && sequentState == StopTimeAttack()) attack->ClearBackTime();
}

}  // namespace QV
