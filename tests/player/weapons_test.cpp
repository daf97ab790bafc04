// The hero's bullets and dolls, and whom they damage.
#include "data/characters/weapons.h"
#include "data/enums/enemies.h"
#include "data/enums/players.h"
#include "enemies/enemy_service.h"
#include "player/hero/doll.h"
#include "player/hero/snipe_bullet.h"
#include "player/hero/vad.h"
#include "player/player_service.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct WeaponsTest : RoomTest {
  Vad* hero = nullptr;
  std::shared_ptr<Equip> made = std::make_shared<Equip>();

  void SetUp() override {
    Object* object = World::Get().Create("瓦德", root, false);
    object->tag = "Player";
    hero = object->Add<Vad>();
    hero->playerId = EPlayerId::瓦德;
    object->SetActive(true);
    Steps(1);
    hero->info = std::make_shared<PlayerInfo>();
    hero->info->attr.ATKBase = 100;
    hero->weaponInfoRefit = std::make_shared<WeaponInfo>();
    hero->weaponInfoRefit->equipAttribute = made;
    PlayerService::Instance()->Hero = hero;
  }

  Enemy* AddEnemy(Vec3 place) {
    Object* object = World::Get().Create("老鼠", root, false);
    object->tag = "Enemy";
    object->SetPosition(place);
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* enemy = object->Add<Enemy>();
    enemy->enemyId = EEnemyId::老鼠;
    object->SetActive(true);
    EnemyService::Instance()->AddEnemy(*enemy);
    Steps(1);
    enemy->aiPolicy = nullptr;
    enemy->info->attr.HP = kLife;
    return enemy;
  }
  static int Lost(const Enemy* enemy) { return kLife - enemy->info->attr.HP; }
  static constexpr int kLife = 100000;
};

TEST_F(WeaponsTest, ABulletFliesOnToOthersAndGetsWeaker) {
  const Enemy* first = AddEnemy({4, 0});
  Enemy* second = AddEnemy({5, 0});
  made->attackAgainBuff = 1;
  Object* object = World::Get().Create("bullet", root, false);
  auto* bullet = object->Add<SnipeBullet>();
  bullet->speed = 100;
  const auto attack = std::make_shared<AttackParam>(AttackParam{.attackBuff = 8});
  bullet->Init({4, 0}, *hero, {Ref<Character>(const_cast<Enemy*>(first))}, attack);
  Steps(60);
  // The bullet bounces between the two, for 9 times the hero's attack, then 9, 5, 3, 2, and 1.5 times.
  EXPECT_EQ(Lost(first), 900 + 500 + 200);
  EXPECT_EQ(Lost(second), 900 + 300 + 150);
  EXPECT_FALSE(object->activeSelf());
}

struct DollTest : WeaponsTest {
  Doll* doll = nullptr;
  std::shared_ptr<PlayerPhysics> row = std::make_shared<PlayerPhysics>();

  void SetUp() override {
    WeaponsTest::SetUp();
    row->liveTime = 3;
    row->explodeRange = 2;
    row->hp = 3;
    row->loadTime = 4;
  }
  void Throw(Vec3 place) {
    Object* object = World::Get().Create("娃娃1", root, false);
    object->tag = "Player";
    doll = object->Add<Doll>();
    object->SetActive(true);
    doll->Drop(place, row);
  }
  void Hit() { doll->BeATK(BeAttackParam::Create(nullptr, 50, 0)); }
};

TEST_F(DollTest, DrawsEnemiesAndExplodesAfterAFewHits) {
  Enemy* near = AddEnemy({4, 0});
  const Enemy* far = AddEnemy({8, 0});
  Throw({3, 0});
  Steps(75);  // it has landed
  EXPECT_EQ(near->ATKTarget.get(), doll);
  EXPECT_FALSE(far->ATKTarget);
  Hit();
  Hit();
  Steps(2);
  EXPECT_FALSE(doll->explodeFlag);
  Hit();
  Steps(40);
  EXPECT_EQ(Lost(near), 100);
  EXPECT_EQ(Lost(far), 0);
  EXPECT_FALSE(doll->object().activeSelf());
  EXPECT_NE(near->ATKTarget.get(), doll) << "nobody goes on hunting it";
  EXPECT_FALSE(doll->usable);
  Steps(100);
  EXPECT_TRUE(doll->usable);
}

TEST_F(DollTest, GlowsInItsLastSecondAndTakesNoMoreHits) {
  Throw({3, 0});
  Steps(75 + 105);
  EXPECT_TRUE(doll->hasFlash);
  for (int i = 0; i < 5; ++i) Hit();
  Steps(2);
  EXPECT_FALSE(doll->explodeFlag);
  Steps(50);
  EXPECT_TRUE(doll->explodeFlag);
}

TEST_F(DollTest, MayHarmByItsFallAndVanish) {
  const Enemy* enemy = AddEnemy({3, 0});
  made->openDropHarm = true;
  Throw({3, 0});
  Steps(75);
  EXPECT_EQ(Lost(enemy), 100);
  EXPECT_FALSE(doll->explodeFlag);
  EXPECT_FALSE(doll->object().activeSelf());
}

TEST_F(DollTest, ItsStormHarmsTwiceASecond) {
  const Enemy* enemy = AddEnemy({3, 0});
  made->reduceEnemySpeed = true;
  row->snowHarmRate = -0.5f;
  Throw({3, 0});
  Steps(75 + 60);
  EXPECT_EQ(Lost(enemy), 2 * 50);
}

}  // namespace
