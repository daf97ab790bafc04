// A kind of role with its own states: their order, their clips, and death in the middle of each.
#include "actors/character_model.h"
#include "data/enums/bearing.h"
#include "data/enums/enemies.h"
#include "data/enums/players.h"
#include "data/enums/states.h"
#include "enemies/enemy_ai.h"
#include "enemies/enemy_service.h"
#include "enemies/enemy_states.h"
#include "player/player.h"
#include "story/world/scene_proxy.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

enum : int { kRush = 41, kGuard = 201, kThrow = 202 };

int watched = 0;  // fixed steps of the guard's routine

// Dashes, and hits everyone on the way.
struct CrabRush : EnemyStateSkill {
  void OnStart() override {
    EnemyStateSkill::OnStart();
    EnableCombat(true);
    DashTo({3, 0}, {.seconds = 0.5f, .passes = true, .strikes = true, .idleAfter = true});
  }
};
struct CrabGuard : StateCombat {
  void OnStart() override {
    StateCombat::OnStart();
    Run(Watch());
  }
  static Routine Watch() {
    for (watched = 0;; ++watched) co_await FixedStep{};
  }
};
struct CrabAside : StateCombat {
  void OnStart() override {
    StateCombat::OnStart();
    attackRange = 3;
    Dodge(0);
  }
};
struct CrabThrow : StateCombat {};
struct Aura : StateConcurrent {};

class Lobster : public Enemy {
 public:
  RECORD(Lobster)
  static const StateTable kStates;
  const StateTable& States() const override { return kStates; }
};
const StateTable Lobster::kStates = {
    Enemy::kBaseStates,
    {kRush, "横冲", New<CrabRush>, Motion::ByFacing(41)},
    {46, "闪避", New<CrabAside>, Motion::ByAttackAngle(45)},
    {kGuard, "防守", New<CrabGuard>, Motion::ByAttackAngle(43), {.near = 5}},
    {kThrow, "投钳", New<CrabThrow>, {}, {.far = 100, .startedWith = 8}},
    {kThrow, "投石", New<CrabGuard>, {}, {.hitSound = 5, .startedWith = 12}},
    {303, "光环", New<Aura>},
};

class OldLobster : public Lobster {
 public:
  RECORD(OldLobster)
  const StateTable& States() const override {
    static const StateTable kOld = {Lobster::kStates, {42, "瞪", New<CrabGuard>}, {304, "甲", New<Aura>}};
    return kOld;
  }
};
REGISTER(Lobster, OldLobster)

struct CreaturesTest : RoomTest {
  CreaturesTest() { Steps(1); }

  template <class T = Lobster>
  T* NewCrab(int hp = 10) {
    Object* object = World::Get().Create("lobster", root, false);
    object->tag = "Enemy";
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* lobster = object->Add<T>();
    lobster->enemyId = EEnemyId::寄居蟹;
    Object* body = NewObject("model", object);
    body->Add<Animator>();
    lobster->characterModel = body->Add<CharacterModel>();
    object->SetActive(true);
    EnemyService::Instance()->AddEnemy(*lobster);
    Steps(1);
    lobster->info->attr.HPBase = lobster->info->attr.HP = hp;
    return lobster;
  }
  static void Enter(RoleCharacter& role, int state, const StartData& data = {}) {
    role.SetSequentState(static_cast<ERoleState>(state), data);
  }
  static int StateOf(const RoleCharacter& role) { return static_cast<int>(role.sequentState); }
  static std::string NameOf(const RoleCharacter& role) {
    return std::string(role.sequentStateHandler->row->name);
  }
};

}  // namespace

TEST_F(CreaturesTest, WhatItsTableLacksItsBaseKnows) {
  auto* lobster = NewCrab<OldLobster>();
  const std::pair<int, const char*> cases[] = {
      {42, "瞪"}, {kRush, "横冲"}, {43, "技能3"}, {4, "眩晕"}, {1, "闲置"}};
  for (const auto& [state, name] : cases) {
    Enter(*lobster, state);
    EXPECT_EQ(NameOf(*lobster), name);
  }
  for (const int state : {303, 304}) lobster->SetConcurrentState(static_cast<ERoleState>(state));
  EXPECT_EQ(lobster->stateConcurrentList.size(), 2u);

  lobster->Die(0);
  EXPECT_TRUE(lobster->isDead);  // as enemies do
}

