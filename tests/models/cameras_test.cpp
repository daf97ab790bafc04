/*
 * Moves a simple target and sends messages, then checks where the camera stands and which
 * controller holds it. With the shared fixture, commands go in through ProcessMessage or through a
 * facade's notifications, Tick or update lets time pass, and the result is read from the manager's
 * camera or its game controller. The manager's tick moves the controllers, while clips advance
 * with the World's step, so tests with clips need both. The last three tests do without the
 * fixture.
 */
#include "app/host/game.h"
#include "engine/animation/animation.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/physics/mesh_collider.h"
#include "framework/math/math_util.h"
#include "models/cameras/cam_ctrl_mgr.h"
#include "models/cameras/camera_actions.h"
#include "models/cameras/camera_setting_view.h"

using namespace Lodra;
using QV::LDMsgType;

namespace {

// Changes only when a test writes its fields. No test sets last, so it keeps its default, and the
// velocity is zero even while moving is true.
struct Walker : ICamTarget {
  Vec3 pos, last, dir = kWorldForward;
  bool moving = false;
  Vec3 GetPos() override { return pos; }
  Vec3 GetDir() override { return dir; }
  bool LockingFace() override { return false; }
  bool IsMoving() override { return moving; }
  float GetMoveSpeed() override { return 1; }
  Vec3 GetLastPos() override { return last; }
  Vec3 GetVelocity() override { return {}; }
};

struct CamCtrlTest : testing::Test {
  CamCtrlTest() { manager.setCamTarget(&walker); }
  // The message carries whole numbers, so the pixels of the drag are packed into fixed point. A
  // drag with ignore set to 1 leaves the yaw as it is.
  void Rotate(float x, float y, int ignore = 0) {
    manager.ProcessMessage({.id = LDMsgType::MSG_CAM_ROTATE,
                            .param1 = MathUtil::FloatToFix16(x),
                            .param2 = MathUtil::FloatToFix16(y),
                            .param3 = ignore});
  }
  void Zoom(float steps) {
    manager.ProcessMessage({.id = LDMsgType::MSG_CAM_ZOOMING, .param1 = MathUtil::FloatToFix16(steps)});
  }
  // Members are built from top to bottom and destroyed in reverse. The walker must outlive the
  // manager, which holds its address, and the manager must exist before the two references into it
  // are bound.
  Walker walker;
  CamCtrlMgr manager;
  GameCamCtrl& game = manager.GetGameCamCtrl();
  LDCamera& camera = manager.GetCamera();
};

void ExpectNear(Vec3 a, Vec3 b, float within = 0.001f) {
  EXPECT_LT(Distance(a, b), within) << a.x << " " << a.y << " " << a.z;
}

}  // namespace

TEST_F(CamCtrlTest, SeesWhatLiesBeforeIt) {
  ASSERT_EQ(camera.CameraMain()->children().size(), 1u);
  EXPECT_EQ(engine::Camera::Main(), camera.GetCamera());
  EXPECT_EQ(camera.ClipWorldPos({0, 0, 10}), LDCamera::CLIP_NONE);
  EXPECT_EQ(camera.ClipWorldPos({-1, -1, 0.05f}), 41);
  EXPECT_EQ(camera.ClipWorldPos({0, 0, 6000}), LDCamera::CLIP_FAR);
  EXPECT_TRUE(camera.IsPosZVisible({0, 0, 6000}));
  camera.CameraShake(100, {}, {}, false, false);
  EXPECT_FALSE(camera.ShakeComp()->Enable());

  // A camera that replaces another one stays at its own position.
  Object* other = NewObject("other");
  other->SetPosition({1, 2, 3});
  // The reference becomes empty when its camera is destroyed, which shows that SetCamera disposes
  // of the one it replaces.
  const Ref<engine::Camera> old = camera.GetCamera();
  camera.SetCamera(other->Add<engine::Camera>());
  EXPECT_FALSE(old);
  ExpectNear(camera.MainPosition(), {1, 2, 3});
  camera.SetPosition({1, 2, 5});
  // Setting the current camera again must not count as a replacement, which would destroy the very
  // camera passed in.
  camera.SetCamera(camera.GetCamera());
  ExpectNear(camera.Position(), {1, 2, 5});
  ExpectNear(camera.MainPosition(), {1, 2, 5});

  camera.createSmoothComponent();
  camera.createSmoothComponent();
  EXPECT_EQ(camera.GetComponents<CameraSmoothComponent>().size(), 1u);
  camera.SetCamera(nullptr);
  EXPECT_EQ(camera.Position(), Vec3());
  // Nothing is checked afterwards: without a camera this call must simply return.
  camera.Enabled(true);
}

