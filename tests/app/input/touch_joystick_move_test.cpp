/*
 * Checks the touch stick that moves to where a finger lands, the angle of JoystickParam and the
 * picking of colliders by RaycastObject. The fixture lays an area of 1920 by 1080 over the stage
 * and links it to a stick whose home is (-700, -300). Finger sends one raw touch event at a stage
 * position and steps two frames, after which the place and the value of the stick can be read.
 */
#include "app/input/touch_joystick_move.h"

#include "app/input/joystick_param.h"
#include "app/input/raycast_object.h"
#include "engine/physics/collider.h"
#include "tests/engine/ui/stage.h"

using namespace QV;
using On = InputEvent::Kind;

namespace {

struct TouchJoystickMoveTest : testing::Test, Stage {
  TouchStick* stick = Add<TouchStick>("stick", {-700, -300});
  TouchJoystickMove* mover;

  TouchJoystickMoveTest() {
    stick->radius = 100;
    // Inactive until the stick is assigned, so that the mover does not wake without it.
    Object* area = world.Create("area", root, false);
    area->layer = root->layer;
    area->Add<PointerTarget>()->size = {1920, 1080};
    mover = area->Add<TouchJoystickMove>();
    mover->joystick = stick;
    area->SetActive(true);
  }
  void Finger(On kind, Vec2 at, int id = 0) {
    input::Send({.kind = kind, .id = id, .position = Pixel(at)});
    Frame(2);  // input from a control takes effect in the next frame
  }
  Vec2 Place() { return stick->object().localPosition().XY(); }
};

}  // namespace

TEST_F(TouchJoystickMoveTest, TheStickComesToTheFinger) {
  Finger(On::TouchDown, {-400, 100});
  EXPECT_NEAR(Distance(Place(), {-400, 100}), 0, 0.1);
  EXPECT_EQ(stick->value(), Vec2{});
  // The stick's own target must not cover its place, or it would catch taps meant for what lies
  // there.
  EXPECT_FALSE(stick->object().Get<PointerTarget>()->Contains(stick->object().position())) << "it takes taps";
  Finger(On::TouchMove, {-350, 100});
  // The finger moved 50 with a radius of 100, which gives 0.5. Asking for the held control as well
  // shows that the value reaches the input system.
  EXPECT_NEAR(input::Held("TouchStickX") ? stick->value().x : 0, 0.5, 0.01);
  Finger(On::TouchDown, {-700, 0}, 1);  // a second finger has no effect
  Finger(On::TouchUp, {-700, 0}, 1);
  EXPECT_NEAR(Distance(Place(), {-400, 100}), 0, 0.1);
  EXPECT_NEAR(stick->value().x, 0.5, 0.01);
  Finger(On::TouchUp, {-350, 100});
  // Lifting the first finger sends the stick home and sets it to zero.
  EXPECT_EQ(Place(), (Vec2{-700, -300}));
  EXPECT_EQ(stick->value(), Vec2{});
}

TEST_F(TouchJoystickMoveTest, AControlUnderTheAreaGetsTheFinger) {
  auto* picture = Add<SpriteWidget>("button", {300, 0});
  // Puts the button below the area, so the finger meets the area first and has to be passed on.
  picture->depth = -1;
  picture->object().Add<TouchButton>()->control = "TouchX";
  Finger(On::TouchDown, {300, 0});
  EXPECT_TRUE(input::Held("TouchX"));
  Finger(On::TouchMove, {400, 0});
  // The finger now belongs to the button: moving it leaves the stick at home, and lifting it
  // elsewhere still lets the button go.
  EXPECT_EQ(Place(), (Vec2{-700, -300}));
  Finger(On::TouchUp, {400, 0});
  EXPECT_FALSE(input::Held("TouchX"));
}

TEST(JoystickParam, MeasuresFromStraightUp) {
  EXPECT_FLOAT_EQ((JoystickParam{{1, 0}, ""}.Axis2Angle(true)), 90);
  EXPECT_FLOAT_EQ((JoystickParam{{0, 1}, ""}.Axis2Angle(true)), 0);
}

TEST(RaycastObject, FindsWhatIsClickedInTheWorld) {
  Stage stage;
  Object* eye = NewObject("eye");
  eye->tag = "MainCamera";
  eye->SetPosition({0, 0, -10});
  eye->Add<Camera>()->size = 5.4f;  // 100 pixels a unit
  Object* npc = NewObject("npc");
  // Three units at 100 pixels each put the collider at 300 on the stage, where the first click
  // goes; 600 misses it.
  npc->SetPosition({3, 0, 0});
  const auto* body = npc->Add<CircleCollider>();

  RaycastObject& pick = *RaycastObject::GetInstance();
  // A click counts on release. If the collider is already hit while the button is down, the answer
  // is false.
  const auto click = [&](Vec2 at) {
    stage.Button(at, true);
    pick.update(0.02f);
    const bool early = static_cast<bool>(pick.hit);
    stage.Button(at, false);
    pick.update(0.02f);
    return !early && pick.hit == body;
  };
  EXPECT_TRUE(click({300, 0}));
  EXPECT_FALSE(click({600, 0}));
  RaycastObject::_checkMove = true;
  EXPECT_FALSE(click({300, 0}));
  // The flag is static and would otherwise block picking from here on.
  RaycastObject::_checkMove = false;
  // A hit left from before would count as early and make the next answer false for the wrong
  // reason.
  pick.hit = nullptr;
  // A control on the screen at the same place takes the click from the world behind it.
  stage.Add<PointerTarget>("screen", {300, 0})->size = {50, 50};
  EXPECT_FALSE(click({300, 0}));
}
