// How bosses react to attackers, and in which order they use their skills.
#include "actors/character_model.h"
#include "data/characters/character_config.h"
#include "data/config/qv_config.h"
#include "data/enums/bearing.h"
#include "data/enums/enemies.h"
#include "data/enums/fighting.h"
#include "data/enums/states.h"
#include "data/enums/story.h"
#include "data/save/save_data.h"
#include "enemies/boss.h"
#include "enemies/enemy_service.h"
#include "engine/core/random.h"
#include "player/player.h"
#include "story/host/event_mgr.h"
#include "story/world/scene_proxy.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

// These states are used by number. Those from 201 on are skills, which Turns writes as their
// distance from 200.
constexpr auto kParries = static_cast<ERoleState>(101), kParried = static_cast<ERoleState>(103),
               kGuards = static_cast<ERoleState>(105), kSkill = static_cast<ERoleState>(201);

// The boss stands at the origin and faces left, so `left` strikes from the front and `right` from
// behind.
struct BossesTest : RoomTest {
  Fighter *left = nullptr, *right = nullptr;

  BossesTest() {
    Game::Get()->RegisterProxy(std::make_unique<SceneProxy>());
    SceneProxy::Get()->saveData = std::make_shared<SaveData>();
    left = AddFighter("Player", {-1, 0}, 1);
    right = AddFighter("Player", {1, 0}, 2);
    QVConfig::characterData = std::make_shared<CharacterConfig>();
  }
  ~BossesTest() override {
    // An ASSERT that fails leaves the test body at once, but the destructor still runs. Time and
    // the static config are therefore reset here and cannot leak into the next test.
    StopTime(false);
    QVConfig::characterData = nullptr;
  }

  // Creates a boss that faces left.
  Boss* NewBoss(const char* kind, EEnemyId id, const std::shared_ptr<EnemyPhysics>& whenHit = nullptr) {
    // The config entry is stored before the object exists, so the boss finds it when it wakes. A
    // second boss with the same id would replace the entry.
    auto item = std::make_shared<EnemyConfigItem>();
    if (whenHit) item->physics.push_back(whenHit);
    QVConfig::characterData->enemy.data[static_cast<int>(id)] = item;
    Object* object = World::Get().Create(kind, root, false);
    object->tag = "Enemy";
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    // The cast is unchecked, so `kind` must name a class derived from Boss.
    auto* boss = static_cast<Boss*>(object->Add(*findTypeByShortName(kind)));
    boss->enemyId = id;
    Object* body = NewObject("model", object);
    body->Add<Animator>();
    boss->characterModel = body->Add<CharacterModel>();
    object->SetActive(true);
    Steps(1);
    object->SetPosition({});
    // Without a policy the boss does not choose when to act, and the tests start each action
    // through SetAI or SetSequentState.
    boss->aiPolicy = nullptr;
    boss->info->attr.HP = boss->info->attr.HPBase = 1000;
    boss->ChangeStateDirection(EDirection::下左, false);
    return boss;
  }

  // Creates a player to the boss's left, whom he holds.
  template <class Who>
  Player* SeizedBy(Boss* governor) {
    const auto grab = std::make_shared<EnemySkill>();
    grab->roleState = static_cast<ERoleState>(202);
    QVConfig::GetEnemyConfigItem(governor->CharacterId())->skills.push_back(grab);
    Object* object = NewObject("thrown", root);
    object->tag = "Player";
    object->SetPosition({-0.7f, 0, 0});
    object->Add<CircleCollider>()->SetRadius(0.1f);
    Player* thrown = object->Add<Who>();
    left->object().SetPosition({-1.4f, 0, 0});
    Steps(1);

    governor->SetSequentState(grab->roleState);
    // This cast holds only because the line before has entered a skill. An angle of 180 points
    // left, at the player.
    static_cast<StateCombat*>(governor->sequentStateHandler)->attackAngle = 180;
    governor->sequentStateHandler->NextState();
    return thrown;
  }

  // Returns the boss's next `count` skills: "a" for one of the two ordinary attacks, "-" for none.
  std::string Turns(Boss* boss, int count) {
    std::string all;
    for (int i = 0; i < count; ++i) {
      // Entering the fight makes the boss pick a skill. Going idle and still afterwards ends it,
      // so each round is a new choice, while what the boss remembers between rounds is kept.
      boss->SetAI(EAIBehaviour::战斗);
      const int skill = static_cast<int>(boss->sequentState);
      const bool ordinary = boss->enemyId == EEnemyId::普通总督   ? skill == 202 || skill == 203
                            : boss->enemyId == EEnemyId::长枪总督 ? skill == 201 || skill == 202
                                                                  : false;
      // State 204 is written as "4" and anything below 200 as "-". For the normal governor 202 and
      // 203 become "a", for the one with the spear 201 and 202.
      all += skill < 200 ? '-' : ordinary ? 'a' : static_cast<char>('0' + skill - 200);
      boss->StartIdle();
      boss->SetAI(EAIBehaviour::静止);
    }
    return all;
  }
};

}  // namespace

