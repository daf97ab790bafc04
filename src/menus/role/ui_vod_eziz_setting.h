// The tab of the role screen that spends the partner's skill points. Shows her skill tree, level by level, and her two
// skills.
#pragma once

#include <unordered_map>

#include "data/enums/names.h"
#include "data/tables/characters.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

struct SkillInfo;

class UIVodEzizSetting : public UITabChild {
 public:
  Ref<Label> skillPoint;
  Ref<ScrollView> scrollView;
  Ref<Grid> levelGrid;
  Ref<Object> levelTemplate;           // "levelNum" and the grid "skillGrid"
  Ref<Object> skillTemplate;           // "icon", "box", "state", "pickOn" and "time"
  Ref<Object> skillAuto, skillActive;  // skills on X and Y, each with a "name"
  Ref<Label> describeLabel;
  Ref<SpriteWidget> styleSprite;
  Ref<Object> strengthenBtn, resetBtn;
  RECORD(UIVodEzizSetting, skillPoint, scrollView, levelGrid, levelTemplate, skillTemplate, skillAuto,
         skillActive, describeLabel, styleSprite, strengthenBtn, resetBtn)

  std::shared_ptr<SkillInfo> skillInfo;
  std::vector<Ref<UIInteractive>> skillInteractives;
  Ref<UIInteractiveSkill> selectedItem;  // the node that can be learned
  bool resetConfirm = true;              // ask before the next reset

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void CloseUI() override;
  void RefreshUI(const Value::List& data) override;  // data: true keeps the focus on the node
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;
  void OnClick(Object* obj) override;
  void Backspacing() override;
  void OnXDown() override;
  void OnYDown() override;

  std::string GetSkillName(ERoleState skillState) const;  // for the shown style
  void StrengthenSkill();                                 // learns the node, or raises its level
  void ResetSkillPoint();                                 // forgets all skills, and returns their points

 private:
  void ApplyChange();
  void InitInfo();
  void RefreshPoint();
  void InitSkill(Object& item, ERoleState skill, int column);
  Object* NodePlace(const VodEzizTreeTable& row);  // null when the tree has no place for it
  void InitSkillNode(UIInteractiveSkill& node, bool unlocked);
  int LevelOf(const UIInteractiveSkill& node) const;  // 0: not learned

  std::unordered_map<std::uint32_t, Ref<Grid>> levels_;  // grids of nodes, by level
};

}  // namespace QV
