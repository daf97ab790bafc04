// The enemies of a room: when they come, when they stay away, and whom they attack.
#include "enemies/enemy_service.h"

#include "data/characters/character_config.h"
#include "data/enums/enemies.h"
#include "data/enums/maps.h"
#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "enemies/enemy_ai.h"
#include "engine/physics/body.h"
#include "tests/world/recorder.h"
#include "tests/world/rooms.h"

using namespace QV;

namespace {

constexpr EGameMap kRoom = EGameMap::关卡1_1, kNext = EGameMap::关卡1_2, kTown = EGameMap::城镇广场;

struct EnemyServiceTest : RoomsTest {
  EnemyServiceTest() {
    PutTemplate(
        "Prefabs/Characters/Enemy/老鼠",
        R"({"tag": "Enemy", "CircleCollider": {"radius": 0.3}, "Body": {}, "Enemy": {"enemyId": "老鼠"}})");
    PutRoom(kRoom, "", EMapType::副本);
    PutRoom(kNext, "", EMapType::副本);
    PutRoom(kTown);
  }
  // "12": one enemy of the first batch and one of the second
  static void Put(const std::string& batches, bool cycle = false) {
    MapEnemyConfig& enemies = QVConfig::mapData->data[kRoom]->enemy;
    enemies.movePoints.clear();
    for (const char batch : batches) {
      MapEnemyPoint& point = enemies.movePoints.emplace_back();
      point.enemyId = batch == '0' ? EEnemyId::None : EEnemyId::老鼠;
      point.defaultBatch = batch == '1';
      point.position = {static_cast<float>(enemies.movePoints.size()), 0};
      point.range = 2;
    }
    enemies.isCycle = cycle;
    enemies.battleRange = 5;
  }
  static void Enter(EGameMap map) {
    Maps().ChangeMap(map);
    Frame(2);
    MapMgr::MapIsValid = true;
    Frame(40);  // the second batch checks every half second whether to come
  }
  static EnemyService& Enemies() { return *EnemyService::Instance(); }
  static std::string Alive() {
    std::string points;
    for (const Ref<Enemy>& one : Enemies().enemyList) points += std::to_string(one->movePoint);
    return points;
  }
  static void Kill(const std::string& points) {
    for (const char point : points)
      for (const Ref<Enemy>& one : std::vector(Enemies().enemyList))
        if (one && one->movePoint == point - '0') one->Die(0);
  }
};

}  // namespace

TEST_F(EnemyServiceTest, BatchesComeAndTheKilledStayAway) {
  Begin();
  const struct {
    const char* batches;
    const char* first;      // enemies in the room at first, by their index
    const char* killed;     // which of them are killed
    const char* then;       // enemies after that
    const char* back;       // enemies on the next visit
    const char* afterTown;  // enemies on a visit after one to the town
  } cases[] = {{"111", "012", "02", "1", "1", "012"},
               {"1012", "02", "02", "3", "3", "02"},
               {"112", "01", "0", "1", "1", "01"},
               {"22", "01", "1", "0", "0", "01"},
               {"1", "0", "0", "", "", "0"}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.batches);
    Put(one.batches);
    Enter(kRoom);
    EXPECT_EQ(Alive(), one.first);
    Kill(one.killed);
    Frame(40);
    EXPECT_EQ(Alive(), one.then);
    Enter(kNext);
    EXPECT_EQ(Alive(), "");
    Enter(kRoom);
    EXPECT_EQ(Alive(), one.back);
    Enter(kTown);
    Enter(kRoom);
    EXPECT_EQ(Alive(), one.afterTown);
    Enter(kTown);
  }
}

TEST_F(EnemyServiceTest, WhoLeavesEarlyMeetsTheSecondBatchLater) {
  Begin();
  Put("12");
  Enter(kRoom);
  Enter(kNext);
  Enter(kRoom);
  EXPECT_EQ(Alive(), "0");
  Kill("0");
  Frame(40);
  EXPECT_EQ(Alive(), "1");
}

TEST_F(EnemyServiceTest, TheRoomIsClearedWithItsLastBatch) {
  Begin();
  Put("12");
  Enter(kRoom);
  Recorder<EMissionCondition> reported("QV.TrackMgr.CheckMission");
  const auto kills = [&](EMissionCondition kind) {
    return std::count(reported.calls.begin(), reported.calls.end(), kind);
  };
  Kill("0");
  Frame(40);
  EXPECT_EQ(kills(EMissionCondition::击杀某个怪物), 1);
  EXPECT_EQ(kills(EMissionCondition::击杀全部怪物), 0);
  const Ref<Enemy> second = Enemies().enemyList.at(0);
  EXPECT_FALSE(second->object().active());  // it has not come yet
  EXPECT_FALSE(Enemies().GetNearestEnemy(Vec3{}));
  EXPECT_FALSE(Enemies().GetLowestHPEnemy());
  Kill("1");
  EXPECT_EQ(kills(EMissionCondition::击杀全部怪物), 1);
  Frame(150);
  EXPECT_FALSE(second->object().active());  // killed before it came, it never comes
  RestoreOperations();
}

