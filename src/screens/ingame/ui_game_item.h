// The items in the hero's pockets: a bar, turned and used with the cross, or in touch mode a ring around the finger.
#pragma once

#include <array>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"
#include "framework/names.h"

namespace QV {

class UIGame;
struct EventData;

class UIGameItem : public Component {
 public:
  Ref<Object> ItemTemplate;  // pattern of a slot: "bg", "itemFrame", "icon", "label", "num"
  Ref<Object> ItemFocus;     // frame around the middle of the bar
  RECORD(UIGameItem, ItemTemplate, ItemFocus)

  void Init(UIGame& screen);
  void InitTouch();
  void Display(bool flag);  // a finger opens and closes the ring, time stop hides the bar
  void RefreshItems();
  void PlayEvent(const std::shared_ptr<EventData>& eventData);  // for scripts
  void OnDestroy() override;

  // --- The bar
  int CurrentItemIndex = -1;   // the slot in the middle
  void MonitorItem(int step);  // to the left or the right, round and round
  void UseItemOfIndex();
  void OnUpdate() override;

  // --- By touch: the ring opens under the finger, which is lifted over the chosen item
  std::uint32_t selectedItemId = 0;  // under the finger; 0: none
  void ShowItemInMobile();
  void DragOverItem(Object* slot);
  void DragOutItem(Object* slot);
  void UseItemOfId();

 private:
  static constexpr int kVisibleSlots = 3;  // slots, from left to right

  struct Slot {
    Ref<Object> object;
    std::uint32_t itemId = 0;  // 0: empty
  };
  void AddSlot(std::uint32_t itemId);
  void FillSlot(int index);
  void FocusItem(int step);  // step: the move that led there; 0: the slots are new
  void ScaleItem(float focused, float others);
  void SetItemDepth(int index, int first, bool markFocus);
  void UseItem(std::uint32_t itemId);
  Routine MoveItem(std::vector<int> to);
  Routine IEShowItem();

  Ref<UIGame> uiGame;
  std::array<Vec3, kVisibleSlots> ItemPosFixed;
  std::vector<Slot> slots_;      // at least kVisibleSlots
  std::vector<int> ItemShowSet;  // indices in slots_ of those that are seen
  RoutineSlot move_;
  Token listening_;
  bool isOnClik = false;  // the cross was released since it last used an item
  double time = 0;        // time of the last step
};

}  // namespace QV