TEST_F(BossesTest, TheSwordsmanParriesFromTheFrontAndWhenHeHasEnough) {
  auto habits = std::make_shared<EnemyPhysics>();
  habits->roleState = ERoleState::被攻击;
  // He parries every third attack from any side. The parry from the front counts as the first, so
  // the third comes from behind and is parried. Counting then starts over: the blow during his
  // strike is one, the next from behind two, and the last three.
  habits->beAttackCount = 3;
  habits->timeChangeState = 100;
  Boss* boss = NewBoss("SwordMan", EEnemyId::雇佣剑客, habits);
  const struct {
    const char* what;
    ERoleState at;
    Fighter* by;
    bool parries;
  } cases[] = {
      {"from the front", ERoleState::闲置, left, true},
      {"from behind", ERoleState::闲置, right, false},
      {"the third, from behind", ERoleState::闲置, right, true},
      {"while he strikes", kSkill, left, false},
      {"from behind again", ERoleState::闲置, right, false},
      {"and again enough", ERoleState::闲置, right, true},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    // Each case starts idle and facing left again, since the previous one may have changed his
    // state or turned him.
    boss->SetSequentState(ERoleState::闲置);
    boss->ChangeStateDirection(EDirection::下左, false);
    if (one.at != ERoleState::闲置) boss->SetSequentState(one.at);
    const int before = boss->info->attr.HP;
    boss->BeATK(BeAttackParam::Create(one.by, 10, 0));
    // A parry shows in two ways that must agree: the state, and life that has not dropped.
    EXPECT_EQ(boss->sequentState == kParries, one.parries);
    EXPECT_EQ(boss->info->attr.HP == before, one.parries);
  }
}

TEST_F(BossesTest, RobelAnswersWhoStrikesHisGuard) {
  Boss* boss = NewBoss("Robel", EEnemyId::罗贝尔);
  boss->SetSequentState(kGuards);
  EXPECT_TRUE(boss->IsFree());
  boss->SetSequentState(ERoleState::眩晕);
  // The rest depends on the guard still being up, so the test stops here if the stun got through.
  ASSERT_EQ(boss->sequentState, kGuards) << "nobody stuns him there";
  const Vec3 place = boss->object().localPosition();
  boss->BeATK(BeAttackParam::Create(left, 10, 0));
  EXPECT_EQ(boss->sequentState, kParried);
  EXPECT_EQ(boss->info->attr.HP, 1000);
  // Two moves end his answer. The steps then take him to his other stand, more than 5 away.
  boss->sequentStateHandler->NextState();
  boss->sequentStateHandler->NextState();
  Steps(30);
  EXPECT_EQ(boss->sequentState, ERoleState::闲置);
  EXPECT_GT(Distance(boss->object().localPosition(), place), 5) << "he takes his other stand";
}

TEST_F(BossesTest, KianHasARhythm) {
  Boss* boss = NewBoss("Kian", EEnemyId::奇恩);
  // The seed fixes which skill is picked within a pair. The letters name the pair, so the test is
  // about the pattern.
  SeedRandom(3);
  std::string rhythm;
  for (int i = 0; i < 10; ++i) {
    boss->SetAI(EAIBehaviour::战斗);
    const int skill = static_cast<int>(boss->sequentState);
    // 201 and 204 count as "a", 202 and 203 as "b". Only the opening is stricter: it must be 203,
    // written "o", and 202 there would give "?".
    rhythm += skill == 201 || skill == 204              ? 'a'
              : i > 0 && (skill == 202 || skill == 203) ? 'b'
              : skill == 203                            ? 'o'
                                                        : '?';
    boss->StartIdle();
    boss->SetAI(EAIBehaviour::静止);
  }
  // One opening and then "aab" three times.
  EXPECT_EQ(rhythm, "oaabaabaab");
}

TEST_F(BossesTest, AShieldGrowsAgainButNotWhileTimeStands) {
  Boss* boss = NewBoss("Hardwin", EEnemyId::哈德温);
  EnemyTable row;
  EnemyLevelTable levels;
  row.keReturnInterval = 1;
  boss->info->table = EnemyTableFix(row, levels, 1);
  EnemyAttribute& attr = boss->info->attr;
  attr.Ke = attr.KeBase = 20;
  // Only 20 are left, so a blow of 30 takes 20 and returns that amount.
  EXPECT_EQ(boss->ReduceKe(1, 30), 20);
  StopTime(true);
  // If these 60 steps counted, the shield would be back long before the check at 45. It returns
  // between 45 and 55 steps after time resumes.
  Steps(60);
  StopTime(false);
  Steps(45);
  EXPECT_EQ(attr.Ke, 0);
  Steps(10);
  EXPECT_EQ(attr.Ke, 20);
}

