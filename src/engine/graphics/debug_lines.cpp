#include "engine/graphics/debug_lines.h"

#include "engine/core/world.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shapes.h"

namespace engine {
namespace {

constexpr float kPixelWidth = 2;

class DebugLines final : public Renderer {
 public:
  struct Line {
    Vec3 from, to;
    Color color;
    double until;
    bool shown = false;
  };
  std::vector<Line> lines;

  // Runs before the frame is drawn, so that every line is drawn at least once.
  void OnLateUpdate() override {
    std::erase_if(lines, [](Line& line) {
      return std::exchange(line.shown, true) && line.until <= World::Get().GameTime();
    });
  }

  void Draw(DrawList& list, const Camera& camera) override {
    if (camera.target) return;  // not on the small map or in mirrors
    DrawOrder order = Order(camera);
    order.layer = order.order = std::numeric_limits<int>::max();
    if (lines.empty()) return;
    const auto pixelAt = [&](float distance) {
      return Distance(camera.ScreenToWorld({0, 0, distance}), camera.ScreenToWorld({0, 1, distance}));
    };
    const float atEye = pixelAt(0), each = pixelAt(1) - atEye;
    for (const Line& line : lines) {
      const float distance = camera.DistanceTo(line.from);
      if (distance <= 0) continue;  // behind the camera
      const float pixel = atEye + each * distance;
      const StripPoint ends[] = {{line.from, kPixelWidth * pixel, line.color},
                                 {line.to, kPixelWidth * pixel, line.color}};
      AddStrip(list, order, nullptr, nullptr, ends);
    }
  }
};

}  // namespace

void DrawDebugLine(Vec3 from, Vec3 to, const Color& color, float seconds) {
  static Ref<DebugLines> shown;
  if (!shown) {
    Object* object = NewObject("debug lines");
    object->KeepAcrossScenes();
    shown = object->Add<DebugLines>();
  }
  shown->lines.push_back({from, to, color, World::Get().GameTime() + seconds});
}

}  // namespace engine
