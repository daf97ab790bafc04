// Projectiles and bombs of enemies: whom they hit, and that they pause in stopped time.
#include "enemies/thrown.h"

#include "actors/prop_character.h"
#include "enemies/enemy_missile.h"
#include "enemies/enemy_service.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct ThrownTest : RoomTest {
  Fighter* hero = AddFighter("Player", {3, 0}, 1);
  Fighter* thrower = AddFighter("Enemy", {0, 0}, 1007);
  ThrownTest() { Steps(1); }
  ~ThrownTest() override { StopTime(false); }

  Object* NewThing(Vec3 place) {
    Object* object = World::Get().Create("thing", root);
    object->tag = "Enemy";
    object->SetPosition(place);
    return object;
  }
  void Seconds(float seconds) { Steps(static_cast<int>(std::lround(seconds / kFixedStep))); }
};

}  // namespace

TEST_F(ThrownTest, AMissilePassesFriendsAndHitsTheFirstPlayer) {
  Fighter* friendOfHis = AddFighter("Enemy", {1.5f, 0}, 1005);
  Fighter* behind = AddFighter("Player", {4, 0}, 2);
  for (const int hits : {1, 2}) {
    SCOPED_TRACE(hits);
    hero->hits.clear();
    Object* arrow = NewThing({});
    arrow->SetActive(false);
    arrow->Add<Body>();
    auto* circle = arrow->Add<CircleCollider>();
    circle->SetRadius(0.2f);
    circle->SetTrigger(true);
    auto* missile = arrow->Add<EnemyMissile>();
    missile->hits = hits;
    arrow->SetActive(true);
    missile->Shooting(0, 10, 2, BeAttackParam::Create(thrower, 7, 0));
    Seconds(0.1f);
    StopTime(true);
    missile->TimeStop(true);
    Seconds(1);
    EXPECT_TRUE(hero->hits.empty());
    StopTime(false);
    missile->TimeStop(false);
    Seconds(1);
    EXPECT_EQ(hero->hits.size(), static_cast<std::size_t>(hits));
    EXPECT_FALSE(arrow->active());
  }
  EXPECT_TRUE(behind->hits.empty());
  EXPECT_TRUE(friendOfHis->hits.empty());
}

// Its template has the hit area on one side of the picture; mirrored, it stays below the bolt.
TEST_F(ThrownTest, AMissileIsMirroredWhenItFliesToTheRight) {
  Object* bolt = NewThing({});
  auto* missile = bolt->Add<EnemyMissile>();
  missile->flips = true;
  for (const auto& [angle, mirrored] : {std::pair(0.0f, true),
                                        {90, true},
                                        {-90, true},
                                        {315, true},
                                        {100, false},
                                        {180, false},
                                        {-135, false}}) {
    missile->Shooting(angle, 10, 2, BeAttackParam::Create(thrower, 7, 0));
    EXPECT_EQ(bolt->localScale().y < 0, mirrored) << angle;
  }
}

TEST_F(ThrownTest, ABombHarmsFriendAndFoeWhenItsTimeIsOver) {
  Fighter* near = AddFighter("Enemy", {3.5f, 0.2f}, 1005);
  Fighter* far = AddFighter("Player", {9, 0}, 2);
  Steps(1);
  EnemySkill skill;
  skill.stayTime = 1;
  skill.hitRange = 1.5f;
  auto* bomb = NewThing({})->Add<EnemyBomb>();
  bomb->Init({3, 0, 0}, *thrower, skill);
  Seconds(0.6f);  // it has landed
  StopTime(true);
  Seconds(3);
  EXPECT_TRUE(hero->hits.empty());
  StopTime(false);
  Seconds(1.3f);
  EXPECT_EQ(hero->hits.size(), 1u);
  EXPECT_EQ(near->hits.size(), 1u);
  EXPECT_TRUE(far->hits.empty() && thrower->hits.empty());
  Seconds(1);
  EXPECT_FALSE(bomb->object().active());

  EnemyService::Instance()->deadEnemyCount = 1;  // the fight is won
  NewThing({})->Add<EnemyBomb>()->Init({3, 0, 0}, *thrower, skill);
  Seconds(3);
  EXPECT_EQ(hero->hits.size(), 1u);
}

TEST_F(ThrownTest, MedicineHealsAsOftenAsItsTimeAllows) {
  for (const auto& [tag, healed] : {std::pair("Untagged", 9), std::pair("Enemy", 90)}) {
    SCOPED_TRACE(tag);
    thrower->hp = 5;
    EnemySkill skill;
    skill.attackDuration = 5;
    skill.cycleInterval = 2;
    skill.hpIncrease = 3;
    Object* thing = NewThing({});
    thing->tag = tag;
    thing->Add<MedicalBottle>()->Init({}, skill);
    Seconds(9);
    EXPECT_EQ(thrower->hp, 5 + healed);
    EXPECT_FALSE(thing->active());
  }
}

// The hero can strike the dart away, but only in stopped time and with four hits.
TEST_F(ThrownTest, TheDartCanBeStruckAway) {
  for (const int blows : {3, 4}) {
    SCOPED_TRACE(blows);
    Object* object = NewThing({3, 0.5f, 0});
    Object* arrow = NewObject("箭头", object);
    arrow->SetActive(false);
    auto* dart = dynamic_cast<PropCharacter*>(object->Add(*engine::findTypeByShortName("AntelopeDart")));
    ASSERT_TRUE(dart);
    const auto blow = BeAttackParam::Create(hero, 1, 0);
    for (int i = 0; i < 9; ++i) dart->BeATK(blow);
    StopTime(true);
    for (int i = 0; i < blows; ++i) dart->BeATK(blow);
    StopTime(false);
    EXPECT_EQ(arrow->activeSelf(), blows == 4);
    object->SetActive(false);
  }
}
