// The saves: the running game goes into one of them, or the player goes on from it. Scripts open it for saving, the
// title for loading.
//
// Above the list stands a place for a new save, or the automatic one. The latest is marked.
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

  void Init(const Value::List& data) override;  // given an ESaveUIMode
  void CreateList();
  void Trigger(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;

  // The running game goes into that save, and the list is made anew.
  void SaveEntry(std::uint32_t saveId);

 private:
  using Save = std::shared_ptr<SaveData>;
  void CreateTop(const Save& automatic);
  void MakeRoom();
  void AskToLoad(std::uint32_t id);
  void AskToSave(std::uint32_t id, bool replaces);
  void Load(const Save& save);

  float listHeight_ = 0;  // below a row on top
};

}  // namespace QV
