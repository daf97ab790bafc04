#include "enemies/enemy.h"

#include "actors/character_model.h"
#include "actors/states/shared_states.h"
#include "app/audio/audio_system.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/lookup.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "framework/helper/qv_helper.h"
#include "fx/go_cache_service.h"
#include "menus/bag/bag_mgr.h"
#include "player/partner/vod_eziz.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "story/operations/express_mgr.h"

namespace QV {

REGISTER(EnemyAttribute, EnemyInfo, Enemy)

const StateTable Enemy::kBaseStates = {
    RoleCharacter::kBaseStates,
    {8, "死亡", New<EnemyStateDead>, Motion::Always(EMotion::死亡)},
    {41, "技能1", New<EnemyStateSkill>, Motion::ByFacing(41)},
    {42, "技能2", New<EnemyStateSkill>, Motion::ByFacing(42)},
    {43, "技能3", New<EnemyStateSkill>, Motion::ByFacing(43)},
    {44, "技能4", New<EnemyStateSkill>, Motion::ByFacing(44)},
    {45, "技能5", New<EnemyStateSkill>, Motion::ByFacing(45)},
};

namespace {

// Numbers over its head
constexpr float kNumberRise = 0.5f;  // at most, by chance
constexpr float kNarrow = 0.875f;    // what follows a 1 stands nearer
constexpr int kCritStar = 10, kCritMark = 11;
constexpr std::uint32_t kPartnerCrit = 116;  // a sound

int Rounded(float value) { return static_cast<int>(std::nearbyint(value)); }

}  // namespace

std::shared_ptr<EnemyInfo> EnemyInfo::Create(int characterId, int level, float hpKeRate) {
  PATCHABLE_STATIC(EnemyInfo::Create, characterId, level, hpKeRate);
  auto info = std::make_shared<EnemyInfo>();
  EnemyAttribute& attr = info->attr;
  attr.characterId = characterId;
  attr.Level = level;
  attr.HPBase = 1;
  if (const auto row = QVConfig::GetEnemyTable(characterId, level)) {
    attr.HPBase = Rounded((1 - hpKeRate) * row->blood);
    attr.KeBase = Rounded((1 - hpKeRate) * row->ke);
    attr.MoveSpeedBase = static_cast<int>(row->moveSpeed);
    attr.ToughnessBase = row->resilient;
    attr.ATKBase = static_cast<int>(row->attackDamage);
    info->exp = row->exp;
  } else {
    LogOnce("没有敌人的数值：" + QVHelper::GetCharacterName(characterId));
  }
  attr.Ke = attr.KeBase;
  return info;
}

// --- Who it is

int Enemy::CharacterId() const {
  PATCHABLE(Enemy::CharacterId);
  return static_cast<int>(enemyId);
}

std::string Enemy::CharacterName() const {
  PATCHABLE(Enemy::CharacterName);
  return nameOf(enemyId);
}

std::string Enemy::GetModelPath() const {
  PATCHABLE(Enemy::GetModelPath);
  return "Animation\\角色\\Enemy\\" + CharacterName() + "\\vantri";
}

const StateTable& Enemy::States() const { return kBaseStates; }

std::shared_ptr<BasicAttack> Enemy::GetAttackData(ERoleState state, EWeaponMode weaponMode) {
  PATCHABLE(Enemy::GetAttackData, state, weaponMode);
  const auto item = QVConfig::GetEnemyConfigItem(CharacterId());
  if (!item) return nullptr;
  if (const auto attack = data::FindBy(item->physics, &EnemyPhysics::roleState, state)) return attack;
  return item->GetSkill(state);
}

bool Enemy::ForbiddenStateChange(ERoleState newState) {
  PATCHABLE(Enemy::ForbiddenStateChange, newState);
  const bool ends = newState == ERoleState::闲置 || newState == ERoleState::死亡;
  switch (sequentState) {
    case ERoleState::冰冻:
      return !ends && newState != ERoleState::被攻击;
    case ERoleState::被攻击:
      return !ends && newState != ERoleState::眩晕 && newState != ERoleState::倒地 &&
             newState != ERoleState::冰冻;
    default:
      return RoleCharacter::ForbiddenStateChange(newState);
  }
}

void Enemy::OnAwake() {
  PATCHABLE(Enemy::OnAwake);
  RoleCharacter::OnAwake();
  if (characterModel) characterModel->object().tag = "Enemy";
}

void Enemy::OnStart() {
  PATCHABLE(Enemy::OnStart);
  RoleCharacter::OnStart();
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->HitMurmurCondition(EMurmurOpenType::怪物创建, {CharacterId()});
}

void Enemy::SetSequentState(ERoleState state, const StartData& data) {
  PATCHABLE(Enemy::SetSequentState, state, data);
  RoleCharacter::SetSequentState(state, data);
  DialogueMgr* words = QVHelper::IsSkill(state) ? GameFacade::GetDialogueMgr() : nullptr;
  if (words)
    words->HitMurmurCondition(EMurmurOpenType::怪物使用技能, {CharacterId(), static_cast<int>(state)});
}

void Enemy::InitAttribute() {
  PATCHABLE(Enemy::InitAttribute);
  info = EnemyInfo::Create(CharacterId(), level, hpKeRate);
  FullHP();
}

void Enemy::InitAI() {
  PATCHABLE(Enemy::InitAI);
  aiPolicy = std::make_unique<EnemyAttackAIPolicy>();
  aiPolicy->Init(*this);
}

// --- What it is worth

RoleAttribute* Enemy::GetAttribute() const {
  PATCHABLE(Enemy::GetAttribute);
  return info ? &info->attr : nullptr;
}

RoleInfo* Enemy::GetInfo() const {
  PATCHABLE(Enemy::GetInfo);
  return info.get();
}

RoleCharacter* Enemy::GetATKTarget() {
  PATCHABLE(Enemy::GetATKTarget);
  RoleCharacter* nearest = nullptr;
  for (Player* player : PlayerService::Instance()->GetAllPlayer()) {
    if (player->isDead) continue;
    const Vec3 self = object().position();
    if (!nearest ||
        Distance(self, player->object().position()) < Distance(self, nearest->object().position()))
      nearest = player;
  }
  return nearest;
}

// --- Being hit

void Enemy::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(Enemy::BeATK, hit);
  if (Object* effect = GoCacheService::Instance()->GetBeAttackEffect(hit->effectType, modelParent.get(),
                                                                     beAttackEffectOffset))
    effect->SetActive(true);
  if (!info || CheckInvicible() || sequentState == ERoleState::死亡 || info->attr.HP < 1) return;

