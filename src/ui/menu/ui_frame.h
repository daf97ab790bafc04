// The frame of the large menus: a bar above with title and tabs, parts in the middle and on the right, and lists
// in columns at both sides. A menu says in its template which of its own parts go where, one for each tab:
//
//   "UIShop": {"frameName": "商店", "tabTrans": "tabs", "leftGridTransArr": ["food", "tools"]}
#pragma once

#include <string>
#include <vector>

#include "engine/ui/layout.h"
#include "engine/ui/picture.h"
#include "ui/screen/ui_base.h"

namespace QV {

class UIFrame : public UIBase {
 public:
  using Parts = std::vector<Ref<Object>>;  // by tab; some may be empty

  std::string frameName, frameIcon;   // title in Chinese; name of a sprite, or empty
  std::shared_ptr<Atlas> frameAtlas;  // has the sprite; null: the atlas of all screens
  int tabSpace = 300;                 // width of a tab's button
  int sideSpace = 20;                 // between the columns and the frame
  int uiTopHeight = 100;
  int uiSideWidth = 600;        // of the columns
  std::vector<int> sideWidths;  // by tab; the others are uiSideWidth wide
  Ref<Object> tabTrans;         // the row of tab buttons
  Parts rightTransArr, centerTransArr, leftGridTransArr;
  Parts rightGridTransArr;  // shown with every tab
  RECORD(UIFrame, frameName, frameIcon, frameAtlas, tabSpace, sideSpace, uiTopHeight, uiSideWidth, sideWidths,
         tabTrans, rightTransArr, centerTransArr, leftGridTransArr, rightGridTransArr)

  void Init(const Value::List& data) override;
  void Show() override;
  // Shows the parts of that tab. Returns false when nothing changed.
  virtual bool SwitchTab(int index);

  void InitLayoutW(int sideWidth);
  void InitGridTrans(Object* item, Object* parent, int index);

  float halfTopHeight = 0;
  int sideHeight = 0;
  Ref<Grid> tabGrid;
  Ref<Object> frameGo;
  Ref<TextureWidget> framBg;
  Ref<Object> topParent, rightParent, centerParent, leftGridParent, rightGridParent;

 private:
  int SideWidth(int index) const;
  void Hold(Object* part, Side side, Vec2 offset);
  void InitTop();
};

// Marks the button of the current tab: shows its child "PickOn".
void ShowTab(Object* tab, bool isFocus);
// Returns the tab that the shoulder buttons select, round and round; `now` while they are not pressed.
int TabAfterKeys(int now, int last);

}  // namespace QV
