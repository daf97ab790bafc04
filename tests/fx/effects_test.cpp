// Components of effects, rooms and cameras.
#include "data/config/qv_config.h"
#include "engine/core/world.h"
#include "engine/graphics/light.h"
#include "engine/graphics/material.h"
#include "engine/graphics/particle_system.h"
#include "engine/graphics/passes.h"
#include "engine/graphics/screen.h"
#include "framework/helper/device.h"
#include "framework/helper/object_render_quality.h"
#include "fx/be_attacked_effect.h"
#include "fx/camera_black_white.h"
#include "fx/effect_parts.h"
#include "fx/frame_animations.h"
#include "fx/light_volumes.h"
#include "fx/mesh_cut.h"
#include "fx/mini_map_post_effect.h"
#include "fx/screen_effects.h"
#include "player/stopped_time.h"
#include "tests/engine/graphics/context.h"

using namespace QV;

namespace {

// One step is 0.02 seconds of game time, so 50 steps make a second.
void Steps(int count = 1) {
  for (int i = 0; i < count; ++i) World::Get().Step(0.02);
}

std::shared_ptr<Sprite> Picture() { return Sprite::Of(Texture::White()); }

// Creates an object whose component is filled before it becomes active, as in templates.
template <class T, class Fill>
T* Make(Fill fill) {
  // The object is inactive while fill runs, so the component finds its settings and any parts that
  // fill adds when it becomes active. The caller destroys the object.
  Object* object = NewObject("made");
  object->SetActive(false);
  T* part = object->Add<T>();
  fill(*part);
  object->SetActive(true);
  return part;
}

}  // namespace

TEST(EffectsTest, FramesFollowEachOtherThereAndBack) {
  struct Case {
    const char* what;
    std::function<void(SpriteArrayAnimation&)> rules;
    std::string shown;  // the numbers of the pictures, in the order in which they are shown
    bool over;
  };
  // The pictures are told apart by pointer below, so each needs its own Sprite although all show
  // the same white texture.
  const std::vector<std::shared_ptr<Sprite>> pictures{Picture(), Picture(), Picture()};
  for (const Case& c : std::initializer_list<Case>{
           {"once", [](auto&) {}, "012", true},
           {"for ever", [](auto& a) { a.loop = true; }, "01201201", false},
           {"back again", [](auto& a) { a.hasOut = true; }, "01210", true},
           {"one stays", [](auto& a) { a.stayIndex = 1, a.stayCount = 20; }, "01", false},
           {"never begins", [](auto& a) { a.delay = -1; }, "", false},
       }) {
    SCOPED_TRACE(c.what);
    auto* animation = Make<SpriteArrayAnimation>([&](SpriteArrayAnimation& a) {
      a.object().Add<SpriteRenderer>();
      a.spriteArr = pictures;
      c.rules(a);
    });
    for (int run = 0; run < 2; ++run) {  // when shown again, it starts from the beginning
      std::string shown;
      // An animation that ends gets 2.4 seconds, more than it needs. The others are cut off after
      // 0.44 seconds, which fixes how many pictures "for ever" can show.
      const int steps = c.over ? 120 : 22;
      for (int i = 0; i < steps; ++i) {
        // Stepping before looking replaces the picture that the previous run left in the renderer.
        Steps();
        const auto found = std::ranges::find(pictures, animation->object().Get<SpriteRenderer>()->sprite);
        const char number = static_cast<char>('0' + (found - pictures.begin()));
        // Only changes are noted, so the text does not depend on how many steps a picture lasts. A
        // sprite that is not in the list, as before the beginning, adds nothing.
        if (found != pictures.end() && (shown.empty() || shown.back() != number)) shown += number;
      }
      EXPECT_EQ(shown, c.shown);
      EXPECT_EQ(animation->stop, c.over);
      // Switching the object off and on is what starts the second run.
      animation->object().SetActive(false);
      animation->object().SetActive(true);
    }
    World::Get().DestroyNow(&animation->object());
  }
}

TEST(EffectsTest, ARowOfTilesHasNoEnd) {
  Object* row = NewObject("row");
  auto* cycle = row->Add<QVSpriteCycle>();
  cycle->xRange = 10;
  for (int i = 0; i < 3; ++i) cycle->spriteNodeList.push_back(NewObject("tile", row));
  const auto places = [&](float position) {
    cycle->SetPosition(position);
    std::vector<float> x;
    for (const auto& tile : cycle->spriteNodeList) x.push_back(tile->localPosition().x);
    return x;
  };
  // Three tiles of width 10 repeat every 30: from 25 they would stand at 25, 35 and 45, and the
  // last two move back to 5 and 15. From -25 the first two move forward in the same way.
  EXPECT_EQ(places(25), (std::vector<float>{25, 5, 15}));
  EXPECT_EQ(places(-25), (std::vector<float>{5, 15, -5}));
  World::Get().DestroyNow(row);
}

