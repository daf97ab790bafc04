// The weapons of the bag, and the tree of what each can become. A node costs material and gold.
#pragma once

#include <unordered_map>

#include "data/items/strengthening.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_frame.h"

struct EquipStrengthenTable;

namespace QV {

struct WeaponInfo;

class UIEquipStrenthen : public UIFrame {
 public:
  Ref<RowList> equipGrid;                                 // the weapons, each with a "name"
  Ref<Object> equipStrenthenObj, equipStrenthenTemplate;  // "icon", "time", "border" and "pickOn"
  Ref<Object> linkTemplate, linkParent;
  Ref<Label> costLabel, equipStrenthenDescribe;
  Ref<TextureWidget> equipIcon;  // picture of the chosen weapon; the tree begins below it
  Ref<Object> startMaking;
  RECORD(UIEquipStrenthen, equipGrid, equipStrenthenObj, equipStrenthenTemplate, linkTemplate, linkParent,
         costLabel, equipStrenthenDescribe, equipIcon, startMaking)

  std::shared_ptr<WeaponInfo> equipData;                    // null when the weapon cannot be strengthened
  std::shared_ptr<EquipStrengthen> currentEquipStrengthen;  // focused node; null while a weapon is focused
  Ref<UIInteractiveStrenthen> currentInteractiveLeft;       // the chosen weapon
  bool hasAllMaterial = true, hasGold = true;               // for the focused node
  bool maxTime = false;                                     // the node has its highest level
  std::vector<Ref<UIInteractive>> strenthenUIList;

  void Init(const Value::List& data) override;
  void HandleKeys() override;
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;
  void OnClick(Object* go) override;
  void FocusLabel(Object* obj, bool isFocus, bool pickOn) override;
  using UIFrame::HandleUIInteractive;
  void HandleUIInteractive(UIInteractive* interactive) override;

  void Strengthen();
  // For scripts: the rows that belong to a weapon.
  static std::vector<const EquipStrengthenTable*> GetEquipStrengthenTableByWeaponID(std::uint32_t wid);
  static std::string ChangeColorTxt(const std::string& s, const Color& color);  // adds marks for a label

 private:
  void CreateEquipList();
  void ChooseWeapon(UIInteractiveStrenthen& weapon);
  void InitStrenthenList();
  Vec3 CreateStrengthenIcon(EquipStrengthen& item, int x, int y, int maxX);  // returns its world position
  void ShowState(Object& node, EquipStrengthen& item);
  void CreateLink(Vec3 parentPos, Vec3 childPos);
  void InitStrenthenCostList(const EquipStrengthen& item);
  void SetInteractive();
  void DoStrenthen();

  std::unordered_map<int, Vec3> strengthenIdListed;  // drawn nodes, and their world positions
};

}  // namespace QV