  const BeAttackedDirection side = GetBeAttackedDirection(hit->attacker.get());
  Log(nameOf(side) + "被" + hit->GetAttackerGoName() + "攻击");
  const int attack = hit->hitCrit ? Rounded(hit->critDamageRate * hit->attackValue) : hit->attackValue;
  int harm = Rounded((1 - CalculateDef()) * attack);
  const int shielded = QVConfig::stopTimeSign ? 0 : ReduceKe(hit->GetAttackerId(), harm);
  harm = Rounded((1 - hit->hpDebuff) * (harm - shielded));
  const bool wasWell = info->attr.HP * 2 >= GetMaxHp();
  ReduceHP(harm);
  ExpressMgr* faces = GameFacade::GetExpressMgr();
  if (faces && wasWell && info->attr.HP * 2 < GetMaxHp())
    faces->HitMurmurExpress(EMurmurExpressOpenType::怪物血量低于百分之五十, {CharacterId(), &object()});
  if (QVHelper::IsPlayer(hit->GetAttackerId())) ShowHarm(harm + shielded, hit->GetAttackerId(), hit->hitCrit);
  hit->beAttackedDirection = side;
  hit->beHarm = harm;
  HandleHardStraight(hit);
}

bool Enemy::IntoHardStraight(const std::shared_ptr<BeAttackParam>& hit) {
  PATCHABLE(Enemy::IntoHardStraight, hit);
  if (sequentState != ERoleState::冰冻 || !QVHelper::IsPlayer(hit->GetAttackerId()))
    return RoleCharacter::IntoHardStraight(hit);
  SetSequentState(ERoleState::闲置);  // the ice breaks
  CheckDie(nullptr);
  return false;
}

