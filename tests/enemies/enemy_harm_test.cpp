// Damage to enemies: with shields, the hero's ornaments, frozen enemies, and stopped time.
#include "actors/character_model.h"
#include "data/characters/character_config.h"
#include "data/enums/enemies.h"
#include "data/enums/items.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "data/save/save_data.h"
#include "data/tables/config_data.h"
#include "data/tables/items.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "player/bag/ornament_mgr.h"
#include "player/hero/hero.h"
#include "player/player_service.h"
#include "story/world/scene_proxy.h"
#include "tests/actors/room.h"
#include "tests/world/recorder.h"

using namespace room;

namespace {

struct EnemyHarmTest : RoomTest {
  SceneProxy* state = nullptr;
  Fighter* hero = nullptr;

  EnemyHarmTest() {
    Game::Get()->RegisterProxy(std::make_unique<SceneProxy>());
    state = SceneProxy::Get();
    state->saveData = std::make_shared<SaveData>();
    hero = AddFighter("Player", {-1, 0}, 1);
    Steps(1);
  }
  ~EnemyHarmTest() override { StopTime(false); }

  Enemy* NewEnemy(int hp, int ke = 0, float toughness = 1000, EEnemyId id = EEnemyId::寄居蟹) {
    Object* object = World::Get().Create("crab", root, false);
    object->tag = "Enemy";
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* enemy = object->Add<Enemy>();
    enemy->enemyId = id;
    Object* body = NewObject("model", object);
    body->Add<Animator>();
    enemy->characterModel = body->Add<CharacterModel>();
    object->SetActive(true);
    EnemyService::Instance()->AddEnemy(*enemy);
    Steps(1);
    EnemyAttribute& attr = enemy->info->attr;
    attr.HP = attr.HPBase = hp;
    attr.Ke = attr.KeBase = ke;
    attr.ToughnessBase = toughness;
    return enemy;
  }
  std::shared_ptr<BeAttackParam> Hit(int strength) { return BeAttackParam::Create(hero, strength, 0); }

  void Wear(const std::vector<EItemId>& items) {
    ConfigDataManager::Rows rows;
    for (const EItemId item : {EItemId::僧人念珠, EItemId::断骨戒指}) {
      auto row = std::make_shared<OrnamentTable>();
      row->id = static_cast<std::uint32_t>(item);
      row->mobDie = item == EItemId::断骨戒指 ? 0.3f : 0;
      rows.push_back(row);
    }
    ConfigDataManager::addConfigData(&OrnamentTable::description(), rows);
    auto info = std::make_shared<PlayerInfo>();
    for (const EItemId item : items) info->ornament.idList.push_back(static_cast<std::uint32_t>(item));
    state->saveData->playerData.infoDic[EPlayerId::瓦德] = info;
  }
};

}  // namespace

TEST_F(EnemyHarmTest, ShieldFirstThenLife) {
  const struct {
    const char* what;
    int ke, hp, harm;
    float debuff;
    bool crit, stopped;
    int keLeft, hpLeft, collected;
  } cases[] = {
      {"breaks the shield", 30, 100, 50, 0, false, false, 0, 80, 30},
      {"exactly the shield", 30, 100, 30, 0, false, false, 0, 100, 30},
      {"part of the shield", 30, 100, 10, 0, false, false, 20, 100, 10},
      {"no shield", 0, 100, 25, 0, false, false, 0, 75, 0},
      {"a critical hit", 0, 100, 25, 0, true, false, 0, 50, 0},
      {"weakened behind the shield", 10, 100, 20, 0.25f, false, false, 0, 92,
       10},  // 7.5 is rounded to the even number
      {"while time is stopped", 30, 100, 50, 0, false, true, 30, 50, 0},
      {"heals nobody", 10, 50, -5, 0, false, false, 10, 50, 0},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Enemy* enemy = NewEnemy(one.hp, one.ke);
    Recorder<float> collected("QV.Enemy.CollectKe");
    StopTime(one.stopped);
    const auto hit = Hit(one.harm);
    hit->hpDebuff = one.debuff;
    hit->hitCrit = one.crit;
    hit->critDamageRate = 2;
    enemy->BeATK(hit);
    StopTime(false);
    EXPECT_EQ(enemy->info->attr.Ke, one.keLeft);
    EXPECT_EQ(enemy->info->attr.HP, one.hpLeft);
    EXPECT_EQ(collected.calls.size(), one.collected > 0 ? 1u : 0u);
    EXPECT_EQ(enemy->harmList.size(), one.stopped ? 1u : 0u);
    RestoreOperations();
  }
}

