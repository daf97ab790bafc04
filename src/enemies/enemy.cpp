#include "enemies/enemy.h"

#include "actors/character_model.h"
#include "app/resources/resource_mgr.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/maps.h"
#include "data/enums/motions.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/lookup.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/graphics/line_renderer.h"
#include "engine/math/rounded.h"
#include "engine/ui/panel.h"
#include "framework/helper/qv_helper.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "ui/hud/hp_shield_slider.h"
#include "ui/hud/ui_buff.h"
#include "world/map_mgr.h"

namespace QV {

const StateTable Enemy::kBaseStates = {
    RoleCharacter::kBaseStates,
    {3, "奔跑", New<EnemyStateRunning>, Motion::ByFacing(3)},
    {8, "死亡", New<EnemyStateDead>, Motion::Always(EMotion::死亡), {.sound = kFall}},
    {14, "倒退", New<EnemyStateBacking>, Motion::ByFacing(3)},
    {41, "技能1", New<EnemyStateSkill>, Motion::ByFacing(41), {.sound = kWindUp}},
    {42, "技能2", New<EnemyStateSkill>, Motion::ByFacing(42), {.sound = kWindUp}},
    {43, "技能3", New<EnemyStateSkill>, Motion::ByFacing(43), {.sound = kWindUp}},
    {44, "技能4", New<EnemyStateSkill>, Motion::ByFacing(44), {.sound = kWindUp}},
    {45, "技能5", New<EnemyStateSkill>, Motion::ByFacing(45), {.sound = kWindUp}},
    {97, "冰冻", New<EnemyStateFrozen>},
    {99, "被攻击", New<EnemyStateBeAttack>, Motion::BySlant(4), {.sound = kStagger}},
    {EAIBehaviour::战斗, New<EnemyAICombat>},
    {EAIBehaviour::巡逻, New<EnemyAIWander>},
    {New<EnemyAttackAIPolicy>},
};

namespace {

constexpr float kIconHeight = 0.68f;  // y offset of the icons above the bar, in world units
constexpr float kBarSize = 0.035f, kBuffSize = 0.03f, kRingSize = 0.57f, kShieldSize = 0.5f;
constexpr float kTipAlpha = 0.6f;
constexpr float kSetOutSeconds = 0.1f;
constexpr int kRingOrder = 40;  // sorting order relative to the map

void TakeBaseValues(EnemyAttribute& attr, const EnemyTableFix& row) {
  attr.Level = row.level;
  const auto take = [](const char* label, auto& member, auto value) {
    const auto old = std::exchange(member, static_cast<std::remove_reference_t<decltype(member)>>(value));
    if (QVConfig::LogCalculationEnable)
      RoleAttribute::LogInfo(label + Value(member).ToText() + "，变化值" + Value(member - old).ToText());
  };
  take("血量", attr.HPBase, row.blood);
  take("移动速度", attr.MoveSpeedBase, row.moveSpeed);
  take("韧性", attr.ToughnessBase, row.resilient);
  take("攻击力", attr.ATKBase, row.attackDamage);
  take("刻值", attr.KeBase, row.ke);
  take("刻减伤", attr.KeDETBase, row.damageReduce);
}

}  // namespace

// --- Attributes

float EnemyAttribute::GetKeRatio() const { return KeBase > 0 ? static_cast<float>(Ke) / KeBase : 0; }

void EnemyAttribute::FullKe() { Ke = KeBase; }

std::shared_ptr<EnemyInfo> EnemyInfo::Create(int characterId, int level, float hpKeRate) {
  auto info = std::make_shared<EnemyInfo>();
  EnemyAttribute& attr = info->attr;
  attr.characterId = characterId;
  if (const auto row = QVConfig::GetEnemyTable(characterId, level)) {
    info->table = *row;
    TakeBaseValues(attr, *row);
    attr.HPBase = std::max(Rounded((1 - hpKeRate) * attr.HPBase), 1);  // with 0 it could never be killed
    attr.KeBase = Rounded((1 - hpKeRate) * attr.KeBase);
  } else {
    attr.Level = level;
    attr.HPBase = 1;
    LogOnce("没有敌人的数值：" + QVHelper::GetCharacterName(characterId));
  }
  attr.FullKe();
  return info;
}

RoleAttribute* Enemy::GetAttribute() const { return info ? &info->attr : nullptr; }

RoleInfo* Enemy::GetInfo() const { return info.get(); }

// --- Identity

int Enemy::CharacterId() const { return static_cast<int>(enemyId); }

std::string Enemy::CharacterName() const { return nameOf(enemyId); }

std::string Enemy::GetModelPath() const { return "Animation\\角色\\Enemy\\" + CharacterName() + "\\vantri"; }

const StateTable& Enemy::States() const { return kBaseStates; }

bool Enemy::IsBonus() const { return false; }

std::shared_ptr<BasicAttack> Enemy::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  const auto item = QVConfig::GetEnemyConfigItem(CharacterId());
  if (!item) return nullptr;
  if (const auto attack = data::FindBy(item->physics, &EnemyPhysics::roleState, state)) return attack;
  return item->GetSkill(state);
}

