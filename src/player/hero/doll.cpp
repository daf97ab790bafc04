#include "player/hero/doll.h"

#include "actors/skill_range.h"
#include "app/audio/audio_system.h"
#include "data/characters/weapons.h"
#include "data/config/qv_config.h"
#include "data/enums/characters.h"
#include "data/enums/fighting.h"
#include "data/enums/head_words.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "data/tables/table_service.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "engine/core/world.h"
#include "engine/math/rounded.h"
#include "framework/geometry/qv_graphic.h"
#include "framework/helper/text.h"
#include "framework/timer_service.h"
#include "fx/go_cache_service.h"
#include "player/hero/doll_marks.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/dialogue/dialogue_mgr.h"
#include "world/door_character.h"

namespace QV {

namespace {

constexpr auto kIdle = EMotion(401), kFall = EMotion(411), kGlow = EMotion(412), kStruck = EMotion(413);
constexpr std::uint32_t kExplodeSound = 129, kLandSound = 130, kEarlySound = 131;

constexpr float kFallHeight = 10, kFallSeconds = 0.3f, kLandingSeconds = 1;
constexpr float kGlowSeconds = 1;  // before the explosion
constexpr std::size_t kMaxAttracted = 3;
constexpr float kHarmSeconds = 0.5f;

constexpr Vec3 kRangeOffset{0, 0.2f, 0}, kBurstOffset{0, 0.5f, 0};
constexpr float kMarkRadius = 2.6f, kMarkFlatness = 0.7692308f, kMarkExtraSeconds = 1.5f;
constexpr float kBurstSize = 1.4f / 3;  // for an explosion radius of 1
constexpr float kHarmDelaySeconds = 0.2f, kEndDelaySeconds = 0.3f;
constexpr int kFireOrder = -50;

Hero* GetHero() { return PlayerService::Instance()->Hero.get(); }

}  // namespace

void Doll::OnAwake() {
  PropCharacter::OnAwake();
  frozenInterval = TableService::Instance()->GetDollFrozenInterval();
  attackData = std::make_shared<PlayerPhysics>();  // replaced by Drop()
}

void Doll::OnActive() {
  PropCharacter::OnActive();
  activeTimeCount = harmInterval = 0;
  usable = explodeFlag = validFlag = hasFlash = false;
  hasDropHarm = hasExplodeRemain = hasSnowStorm = hasFrozen = false;
  frozenEnemyDic.clear();
}

void Doll::OnDeactive() {
  PropCharacter::OnDeactive();
  if (World::Get().quitting()) return;
  for (Ref<Object>* effect : {&dropEffect, &stormEffect, &skillRangeGo}) PutAway(*effect);
  if (meshGo) Destroy(meshGo.get());
  ReleaseEnemy();
}

// --- Throwing

void Doll::Drop(Vec3 target, const std::shared_ptr<PlayerPhysics>& row) {
  const Hero* hero = GetHero();
  targetPos = target;
  attackData = row;
  weaponInfo = hero ? hero->weaponInfoRefit : nullptr;
  strengthenEquip = hero ? hero->GetStrengthenRefit() : nullptr;
  liveTime = row->liveTime;
  hp = row->hp;
  explodeRadiusX = row->explodeRange * (1 + (strengthenEquip ? strengthenEquip->HitRangeRate : 0));
  explodeRadiusY = explodeRadiusX / QVConfig::ovalLWColliderRatio;
  if (strengthenEquip) {
    hasExplodeRemain = strengthenEquip->openExplodeRemain;
    hasFrozen = strengthenEquip->openFrozen;
    hasSnowStorm = strengthenEquip->reduceEnemySpeed;
    hasDropHarm = strengthenEquip->openDropHarm;
  }
  if (Object* flash = model ? model->Find("特效帧") : nullptr) flash->SetActive(false);
  ShowRange();
  Run(IEDrop());
  After(row->loadTime, this, [this] { usable = true; });
}

void Doll::ShowRange() {
  GoCacheService& pools = *GoCacheService::Instance();
  meshGo = OutlineOval(object().name + "爆炸范围", targetPos, explodeRadiusX, explodeRadiusY);
  const int line = weaponInfo ? weaponInfo->strengthenLine : 0;
  skillRangeGo = line ? pools.GetDollRange(line) : pools.GetSkillRange(CharacterId());
  if (!skillRangeGo) return;
  if (auto* range = skillRangeGo->Get<SkillRange>()) {
    range->Init(targetPos, explodeRadiusX, true, false, false);
    return range->Show(0, 0, 0);
  }
  skillRangeGo->SetPosition(targetPos + kRangeOffset);
  const float size = explodeRadiusX / kMarkRadius;
  skillRangeGo->SetLocalScale({size, size * kMarkFlatness, 1});
  skillRangeGo->SetActive(true);
  auto* mark = skillRangeGo->Get<DollMark>();
  if (!mark) return;
  mark->lifetimeMax = liveTime + kMarkExtraSeconds;
  mark->Birth();
}

Routine Doll::IEDrop() {
  GoCacheService& pools = *GoCacheService::Instance();
  if (hasDropHarm) dropEffect = ShowOn(pools.GetDollDrop(), modelParent.get());
  const Ref<Object> shadow = modelBottom ? modelBottom->Find("影子") : nullptr;
  const Vec3 sky = targetPos + Vec3{0, kFallHeight, 0};
  object().SetPosition(sky);
  if (shadow) shadow->SetLocalScale({});
  for (float time = 0; time <= kFallSeconds;) {
    co_await NextFrame{};
    time += FrameTime();
    const float fallen = std::min(time / kFallSeconds, 1.0f);
    object().SetPosition(Lerp(sky, targetPos, fallen));
    if (shadow) shadow->SetLocalScale({fallen, fallen, fallen});
  }
  object().SetPosition(targetPos);
  if (hasDropHarm) DropHarm();
  PlayMotion(kFall, 1);
  PlayEffect(kLandSound);
  co_await Seconds{kLandingSeconds};
  if (hasDropHarm) {
    object().SetActive(false);
    co_return;
  }
  validFlag = true;
  PlayMotion(kIdle, 1);
  AttractEnemy();
  if (hasSnowStorm) stormEffect = ShowAt(pools.GetDollSnowStorm(), object().position());
}

// --- On the ground

void Doll::OnUpdate() {
  // Keep the circle alive: the doll's own clock ends it, and that pauses during time stop.
  if (auto* mark = skillRangeGo ? skillRangeGo->Get<DollMark>() : nullptr) mark->lifetime = 0;
  if (validFlag && !StoppedTime::IsOn()) {
    activeTimeCount += FrameTime();
    harmInterval += FrameTime();
    if (!hasFlash && liveTime - activeTimeCount <= kGlowSeconds) {
      hasFlash = true;
      PlayMotion(kGlow, 1);
    }
    if (hasSnowStorm) SlowdownEnemy();
    if (hasFrozen) FrozenEnemy();
  }
  if (!explodeFlag && activeTimeCount >= liveTime) {
    explodeFlag = true;
    Run(Explode());
  }
}

std::vector<RoleCharacter*> Doll::EnemiesInRange() const {
  return QVGraphic::GetColliderRoleInOval(object().position(), explodeRadiusX, explodeRadiusY, {"Enemy"});
}

void Doll::AttractEnemy() {
  auto enemies = EnemiesInRange();
  enemies.resize(std::min(enemies.size(), kMaxAttracted));
  for (RoleCharacter* enemy : enemies) enemy->ChangeATKTarget(this, true, true);
}

void Doll::ReleaseEnemy() {
  for (const Ref<Enemy>& enemy : std::vector(EnemyService::Instance()->enemyList))
    if (enemy && enemy->ATKTarget == this) enemy->ChangeATKTarget(nullptr, true, true);
}

int Doll::HeroHarm(float rate) const {
  const Hero* hero = GetHero();
  return hero ? Rounded(hero->GetAttackValue() * (1 + rate)) : 0;
}

void Doll::SlowdownEnemy() {
  const auto enemies = EnemiesInRange();
  if (enemies.empty()) return;
  const bool harms = harmInterval > kHarmSeconds;
  if (harms) harmInterval = 0;
  const int harm = HeroHarm(attackData->snowHarmRate);
  for (RoleCharacter* enemy : enemies) {
    if (RoleInfo* book = enemy->GetInfo()) book->AddBuff(EBuff::减速, *enemy, true);
    if (harms) enemy->DirectHarm(harm, static_cast<int>(EPlayerId::瓦德));
  }
}

void Doll::FrozenEnemy() {
  std::map<int, float> cold;
  const auto enemies = EnemiesInRange();
  for (const RoleCharacter* enemy : enemies) {
    const int id = enemy->CharacterId();
    float& time = cold.try_emplace(id, frozenEnemyDic[id]).first->second;
    if ((time += FrameTime()) <= frozenInterval) continue;
    time = 0;
    const auto next = std::ranges::find_if(enemies, [id](const RoleCharacter* one) {
      return one->CharacterId() == id && one->sequentState != ERoleState::冰冻;
    });
    if (next != enemies.end()) (*next)->SetSequentState(ERoleState::冰冻, {attackData->frozenEndHarmRate});
  }
  frozenEnemyDic = std::move(cold);
}

void Doll::BeATK(const std::shared_ptr<BeAttackParam>& hit) {
  if (hasFlash || explodeFlag) return;
  hit->beHarm = 1;
  --hp;
  Log("..失血.." + std::to_string(hit->beHarm));
  if (DialogueMgr* words = GameFacade::GetDialogueMgr())
    words->ShowNumbers(hit->beHarm, GetTipPos(), EBloodColor::白色, 2, 0);
  if (hp <= 0) return ExplodeImmediately();
  hit->beAttackedDirection = GetBeAttackedDirection(hit->attacker.get());
  PlayMotion(static_cast<EMotion>(static_cast<int>(kStruck) + Random(0, 2)), 1);
}

// --- Exploding

void Doll::ExplodeImmediately() {
  activeTimeCount = liveTime;
  PlayEffect(kEarlySound);
}

Routine Doll::Explode() {
  GoCacheService& pools = *GoCacheService::Instance();
  ShowAt(pools.GetDollExplode(), object().position() + kBurstOffset, 0, explodeRadiusX * kBurstSize);
  PlayEffect(kExplodeSound);
  co_await Seconds{kHarmDelaySeconds};
  object().SetLocalScale({});
  PutAway(skillRangeGo);
  ExplodeHarm();
  co_await Seconds{kEndDelaySeconds};
  HeadWord(EHeadWord::噗, object().position(), 0.2f);
  if (Object* fire = hasExplodeRemain ? pools.GetDollExplodeRemain() : nullptr) {
    fire->GetOrAdd<DollExplodeRemain>()->Init(HeroHarm(attackData->fireHarmRate));
    SetSpriteOrder(fire, kFireOrder);
    ShowAt(fire, object().position());
  }
  object().SetActive(false);
}

void Doll::ExplodeHarm() {
  const float bonus = strengthenEquip ? strengthenEquip->explodeAtkBuff : 0, skill = attackData->attackBuff;
  Log(FormatText("娃娃爆炸攻击加成{0}=技能加成{1}+强化加成{2}", {bonus + skill, skill, bonus}));
  AttackParam attack{.attackBuff = bonus + skill, .beAttackedMove = attackData->beAttackedMove};
  attack.SetCrit(strengthenEquip ? strengthenEquip->CritRate : 0, 0, 0);
  Harm({"Enemy", "Door", "ResourcePoint"}, attack);
}

void Doll::DropHarm() { Harm({"Enemy", "Door"}, {.attackBuff = attackData->attackBuff}); }

// Hits everybody in the oval; the door to the giant rat opens instead of taking harm.
void Doll::Harm(const std::vector<std::string>& tags, const AttackParam& attack) {
  auto targets =
      QVGraphic::GetColliderCharacterInOval(object().position(), explodeRadiusX, explodeRadiusY, tags);
  std::erase_if(targets, [](Character* target) {
    auto* door = dynamic_cast<DoorCharacter*>(target);
    if (!door || door->doorId != EDoorId::关卡1_7到boss巨鼠门) return false;
    door->OpenMouseDoor();
    return true;
  });
  Hero* hero = GetHero();
  if (targets.empty() || !hero) return;
  hero->AttackHarm(targets, attack);
  PlayerService::Instance()->DiruDefaultATKTarget(nullptr);
}

void Doll::DifferentCamp(Character& character) {}

}  // namespace QV
