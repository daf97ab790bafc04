// The lessons in the journal: all that the player has had, each with its picture.
#pragma once

#include "data/enums/names.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

class UIGuideInfo : public UITabListChild {
 public:
  Ref<Object> textureParent;  // parent of the pictures; its child "guideTemplate" is their pattern
  RECORD(UIGuideInfo, textureParent)

  Dictionary<EGameGuide, Ref<Object>> guideDic;

  void Init(UIBase& parent) override;
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;

 private:
  void ShowPicture(const Object* row, bool shown);
};

}  // namespace QV