TEST_F(CamCtrlTest, ReachesTimedPlaces) {
  manager.SetCurCamCtrl(CTRL_TYPE::FIXED, false);
  CameraCtrl& fixed = *manager.GetCurCameraCtrl();
  fixed.SetDestPos({8, 0, 0}, 1000);
  fixed.SetDestDir({1, 0, 0}, 1000);
  // Four steps of 250 ms cover the 8 units, and the fifth must not go beyond them. Time is cut to
  // whole milliseconds: with the extra 0.0001 s counted, the second step would give 4.0016,
  // outside the tolerance of 0.001.
  for (const float x : {2.0f, 4.0f, 6.0f, 8.0f, 8.0f}) {
    manager.update(0.2501f);
    ExpectNear(camera.MainPosition(), {x, 0, 0});
  }
  ExpectNear(fixed.Dir(), {1, 0, 0});
  fixed.SetDestPos({1, 0, 0}, 0);
  fixed.Tick(0);
  EXPECT_EQ(fixed.Pos(), Vec3(1, 0, 0));
  // Pitch stops at a limit, so 75 becomes 60, but yaw wraps by whole turns: 725 - 720 = 5.
  float pitch = 75;
  EXPECT_EQ(fixed.ClipPitchDegree(pitch), 60);
  EXPECT_FLOAT_EQ(CameraCtrl::ClipYawDegree(725), 5);
}

TEST_F(CamCtrlTest, FollowsTheTarget) {
  manager.SetCurCamCtrl(CTRL_TYPE::GAME, true);
  // cut puts the camera in its place without waiting for a tick: 4 units back from a point 1.8
  // above the walker, along a view pitched by 5 degrees.
  manager.cut();
  ExpectNear(camera.MainPosition(), Vec3(0, 1.8f, 0) - Quat::Euler(5, 0, 0) * Vec3(0, 0, 4));

  // The walker goes to the right: the camera turns after it, fastest at a right angle.
  walker.moving = true;
  // The walker's dir still points forward, so the yaw of 90 comes from its change of place and not
  // from where it faces.
  walker.pos = {1, 0, 0};
  manager.Tick(33);
  EXPECT_NEAR(game.GetDestYaw(), 90, 0.01f);
  // The turn fits a speed of 0.06 degrees per millisecond: 33 * 0.06 = 1.98.
  ExpectNear(game.Dir(), Quat::Euler(5, 1.98f, 0) * kWorldForward);
  game.setCameraRotationSpeed(0.002f);
  manager.Tick(33);
  // The new setting fits a top speed of 0.12, scaled by the angle left to turn: 33 * 0.12 * 88.02
  // / 90 = 3.87, and 1.98 + 3.87 = 5.85. Straight behind, at 180 degrees, the speed falls to 0.
  ExpectNear(game.Dir(), Quat::Euler(5, 5.85f, 0) * kWorldForward);
  EXPECT_EQ(game.GetCamYawSpeed(180), 0);
  // Differences are brought into a range that includes -180: 190 - 360 = -170 and -540 + 360 =
  // -180. Tiny ones count as 0, so that the camera can come to rest.
  EXPECT_EQ(GameCamCtrl::ClipDegreeDiff(190), -170);
  EXPECT_EQ(GameCamCtrl::ClipDegreeDiff(-540), -180);
  EXPECT_EQ(GameCamCtrl::ClipDegreeDiff(0.005f), 0);

  // Saved data serve for one recovery: the first Recover brings back the distance 4, the second
  // finds nothing saved and leaves 10.
  game.SaveRecoverData();
  game.SetGameCamParam(10, 0, 40);
  game.Recover();
  EXPECT_EQ(game.GetDestDistance(), 4);
  game.SetGameCamParam(10, 0, 40);
  game.Recover();
  EXPECT_EQ(game.GetDestDistance(), 10);
  manager.ProcessMessage({.id = LDMsgType::MSG_CAM_QUICKRECOVER, .param1 = 1, .param2 = 1});
  EXPECT_EQ(game.CurOffset(), 6);
  EXPECT_NEAR(game.GetDestYaw(), 90, 0.01f);
}