// The picture breaks into 16 pieces that cover all of it, and it breaks only once.
TEST(EffectsTest, APictureBreaksWithoutGaps) {
  auto* whole = Make<MeshCut>([](MeshCut& cut) {
    cut.sprite = Picture();
    cut.sizeCurve = Curve::Constant(1);
    cut.mass = 0;
  });
  whole->Show();
  // Cuts the picture into pieces that stay in place; Explode below is what gives them speed.
  whole->DollExplosion();
  const auto pieces = whole->object().InChildren<MeshPiece>();
  ASSERT_EQ(pieces.size(), 16u);
  float area = 0;
  for (const auto* piece : pieces) {
    const auto* mesh = piece->object().Get<MeshRenderer>();
    const auto &uv = mesh->uv, &corners = uv;
    // Half the cross product of two sides is the area of a triangle, taken here in texture
    // coordinates. The whole picture has area 1, so the sum shows gaps or overlaps.
    area += std::abs((corners[1] - corners[0]).x * (corners[2] - corners[0]).y -
                     (corners[1] - corners[0]).y * (corners[2] - corners[0]).x) /
            2;
    const Vec3 place = piece->object().localPosition() + mesh->vertices[0];
    // The picture is one unit wide and centred on its object, so a corner at -0.5 has the texture
    // coordinate 0. A piece moved away from its part of the picture would break this.
    EXPECT_NEAR(uv[0].x, place.x + 0.5f, 1e-4f);
    EXPECT_NEAR(uv[0].y, place.y + 0.5f, 1e-4f);
  }
  EXPECT_NEAR(area, 1, 1e-4f);
  // The whole must be hidden, or it would cover its own pieces.
  EXPECT_FALSE(whole->object().Get<MeshRenderer>()->enabled());

  whole->Explode();
  // A copy, so that the comparison after the second Explode can notice a change.
  const Vec3 speed = pieces[0]->speed;
  EXPECT_GT(speed.Length(), 0.1f);
  EXPECT_FALSE(pieces[0]->falls);
  whole->Explode();
  EXPECT_EQ(pieces[0]->speed, speed);
  // After 3.2 seconds the pieces have removed themselves, and the pointers in pieces must not be
  // used any more.
  Steps(160);
  EXPECT_TRUE(whole->object().InChildren<MeshPiece>().empty());
  World::Get().DestroyNow(&whole->object());
}

// Stopped time pauses an effect; it does not end or restart it.
TEST(EffectsTest, ParticlesStandWithTimeAndThenEnd) {
  auto* effect = Make<ParticleDeactive>([](ParticleDeactive& end) {
    end.stopWhenTimeStop = true;
    auto* particles = end.object().Add<ParticleSystem>();
    particles->loop = false;
    particles->duration = 0.1f;
    particles->rate = 0;
    // With a rate of 0, this burst of 5 at the start is the only source of particles.
    particles->bursts = {{0, 5}};
  });
  const auto* particles = effect->object().Get<ParticleSystem>();
  Steps(20);
  StoppedTime::Enter(StoppedTime::Phase::Stands);
  // The effect ends within 1.2 seconds of running time, 0.4 before the stop and 0.8 after it.
  // These 2 seconds would have ended it if its clock had gone on.
  Steps(100);
  EXPECT_EQ(particles->Count(), 5u);
  StoppedTime::Enter(StoppedTime::Phase::Runs);
  Steps(40);
  // The effect switches its object off but does not destroy it, so the test has to.
  EXPECT_FALSE(effect->object().activeSelf());
  World::Get().DestroyNow(&effect->object());
}

TEST(EffectsTest, RisesOnceItsParticlesPlayOn) {
  auto* effect = Make<ParticleMove>([](ParticleMove& m) { m.object().Add<ParticleSystem>(); });
  auto* particles = effect->object().Get<ParticleSystem>();
  effect->object().SetPosition({3, 4});
  Steps();
  particles->Pause();
  Steps(30);
  // While the particles pause, the object rests at the origin and not at (3, 4), where it was put.
  EXPECT_EQ(effect->object().position(), Vec3{});
  particles->Play();
  Steps(80);
  // After 1.6 seconds of playing, the rise from the origin has come to its end at 1.1.
  EXPECT_NEAR(effect->object().position().y, 1.1f, 1e-4f);
  World::Get().DestroyNow(&effect->object());
}

