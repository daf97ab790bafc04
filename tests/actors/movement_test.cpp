// How roles face, walk, get pushed, and move by their AI.
#include "actors/ai/behaviours.h"
#include "actors/character_model.h"
#include "actors/states/moving_states.h"
#include "app/input/input_service.h"
#include "data/enums/bearing.h"
#include "data/enums/states.h"
#include "engine/core/layers.h"
#include "engine/core/random.h"
#include "engine/graphics/camera.h"
#include "fx/scene_camera_mgr.h"
#include "tests/actors/room.h"
#include "world/path_engine.h"

using namespace room;

namespace {

struct MovementTest : RoomTest {
  Fighter* role = AddFighter("Enemy", {});
  MovementTest() { Steps(1); }
  Vec3 Place() const { return role->object().position(); }
  void Put(Fighter* who, Vec3 place) {
    who->StopMoving();
    who->object().SetPosition(place);
  }
};

}  // namespace

TEST_F(MovementTest, TurnsToEightSidesAndIsMirroredForThree) {
  role->characterModel = NewObject("model", &role->object())->Add<CharacterModel>();
  const struct {
    EDirection direction;
    float angle;
    float side;
  } sides[] = {{EDirection::向上, 90, 1},  {EDirection::上左, 150, 1}, {EDirection::向左, 180, 1},
               {EDirection::下左, 210, 1}, {EDirection::向下, 270, 1}, {EDirection::下右, 330, -1},
               {EDirection::向右, 0, -1},  {EDirection::上右, 30, -1}};
  for (const auto& [direction, angle, side] : sides) {
    EXPECT_TRUE(role->SetDirection(direction));
    EXPECT_FALSE(role->SetDirection(direction));
    EXPECT_EQ(role->GetDefaultAngle(), angle);
    EXPECT_EQ(role->GetTargetAngle(), angle);
    EXPECT_EQ(role->characterModel->object().localScale().x, side);
  }
  EXPECT_FALSE(role->SetDirection(EDirection::None));

  using enum EDirection;
  const std::pair<float, EDirection> angles[] = {{0, 上右},   {90, 上右},  {91, 上左},
                                                 {180, 上左}, {181, 下左}, {270, 下左},
                                                 {271, 下右}, {-90, 下左}, {360, 上右}};
  for (const auto& [angle, direction] : angles) {
    role->ChangeStateDirection(angle, true);
    EXPECT_EQ(role->currentDirection, direction) << angle;
  }
}

TEST_F(MovementTest, IsPushedUntilSomethingIsInTheWay) {
  const struct {
    PhysicMoveType kind;
    float wall, least, most;
  } cases[] = {{PhysicMoveType::击打后退, 9, 0.9f, 1.2f},
               {PhysicMoveType::后坐力, 9, 1.8f, 2.1f},
               {PhysicMoveType::击打后退, 1.3f, 0.3f, 0.5f}};
  for (const auto& [kind, wall, least, most] : cases) {
    Object* block = AddWall({wall, 0}, {1, 4});
    role->object().SetPosition({});
    role->PhysicMove({1, 0, 0}, 4, true, kind);
    Steps(20);
    EXPECT_GE(Place().x, least);
    EXPECT_LE(Place().x, most);
    Destroy(block);
  }
}

TEST_F(MovementTest, WhoStandsOnOneSpotWithAnotherGetsAway) {
  Fighter* other = AddFighter("Player", {}, 1);
  role->aiPolicy->attackRange = 3;
  role->ATKTarget = other;
  other->SetDirection(EDirection::向右);
  for (const float apart : {0.0f, 0.1f}) {
    Put(role, {apart, 0});
    role->BeATK(BeAttackParam::Create(other, 1, 4));
    Steps(20);
    EXPECT_GT(Place().x, apart + 0.8f) << "pushed to where the other looks";
    role->StartIdle();
  }
  Put(role, {});
  role->SetDirection(EDirection::向左);
  role->SetAI(EAIBehaviour::对峙);
  Steps(2);
  EXPECT_NEAR(role->pathTarget.x, 2.8f, 1e-4f) << "back from where it looks";
}

TEST_F(MovementTest, DodgesEndBeforeThickThingsAndBeyondThinOnes) {
  const struct {
    const char* tag;
    float thick, end;
  } cases[] = {{"Untagged", 0, 3}, {"Untagged", 0.5f, 2.5f}, {"Untagged", 2.5f, 0}, {"Map", 0.5f, 0}};
  for (const auto& [tag, thick, end] : cases) {
    Object* block = thick > 0 ? AddWall({1 + thick / 2, 0}, {thick, 4}, tag) : NewObject("nothing");
    block->layer = Layer("Collision");
    EXPECT_NEAR(role->BeforeCollder(0, 3).x, end, 1e-4f) << tag << thick;
    Destroy(block);
  }
}