TEST_F(CamCtrlTest, ObeysDragsAndZooms) {
  Rotate(10, 10);  // no effect: no controller is active yet
  manager.SetCurCamCtrl(CTRL_TYPE::GAME, true);
  const Vec2 screen = ScreenSize();
  // The full width of the screen stands for 360 degrees, so a 36th of it turns the camera by 10 at
  // any screen size.
  Rotate(screen.x / 36, 0);
  EXPECT_NEAR(game.GetDestYaw(), 10, 0.01f);
  Rotate(screen.x, screen.y);
  EXPECT_NEAR(game.GetDestYaw(), 10, 0.01f);
  EXPECT_EQ(game.CurPitchDeg(), -70);
  Rotate(100, 0, 1);
  EXPECT_NEAR(game.GetDestYaw(), 10, 0.01f);

  manager.SetCurCamCtrl(CTRL_TYPE::FREE, false);
  // Zooming reaches the game camera though the free controller is current. Each step adds 0.5, so
  // 4 steps lead from 4 to 6; 40 more would give 26, but the distance stops at 12.
  Zoom(4);
  EXPECT_EQ(game.CurOffset(), 6);
  Zoom(40);
  EXPECT_EQ(game.CurOffset(), 12);
}

TEST_F(CamCtrlTest, HearsNotifications) {
  Game facade;
  manager.init();
  EXPECT_FALSE(camera.GetCamera()->enabled());
  manager.SetCurCamCtrl(CTRL_TYPE::HOME, false);
  facade.SendNotification("CAM_ROTATE_BEGIN");
  EXPECT_TRUE(manager.IsDragging);
  facade.SendNotification("CAM_ROTATE", Vec2{ScreenSize().x / 4, 50});
  ExpectNear(manager.GetCurCameraCtrl()->Dir(), Quat::Euler(15, 90, 0) * kWorldForward);  // 2D: yaw only
  facade.SendNotification("CAM_ZOOMING", 2.0f);
  EXPECT_EQ(game.CurOffset(), 5);
  facade.SendNotification("CAM_ROTATE_END");
  EXPECT_FALSE(manager.IsDragging);
  // The manager belongs to the fixture and outlives the local facade, so it has to take its
  // commands back while the facade still exists.
  manager.shutdown();
  EXPECT_FALSE(facade.HasCommand("CAM_ROTATE"));
}