TEST(EffectsTest, WeakDevicesDoWithout) {
  const Renderquality before = SystemConfig::renderquality();
  for (const auto& [level, shown] : {std::pair{Renderquality::Normal, false}, {Renderquality::High, true}}) {
    // The level is shared by the whole program. It is set before the component exists and put back
    // after the loop for later tests.
    SystemConfig::SetRenderquality(level);
    auto* quality = Make<ObjectRenderQuality>([](ObjectRenderQuality& q) { q.object().Add<Light2D>(); });
    EXPECT_EQ(quality->object().Get<Light2D>()->enabled(), shown);
    World::Get().DestroyNow(&quality->object());
  }
  SystemConfig::SetRenderquality(before);
}

TEST(EffectsTest, LightTellsWhereItIs) {
  Object* eye = NewObject("eye");
  eye->Add<Camera>();
  eye->SetPosition({1, 0, 0});
  Object* lamp = NewObject("lamp");
  lamp->SetPosition({4, 2, 13});
  auto* shadows = eye->Add<ShadowVolumeExtrusion_1>();
  shadows->shadowLight = lamp;
  const auto material = shadows->extrusionMat = std::make_shared<Material>();
  Steps();
  // The last component tells the kinds apart: 0 stands for a direction, 1 for a position.
  EXPECT_EQ(material->Get("_LightPosition"), (Color{0, 0, 1, 0}));  // no Light2D: a directional light
  lamp->Add<Light2D>();
  Steps();
  // The position is relative to the camera at (1, 0, 0), with z reversed: 4 - 1 = 3, 2 - 0 = 2 and
  // -(13 - 0) = -13.
  EXPECT_EQ(material->Get("_LightPosition"), (Color{3, 2, -13, 1}));
  World::Get().DestroyNow(eye);
  // Destroying the camera clears the value. The material can still be read because this test holds
  // a share of it.
  EXPECT_EQ(material->Get("_LightPosition"), (Color{0, 0, 0, 0}));
  World::Get().DestroyNow(lamp);
}

TEST(EffectsTest, CamerasGetWhatTheyNeed) {
  Object* eye = NewObject("eye");
  auto* camera = eye->Add<Camera>();
  auto* need = Make<TimeStopCameraNeed>([](auto&) {});
  World::Get().DestroyNow(&need->object());  // without a camera, it has no effect
  // The camera is switched off while the shader name is filled in, so that the component finds it
  // on activation.
  eye->SetActive(false);
  eye->Add<TimeStopCameraNeed>()->ReplacementShader = "silhouette";
  eye->SetActive(true);
  EXPECT_EQ(camera->replacement->shader, "silhouette");
  EXPECT_EQ(camera->replaced, "CanBeReplace");
  eye->SetActive(false);
  // Switching off gives the camera back its normal shaders.
  EXPECT_FALSE(camera->replacement);

  eye->SetActive(true);
  auto* map = eye->Add<MiniMapBaseCamera>();
  Steps(2);
  // The second camera is made by the component itself. The checks below use the pointer, so the
  // test stops here if it is null.
  ASSERT_TRUE(map->colorCamera);
  EXPECT_EQ(map->colorCamera->layers, LayerMask("MiniMapMask"));
  EXPECT_EQ(map->renderTexture->width(), static_cast<int>(ScreenSize().x) / 2);
  // The object of the second camera carries this effect too, but there it must stay off.
  EXPECT_FALSE(map->colorCamera->object().Get<PostEffectCullMask>()->enabled());
  World::Get().DestroyNow(eye);
}

// A name that two of them use would cost the picture, but only where these two meet.
TEST(EffectsTest, AllScreenEffectsCanMeet) {
  using namespace screen_part;
  // Declared first and therefore destroyed last, after the picture and the material that need it.
  const Context context;
  std::set<std::string> parts{kShade, kOutline, kComic, kColors, kFilm, kCorners, kBars, kEdges};
  // Adds the effects that are drawn as screen parts to the fixed ones above, so a new member of
  // the enum is tested without a change here.
  for (const auto& effect : enumNames(ECameraEffect{}).Members())
    if (IsScreenPart(static_cast<ECameraEffect>(effect.value))) parts.insert(effect.name);
  const auto picture = Filter(Texture::Target(8, 8), Material(ScreenShader(parts)));
  // An opaque pixel in the middle shows that the shader made of all parts was built and has drawn.
  EXPECT_EQ(ReadPicture(*picture)->Pixel(4, 4).a, 1);
}
