#include "fx/scene_camera_mgr.h"

#include "data/enums/rooms.h"
#include "data/enums/story.h"
#include "player/player_service.h"
#include "tests/world/rooms.h"

using namespace QV;

// The room is 39.8 by 19.8 units wide; seen from depth 0 the view is 16.82 by 9.46.
struct SceneCameraMgrTest : RoomsTest {
  SceneCameraMgr* camera = nullptr;

  void Enter(EGameMap map = EGameMap::酒馆) {
    PutRoom(map);
    Begin();
    Maps().ChangeMap(map);
    MapMgr::MapIsValid = true;
    camera = GameFacade::GetCameraMgr();
    Steps();
  }
  static void Steps(int count = 1) { Frame(count, 0.02); }
  Vec3 At() const { return camera->virtualCameraTrans->position(); }
  void ExpectAt(Vec3 place, float tolerance = 0.01f) const {
    EXPECT_LT(Distance(At(), place), tolerance) << At().x << " " << At().y << " " << At().z;
  }
};

TEST_F(SceneCameraMgrTest, NeverLooksBeyondTheRoom) {
  Enter();
  struct Case {
    Vec3 asked, given;
  };
  for (const auto& [asked, given] : std::initializer_list<Case>{
           {{1, 2, 0}, {1, 2, 0}},
           {{-99, 99, 0}, {-11.488f, 5.168f, 0}},
           {{99, -99, -2}, {10.194f, -4.440f, -2}},  // farther back, the view is larger
           {{5, 5, -99}, {2.300f, 0, -14.199f}},     // the view is never higher than the room
           {{99, 0, 99}, {19.253f, 0, 12}},
       })
    EXPECT_LT(Distance(camera->LimitCameraPos(asked), given), 0.01f) << asked.x << " " << asked.z;

  EXPECT_TRUE(camera->IsInView({8.4f, 4.7f, 13}));
  EXPECT_FALSE(camera->IsInView({8.5f, 0, 13}));
  EXPECT_FALSE(camera->IsInView({0, 0, -5}));
  for (int i = 0; i < 50; ++i) EXPECT_TRUE(camera->IsInView(camera->RadomWordPosInView()));

  camera->SetCameraPos({-99, 0, 0}, true);
  SetScreenSize(1920, 600);  // a wider view
  Steps();
  ExpectAt({-4.76f, 0, 0});
  SetScreenSize(1280, 720);
  Steps();
  camera->SetCameraPos({}, true);

  Maps().DestroyMap(EGameMap::None);  // without a room, the camera stays in the middle
  camera->ResetCameraRange();
  ExpectAt({0, 0, 0});
  EXPECT_EQ(camera->LimitCameraPos({7, 7, 0}), (Vec3{0, 0, 0}));
}

TEST_F(SceneCameraMgrTest, FollowsWhomThePlayerDrives) {
  Enter();
  RoleCharacter *hero = Add(kGuest, {6, 0}), *other = Add(kOther, {-6, 0});
  Steps(50);
  ExpectAt({0, 0, 0});  // the player controls nobody yet
  PlayerService::Instance()->characterControlled = hero;
  Steps(3);
  const float first = At().x;
  EXPECT_GT(first, 1);  // the camera moves faster when the role is far away
  EXPECT_LT(first, 6);
  Steps(1000);
  ExpectAt({6, 0, 0}, 0.11f);
  hero->object().SetPosition({19, 0, 13});
  Steps(1000);
  ExpectAt({11.488f, 0, 0}, 0.11f);

  camera->SetBind(kOther, nullptr);
  Frame(200);
  ExpectAt({-6, 0, 0}, 0.1f);
  other->object().SetPosition({-19, 0, 13});
  Frame(200);
  ExpectAt({-11.488f, 0, 0}, 0.1f);  // the camera does not follow anyone out of the room
  camera->SetBind(12345, nullptr);   // no such character
  EXPECT_TRUE(camera->virtualCamera->follow);
  Destroy(&other->object());
  Steps(1000);
  ExpectAt({11.488f, 0, 0}, 0.11f);
  hero->object().SetPosition({0, 0, 13});
  camera->SetBind(0, hero);
  Steps();
  ExpectAt({0, 0, 0});  // at once
  QVConfig::cameraLock = true;
  hero->object().SetPosition({5, 0, 13});
  Steps(10);
  ExpectAt({0, 0, 0});
}

TEST_F(SceneCameraMgrTest, MovesForScripts) {
  Enter();
  RoleCharacter* hero = Add(kGuest, {0, 0});
  PlayerService::Instance()->characterControlled = hero;
  Steps(10);  // it rests
  camera->MoveBySpeed({2, 0, 0}, 1);
  Steps(25);
  ExpectAt({1, 0, 0}, 0.05f);
  Steps(25);
  ExpectAt({2, 0, 0}, 0.05f);
  EXPECT_EQ(camera->moveType, ECameraMoveType::Move);
  Steps(3);
  EXPECT_EQ(camera->moveType, ECameraMoveType::None);

  QVConfig::cameraLock = true;  // else the camera would return to the hero
  camera->MoveByTarget({-3, 1, 0}, 0);
  ExpectAt({-3, 1, 0});
  camera->MoveByDistance({1, 0, 0}, 0);
  ExpectAt({-2, 1, 0});
  camera->MoveByTarget({0, 99, 0}, 0.5f);
  Steps(30);
  ExpectAt({0, 5.168f, 0}, 0.1f);  // stops at the edge of the room
}

TEST_F(SceneCameraMgrTest, StandsAsideAtTheShootingRange) {
  Enter(EGameMap::射击场地);
  PlayerService::Instance()->characterControlled = Add(kGuest, {5, 0});
  Steps(1000);
  ExpectAt({1, 0, 0}, 0.11f);
}

TEST_F(SceneCameraMgrTest, RemembersWhichScriptsOpenedAnEffect) {
  Enter();
  const auto rain = std::make_shared<CameraOperation>(), blur = std::make_shared<CameraOperation>();
  rain->cameraEffect = ECameraEffect::Atmosphere_rain;
  camera->OpenEffect(rain);
  camera->OpenEffect(rain);
  blur->cameraEffect = ECameraEffect::Blur_movie;
  blur->fadeRight = 1500;
  camera->OpenEffect(blur);
  EXPECT_EQ(blur->fadeRight, 1000);
  EXPECT_EQ(camera->currentOperationList.size(), 3);
  camera->CloseEffect(ECameraEffect::Atmosphere_rain);
  EXPECT_EQ(camera->currentOperationList.size(), 1);
  camera->CloseEffect(ECameraEffect::Film_grain);  // this effect is not open
  camera->CloseEffect(ECameraEffect::Blur_movie);
  EXPECT_TRUE(camera->currentOperationList.empty());
  Steps(20);
}