bool Enemy::ForbiddenStateChange(ERoleState newState) {
  const bool ends = newState == ERoleState::闲置 || newState == ERoleState::死亡;
  const bool inflicted =
      newState == ERoleState::冰冻 || newState == ERoleState::眩晕 || newState == ERoleState::束缚;
  if (inflicted && !CanBeReached()) return true;
  switch (sequentState) {
    case ERoleState::冰冻:
      return !ends && newState != ERoleState::被攻击;
    case ERoleState::被攻击:
      // The state set to follow the hit reaction is always allowed.
      if (sequentStateHandler && newState == sequentStateHandler->nextState) return false;
      return !ends && newState != ERoleState::眩晕 && newState != ERoleState::倒地 &&
             newState != ERoleState::冰冻;
    default:
      return RoleCharacter::ForbiddenStateChange(newState);
  }
}

void Enemy::SetSequentState(ERoleState state, const StartData& data) {
  RoleCharacter::SetSequentState(state, data);
  DialogueMgr* words = QVHelper::IsSkill(state) ? GameFacade::GetDialogueMgr() : nullptr;
  if (words)
    words->HitMurmurCondition(EMurmurOpenType::怪物使用技能, {CharacterId(), static_cast<int>(state)});
}

// --- Creation

void Enemy::OnAwake() {
  RoleCharacter::OnAwake();
  if (characterModel) characterModel->object().tag = "Enemy";
  InitHpSlider();
  InitBuff();
  InitLockRing();
  KeDEF = ResourceMgr::Make("Animation\\特效\\刻盾\\刻盾", modelParent.get(), {}, kShieldSize);
}

void Enemy::OnStart() {
  RoleCharacter::OnStart();
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HitMurmurCondition(EMurmurOpenType::怪物创建, {CharacterId()});
  if (QVConfig::AllowAIPolicy()) StartAI();
}

// An enemy activated during time stop stands still like the others; one that was inactive when time stop ended moves
// again.
void Enemy::OnEnable() {
  RoleCharacter::OnEnable();
  if (characterModel) characterModel->StandStill(StandsStill());
}

void Enemy::CheckAttackCD() {
  for (const auto& [state, used] : stateSequentDic)
    if (CheckAttackCD(state)) GetAttackData(state, {})->nowCooldownDuration -= kFixedStep;
}

void Enemy::InitAttribute() {
  info = EnemyInfo::Create(CharacterId(), level, hpKeRate);
  if (hpShieldSlider) hpShieldSlider->Init(GetMaxHp(), info->attr.Ke, level);
  FullHP();
}

void Enemy::InitAI() { ThinkBy(States().FindMind()->makeMind()); }

void Enemy::StartAI() {
  if (auto* policy = dynamic_cast<EnemyAIPolicy*>(aiPolicy.get())) policy->SetPatrol();
}

void Enemy::InitHpSlider() {
  if (MapMgr::currentMapType != EMapType::副本) return;
  const Object* bar = ResourceMgr::Make("Prefabs\\UI\\HpShieldSlider", modelHead.get(), {}, kBarSize);
  if (!bar) return;
  if (auto* panel = bar->Get<Panel>()) panel->depth = roleSortingOrder + 1;
  hpShieldSlider = bar->Get<HPShieldSlider>();
  if (headGrid) headGrid->object().SetLocalPosition({0, kIconHeight, 0});
}

void Enemy::InitBuff() {
  const Object* row =
      ResourceMgr::Make("Prefabs\\UI\\EnemyBuff", modelHead.get(), {buffPosX, 0, 0}, kBuffSize);
  if (row) enemyBuff = row->Get<EnemyBuff>();
}

