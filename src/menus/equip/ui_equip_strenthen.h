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
  Ref<TextureWidget> equipIcon;  // of the chosen weapon; the tree hangs below it
  Ref<Object> startMaking;
  RECORD(UIEquipStrenthen, equipGrid, equipStrenthenObj, equipStrenthenTemplate, linkTemplate, linkParent,
         costLabel, equipStrenthenDescribe, equipIcon, startMaking)

  std::shared_ptr<WeaponInfo> equipData;                    // null while nothing can be done with the weapon
  std::shared_ptr<EquipStrengthen> currentEquipStrengthen;  // the focused node; null on a weapon
  Ref<UIInteractiveStrenthen> currentInteractiveLeft;       // the chosen weapon
  bool hasAllMaterial = true, hasGold = true;               // for that node
  bool maxTime = false;                                     // it was taken as often as it can be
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
  // For scripts: what can be made of a weapon.
  static std::vector<const EquipStrengthenTable*> GetEquipStrengthenTableByWeaponID(std::uint32_t wid);
  static std::string ChangeColorTxt(const std::string& s, const Color& color);  // marks for a label

 private:
  void CreateEquipList();
  void ChooseWeapon(UIInteractiveStrenthen& weapon);
  void InitStrenthenList();
  Vec3 CreateStrengthenIcon(EquipStrengthen& item, int x, int y, int maxX);  // where it stands in the world
  void ShowState(Object& node, EquipStrengthen& item);
  void CreateLink(Vec3 parentPos, Vec3 childPos);
  void InitStrenthenCostList(const EquipStrengthen& item);
  void SetInteractive();
  void DoStrenthen();

  std::unordered_map<int, Vec3> strengthenIdListed;  // nodes that are drawn, and where
};

}  // namespace QV