TEST_F(MovementTest, WalksItsPathAndStandsAtItsEnd) {
  role->StartWalking({{0, 0}, {1, 0}, {1, 1}});  // one unit a second
  EXPECT_TRUE(role->bottomCollider->trigger());
  Steps(25);
  EXPECT_NEAR(Place().x, 0.5f, 0.03f);
  EXPECT_EQ(role->currentDirection, EDirection::上右);
  role->StartRunning(role->pathPoints);  // starts its current path again
  Steps(2);
  EXPECT_EQ(role->sequentState, ERoleState::奔跑);
  Steps(80);
  EXPECT_EQ(Place(), (Vec3{1, 1}));
  EXPECT_EQ(role->sequentState, ERoleState::闲置);
  EXPECT_TRUE(role->pathPoints.empty());
  EXPECT_FALSE(role->bottomCollider->trigger());

  role->StartBacking({{3, 1}});
  Steps(2);
  EXPECT_EQ(role->currentDirection, EDirection::上左);  // faces away from its target
  role->StartRunning({});
  EXPECT_EQ(role->sequentState, ERoleState::倒退);

  AddWall({2, 1}, {0.2f, 3});
  Steps(100);
  EXPECT_EQ(role->sequentState, ERoleState::闲置);
  EXPECT_LT(Place().x, 1.7f);
}

// Roles walk up to a target with a circle collider, but go round one with a box.
TEST_F(MovementTest, WalksRoundWhoIsBroad) {
  Fighter* other = AddFighter("Enemy", {2, 0});
  Steps(1);
  for (const bool broad : {false, true}) {
    if (broad) {
      other->bottomCollider->SetEnabled(false);
      other->object().Add<BoxCollider>()->SetSize({0.4f, 0.4f});
      other->bottomCollider = nullptr;
    }
    role->object().SetPosition({});
    role->StartRunning({{3, 0}, {4, 0}});
    float aside = 0;
    for (int i = 0; i < 150; ++i) {
      Steps(1);
      aside = std::max(aside, Place().y);
    }
    EXPECT_EQ(Place(), (Vec3{4, 0}));
    EXPECT_EQ(aside > 0.7f, broad) << aside;
  }
}

TEST_F(MovementTest, RunsWhereTheStickPointsInOneOfEightWays) {
  input::LoadBindings(R"({"deadZone": 0, "buttons": {}, "axes": {
      "KeybordLeft_H": {}, "KeybordLeft_V": {}, "JoystickLeft_H": {"axis": "LeftX"}, "JoystickLeft_V": {"axis": "LeftY"}}})");
  const auto push = [](Vec2 stick) {
    input::Send({.kind = InputEvent::Kind::PadAxis, .name = "LeftX", .value = stick.x});
    input::Send({.kind = InputEvent::Kind::PadAxis, .name = "LeftY", .value = stick.y});
  };
  InputService::SetDisablePlayerInput(false);
  Object* camera = NewObject("camera");
  camera->SetPosition({0, 0, -1});
  GameFacade::GetCameraMgr()->mainCamera = camera->Add<Camera>();
  role->allowControl = true;
  const std::pair<float, float> ways[] = {{0, 0},     {50, 30},   {70, 90},   {120, 150}, {180, 180},
                                          {220, 210}, {270, 270}, {300, 330}, {350, 0}};
  for (const auto& [stick, way] : ways) {
    role->object().SetPosition({});
    push(Direction(stick));
    Steps(12);
    EXPECT_EQ(role->sequentState, ERoleState::奔跑);
    EXPECT_LT(Distance(Place().XY().Normalized(), Direction(way)), 1e-3f) << stick;
    push({0.3f, 0});
    Steps(2);
    EXPECT_EQ(role->sequentState, ERoleState::闲置);
  }
  role->object().SetPosition({0, 4.99f});  // at the edge of the view, he runs on the spot
  push({0, 1});
  Steps(12);
  EXPECT_EQ(role->sequentState, ERoleState::奔跑);
  EXPECT_EQ(Place().y, 4.99f);
}

// --- By AI

