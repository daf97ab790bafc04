// The base of screens that make something from the player's items: a list of products on the left; on the right the
// costs of the chosen one, the number to make, and the start button. A subclass says what can be made, and makes it:
//
//   std::vector<Making> Offers(int tab) const override;
//   void StartMaking() override;
#pragma once

#include "data/items/items.h"
#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_tab_no_child.h"

namespace QV {

// A product that can be made.
struct Making {
  std::uint32_t id = 0;  // id of its table row
  std::string name;
  ItemData product;                              // for one portion
  std::vector<std::shared_ptr<ItemData>> costs;  // for one portion
};

class UIMaking : public UITabNoChild {
 public:
  Ref<RowList> list;
  Ref<Grid> costList;
  Ref<Object> costItem;  // pattern of a cost's row, with the labels "name" and "number"
  Ref<TextureWidget> picture;
  Ref<Label> nameLabel, describeLabel;  // of the product
  Ref<Object> startButton;
  Ref<Label> resultLabel;
  RECORD(UIMaking, list, costList, costItem, picture, nameLabel, describeLabel, startButton, resultLabel)

  std::string makingResult;  // everything made since the screen opened

  void Init(const Value::List& data) override;
  bool SwitchTab(int tabIndex) override;
  void EnableNumber(int most) override;  // also enables the start button
  void HandleKeys() override;
  void PickOn(Object* obj) override;
  void OnClick(Object* go) override;

  virtual std::vector<Making> Offers(int tab) const;  // none by default
  virtual void StartMaking();                         // makes chooseNum portions of the chosen product
  const Making* Chosen() const;                       // null while nothing is chosen
  void AddResult(const std::string& text);

 protected:
  void ShowCosts();  // shows the costs of the chosen product, and how many can be made
  // Takes the costs from the bag, puts in what was made, and shows both.
  void Exchange(const std::vector<std::shared_ptr<ItemData>>& costs, const ItemData& made);
  // Returns the items for that many portions.
  static std::vector<std::shared_ptr<ItemData>> Times(const std::vector<std::shared_ptr<ItemData>>& items,
                                                      int portions);

 private:
  void ShowOffers();
  void ShowCost(const ItemData& cost, int held);
  void Begin();  // called by the button or its key

  std::vector<Making> offers_;
  std::uint32_t chosen_ = 0;
};

}  // namespace QV
