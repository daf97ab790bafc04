#include "player/bag/item.h"

#include "engine/core/world.h"
#include "engine/physics/collider.h"
#include "player/bag/bag_mgr.h"

namespace QV {

static constexpr float kSlideSeconds = 0.2f;

void Item::Init(const std::shared_ptr<ItemData>& itemData, Vec3 dropPos, Vec3 dropTargetPos) {
  this->itemData = itemData;
  this->dropPos = dropPos;
  this->dropTargetPos = dropTargetPos;
  object().SetLocalScale({scale, scale, scale});
  Run(Slide());
}

Routine Item::Slide() {
  for (float time = 0; time < kSlideSeconds && dropTargetPos != dropPos; time += FrameTime()) {
    object().SetPosition(Lerp(object().position(), dropTargetPos, time / kSlideSeconds));
    co_await NextFrame{};
  }
  object().SetPosition(dropTargetPos);
}

void Item::OnTriggerEnter(Collider& other) {
  BagMgr* bag = other.object().tag == "Player" ? GameFacade::GetBagMgr() : nullptr;
  if (!bag || !itemData) return;
  const auto found = std::exchange(itemData, nullptr);  // two characters may touch it in the same step
  bag->IncreaseItemInBag(found->itemId, found->num, found->itemType);
  Destroy(&object());
}

}  // namespace QV
