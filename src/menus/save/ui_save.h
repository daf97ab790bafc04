// The list of saves: the player saves the running game, or loads a save. Scripts open it for saving, the title for
// loading.
//
// Above the list is a row for a new save, or for the automatic one. The latest save is marked.
#pragma once

#include "data/save/save_data.h"
#include "menus/save/save_item.h"
#include "ui/menu/row_list.h"
#include "ui/menu/ui_frame.h"

namespace QV {

class UISave : public UIFrame {
 public:
  Ref<Object> saveBtnTemplate;  // the rows' pattern
  Ref<RowList> savebox;
  Ref<Object> blocker;  // shown while the player is asked about loading
  Ref<Object> none;     // shown when there is nothing to choose
  RECORD(UISave, saveBtnTemplate, savebox, AS(blocker, "mask"), none)

  ESaveUIMode eSaveUIMode = {};
  Ref<Object> topSave;
  Ref<Object> currentSelection;
  std::vector<Ref<UIInteractive>> itemUIList;  // the rows, from above

  void Init(const Value::List& data) override;  // data: an ESaveUIMode
  void CreateList();
  void OnClick(Object* obj) override;
  void Trigger(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

  // Saves the running game under that id, and updates the list.
  void SaveEntry(std::uint32_t saveId);

 private:
  using Save = std::shared_ptr<SaveData>;
  void CreateTop(const Save& automatic);
  void MakeRoom();
  void AskToLoad(std::uint32_t id);
  void AskToSave(std::uint32_t id, bool replaces);
  void Load(const Save& save);

  float listHeight_ = 0;       // height of the list below a top row
  std::uint32_t savedId_ = 0;  // the latest save made here gets the focus: more presses make no further one
};

}  // namespace QV