TEST_F(EnemyServiceTest, SomeRoomsBeginAgainAndAgainButNotInTheNextOne) {
  Begin();
  Put("12", true);
  Enter(kRoom);
  for (int round = 0; round < 3; ++round) {
    Kill("01");
    Frame(40);
    EXPECT_FALSE(Enemies().CheckEnemyAllDead());
  }
  Put("1");
  Maps().ChangeMap(kNext);  // leaves at once, before the enemies' routines run
  MapMgr::MapIsValid = true;
  Frame(60);
  EXPECT_EQ(Alive(), "");
}

TEST_F(EnemyServiceTest, TheyAttackWhoIsInTheBattleArea) {
  Begin();
  Put("1");
  Enter(kRoom);
  Enemy& rat = *Enemies().enemyList.at(0);
  RoleCharacter* near = Add(kGuest, {3, 0});
  RoleCharacter* far = Add(kOther, {9, 0});
  Frame(40);
  EXPECT_EQ(rat.GetATKTarget(false), near);
  EXPECT_TRUE(Enemies().CheckTargetEffective(near));
  EXPECT_FALSE(Enemies().CheckTargetEffective(far));
  far->object().SetPosition(rat.object().position() + Vec3{0.5f, 0, 0});
  Frame(40);
  EXPECT_EQ(rat.GetATKTarget(false), far);
  EXPECT_EQ(rat.ChooseATKTarget({near, far}), far);
  near->object().SetPosition(far->object().position());
  EXPECT_EQ(rat.ChooseATKTarget({near, far}), near);  // at the same distance, the first one
  EXPECT_EQ(rat.GetSupportTarget(), &rat);            // without other enemies, it supports itself
}

TEST_F(EnemyServiceTest, WithoutATargetTheyWanderAboutTheirPlace) {
  Begin();
  Put("1");
  Enter(kRoom);
  Enemy& rat = *Enemies().enemyList.at(0);
  rat.info->attr.MoveSpeedBase = 3;
  float farthest = 0;
  for (int i = 0; i < 40; ++i) {
    Frame(30);
    farthest = std::max(farthest, Distance(rat.object().position(), {1, 0, QVConfig::mapZ}));
  }
  EXPECT_EQ(rat.aiState, EAIBehaviour::巡逻);
  EXPECT_GT(farthest, 1);
  EXPECT_LT(farthest, 1.8f);
}

TEST_F(EnemyServiceTest, AThiefCanBeChosenWhenNobodyElseIsLeft) {
  constexpr Vec2 kPointer{960, 540};
  PutTemplate(
      "Prefabs/Characters/Enemy/金色小偷",
      R"({"tag": "Enemy", "CircleCollider": {}, "Body": {}, "GoldenThief": {"enemyId": "金色小偷"}})");
  Begin();
  Enter(kRoom);
  Enemies().CreateEnemy(static_cast<int>(EEnemyId::金色小偷), QVConfig::ChangeScreenWordPos(Vec3(kPointer)));
  Recorder<bool> marked("QV.Enemy.BeLockedTip");
  Send({.name = "R", .down = true});
  Send({.kind = InputEvent::Kind::PointerMove, .position = kPointer});
  EXPECT_EQ(marked.calls.size(), 1u);
  RestoreOperations();
}

TEST_F(EnemyServiceTest, ASmallSlimeHarmsNobodyAfterTheFight) {
  struct Target : Guest {
    int hits = 0;
    void BeATK(const std::shared_ptr<BeAttackParam>&) override { ++hits; }
  };
  for (const auto& [name, kind] : {std::pair{"史莱姆", "Limer"}, {"迷你史莱姆", "MiniLimer"}})
    PutTemplate(std::string("Prefabs/Characters/Enemy/") + name,
                R"({"tag": "Enemy", "CircleCollider": {"radius": 0.3}, "Body": {}, ")" + std::string(kind) +
                    R"(": {"enemyId": ")" + name + R"("}})");
  const auto row = std::make_shared<EnemyPhysics>();
  row->roleState = ERoleState::被攻击;
  row->hitRange = 10;
  row->liveTime = 0.5f;
  const auto slime = std::make_shared<EnemyConfigItem>();
  slime->physics = {row};
  QVConfig::characterData = std::make_shared<CharacterConfig>();
  QVConfig::characterData->enemy.data[static_cast<int>(EEnemyId::史莱姆)] = slime;
  Begin();
  Put("1");
  QVConfig::mapData->data[kRoom]->enemy.movePoints[0].enemyId = EEnemyId::史莱姆;
  Enter(kRoom);
  Object* body = World::Get().Create("target", Maps().nowMapTrans.get(), false);
  body->tag = "Player";
  body->Add<CircleCollider>()->SetRadius(0.3f);
  body->Add<Body>();
  auto* target = body->Add<Target>();
  body->SetActive(true);
  ASSERT_EQ(Alive(), "0");
  const Ref<Enemy> enemy = Enemies().enemyList.front();
  enemy->info->attr.HPBase = enemy->info->attr.HP = 100;
  for (const bool last : {false, true}) {
    enemy->BeATK(BeAttackParam::Create(target, 1, 0));
    if (last) enemy->Die(0);
    Frame(120);
    EXPECT_EQ(target->hits, 1);
  }
  QVConfig::characterData = nullptr;
}