TEST_F(BossesTest, TheGovernorAndTheMantaWaitForEachOther) {
  Boss* governor = NewBoss("GovernorNormal", EEnemyId::普通总督);
  Boss* manta = NewBoss("MantaHuman", EEnemyId::蝠鲼人形);
  // The two bosses unlock each other's skills. The governor stays with ordinary attacks until the
  // manta has had its five turns, then uses 4 and has nothing more to do. His 4 in turn lets the
  // manta use 3, and after that he begins again with 1.
  EXPECT_EQ(Turns(governor, 5), "1aaaa") << "as long as the manta has not finished";
  EXPECT_EQ(Turns(manta, 5), "12121");
  EXPECT_EQ(Turns(governor, 3), "4--");
  EXPECT_EQ(Turns(manta, 1), "3") << "it protects him";
  EXPECT_EQ(Turns(governor, 2), "1a");
  EXPECT_EQ(Turns(manta, 6), "121213") << "and again";

  manta->StartIdle();
  // A hit, direct harm, freezing and bleeding are tried one after another. None may cost life,
  // change the state or leave a buff.
  manta->BeATK(BeAttackParam::Create(left, 10, 0));
  manta->DirectHarm(10, 1);
  manta->SetSequentState(ERoleState::冰冻);
  EXPECT_FALSE(manta->info->AddBuff(EBuff::出血, *manta, true));
  EXPECT_EQ(manta->info->attr.HP, 1000) << "nothing reaches it in the air";
  EXPECT_EQ(manta->sequentState, ERoleState::闲置);
  EXPECT_FALSE(manta->AllowsDefaultTarget());
}

TEST_F(BossesTest, WhatBeganInStoppedTimeGoesOnAfterwards) {
  Boss* boss = NewBoss("Hardwin", EEnemyId::哈德温);
  StopTime(true);
  boss->TimeStop(true);
  // The skill is requested while time stands, and a hit follows before it can run. When time
  // resumes the hit is played first, and the skill must still come after it instead of being lost.
  boss->SetSequentState(ERoleState::技能2);  // as when the boss has lost enough life
  boss->BeATK(BeAttackParam::Create(left, 10, 0));
  StopTime(false);
  boss->TimeStop(false);
  Steps(3);
  ASSERT_EQ(boss->sequentState, ERoleState::被攻击);
  boss->sequentStateHandler->NextState();
  EXPECT_EQ(boss->sequentState, ERoleState::技能2);
}

TEST_F(BossesTest, TheGovernorLetsGoWhenHisThrowIsAnswered) {
  // Kills the boss from inside the hit he is dealing, so he dies in the middle of his own throw.
  // The cast holds because the governor is the one who strikes her.
  struct StrikesBack : Player {
    void BeATK(const std::shared_ptr<BeAttackParam>& hit) override {
      static_cast<Boss*>(hit->attacker.get())->Die(0);
    }
  };
  Boss* governor = NewBoss("GovernorNormal", EEnemyId::普通总督);
  const Player* thrown = SeizedBy<StrikesBack>(governor);
  // woodenChild is set while a player is held. The test would prove nothing if she had not been
  // seized first.
  ASSERT_TRUE(thrown->woodenChild) << "he holds her";
  // Moves from holding to throwing, which delivers the hit that she answers.
  governor->sequentStateHandler->NextState();
  Steps(10);
  EXPECT_TRUE(governor->isDead);
  EXPECT_FALSE(thrown->woodenChild);
}

TEST_F(BossesTest, TheGovernorLetsGoWhenAScriptRemovesHim) {
  Boss* governor = NewBoss("GovernorNormal", EEnemyId::普通总督);
  const Player* seized = SeizedBy<Player>(governor);
  ASSERT_TRUE(seized->woodenChild);
  const auto removal = std::make_shared<CharacterOperation>();
  removal->eActorOperation = EActorOperation::角色销毁;
  removal->characterId = governor->CharacterId();
  // A script removes him without a hit or a death. The check follows without a step, so he must
  // let go during this very call.
  GameFacade::GetEventMgr()->ActorEvt(removal);
  EXPECT_FALSE(seized->woodenChild) << "nobody could free her later";
}

TEST_F(BossesTest, TheGovernorThrowsNobodyThroughAWall) {
  AddWall({-2, 0}, {1, 4});
  Boss* governor = NewBoss("GovernorNormal", EEnemyId::普通总督);
  Player* thrown = SeizedBy<Player>(governor);
  // Moving the player away while he is held must not free him: one step brings him back to the
  // hand at -0.6.
  thrown->object().SetPosition({0, 1, 0});
  Steps(1);
  EXPECT_LT(Distance(thrown->object().position(), {-0.6f, 0, 0}), 1e-4f) << "he holds him where he is";
  governor->sequentStateHandler->NextState();
  Steps(10);
  EXPECT_FALSE(thrown->woodenChild);
  // The wall is 1 wide around x = -2, so its near face is at -1.5. With a radius of 0.1 the thrown
  // player comes to rest at -1.4.
  EXPECT_NEAR(thrown->object().position().x, -1.4f, 0.05f);
}

TEST_F(BossesTest, TheSpearHasThreeArts) {
  // The cycle is "5aa43" and takes five turns, so twelve turns show it twice and then its first
  // two skills.
  EXPECT_EQ(Turns(NewBoss("GovernorSpear", EEnemyId::长枪总督), 12), "5aa435aa435a");
}
