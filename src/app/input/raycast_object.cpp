/*
 * Finds the collider under the mouse when the left button is released, by projecting the pointer
 * onto the map's plane.
 */
#include "app/input/raycast_object.h"

#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "framework/geometry/map_plane.h"
#include "ui/uihm_utils.h"

namespace QV {

const PerRun RaycastObject::perRun_(_checkMove);

RaycastObject* RaycastObject::GetInstance() { return Instance(); }

void RaycastObject::update(float time) {
  const Camera* camera = Camera::Main();
  // An ignored click keeps the earlier hit.
  if (_checkMove || !camera || !input::Released("MouseLeft") || UIHMUtils::isMouseOverUI()) return;
  const auto found = CollidersAt(camera->ScreenToPlane(input::MousePosition(), MapPlane::mapZ).XY());
  // A click on an empty spot clears hit; of several colliders, the first counts.
  hit = found.empty() ? nullptr : found.front().collider;
}

}  // namespace QV
