// Something that lies on the ground: whoever of the player's side touches it has it. BagMgr::DropItems makes them.
#pragma once

#include "data/items/items.h"
#include "framework/names.h"

namespace QV {

class Item : public Component {
 public:
  std::shared_ptr<ItemData> itemData;  // what there is to get
  Vec3 dropPos, dropTargetPos;         // it slides from one to the other
  float scale = 0.25f;
  RECORD(Item, scale)

  void Init(const std::shared_ptr<ItemData>& itemData, Vec3 dropPos, Vec3 dropTargetPos);
  void OnTriggerEnter(Collider& other) override;

 private:
  Routine Slide();
};

}  // namespace QV
