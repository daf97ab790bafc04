// Special rules of single beasts, mostly about which hits do damage.
#include "actors/character_model.h"
#include "data/enums/enemies.h"
#include "data/enums/states.h"
#include "enemies/enemy.h"
#include "enemies/enemy_service.h"
#include "enemies/thunder.h"
#include "engine/types/type.h"
#include "story/world/scene_proxy.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

struct BeastsTest : RoomTest {
  BeastsTest() {
    Steps(1);
    Game::Get()->RegisterProxy(std::make_unique<SceneProxy>());
    // Each test gets new save data, so nothing carries over from the one before.
    SceneProxy::Get()->saveData = std::make_shared<SaveData>();
  }

  // `kind` is its class. It has 100 points of life.
  Enemy* NewBeast(const char* kind, EEnemyId id, Vec3 place = {}) {
    // The object is created inactive, so its id, collider, body and model are in place before
    // SetActive wakes it.
    Object* object = World::Get().Create(kind, root, false);
    object->tag = "Enemy";
    object->SetPosition(place);
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* beast = dynamic_cast<Enemy*>(object->Add(*findType(std::string("QV.") + kind)));
    beast->enemyId = id;
    Object* model = NewObject("model", object);
    model->Add<Animator>();
    beast->characterModel = model->Add<CharacterModel>();
    object->SetActive(true);
    EnemyService::Instance()->AddEnemy(*beast);
    Steps(1);
    // Set after the first step, so these values replace whatever the beast began with.
    beast->info->attr.HPBase = beast->info->attr.HP = 100;
    beast->info->attr.ToughnessBase = 1000;
    return beast;
  }
  // Returns the lost life.
  static int Hit(Enemy& beast, Character* by) {
    // Each hit is worth 10. A result of 10 is therefore full damage, 2 is a blunted hit and 0
    // means it did nothing.
    const int before = beast.info->attr.HP;
    beast.BeATK(BeAttackParam::Create(by, 10, 0));
    return before - beast.info->attr.HP;
  }
  static int StateOf(const RoleCharacter& role) { return static_cast<int>(role.sequentState); }
};

TEST_F(BeastsTest, TheGreatMantaIsOpenOnlyWhenItsOwnStonesHaveFelledIt) {
  Fighter* hero = AddFighter("Player", {-2, 0}, 1);
  Enemy* manta = NewBeast("MantaBoss", EEnemyId::大蝠鲼);
  EXPECT_EQ(Hit(*manta, hero), 2);
  // Its own hit costs no life but puts it into state 5, the fall. Only the state after that lets a
  // hit through in full.
  EXPECT_EQ(Hit(*manta, manta), 0);
  ASSERT_EQ(StateOf(*manta), 5);
  EXPECT_EQ(Hit(*manta, hero), 2) << "it still falls";
  manta->sequentStateHandler->NextState();
  EXPECT_FALSE(manta->IsFree());
  EXPECT_EQ(Hit(*manta, hero), 10);
  // The open time runs out during these steps, and hits are blunted to 2 again.
  Steps(5 * 50 + 2);
  EXPECT_EQ(StateOf(*manta), 204) << "it rises with a storm";
  EXPECT_EQ(Hit(*manta, hero), 2);
}

TEST_F(BeastsTest, ACopyUnderAnotherNameFightsAsTheFirstDid) {
  Enemy* copy = NewBeast("SmugglePipe", EEnemyId::剑鱼);
  // The choice of the next skill depends on the last one, so it is set by hand before the fight
  // begins.
  copy->lastSkill = ERoleState::技能1;  // its last attack missed
  copy->SetAI(EAIBehaviour::战斗);
  EXPECT_EQ(copy->sequentState, ERoleState::技能3) << "it throws its pipe";
}

TEST_F(BeastsTest, ARatTurnsToWhoHitsItButNotToTheNextAtOnce) {
  Fighter *hero = AddFighter("Player", {-2, 0}, 1), *partner = AddFighter("Player", {2, 0}, 2);
  Enemy* rat = NewBeast("Mouse", EEnemyId::老鼠);
  // In each round the other player strikes second and must not draw the rat away. The wait then
  // lets it turn again, so round two can start with the partner although the hero was its target.
  for (Fighter* first : {hero, partner, hero}) {
    Hit(*rat, first);
    Hit(*rat, first == hero ? partner : hero);
    EXPECT_EQ(rat->ATKTarget.get(), first);
    Steps(5 * 50 + 2);
  }
}

TEST_F(BeastsTest, TheCrabDodgesEveryBlowThatItCan) {
  Fighter* hero = AddFighter("Player", {-2, 0}, 1);
  Enemy *bito = NewBeast("Bito", EEnemyId::比陶), *crab = NewBeast("Crab", EEnemyId::寄居蟹);
  EXPECT_EQ(Hit(*crab, hero), 0);
  EXPECT_EQ(StateOf(*crab), 46);

  bito->SetSequentState(ERoleState::闪避);
  // Both beasts are in the middle of a dodge when time stops. Their colliders must come back on,
  // and the crab then takes the full 10.
  StopTime(true);
  Steps(1);
  for (const Enemy* dodger : {crab, bito})
    EXPECT_TRUE(dodger->bottomCollider->enabled()) << "a dodge that stopped time holds up protects nobody";
  EXPECT_EQ(Hit(*crab, hero), 10) << "also when the next dodge would be ready";
  // Stopped time reaches beyond this test's own objects, so it is released at the end.
  StopTime(false);
}

TEST_F(BeastsTest, WhoHasNoWillStaysWhereItIs) {
  Fighter* hero = AddFighter("Player", {-1, 0}, 1);
  for (const auto& [kind, id] : {std::pair{"TuanZi", EEnemyId::团子}, {"SpiderEgg", EEnemyId::蜘蛛卵}}) {
    Enemy* beast = NewBeast(kind, id);
    beast->BeATK(BeAttackParam::Create(hero, 10, 3));
    Steps(50);
    EXPECT_EQ(beast->object().position(), Vec3{}) << kind;
    EXPECT_FALSE(beast->ATKTarget) << kind;
    // The next beast is placed at the same spot, so this one has to go first.
    Destroy(&beast->object());
  }
}

TEST_F(BeastsTest, AShieldOfLightningBearsSoManyHits) {
  Fighter* friendly = AddFighter("Enemy", {5, 0}, 2011);
  Object* object = World::Get().Create("ball", root);
  auto* ball = object->Add<ThunderBall>();
  int arrived = 0, broken = 0;
  ball->Protecting(
      *friendly, 1, 2, [&] { ++arrived; }, [&] { ++broken; });
  const auto hit = BeAttackParam::Create(nullptr, 1, 0);
  // The shield was given 2 hits to bear: the first two leave it whole and the third breaks it. The
  // callback comes within BeATK, without a step in between, and the hit needs no attacker.
  for (const int expected : {0, 0, 1}) {
    ball->BeATK(hit);
    EXPECT_EQ(broken, expected);
  }
  EXPECT_FALSE(object->active());
  // A broken shield must not also report that it arrived.
  EXPECT_EQ(arrived, 0);
}

}  // namespace
