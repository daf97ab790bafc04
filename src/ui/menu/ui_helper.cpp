#include "ui/menu/ui_helper.h"

#include <cmath>

#include "app/scenes/scene_loader.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "ui/screen/widgets.h"

namespace QV {

Vec3 UIHelper::WorldPosToUIPos(Vec3 worldPos) {
  const Camera* camera = Camera::Main();
  if (!camera) return {};
  Vec2 canvas{1334, 750};
  if (SceneLoader::haveInstance() && SceneLoader::Get()->SceenState == ScreenState::Vertical)
    canvas = {canvas.y, canvas.x};
  const Vec3 seen = camera->WorldToScreen(worldPos);
  const Vec2 screen = ScreenSize();
  const Vec2 middle{std::floor(screen.x / 2), std::floor(screen.y / 2)};
  const Vec2 at = canvas * (seen.XY() - middle) * Vec2{1 / screen.x, 1 / screen.y};
  return {at.x, at.y, seen.z};
}

Object* UIHelper::CloneForUI(Object* pattern, Object* parent, bool active) {
  return pattern ? CloneEntry(*pattern, parent, active) : nullptr;
}

}  // namespace QV
