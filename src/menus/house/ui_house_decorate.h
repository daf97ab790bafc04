// Furniture of the hero's room: lists what he owns of each kind, and changes the room at once.
#pragma once

#include "engine/ui/picture.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_frame.h"

namespace QV {

struct FurnitureSlot;

class UIHouseDecorate : public UIFrame {
 public:
  std::vector<Ref<UIInteractive>> interactivesTypeList;  // buttons, named by the keys of their slots
  Ref<RowList> furnitureList;
  RECORD(UIHouseDecorate, interactivesTypeList, furnitureList)

  void Init(const Value::List& data) override;
  void Show() override;
  void OnClick(Object* go) override;
  void Trigger(Object* obj) override;

  void SwitchFurnitureType(Object* obj);
  void CreateFurnitureList();
  void RefreshFurnitureIcon(Object* obj);  // shows on a button what stands in the room
  void DoDecorate(Object* row);

 private:
  void Use(Object* obj);

  const FurnitureSlot* current_ = nullptr;  // slot whose furniture is listed
};

}  // namespace QV
