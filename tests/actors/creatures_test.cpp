// What a kind of role has in its own file: its states, its looks, and its death whatever it is at.
#include "actors/character_model.h"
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

// Runs at its target, and strikes whom it passes.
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

class Crab : public Enemy {
 public:
  RECORD(Crab)
  static const StateTable kStates;
  static const ConcurrentTable kConcurrentStates;
  const StateTable& States() const override { return kStates; }
  const ConcurrentTable& ConcurrentStates() const override { return kConcurrentStates; }
};
const StateTable Crab::kStates = {
    Enemy::kBaseStates,
    {kRush, "横冲", New<CrabRush>, Motion::ByFacing(41)},
    {46, "闪避", New<CrabAside>, Motion::ByAttackAngle(45)},
    {kGuard, "防守", New<CrabGuard>, Motion::ByAttackAngle(43), {.near = 5}},
    {kThrow, "投钳", New<CrabThrow>, {}, {.far = 100, .startedWith = 8}},
    {kThrow, "投石", New<CrabGuard>, {}, {.hitSound = 5, .startedWith = 12}},
};
const ConcurrentTable Crab::kConcurrentStates = {Enemy::kBaseConcurrentStates, {303, "光环", New<Aura>}};

class OldCrab : public Crab {
 public:
  RECORD(OldCrab)
  const StateTable& States() const override {
    static const StateTable kOld = {Crab::kStates, {42, "瞪", New<CrabGuard>}};
    return kOld;
  }
  const ConcurrentTable& ConcurrentStates() const override {
    static const ConcurrentTable kOld = {Crab::kConcurrentStates, {304, "甲", New<Aura>}};
    return kOld;
  }
};
REGISTER(Crab, OldCrab)

struct CreaturesTest : RoomTest {
  CreaturesTest() { Steps(1); }

