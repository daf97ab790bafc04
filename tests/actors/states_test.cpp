// Changes of state, also from within the callbacks of another state.
#include "data/enums/states.h"
#include "actors/character_model.h"
#include "data/enums/bearing.h"
#include "tests/actors/room.h"

using namespace room;

namespace {

std::string told;  // the callbacks that ran, in order
std::function<void(RoleCharacter&)> onStart, onParam, onMotion, onStop;

struct Teller : StateSequent {
  void Tell(const char* what, const std::function<void(RoleCharacter&)>& act) {
    told += std::to_string(static_cast<int>(currentState)) + what;
    if (act && currentState == ERoleState::技能1) act(*roleCharacter);
  }
  void OnStart() override { Tell("s ", onStart); }
  void OnParam(const StartData&) override { Tell("p ", onParam); }
  void OnMotion() override { Tell("m ", onMotion); }
  void OnStop() override { Tell("x ", onStop); }
};

class Told : public Fighter {
 public:
  RECORD(Told)
  const StateTable& States() const override {
    static const StateTable kTold = {Fighter::kStates,
                                     {1, "闲置", New<Teller>},
                                     {3, "奔跑", New<Teller>},
                                     {41, "技能1", New<Teller>},
                                     {42, "技能2", New<Teller>}};
    return kTold;
  }
};
REGISTER(Told)

struct StatesTest : RoomTest {
  StatesTest() { Clear(); }
  ~StatesTest() override { Clear(); }
  static void Clear() {
    told.clear();
    onStart = onParam = onMotion = onStop = nullptr;
  }
  Told* NewTold() {
    auto* role = NewObject("Told", root)->Add<Told>();
    Steps(1);
    told.clear();
    return role;
  }
};

}  // namespace

TEST_F(StatesTest, AVetoLeavesTheStateRunning) {
  const struct {
    int from, to;
    bool allowed;
  } cases[] = {{46, 1, true},  {46, 8, true},  {46, 99, false}, {46, 3, false}, {8, 1, false},
               {8, 99, false}, {4, 3, false},  {4, 1, true},    {4, 99, true},  {4, 8, true},
               {1, 3, true},   {99, 41, true}, {41, 42, true}};
  for (const auto& [from, to, allowed] : cases) {
    SCOPED_TRACE(std::to_string(from) + " to " + std::to_string(to));
    Fighter* role = AddFighter("Enemy", {});
    Steps(1);
    role->sequentState = static_cast<ERoleState>(from);
    role->SetSequentState(static_cast<ERoleState>(to), {BeAttackParam::Create(nullptr, 1, 0)});
    EXPECT_EQ(role->sequentState, static_cast<ERoleState>(allowed ? to : from));
    Destroy(&role->object());
  }
}

TEST_F(StatesTest, AStateMayChangeTheStateOrEndTheRoleAtAnyMoment) {
  const auto toOther = [](RoleCharacter& role) { role.SetSequentState(ERoleState::技能2); };
  const auto destroy = [](RoleCharacter& role) { Destroy(&role.object()); };
  const struct {
    std::function<void(RoleCharacter&)>& when;
    std::function<void(RoleCharacter&)> what;
    const char* told;
  } cases[] = {
      {onStart, nullptr, "1x 41s 41p 41m "},
      {onStart, toOther, "1x 41s 41x 42s 42p 42m "},
      {onParam, toOther, "1x 41s 41p 41x 42s 42p 42m "},
      {onMotion, toOther, "1x 41s 41p 41m 41x 42s 42p 42m "},
      {onStart, destroy, "1x 41s "},
      {onMotion, destroy, "1x 41s 41p 41m "},
  };
  for (const auto& [when, what, expected] : cases) {
    Clear();
    Ref<Told> role = NewTold();
    when = what;
    role->SetSequentState(ERoleState::技能1);
    EXPECT_EQ(told, expected);
    Steps(3);
    if (role) Destroy(&role->object());
  }

  // If the OnStop of the old state sets another state, the role enters that one, not the requested one.
  Clear();
  Told* role = NewTold();
  role->SetSequentState(ERoleState::技能1);
  onStop = toOther;
  told.clear();
  role->SetSequentState(ERoleState::奔跑);
  EXPECT_EQ(told, "41x 42s 42p 42m ");
  EXPECT_EQ(role->sequentState, ERoleState::技能2);
}

