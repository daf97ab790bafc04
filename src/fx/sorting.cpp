#include "fx/sorting.h"

#include "engine/graphics/renderer.h"
#include "framework/geometry/map_plane.h"

namespace QV {

static constexpr float kDepthPerHeight = 0.02f;

void SetOrder(const Object& object, int order) {
  for (auto* picture : object.InChildren<Renderer>(true)) picture->sortingOrder = order;
}

void RaiseOrder(const Object& object, int by) {
  for (auto* picture : object.InChildren<Renderer>(true)) picture->sortingOrder += by;
}

void TextureSortingOrder::OnStart() {
  if (auto* picture = object().Get<Renderer>()) picture->sortingOrder = MapPlane::Order(startSortingOrder);
}

void GroundDepth::OnLateUpdate() {
  const Object* ground = object().parent();
  Vec3 place = object().localPosition();
  place.z = ground ? ground->localPosition().y * kDepthPerHeight : 0;
  object().SetLocalPosition(place);
}

}  // namespace QV
