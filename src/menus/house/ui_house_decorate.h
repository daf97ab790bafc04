// The hero's room: what he owns of each kind of furniture, and how the room looks with it, at once.
#pragma once

#include "engine/ui/picture.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_frame.h"

namespace QV {

struct FurnitureSlot;

class UIHouseDecorate : public UIFrame {
 public:
  std::vector<Ref<UIInteractive>> interactivesTypeList;  // buttons, named by the slots' keys
  Ref<RowList> furnitureList;
  RECORD(UIHouseDecorate, interactivesTypeList, furnitureList)

  void Init(const Value::List& data) override;
  void Show() override;
  void OnClick(Object* go) override;
  void Trigger(Object* obj) override;

  void SwitchFurnitureType(Object* obj);
  void CreateFurnitureList();
  void RefreshFurnitureIcon(Object* obj);  // of a button: what stands in the room
  void DoDecorate(Object* row);

 private:
  void Use(Object* obj);

  const FurnitureSlot* current_ = nullptr;  // whose furniture is listed
};

}  // namespace QV
