// An item on the ground: a player character that touches it picks it up. Created by BagMgr::DropItems.
#pragma once

#include "data/items/items.h"
#include "framework/names.h"

namespace QV {

class Item : public Component {
 public:
  std::shared_ptr<ItemData> itemData;  // null once picked up
  Vec3 dropPos, dropTargetPos;         // the item slides from dropPos to dropTargetPos
  float scale = 0.25f;
  RECORD(Item, scale)

  void Init(const std::shared_ptr<ItemData>& itemData, Vec3 dropPos, Vec3 dropTargetPos);
  void OnTriggerEnter(Collider& other) override;

 private:
  Routine Slide();
};

}  // namespace QV