TEST_F(CreaturesTest, SeveralStatesUnderOneNumber) {
  Lobster* lobster = NewCrab();
  StateSequent* first = nullptr;
  for (const auto& [item, name] : {std::pair(8, "投钳"), {12, "投石"}, {8, "投钳"}}) {
    Enter(*lobster, kThrow, {item});
    EXPECT_EQ(NameOf(*lobster), name);
    if (!first) first = lobster->sequentStateHandler;
    EXPECT_EQ(lobster->sequentStateHandler == first, item == 8);  // each state object is created only once
    EXPECT_EQ(dynamic_cast<StateCombat*>(lobster->sequentStateHandler)->hitSoundId, item == 8 ? 0u : 5u);
    Enter(*lobster, 1);
  }
}

TEST_F(CreaturesTest, WhoHasNoLifeLeftDiesOnceWhateverComesBetween) {
  const struct {
    const char* what;
    int at;  // the role's state when it is hit
    std::function<void(Lobster&)> then;
  } cases[] = {
      {"nothing", 1, [](Lobster&) {}},
      {"a stun", 1, [](Lobster& lobster) { Enter(lobster, 4); }},
      {"the clip's end", 1, [](Lobster& lobster) { lobster.characterModel->object().Send("MotionEnd", {}); }},
      {"a dodge", 46, [](Lobster&) {}},
      {"ice", 97, [](Lobster&) {}},
      {"hiding", 1,
       [](Lobster& lobster) { lobster.object().SetActive(false), lobster.object().SetActive(true); }},
      {"time", 1,
       [](Lobster& lobster) {
         StopTime(true);
         Steps(40);
         EXPECT_FALSE(lobster.isDead);
         StopTime(false);
         lobster.TimeStop(false);
       }},
  };
  Fighter* hero = AddFighter("Player", {-1, 0}, 1);
  for (const auto& [what, at, then] : cases) {
    SCOPED_TRACE(what);
    Lobster* lobster = NewCrab();
    lobster->sequentState = static_cast<ERoleState>(at);
    lobster->BeATK(BeAttackParam::Create(hero, 12, 0));
    then(*lobster);
    Steps(40);
    EXPECT_TRUE(lobster->isDead);
    EXPECT_EQ(StateOf(*lobster), 8);
    EXPECT_TRUE(EnemyService::Instance()->CheckEnemyAllDead());
    Destroy(&lobster->object());
  }
}

TEST_F(CreaturesTest, TheDeadDoNothing) {
  Fighter *dead = AddFighter("Enemy", {}), *living = AddFighter("Enemy", {3, 0});
  dead->rows[ERoleState::技能1] = living->rows[ERoleState::技能1] = Box(1, 1);
  dead->rows[ERoleState::技能1]->cooldownDuration = 1;
  Steps(1);
  for (Fighter* role : {dead, living}) Enter(*role, 41), Enter(*role, 1);
  dead->ATKTarget = AddFighter("Player", {5, 0}, 1);
  dead->SetAI(EAIBehaviour::静止);
  dead->Die(0);
  for (Fighter* role : {dead, living}) role->SetAttackCD(ERoleState::技能1);
  Steps(75);
  EXPECT_TRUE(dead->CheckAttackCD(ERoleState::技能1));
  EXPECT_FALSE(living->CheckAttackCD(ERoleState::技能1));
  EXPECT_EQ(dead->currentDirection, EDirection::向左);
}

TEST_F(CreaturesTest, ASkillThatNobodyEndsGivesUp) {
  Lobster* lobster = NewCrab();
  Enter(*lobster, 43);
  Steps(450);
  EXPECT_EQ(StateOf(*lobster), 43);
  Steps(60);
  EXPECT_EQ(StateOf(*lobster), 1);
}

TEST_F(CreaturesTest, RoutinesAndHaltsEndWithTheirVisit) {
  Lobster* lobster = NewCrab();
  Enter(*lobster, kGuard);
  Steps(5);
  EXPECT_EQ(watched, 5);
  lobster->characterModel->object().Send("AttackEnd", 6);  // ends this state in half a second
  Enter(*lobster, 1);
  Steps(5);
  EXPECT_EQ(watched, 5);
  Enter(*lobster, kGuard);  // the delayed AttackEnd must not end this new state
  Steps(40);
  EXPECT_EQ(StateOf(*lobster), kGuard);
  EXPECT_EQ(watched, 40);

  lobster->characterModel->PauseMotion();
  lobster->object().SetActive(false);
  lobster->object().SetActive(true);
  EXPECT_EQ(StateOf(*lobster), 1);
  EXPECT_FALSE(lobster->characterModel->IsPause());
}