TEST_F(MovementTest, DecidesEveryHalfSecondUnlessTimeStands) {
  struct Policy : AIPolicy {
    int thoughts = 0;
    void ThinkFunction() override { CheckStatic() ? void() : void(++thoughts); }
  };
  auto made = std::make_unique<Policy>();
  Policy& policy = *made;
  policy.Init(*role);
  role->aiPolicy = std::move(made);
  Steps(24);
  EXPECT_EQ(policy.thoughts, 0);
  Steps(2);
  EXPECT_EQ(policy.thoughts, 1);
  Steps(26 * 3);
  EXPECT_EQ(policy.thoughts, 4);
  const auto puppet = [this](bool flag) { role->woodenChild = flag; };
  for (const auto& hold : std::vector<std::function<void(bool)>>{StopTime, puppet}) {
    hold(true);
    Steps(60);
    EXPECT_EQ(policy.thoughts, 4);
    hold(false);
  }
  role->SetSequentState(ERoleState::技能1);
  Steps(30);
  EXPECT_EQ(role->aiState, EAIBehaviour::静止);
  EXPECT_EQ(policy.thoughts, 4);

  policy.SetChangeInterval(3);
  EXPECT_GE(policy.changeTargetInterval, 3.49f);
  EXPECT_LE(policy.changeTargetInterval, 3.91f);
  Steps(250);
  EXPECT_LT(policy.changeTargetInterval, 0);
}

TEST_F(MovementTest, EachBehaviourKeepsItsDistance) {
  role->aiPolicy->attackRange = 3;
  Fighter* target = AddFighter("Player", {6, 0}, 1);
  Steps(1);
  const auto distance = [&] { return Distance(Place(), target->object().position()); };
  role->ATKTarget = target;

  role->SetAI(EAIBehaviour::靠近);
  Steps(200);
  EXPECT_LT(distance(), 3.01f);
  EXPECT_GT(distance(), 0.9f);  // it checks the distance only once per second

  for (int i = 0; i < 10; ++i) {
    Put(role, {4, 0});
    role->SetAI(EAIBehaviour::对峙);
    Steps(2);
    EXPECT_EQ(role->sequentState, ERoleState::倒退);
    const Vec3 end = role->pathTarget - target->object().position();
    EXPECT_NEAR(end.x, -2.8f, 1e-4f);
    const float aside = std::abs(end.y) / 0.6f;
    EXPECT_NEAR(aside, std::round(aside), 1e-3f);
    EXPECT_LE(aside, 2.01f);
    role->SetAI(EAIBehaviour::静止);

    Put(role, {4, 0});
    role->SetAI(EAIBehaviour::跑位);
    ASSERT_EQ(role->sequentState, ERoleState::奔跑);
    const Vec3 spot = role->pathTarget - target->object().position();
    EXPECT_NEAR(spot.Length(), 2.9f, 1e-3f);
    EXPECT_LT(spot.x, 0);  // never on the far side
    Steps(110);
    EXPECT_EQ(role->aiState, EAIBehaviour::静止);
  }

  Put(role, {0, 0});
  role->SetAI(EAIBehaviour::躲避);
  Steps(1);
  EXPECT_EQ(role->aiState, EAIBehaviour::战斗);
  EXPECT_EQ(role->sequentState, ERoleState::奔跑);

  // Without a way to the target, it gives up.
  Put(role, {0, 0});
  AddWall({3, 0}, {0.5f, 20});
  role->SetAI(EAIBehaviour::靠近);
  Steps(2);
  EXPECT_EQ(role->aiState, EAIBehaviour::静止);
  EXPECT_FALSE(role->ATKTarget);
}

TEST_F(MovementTest, FollowsBetweenTwoDistances) {
  Fighter* leader = AddFighter("Enemy", {5, 0}, 150);
  Steps(1);
  role->SetFollow(150);
  ASSERT_EQ(role->aiState, EAIBehaviour::跟随);
  Steps(1);
  EXPECT_EQ(role->sequentState, ERoleState::奔跑);
  EXPECT_NEAR(role->pathTarget.x, 4.4f, 1e-4f);
  Steps(200);
  EXPECT_EQ(role->sequentState, ERoleState::闲置);
  EXPECT_LT(Distance(Place(), leader->object().position()), 1.2f);
  role->SetFollow(999);
  EXPECT_FALSE(role->followRole);
}

TEST_F(MovementTest, WatchesItsTargetOnceASecond) {
  Fighter* target = AddFighter("Player", {3, 1}, 1);
  role->ATKTarget = target;
  role->SetAI(EAIBehaviour::静止);
  Steps(48);
  EXPECT_EQ(role->currentDirection, EDirection::向左);
  Steps(4);
  EXPECT_EQ(role->currentDirection, EDirection::上右);
  role->modelPosture = EModelPosture::倒地;
  target->object().SetPosition({-3, -1});
  Steps(60);
  EXPECT_EQ(role->currentDirection, EDirection::上右);
}
