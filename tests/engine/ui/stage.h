// A screen for tests of widgets, with simulated pointer input.
#pragma once

#include <fstream>

#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/controls.h"
#include "engine/ui/screen_root.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/tween.h"

namespace engine {

struct Stage {
  World& world = World::Get();
  Object* root = NewObject("screens");
  ScreenRoot* screen;

  Stage() {
    SetScreenSize(1920, 1080);
    input::Reset();
    root->layer = Layer("UI");
    // A scale of 1/540 makes 540 layout units, half the screen's height, one unit of the world.
    root->SetLocalScale(Vec3{1, 1, 1} / 540);
    Object* eye = NewObject("camera", root);
    eye->SetPosition({0, 0, -10});
    auto* camera = eye->Add<Camera>();
    camera->layers = LayerMask("UI");
    camera->depth = 10;
    camera->clears = false;
    screen = root->Add<ScreenRoot>();
    screen->camera = camera;
    // The default font outlives a stage, so later tests of the same run skip the slow decoding.
    if (!Font::Default()) {
      std::ifstream file("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", std::ios::binary);
      const std::string bytes{std::istreambuf_iterator<char>(file), {}};
      Font::SetDefault(Font::Decode("NotoSansCJK", bytes));
    }
    Frame();
  }

  template <class T>
  T* Add(const std::string& name, Vec2 at, Object* parent = nullptr) {
    // The object takes over the root's layer because the camera's mask holds just "UI"; on another
    // layer it would not be drawn.
    Object* object = NewObject(name, parent ? parent : root);
    object->layer = root->layer;
    object->SetLocalPosition(at);
    return object->Add<T>();
  }

  // A count of zero or less steps nothing.
  void Frame(int count = 1, double seconds = 0.02) {
    while (count-- > 0) world.Step(seconds);
  }
  // Places are in layout units from the middle of the screen.
  void Move(Vec2 to) {
    // The step after the event gives widgets their frame to react before the test looks at them.
    input::Send({.kind = InputEvent::Kind::PointerMove, .position = Pixel(to)});
    Frame();
  }
  void Button(Vec2 at, bool down, int button = 0) {
    input::Send({.kind = InputEvent::Kind::PointerButton, .id = button, .down = down, .position = Pixel(at)});
    Frame();
  }
  // Press and release fall into two separate frames, so a click costs two steps.
  void Click(Vec2 at, int button = 0) {
    Button(at, true, button);
    Button(at, false, button);
  }
  // Moves the origin from the middle to the corner, so {-960, -540} becomes {0, 0}. The numbers
  // are half of what SetScreenSize gets above and must change with it.
  static Vec2 Pixel(Vec2 at) { return at + Vec2{960, 540}; }
};

}  // namespace engine