TEST_F(CreaturesTest, DashesStrikeEachOnceAndStopAtWalls) {
  Lobster* lobster = NewCrab();
  Fighter* hero = AddFighter("Player", {1.5f, 0}, 1);
  lobster->info->attr.ATKBase = 5;
  const auto row = Box(1, 1);
  const auto rush = [&] {
    lobster->object().SetPosition({});
    Enter(*lobster, kRush);
    dynamic_cast<StateCombat*>(lobster->sequentStateHandler)->attackData = row;
  };
  Steps(1);
  rush();
  Steps(10);
  EXPECT_TRUE(lobster->bottomCollider->trigger());
  StopTime(true);  // a dash that has begun goes on in stopped time
  Steps(17);
  StopTime(false);
  EXPECT_EQ(StateOf(*lobster), 1);
  EXPECT_NEAR(lobster->object().position().x, 3, 0.01f);
  EXPECT_FALSE(lobster->bottomCollider->trigger());
  EXPECT_EQ(hero->hits.size(), 1u);
  EXPECT_TRUE(lobster->lastHitFlag);
  EXPECT_EQ(lobster->lastSkill, ERoleState::技能1);

  AddWall({2, 0}, {1, 3});
  rush();
  Steps(30);
  EXPECT_EQ(StateOf(*lobster), 1);
  EXPECT_LT(lobster->object().position().x, 1.25f);

  lobster->object().SetPosition({});
  Enter(*lobster, 46);
  EXPECT_FALSE(lobster->bottomCollider->enabled());
  Steps(10);
  EXPECT_EQ(StateOf(*lobster), 1);
  EXPECT_NEAR(lobster->object().position().x, 0.5f, 0.01f);  // one unit before the wall
  EXPECT_TRUE(lobster->bottomCollider->enabled());
}

TEST_F(CreaturesTest, RowsSayTheMotionAndHowOftenASkillIsChosen) {
  Lobster* lobster = NewCrab();
  Fighter* hero = AddFighter("Player", {}, 1);
  lobster->ATKTarget = hero;
  const struct {
    float angle;
    int motion;
  } cases[] = {{0, 143}, {100, 143}, {190, 343}, {270, 343}, {350, 343}};
  for (const auto& [angle, motion] : cases) {
    hero->object().SetPosition(Vec3(Direction(angle)));
    Enter(*lobster, kGuard);
    EXPECT_EQ(lobster->characterModel->animator->Int("EMotion"), motion) << angle;
    Enter(*lobster, 1);
  }
  EnemyAICombat combat;
  combat.aiRole = lobster;
  lobster->aiPolicy->attackRange = 2;
  for (const auto& [distance, state] : {std::pair(1, kGuard), {3, kThrow}}) {
    hero->object().SetPosition({static_cast<float>(distance), 0});
    EXPECT_EQ(static_cast<int>(combat.ChooseSkill()), state);
  }
}

TEST_F(CreaturesTest, ThePlayersSideHealsAndStrikesCritically) {
  Object* object = World::Get().Create("hero", root, false);
  auto* hero = object->Add<Player>();
  hero->playerId = EPlayerId::瓦德;
  object->SetActive(true);
  SceneProxy proxy;
  proxy.saveData = std::make_shared<SaveData>();
  hero->sceneProxy = &proxy;
  hero->info = PlayerInfo::Create(EPlayerId::瓦德);
  hero->info->attr.HPBase = 100;
  hero->info->attr.HP = 60;
  hero->info->attr.ATKBase = 10;
  EXPECT_TRUE(hero->AddHP(30, false));
  EXPECT_EQ(hero->info->attr.HP, 90);
  EXPECT_TRUE(hero->AddHP(30, false));
  EXPECT_FALSE(hero->AddHP(30, false));
  EXPECT_EQ(hero->info->attr.HP, 100);
  const auto hit = hero->CalculateHarm({.critRate = 1, .critDamageRateBasic = 0.5f, .critDamageRateBuff = 1});
  EXPECT_TRUE(hit->hitCrit);
  EXPECT_FLOAT_EQ(hit->critDamageRate, 3);
  EXPECT_FALSE(hero->CalculateHarm({})->hitCrit);
  Destroy(object);
}
