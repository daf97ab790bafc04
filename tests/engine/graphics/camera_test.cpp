/*
 * Checks how a camera turns world points into screen points and back, what it collects for
 * drawing, and how the main camera is found. The fixture makes a camera and fixes the screen at
 * 1600 by 900, and the expected numbers follow from that size. Tests change the camera's fields
 * between calls and expect the next call to use the new values.
 */
#include "engine/graphics/camera.h"

#include "engine/core/world.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"

using namespace engine;

namespace {

void ExpectNear(Vec3 a, Vec3 b, float tolerance = 0.001f) {
  EXPECT_LT(Distance(a, b), tolerance)
      << a.x << " " << a.y << " " << a.z << " / " << b.x << " " << b.y << " " << b.z;
}

struct CameraTest : testing::Test {
  Camera* camera = NewObject("camera")->Add<Camera>();
  CameraTest() { SetScreenSize(1600, 900); }
};

}  // namespace

TEST_F(CameraTest, LeadsFromTheWorldToTheScreenAndBack) {
  camera->object().SetPosition({3, -2, 1});
  camera->object().SetLocalScale({5, 5, 5});  // changes nothing
  for (const bool orthographic : {true, false})
    for (const Quat& turn : {Quat{}, Quat::AboutZ(30), Quat::Euler(20, -10, 5)}) {
      camera->orthographic = orthographic;
      camera->object().SetRotation(turn);
      const Vec3 point{4, -1, 14};
      // WorldToScreen keeps the depth in z; without it, ScreenToWorld could not find the way back.
      ExpectNear(camera->ScreenToWorld(camera->WorldToScreen(point)), point);
      const Vec3 drawn = (camera->Projection() * camera->View()).Project(point);  // -1..1
      const Vec3 seen = camera->WorldToViewport(point);
      // The matrices give -1..1 and the viewport 0..1, so a viewport value of 0.75 must match 0.5.
      ExpectNear({drawn.x, drawn.y}, {seen.x * 2 - 1, seen.y * 2 - 1});
      const Vec3 met = camera->ScreenToPlane(camera->WorldToScreen(point).XY(), 14);
      ExpectNear(met, point, 0.01f);
    }
}

TEST_F(CameraTest, SeesWhatItsShapeSays) {
  // Ten units fill 900 pixels, so one unit is 90: y = 450 + 5 * 90 = 900. The z is the distance
  // from the camera.
  ExpectNear(camera->WorldToScreen({0, 5, 10}), {800, 900, 10});  // size 5: half of the height
  camera->orthographic = false;
  const float half = std::tan(20 * kDegrees) * 13;  // 40 degrees from top to bottom
  ExpectNear(camera->ScreenToPlane({1600, 900}, 13), {half * 16 / 9, half, 13});
  ExpectNear(camera->ScreenToPlane({800, 450}, 13), {0, 0, 13});
  EXPECT_LT(camera->WorldToViewport({0, 0, -5}).z, 0);
}

TEST_F(CameraTest, CollectsWhatIsInSightOnItsLayers) {
  const auto sprite = Sprite::Of(std::make_shared<Texture>(100, 100, std::vector<std::uint32_t>(10'000)));
  const auto seen = [&](Vec3 place, int layer = 0) {
    Object* object = NewObject("sprite");
    object->layer = layer;
    object->SetPosition(place);
    object->Add<SpriteRenderer>()->sprite = sprite;
    DrawList list;
    camera->Collect(list);
    // Removes the sprite before the next call, which must not collect it again. The list is read
    // afterwards, so it has to do without the object.
    World::Get().DestroyNow(object);
    return !list.Batches({}).empty();
  };
  camera->layers = ~(1u << 3);
  for (const bool orthographic : {true, false}) {
    camera->orthographic = orthographic;
    EXPECT_TRUE(seen({0, 0, 13}));
    EXPECT_FALSE(seen({0, 0, 13}, 3));
    EXPECT_FALSE(seen({0, 0, -3}));
    EXPECT_FALSE(seen({30, 0, 13}));
  }
  // The loop has left the camera in perspective. At z 13.5 it sees about 8.74 to the right and
  // 4.91 up, so this place lies just inside the corner.
  EXPECT_TRUE(seen({8.7f, 4.9f, 13.5f}));  // only its corner
}

TEST_F(CameraTest, FindsTheMainCamera) {
  EXPECT_EQ(Camera::Main(), nullptr);
  camera->object().tag = "MainCamera";
  EXPECT_EQ(Camera::Main(), camera);
  // The tag alone is not enough: a disabled camera does not count.
  camera->SetEnabled(false);
  EXPECT_EQ(Camera::Main(), nullptr);
}