TEST_F(CamCtrlTest, StaysBeforeWalls) {
  manager.SetCurCamCtrl(CTRL_TYPE::GAME, true);
  manager.cut();
  auto mesh = std::make_shared<Mesh>();
  // The wall reaches from z = -3 to z = -2, between the walker and the camera's usual place near z
  // = -4, so the camera has to come forward to its near side.
  mesh->AddBox({{0, 0, -2.5f}, {10, 10, 1}}, {});
  Object* wall = NewObject("wall");
  wall->Add<MeshCollider>()->mesh = mesh;
  manager.Tick(16);
  EXPECT_LT(game.CurOffset(), 2.1f);
  EXPECT_GT(camera.MainPosition().z, -2);
  wall->tag = "Player";
  manager.Tick(16);
  EXPECT_EQ(game.CurOffset(), 4);
  // The tag is changed back first, so that it is the layer alone that lets the camera pass through
  // the wall.
  wall->tag = "Map";
  wall->layer = Layer("UI");
  manager.Tick(16);
  EXPECT_EQ(game.CurOffset(), 4);
}

TEST_F(CamCtrlTest, TrailsAtAFixedAngle) {
  manager.SetCurCamCtrl(CTRL_TYPE::LOCK, false);
  // The offset is given in the walker's own frame: with the walker facing right, (0, 2, -4)
  // becomes (-4, 2, 0).
  manager.getLockViewAngleCamera().setCameraPos({0, 2, -4}, {10, 0, 0});
  walker.dir = {1, 0, 0};
  manager.cut();
  ExpectNear(camera.MainPosition(), {-4, 2, 0});
  ExpectNear(manager.GetCurCameraCtrl()->Dir(), Quat::Euler(10, 90, 0) * kWorldForward);
  walker.pos = {1.8f, 0, 0};  // 1.8 of 3.6 units behind: the camera closes half of the distance
  manager.Tick(16);
  ExpectNear(camera.MainPosition(), {-3.1f, 2, 0});
  walker.pos = {100, 0, 0};
  // The share of the gap that is closed is the gap divided by 3.6, at most 1. This gap is far
  // larger, so the camera arrives in one tick at 100 - 4 = 96.
  manager.Tick(16);
  ExpectNear(camera.MainPosition(), {96, 2, 0});
}

TEST_F(CamCtrlTest, PlaysClips) {
  const auto clip = Rig::Parse(R"({"frameRate": 10, "start": "a", "clips": {"a": {"frames": 10, "tracks": [
      {"of": "", "field": "position", "keys": [[0, [0, 0, 2]]]}]}}})");
  for (Object* moved : {camera.CameraMain(), camera.GetEntityRelativeObj()})
    for (const char* name : {"one", "two"}) moved->GetOrAdd<engine::Animation>()->AddClip(clip, name);
  const auto around = std::make_shared<LDObject>();
  // The clip plays in this object's frame: its position (0, 0, 2), turned to the right, is (2, 0,
  // 0), and 10 + 2 gives the 12 checked below.
  around->SetPos({10, 0, 0});
  around->SetDir(Vec3{1, 0, 0});

  manager.SetCurCamCtrl(CTRL_TYPE::ANIM, false);
  AnimCamCtrl& player = *manager.GetCurCtrlAsAnim();
  player.PlayCamAnimation({"Clips/one", "Clips/two"}, around, false, false, true);
  manager.Tick(16);
  EXPECT_TRUE(player.HideElsePlayer());
  World::Get().Step(0.1);
  manager.Tick(16);
  ExpectNear(camera.MainPosition(), {12, 0, 0});
  player.PlayCamAnimation({}, nullptr, true, false, false);
  EXPECT_FALSE(player.CheckEndCamAni());
  player.StopCurAnim();
  manager.Tick(16);  // the second clip begins
  EXPECT_EQ(manager.GetCurCtrlAsAnim(), &player);
  player.StopCurAnim();
  manager.Tick(16);
  EXPECT_EQ(manager.GetCurCameraCtrl(), &game);

  // The login camera first moves to CamPos, then plays its clip.
  manager.SetCurCamCtrl(CTRL_TYPE::LOGIN, true);
  auto& login = dynamic_cast<LoginCamCtrl&>(*manager.GetCurCameraCtrl());
  const auto watch = std::make_shared<LoginCamCtrl::WatchParam>();
  watch->CamAnim = std::make_shared<CamAnimPlay>();
  watch->CamAnim->AnimPathName = "Clips/one";
  watch->CamPos = {0, 5, 0};
  watch->CamDir = kWorldForward;
  login.StartWatch(watch);
  // Half a second is enough to reach CamPos, and the same tick starts the clip. Its pose is set
  // with the World's next step, so the camera still stands at CamPos here.
  manager.Tick(500);
  ExpectNear(camera.MainPosition(), {0, 5, 0});
  EXPECT_TRUE(watch->CamAnim->IsAnimPlaying());
  World::Get().Step(0.1);
  manager.Tick(16);
  ExpectNear(camera.MainPosition(), {0, 0, 2});
  manager.SetCurCamCtrl(CTRL_TYPE::FREE, true);
  EXPECT_FALSE(watch->CamAnim->IsAnimPlaying());
}