int Enemy::ReduceKe(int attackerId, int harm) {
  PATCHABLE(Enemy::ReduceKe, attackerId, harm);
  int& shield = info->attr.Ke;
  if (shield < 1) return 0;
  const int taken = std::min(harm, shield);
  shield -= taken;
  if (shield > 0) return taken;
  HeadWord(EHeadWord::滋啦);
  if (Object* burst = GoCacheService::Instance()->GetKeBroken()) {
    burst->SetPosition((modelParent ? *modelParent : object()).position());
    burst->SetActive(true);
  }
  return taken;
}

// The player's harm is large, and a critical hit has its marks; what others do is small and at the feet.
void Enemy::ShowHarm(int harm, int attackerId, bool isCrit) {
  PATCHABLE(Enemy::ShowHarm, harm, attackerId, isCrit);
  DialogueMgr* words = GameFacade::GetDialogueMgr();
  if (!words) return;
  if (!QVHelper::IsPlayer(attackerId)) {
    const Object& feet = modelBottom ? *modelBottom : object();
    return words->ShowNumbers(harm, feet.position(), EBloodColor::白色, 1, 0);
  }
  const bool byHero = QVHelper::IsHero(attackerId);
  const EBloodColor color = GetNumberColor(attackerId, isCrit);
  const float size = isCrit ? 0.6f : byHero ? 0.5f : 0.375f, space = isCrit ? 0.44f : byHero ? 0.4f : 0.3f;
  const float aside = byHero ? 0.15f : -0.55f;
  const auto show = [&](int glyph, Vec3 at, float scale) {
    if (Object* shown = words->ShowNumber(glyph, at, color)) shown->SetLocalScale({scale, scale, scale});
  };

  Vec3 at = GetTipPos() + Vec3{aside, Random(0.0f, kNumberRise), 0};
  const std::string digits = std::to_string(harm);
  char before = digits.front();
  for (const char digit : digits) {
    at.x += space * (before == '1' ? kNarrow : 1);
    show(digit - '0', at, size);
    before = digit;
  }
  if (!isCrit) return;
  if (attackerId == static_cast<int>(EPlayerId::红莲))
    AudioSystem::Get()->PlayClipByVolumePercent(kPartnerCrit, 1, false, EAudioType::音效, 0);
  show(kCritStar, GetTipPos() + Vec3{1.4f * space + aside, -0.2f, 0}, size * 0.8f);
  show(kCritMark, at + Vec3{space * (before == '1' ? 0.75f : 0.85f), 0, 0}, size);
}

EBloodColor Enemy::GetNumberColor(int attackerId, bool isCrit) const {
  PATCHABLE(Enemy::GetNumberColor, attackerId, isCrit);
  const bool byHero = QVHelper::IsHero(attackerId);
  if (isCrit) return byHero ? EBloodColor::英雄暴击 : EBloodColor::时灵暴击;
  return byHero ? EBloodColor::浅蓝 : EBloodColor::浅红;
}

void Enemy::DirectHarm(int atkValue, int attackId) {
  PATCHABLE(Enemy::DirectHarm, atkValue, attackId);
  ReduceHP(atkValue - ReduceKe(attackId, atkValue));
  ShowHarm(atkValue, attackId, false);
  CheckDie(nullptr);
}

bool Enemy::CheckDie(Character* attacker) {
  PATCHABLE(Enemy::CheckDie, maybe(attacker));
  return !QVConfig::stopTimeSign && RoleCharacter::CheckDie(attacker);
}

void Enemy::Die(int attackerId) {
  PATCHABLE(Enemy::Die, attackerId);
  if (isDead) return;
  RoleCharacter::Die(0);
  BuffClear();
  BagMgr* bag = GameFacade::GetBagMgr();
  if (bag && info && info->exp > 0) bag->IncreaseItemInBag(0, static_cast<int>(info->exp), EItemType::经验);
  EnemyService::Instance()->RemoveEnemy(*this);
}

void Enemy::TimeStop(bool isStop) {
  PATCHABLE(Enemy::TimeStop, isStop);
  RoleCharacter::TimeStop(isStop);
  if (!isStop) CheckDie(PlayerService::Instance()->VodEziz.get());
}

void Enemy::BeLocked(bool flag) {
  PATCHABLE(Enemy::BeLocked, flag);
  beLocked = flag;
}

bool Enemy::AllowsDefaultTarget() const {
  PATCHABLE(Enemy::AllowsDefaultTarget);
  return true;
}

}  // namespace QV