void Enemy::InitLockRing() {
  beLockedGo = ResourceMgr::Make("Prefabs\\UI\\角色选中", (bottomShadow ? bottomShadow : modelBottom).get(),
                                 {0, choosePosY, 0}, kRingSize);
  if (!beLockedGo) return;
  beLockedGo->SetLocalScale({kRingSize, kRingSize / QVConfig::ovalLWTextureRatio, kRingSize});
  beLockedGo->SetActive(false);
  const int order = MapPlane::Order(kRingOrder);
  beLockedIcon = beLockedGo->Find<SpriteRenderer>("图标static");
  beLockedLine = beLockedGo->Find<LineRenderer>("line");
  for (const char* name : {"图标", "图标static"})
    if (auto* icon = beLockedGo->Find<SpriteRenderer>(name)) icon->sortingOrder = order;
  if (beLockedLine) beLockedLine->sortingOrder = order - 1;
}

void Enemy::CreateMiniMapIcon() { PlaceMiniMapIcon(miniMapIconPath); }

// --- Its target

RoleCharacter* Enemy::GetATKTarget(bool excludeNowTarget) {
  std::vector<RoleCharacter*> players;
  for (const Ref<RoleCharacter>& player : EnemyService::Instance()->attackTargets)
    if (player && !(excludeNowTarget && ATKTarget == player.get())) players.push_back(player.get());
  return ChooseATKTarget(players);
}

RoleCharacter* Enemy::ChooseATKTarget(const std::vector<RoleCharacter*>& players) {
  if (players.empty()) return nullptr;
  if (players.size() == 1) return players[0];
  const auto distance = [this](const RoleCharacter& player) {
    return Distance(object().position(), player.object().position());
  };
  return distance(*players[1]) < distance(*players[0]) ? players[1] : players[0];
}

RoleCharacter* Enemy::GetATKTargetRandom() {
  const auto& players = EnemyService::Instance()->attackTargets;
  return players.empty() ? nullptr : RandomItem(players).get();
}

Enemy* Enemy::GetSupportTarget() {
  EnemyService& enemies = *EnemyService::Instance();
  Enemy* target = enemies.GetLowestHPEnemy();
  if (target && target->GetHpRate() == 1) target = enemies.GetNearestEnemy(&object());
  return target ? target : this;
}

void Enemy::HandleTriggerEnter(Collider& other) {
  const std::string& tag = other.object().tag;
  if (tag == "Enemy") {
    // Stop when running into another enemy, but not for one that was already beside it at the start.
    const bool setsOut = sequentStateHandler && sequentStateHandler->timeCount < kSetOutSeconds;
    if (!setsOut) SetAI(EAIBehaviour::静止);
    return;
  }
  Player* player = tag == "Player" && !ATKTarget ? other.object().InParents<Player>() : nullptr;
  if (player) ChangeATKTarget(player, true, true);
}

// --- Marks

void Enemy::BeLocked(bool flag) {
  beLocked = flag;
  if (!beLockedGo) return;
  if (beLockedLine) beLockedLine->object().SetActive(flag);
  if (beLockedIcon && flag) beLockedIcon->color = {};
  beLockedGo->SetActive(flag);
}

void Enemy::BeLockedTip(bool flag) {
  if (beLocked || !beLockedGo) return;
  if (beLockedIcon && flag) beLockedIcon->color = Color{}.WithAlpha(kTipAlpha);
  beLockedGo->SetActive(flag);
}

void Enemy::TouchBeTarget() {
  VodEziz* partner = PlayerService::Instance()->VodEziz.get();
  if (partner && MapMgr::currentMapType == EMapType::副本) partner->SetAttackTarget(this);
}

bool Enemy::AllowsDefaultTarget() const { return true; }

bool Enemy::IsOverlooked() const { return false; }

void Enemy::CreateBuffUI(const std::shared_ptr<BuffInfo>& buffInfo) {
  if (enemyBuff) enemyBuff->CreateBuff(buffInfo, *this);
}

void Enemy::ExtendBuffUI(const std::string& goName) {
  if (enemyBuff) enemyBuff->ExtendBuff(goName);
}

void Enemy::RemoveBuffUI(std::uint32_t buffId, const std::string& goName) {
  if (enemyBuff) enemyBuff->DestroyBuff(goName);
}

}  // namespace QV