TEST(CamCtrlMgr, IsMissedQuietly) {
  Game facade;
  // The manager lives for this one statement and shutdown is not called, so its destructor has to
  // see to it that the notifications below reach no dead object.
  std::make_unique<CamCtrlMgr>()->init();
  for (const char* name : {"CAM_ROTATE_BEGIN", "CAM_ROTATE", "CAM_ZOOMING", "CAM_ROTATE_END"})
    facade.SendNotification(name, Vec2{1, 1});
  EXPECT_FALSE(CamCtrlMgr::haveInstance());
  EXPECT_EQ(engine::Camera::Main(), nullptr);
}

TEST(CameraActions, BeginOnce) {
  struct Counted : CameraAnimationAction {
    int begun = 0;
    bool BeginAction() override { return ++begun; }
  } action;
  action.PlayTriggerTime = 1;
  action.CheckTrigger();
  EXPECT_EQ(action.begun, 0);
  action.LocalTime = 1;
  action.CheckTrigger();
  action.CheckTrigger();
  EXPECT_EQ(action.begun, 1);
  EXPECT_EQ(CameraAnimationAction::GetAngle(), 0);
  Object* hero = NewObject("hero");
  hero->SetRotation(Quat::Euler(0, 90, 0));
  CameraAnimationAction::HeroObj(hero);
  EXPECT_NEAR(CameraAnimationAction::GetAngle(), 90, 0.01f);
}

TEST(CameraSettingView, TakesOverTheScenesCamera) {
  Object* eye = NewObject("eye");
  eye->tag = "MainCamera";
  eye->SetPosition({0, 2, -5});
  eye->Add<engine::Camera>()->orthographic = false;
  auto* view = NewObject("target")->Add<CameraSettingView>();
  World::Get().Step(0.016);
  EXPECT_EQ(view->pos, "0.0, 2.0, -5.0");
  EXPECT_EQ(eye->parent(), CamCtrlMgr::Get()->GetMainCamTransform());
  // The view's own object is what the camera follows, so the camera moves along by 100 and keeps
  // its offset of (0, 2, -5).
  view->object().SetPosition({100, 0, 0});
  World::Get().Step(0.016);
  ExpectNear(eye->position(), {100, 2, -5});
  view->CameraType = CTRL_TYPE::GAME;  // without parameters
  World::Get().Step(0.016);
  EXPECT_EQ(CamCtrlMgr::Get()->GetCurCameraCtrl()->CtrlType, CTRL_TYPE::GAME);

  EXPECT_EQ(CameraSettingView::GetVec3ByString("(1.5, 2, -3)"), Vec3(1.5f, 2, -3));
  EXPECT_EQ(CameraSettingView::GetVec3ByString("1, 2"), Vec3());
  // The camera goes together with the view, so eye must not be used after that, while the
  // reference can still be asked.
  const Ref<Object> seen = eye;
  World::Get().DestroyNow(&view->object());
  EXPECT_EQ(CamCtrlMgr::Get()->GetCamTarget(), nullptr);
  EXPECT_FALSE(seen);
}
