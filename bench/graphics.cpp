// Frames of many sprites: only the engine's part, or also the work of the graphics driver.
#include <benchmark/benchmark.h>

#include "../tests/engine/graphics/context.h"
#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/light.h"
#include "engine/graphics/sprite_renderer.h"

using namespace engine;

// 5,000 sprites of 20 pictures, all over the screen and in any order.
struct MovingSprites {
  Camera* camera = NewObject("camera")->Add<Camera>();
  std::vector<Object*> objects;
  float step = 0;

  explicit MovingSprites(Object* parent = nullptr) {
    std::vector<std::shared_ptr<Sprite>> sprites;
    for (int i = 0; i < 20; ++i)
      sprites.push_back(
          Sprite::Of(std::make_shared<Texture>(16, 16, std::vector<std::uint32_t>(256, 0xC0808080))));
    for (int i = 0; i < 5000; ++i) {
      objects.push_back(NewObject("sprite", parent));
      auto* renderer = objects.back()->Add<SpriteRenderer>();
      renderer->sprite = sprites[static_cast<std::size_t>(i) % sprites.size()];
      renderer->sortingOrder = i % 50;
    }
  }
  void Move() {
    step += 0.01f;
    for (std::size_t i = 0; i < objects.size(); ++i) {
      const auto k = static_cast<float>(i);
      objects[i]->SetLocalPosition({std::sin(step + k) * 8, std::cos(step + k * 1.7f) * 4.5f, 10});
    }
  }
};

static void MovingSprites5000(benchmark::State& state) {
  ResetWorld();
  MovingSprites sprites;
  const Mat4 projection = sprites.camera->Projection() * sprites.camera->View();
  DrawList list;
  for (auto _ : state) {
    sprites.Move();
    list.Clear();
    sprites.camera->Collect(list);
    benchmark::DoNotOptimize(list.Batches(projection).data());
  }
  state.counters["batches"] = static_cast<double>(list.Batches(projection).size());
  ResetWorld();
}
BENCHMARK(MovingSprites5000)->Unit(benchmark::kMicrosecond);

static void DrawnSprites5000(benchmark::State& state) {
  ResetWorld();
  const Context context;
  MovingSprites sprites;
  World::Get().Step(0.02);
  for (auto _ : state) {
    sprites.Move();
    World::Get().Step(0.02);
    ReadPicture(*Texture::Target(1, 1));  // waits until everything is drawn
  }
  ResetWorld();
}
BENCHMARK(DrawnSprites5000)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// Sprites that stand still on a moving parent. Measures only the thread that draws.
static void CarriedSprites5000(benchmark::State& state) {
  ResetWorld();
  const Context context;
  Object* parent = NewObject("parent");
  MovingSprites sprites(parent);
  sprites.Move();
  World::Get().Step(0.02);
  for (auto _ : state) {
    sprites.step += 0.01f;
    parent->SetLocalPosition({std::sin(sprites.step), 0, 0});
    World::Get().Step(0.02);
  }
  ResetWorld();
}
BENCHMARK(CarriedSprites5000)->Unit(benchmark::kMicrosecond);

// A frame with the driver's work, at 1280 by 720: three layers of scenery, 300 sprites of 70 pixels, five lights
// and one pass.
static void LitRoom(benchmark::State& state) {
  ResetWorld();
  const Context context;
  Camera* camera = NewObject("camera")->Add<Camera>();
  camera->passes = {Material::Plain("gray")};
  const auto show = [](int pixels, Vec3 place, int order) {
    Object* object = NewObject("sprite");
    object->SetPosition(place);
    auto* renderer = object->Add<SpriteRenderer>();
    const auto count = static_cast<std::size_t>(pixels) * pixels;
    renderer->sprite =
        Sprite::Of(std::make_shared<Texture>(pixels, pixels, std::vector<std::uint32_t>(count, 0xC0808080)));
    renderer->sortingOrder = order;
  };
  for (int i = 0; i < 3; ++i) show(1800, {0, 0, 10}, i);
  for (int i = 0; i < 300; ++i)
    show(100, {static_cast<float>(i % 20) * 0.85f - 8, static_cast<float>(i / 20) * 0.6f - 4.5f, 10}, 10);
  NewObject("light map")->Add<LightMap>()->sortingOrder = 20;
  for (int i = 0; i < 5; ++i) {
    Object* light = NewObject("light");
    light->SetPosition({static_cast<float>(i) * 3 - 6, 0, 10});
    light->Add<Light2D>();
  }
  World::Get().Step(0.02);  // compiles the shaders and uploads the textures
  for (auto _ : state) {
    World::Get().Step(0.02);
    ReadPicture(*Texture::Target(1, 1));  // waits until everything is drawn
  }
  ResetWorld();
}
BENCHMARK(LitRoom)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