TEST_F(EnemyHarmTest, OrnamentsSpareOnceAndExecute) {
  Wear({EItemId::僧人念珠});
  Enemy* spared = NewEnemy(20);
  spared->BeATK(Hit(21));
  EXPECT_EQ(spared->info->attr.HP, 1);
  spared->BeATK(Hit(2));  // the ornament spares an enemy only once
  Steps(1);
  EXPECT_TRUE(spared->isDead);
  Enemy* exactly = NewEnemy(20);
  exactly->BeATK(Hit(20));
  Steps(1);
  EXPECT_TRUE(exactly->isDead);

  Wear({EItemId::断骨戒指});
  Enemy* weak = NewEnemy(100);
  weak->BeATK(Hit(70));
  Steps(1);
  EXPECT_FALSE(weak->isDead);  // the ornament kills below 30 %, not at 30 %
  weak->BeATK(Hit(1));
  Steps(1);
  EXPECT_TRUE(weak->isDead);
}

TEST_F(EnemyHarmTest, HitsOfStoppedTimeShowOneByOneAndKillAfterwards) {
  Enemy* enemy = NewEnemy(30, 0, 10);
  StopTime(true);
  enemy->TimeStop(true);
  for (const int harm : {10, 15, 10, 10}) enemy->BeATK(Hit(harm));  // before the last one, no life is left
  Steps(50);
  EXPECT_FALSE(enemy->isDead);
  EXPECT_TRUE(enemy->characterModel->IsPause());
  ASSERT_EQ(enemy->harmList.size(), 3u);

  enemy->TimeStop(false);
  StopTime(false);
  Steps(2);
  EXPECT_EQ(enemy->harmList.size(), 1u);
  EXPECT_FALSE(enemy->isDead);

  StopTime(true);  // time stops again before all damage was shown
  enemy->TimeStop(true);
  Steps(5);
  EXPECT_TRUE(enemy->harmList.empty());
  EXPECT_FALSE(enemy->isDead);
  enemy->TimeStop(false);
  StopTime(false);
  Steps(1);
  EXPECT_FALSE(enemy->isDead);  // the hit reaction comes first
  Steps(30);
  EXPECT_TRUE(enemy->isDead);
}

// All hits of a combo share one BeAttackParam, and some may come after the time stop.
TEST_F(EnemyHarmTest, WhoIsStruckWhileTimeGoesOnAgainDiesOnce) {
  Enemy* enemy = NewEnemy(35, 0, 10);
  Recorder<Enemy*> removed("QV.EnemyService.RemoveEnemy");
  const auto blow = Hit(10);
  StopTime(true);
  enemy->TimeStop(true);
  enemy->BeATK(blow);
  enemy->TimeStop(false);
  StopTime(false);
  for (int i = 0; i < 3; ++i) {
    Steps(5);
    enemy->BeATK(blow);
  }
  EXPECT_FALSE(enemy->isDead);
  Steps(50);
  EXPECT_TRUE(enemy->isDead);
  EXPECT_EQ(removed.calls.size(), 1u);
  RestoreOperations();
}

TEST_F(EnemyHarmTest, WhoReelsWhenTimeStopsShowsEveryHitBeforeItDies) {
  Enemy* enemy = NewEnemy(100, 0, 10);
  enemy->BeATK(Hit(50));
  ASSERT_EQ(enemy->sequentState, ERoleState::被攻击);
  StopTime(true);
  enemy->TimeStop(true);
  for (const int harm : {20, 20, 10}) enemy->BeATK(Hit(harm));
  Recorder<float> shown("QV.Enemy.ShowDelayedHP");
  enemy->TimeStop(false);
  StopTime(false);
  Steps(50);
  EXPECT_EQ(shown.calls.size(), 3u);
  EXPECT_TRUE(enemy->isDead);
  RestoreOperations();
}

TEST_F(EnemyHarmTest, WhatAHitInStoppedTimeLedToStillFollows) {
  Enemy* enemy = NewEnemy(100, 0, 10);
  StopTime(true);
  enemy->TimeStop(true);
  for (const int harm : {10, 10, 10}) enemy->BeATK(Hit(harm));
  ASSERT_EQ(enemy->sequentState, ERoleState::被攻击);
  enemy->sequentStateHandler->nextState = ERoleState::眩晕;
  enemy->TimeStop(false);
  StopTime(false);
  Steps(4);
  EXPECT_TRUE(enemy->harmList.empty());
  ASSERT_EQ(enemy->sequentState, ERoleState::被攻击);
  EXPECT_EQ(enemy->sequentStateHandler->nextState, ERoleState::眩晕);
}