TEST_F(StatesTest, AnUnknownStateLeadsToIdling) {
  Fighter* role = AddFighter("Enemy", {});
  Steps(1);
  std::string error;
  Token heard = LogWritten().Add([&](const LogEntry& entry) {
    if (entry.type == LogType::Error) error = entry.message;
  });
  role->SetSequentState(ERoleState::抛掷);
  EXPECT_EQ(error, "抛掷状态没有实例");
  EXPECT_EQ(role->sequentState, ERoleState::闲置);
  EXPECT_TRUE(role->sequentStateHandler);
  role->SetSequentState(ERoleState::技能1);
  role->SetSequentState(ERoleState::抛掷);
  EXPECT_EQ(role->sequentState, ERoleState::闲置);

  role->SetAI(EAIBehaviour::静止);
  role->SetAI(static_cast<EAIBehaviour>(99));
  EXPECT_EQ(error, "99状态没有实例");
  role->SetAI(EAIBehaviour::静止);
  EXPECT_TRUE(role->aiBehaviour);
  heard.Remove();
}

TEST_F(StatesTest, AnotherHitProlongsTheReactionWithoutAnotherPush) {
  Fighter *attacker = AddFighter("Player", {-1, 0}, 1), *role = AddFighter("Enemy", {});
  role->rows[ERoleState::被攻击] = Fan(1, 1);
  role->rows[ERoleState::被攻击]->attackDuration = 0.5f;
  Steps(1);
  role->BeATK(BeAttackParam::Create(attacker, 1, 1));
  Steps(10);
  role->BeATK(BeAttackParam::Create(attacker, 1, 1));
  Steps(20);
  EXPECT_EQ(role->sequentState, ERoleState::被攻击);
  EXPECT_NEAR(role->object().position().x, 0.25f, 0.03f);  // pushed only once
  Steps(7);
  EXPECT_EQ(role->sequentState, ERoleState::闲置);
}

TEST_F(StatesTest, ARowOfItsOwnCoolsDownForOneRoleAlone) {
  Fighter *one = AddFighter("Enemy", {}), *other = AddFighter("Enemy", {3, 0});
  one->rows[ERoleState::技能1] = other->rows[ERoleState::技能1] = Box(1, 1);
  one->rows[ERoleState::技能1]->cooldownDuration = 0.5f;
  Steps(1);
  EXPECT_FALSE(one->CheckAttackCD(ERoleState::技能1));
  one->SetSequentState(ERoleState::技能1);
  EXPECT_TRUE(one->CheckAttackCD(ERoleState::技能1));
  EXPECT_FALSE(other->CheckAttackCD(ERoleState::技能1));
  Steps(26);
  EXPECT_FALSE(one->CheckAttackCD(ERoleState::技能1));
  one->SetAttackCD(ERoleState::技能1);
  EXPECT_TRUE(one->CheckAttackCD(ERoleState::技能1));
  one->ClearAttackCD(ERoleState::技能1);
  EXPECT_FALSE(one->CheckAttackCD(ERoleState::技能1));
  EXPECT_FALSE(one->CheckAttackCD(ERoleState::奔跑));
}

TEST_F(StatesTest, IdleShowsPostureAndFacing) {
  const struct {
    EModelPosture posture;
    EDirection facing;
    int motion;
  } cases[] = {{EModelPosture::倒地, EDirection::向左, 501}, {EModelPosture::坐姿, EDirection::下右, 305},
               {EModelPosture::跪姿, EDirection::下左, 301}, {EModelPosture::站立, EDirection::向上, 1},
               {EModelPosture::蹲姿, EDirection::上右, 106}, {EModelPosture::站立, EDirection::向下, 401}};
  Fighter* role = AddFighter("Enemy", {});
  Object* model = NewObject("model", &role->object());
  model->Add<Animator>();
  role->characterModel = model->Add<CharacterModel>();
  Steps(1);
  for (const auto& [posture, facing, motion] : cases) {
    role->modelPosture = posture;
    role->StartIdle(facing);
    EXPECT_EQ(role->characterModel->animator->Int("EMotion"), motion);
  }
}
