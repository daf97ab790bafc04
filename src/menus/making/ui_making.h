// A screen on which something is made out of what the player has: a list of things on the left, and on the right what
// the chosen one takes, how many of it, and the button that begins. A subclass says what there is, and how it is made:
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

// One thing that can be made.
struct Making {
  std::uint32_t id = 0;  // of its row
  std::string name;
  ItemData product;                              // of one portion
  std::vector<std::shared_ptr<ItemData>> costs;  // likewise
};

class UIMaking : public UITabNoChild {
 public:
  Ref<RowList> list;
  Ref<Grid> costList;
  Ref<Object> costItem;  // the pattern of its rows, with the labels "name" and "number"
  Ref<TextureWidget> picture;
  Ref<Label> nameLabel, describeLabel;  // of what comes of it
  Ref<Object> startButton;
  Ref<Label> resultLabel;
  RECORD(UIMaking, list, costList, costItem, picture, nameLabel, describeLabel, startButton, resultLabel)

  std::string makingResult;  // all that was made since the screen opened

  void Init(const Value::List& data) override;
  bool SwitchTab(int tabIndex) override;
  void EnableNumber(int most) override;  // and the button
  void HandleKeys() override;
  void PickOn(Object* obj) override;
  void OnClick(Object* go) override;

  virtual std::vector<Making> Offers(int tab) const;  // none
  virtual void StartMaking();                         // chooseNum portions of what is chosen
  const Making* Chosen() const;                       // null while nothing is
  void AddResult(const std::string& text);

 protected:
  void ShowCosts();  // of what is chosen, and how many of it there can be
  // So many portions of a list.
  static std::vector<std::shared_ptr<ItemData>> Times(const std::vector<std::shared_ptr<ItemData>>& items,
                                                      int portions);

 private:
  void ShowOffers();
  void ShowCost(const ItemData& cost, int held);
  void Begin();  // by its button or a key

  std::vector<Making> offers_;
  std::uint32_t chosen_ = 0;
};

}  // namespace QV