TEST_F(EnemyHarmTest, OnlyWhoIsThrownBackNamesWhoKilledHim) {
  Recorder<int> killers("QV.Enemy.Die");
  Enemy *thrown = NewEnemy(20, 0, 10), *firm = NewEnemy(20), *reeling = NewEnemy(100, 0, 10);
  thrown->BeATK(Hit(20));
  EXPECT_FALSE(thrown->AddHP(10, false)) << "nothing raises him again";
  EXPECT_TRUE(killers.calls.empty());
  Steps(50);
  EXPECT_EQ(killers.calls.at(0), hero->id);

  killers.calls.clear();
  firm->BeATK(Hit(20));
  reeling->BeATK(Hit(50));
  reeling->info->attr.ToughnessBase = 1000;
  reeling->BeATK(Hit(50));
  EXPECT_EQ(killers.calls, (std::vector{0, 0})) << "at once";
  RestoreOperations();
}

TEST_F(EnemyHarmTest, TheDeadTakeNoHarmAndDieOnce) {
  Enemy* enemy = NewEnemy(10);
  Recorder<Enemy*> removed("QV.EnemyService.RemoveEnemy");
  enemy->BeATK(Hit(10));
  Steps(1);
  enemy->DirectHarm(5, 1);
  enemy->Die(1);
  EXPECT_EQ(removed.calls.size(), 1u);
  EXPECT_EQ(enemy->info->attr.HP, 0);
  RestoreOperations();

  Enemy* killedByScript = NewEnemy(10);
  killedByScript->Die(0);
  killedByScript->BeATK(Hit(5));
  EXPECT_EQ(killedByScript->info->attr.HP, 10);
}

TEST_F(EnemyHarmTest, IceBreaksUnderAPlayersHitAndHurts) {
  Object* object = World::Get().Create("hero", root, false);
  auto* vad = object->Add<Hero>();
  vad->playerId = EPlayerId::瓦德;
  vad->info = PlayerInfo::Create(EPlayerId::瓦德);
  vad->info->attr.ATKBase = 10;
  PlayerService::Instance()->Hero = vad;
  const struct {
    const char* what;
    int hp, left;
    bool byPlayer, frozen, dead;
  } cases[] = {{"a hit", 100, 80, true, false, false},  // 5, and 15 when the ice breaks
               {"a prop", 100, 95, false, true, false},
               {"the thaw", 20, 0, true, false, true},
               {"the hit itself", 5, 0, true, false, true}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Enemy* enemy = NewEnemy(one.hp);
    enemy->SetSequentState(ERoleState::冰冻, {0.5f});
    enemy->SetSequentState(ERoleState::奔跑);
    EXPECT_EQ(enemy->sequentState, ERoleState::冰冻);
    enemy->BeATK(one.byPlayer ? Hit(5) : BeAttackParam::Create(nullptr, 5, 1));
    Steps(1);
    EXPECT_EQ(enemy->info->attr.HP, one.left);
    EXPECT_EQ(enemy->sequentState == ERoleState::冰冻, one.frozen);
    EXPECT_EQ(enemy->isDead, one.dead);
  }
}

TEST_F(EnemyHarmTest, NothingElseBreaksTheIce) {
  Enemy* enemy = NewEnemy(100);
  CharacterModel& model = *enemy->characterModel;
  enemy->SetSequentState(ERoleState::技能1);
  model.Run(model.StopClip(0.1f, ERoleState::技能1, nullptr));
  enemy->SetSequentState(ERoleState::冰冻);
  Steps(20);
  EXPECT_TRUE(model.IsPause()) << "the halt of its attack is over";
  enemy->TimeStop(true);
  enemy->TimeStop(false);
  Steps(20);
  EXPECT_TRUE(model.IsPause());
  EXPECT_EQ(enemy->sequentState, ERoleState::冰冻);
}

TEST_F(EnemyHarmTest, AKindSharesItsCooldowns) {
  QVConfig::characterData = std::make_shared<CharacterConfig>();
  auto item = std::make_shared<EnemyConfigItem>();
  auto skill = std::make_shared<EnemySkill>();
  skill->roleState = ERoleState::技能1;
  skill->cooldownDuration = 3;
  item->skills = {skill};
  QVConfig::characterData->enemy.data[static_cast<int>(EEnemyId::寄居蟹)] = item;
  Enemy *one = NewEnemy(10), *other = NewEnemy(10);
  one->SetSequentState(ERoleState::技能1);
  EXPECT_TRUE(one->CheckAttackCD(ERoleState::技能1));
  EXPECT_FALSE(other->CheckAttackCD(ERoleState::技能1));  // this one has not used the skill yet
  other->SetSequentState(ERoleState::技能1);
  Steps(50);
  EXPECT_TRUE(one->CheckAttackCD(ERoleState::技能1));
  EXPECT_NEAR(skill->nowCooldownDuration, 1, 0.1f) << "each of the two counts it down";
  QVConfig::characterData = nullptr;
}