  template <class T = Crab>
  T* NewCrab(int hp = 10) {
    Object* object = World::Get().Create("crab", root, false);
    object->tag = "Enemy";
    object->Add<CircleCollider>()->SetRadius(0.3f);
    object->Add<Body>();
    auto* crab = object->Add<T>();
    crab->enemyId = EEnemyId::寄居蟹;
    Object* body = NewObject("model", object);
    body->Add<Animator>();
    crab->characterModel = body->Add<CharacterModel>();
    object->SetActive(true);
    EnemyService::Instance()->AddEnemy(*crab);
    Steps(1);
    crab->info->attr.HPBase = crab->info->attr.HP = hp;
    return crab;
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
  auto* crab = NewCrab<OldCrab>();
  const std::pair<int, const char*> cases[] = {
      {42, "瞪"}, {kRush, "横冲"}, {43, "技能3"}, {4, "眩晕"}, {1, "闲置"}};
  for (const auto& [state, name] : cases) {
    Enter(*crab, state);
    EXPECT_EQ(NameOf(*crab), name);
  }
  for (const int state : {303, 304}) crab->SetConcurrentState(static_cast<ERoleState>(state));
  EXPECT_EQ(crab->stateConcurrentList.size(), 2u);

  crab->Die(0);
  EXPECT_TRUE(crab->isDead);  // as enemies do
}

TEST_F(CreaturesTest, SeveralStatesUnderOneNumber) {
  Crab* crab = NewCrab();
  StateSequent* first = nullptr;
  for (const auto& [item, name] : {std::pair(8, "投钳"), {12, "投石"}, {8, "投钳"}}) {
    Enter(*crab, kThrow, {item});
    EXPECT_EQ(NameOf(*crab), name);
    if (!first) first = crab->sequentStateHandler;
    EXPECT_EQ(crab->sequentStateHandler == first, item == 8);  // each is made once
    EXPECT_EQ(dynamic_cast<StateCombat*>(crab->sequentStateHandler)->hitSoundId, item == 8 ? 0u : 5u);
    Enter(*crab, 1);
  }
}

TEST_F(CreaturesTest, WhoHasNoLifeLeftDiesOnceWhateverComesBetween) {
  const struct {
    const char* what;
    int at;  // its state when the hit comes
    std::function<void(Crab&)> then;
  } cases[] = {
      {"nothing", 1, [](Crab&) { Steps(40); }},
      {"a stun", 1, [](Crab& crab) { Enter(crab, 4); }},
      {"the clip's end", 1, [](Crab& crab) { crab.characterModel->object().Send("MotionEnd", {}); }},
      {"a dodge", 46, [](Crab&) {}},
      {"ice", 97, [](Crab&) {}},
      {"hiding", 1, [](Crab& crab) { crab.object().SetActive(false), crab.object().SetActive(true); }},
      {"time", 1,
       [](Crab& crab) {
         QVConfig::stopTimeSign = true;
         Steps(40);
         EXPECT_FALSE(crab.isDead);
         QVConfig::stopTimeSign = false;
         crab.TimeStop(false);
       }},
  };
  Fighter* hero = AddFighter("Player", {-1, 0}, 1);
  for (const auto& [what, at, then] : cases) {
    SCOPED_TRACE(what);
    Crab* crab = NewCrab();
    crab->sequentState = static_cast<ERoleState>(at);
    crab->BeATK(BeAttackParam::Create(hero, 12, 0));
    then(*crab);
    EXPECT_TRUE(crab->isDead);
    EXPECT_EQ(StateOf(*crab), 8);
    EXPECT_TRUE(EnemyService::Instance()->CheckEnemyAllDead());
    Destroy(&crab->object());
  }
}

TEST_F(CreaturesTest, TheDeadDoNothing) {
  Fighter *dead = AddFighter("Enemy", {}), *living = AddFighter("Enemy", {3, 0});
  dead->rows[ERoleState::技能1] = living->rows[ERoleState::技能1] = Box(1, 1);
  BasicAttack& row = *dead->rows[ERoleState::技能1];
  Steps(1);
  for (Fighter* role : {dead, living}) Enter(*role, 41), Enter(*role, 1);
  dead->ATKTarget = AddFighter("Player", {5, 0}, 1);
  dead->SetAI(EAIBehaviour::静止);
  dead->Die(0);
  row.nowCooldownDuration = 2;
  Steps(75);  // their kind's cooldown falls by what the living one takes off
  EXPECT_NEAR(row.nowCooldownDuration, 0.5f, 1e-3f);
  EXPECT_EQ(dead->currentDirection, EDirection::向左);
}

TEST_F(CreaturesTest, ASkillThatNobodyEndsGivesUp) {
  Crab* crab = NewCrab();
  Enter(*crab, 43);
  Steps(450);
  EXPECT_EQ(StateOf(*crab), 43);
  Steps(60);
  EXPECT_EQ(StateOf(*crab), 1);
}

TEST_F(CreaturesTest, RoutinesAndHaltsEndWithTheirVisit) {
  Crab* crab = NewCrab();
  Enter(*crab, kGuard);
  Steps(5);
  EXPECT_EQ(watched, 5);
  crab->characterModel->object().Send("AttackEnd", 6);  // half a second until the next state
  Enter(*crab, 1);
  Steps(5);
  EXPECT_EQ(watched, 5);
  Enter(*crab, kGuard);  // another visit
  Steps(40);
  EXPECT_EQ(StateOf(*crab), kGuard);
  EXPECT_EQ(watched, 40);

  crab->characterModel->PauseMotion();
  crab->object().SetActive(false);
  crab->object().SetActive(true);
  EXPECT_EQ(StateOf(*crab), 1);
  EXPECT_FALSE(crab->characterModel->IsPause());
}

TEST_F(CreaturesTest, DashesStrikeEachOnceAndStopAtWalls) {
  Crab* crab = NewCrab();
  Fighter* hero = AddFighter("Player", {1.5f, 0}, 1);
  crab->info->attr.ATKBase = 5;
  const auto row = Box(1, 1);
  const auto rush = [&] {
    crab->object().SetPosition({});
    Enter(*crab, kRush);
    dynamic_cast<StateCombat*>(crab->sequentStateHandler)->attackData = row;
  };
  Steps(1);
  rush();
  Steps(10);
  QVConfig::stopTimeSign = true;
  Steps(20);
  EXPECT_NEAR(crab->object().position().x, 1.2f, 0.01f);
  QVConfig::stopTimeSign = false;
  EXPECT_TRUE(crab->bottomCollider->trigger());
  Steps(17);
  EXPECT_EQ(StateOf(*crab), 1);
  EXPECT_NEAR(crab->object().position().x, 3, 0.01f);
  EXPECT_FALSE(crab->bottomCollider->trigger());
  EXPECT_EQ(hero->hits.size(), 1u);
  EXPECT_TRUE(crab->lastHitFlag);
  EXPECT_EQ(crab->lastSkill, ERoleState::技能1);

  AddWall({2, 0}, {1, 3});
  rush();
  Steps(30);
  EXPECT_EQ(StateOf(*crab), 1);
  EXPECT_LT(crab->object().position().x, 1.25f);

  crab->object().SetPosition({});
  Enter(*crab, 46);
  EXPECT_FALSE(crab->bottomCollider->enabled());
  Steps(10);
  EXPECT_EQ(StateOf(*crab), 1);
  EXPECT_NEAR(crab->object().position().x, 0.5f, 0.01f);  // one unit before the wall
  EXPECT_TRUE(crab->bottomCollider->enabled());
}

TEST_F(CreaturesTest, RowsSayTheMotionAndHowOftenASkillIsChosen) {
  Crab* crab = NewCrab();
  Fighter* hero = AddFighter("Player", {}, 1);
  crab->ATKTarget = hero;
  const struct {
    float angle;
    int motion;
  } cases[] = {{0, 143}, {100, 143}, {190, 343}, {270, 343}, {350, 343}};
  for (const auto& [angle, motion] : cases) {
    hero->object().SetPosition(Vec3(Direction(angle)));
    Enter(*crab, kGuard);
    EXPECT_EQ(crab->characterModel->animator->Int("EMotion"), motion) << angle;
    Enter(*crab, 1);
  }
  EnemyAICombat combat;
  combat.aiRole = crab;
  crab->aiPolicy->attackRange = 2;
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
