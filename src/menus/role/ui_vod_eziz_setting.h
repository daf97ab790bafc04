// The tab of the role screen that spends the partner's skill points: her tree, level by level, and her two skills.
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
  Ref<Object> skillAuto, skillActive;  // the skills of X and Y, each with a "name"
  Ref<Label> describeLabel;
  Ref<SpriteWidget> styleSprite;
  Ref<Object> strengthenBtn, resetBtn;
  RECORD(UIVodEzizSetting, skillPoint, scrollView, levelGrid, levelTemplate, skillTemplate, skillAuto,
         skillActive, describeLabel, styleSprite, strengthenBtn, resetBtn)

  std::shared_ptr<SkillInfo> skillInfo;
  std::vector<Ref<UIInteractive>> skillInteractives;
  Ref<UIInteractiveSkill> selectedItem;  // the node to learn
  bool resetConfirm = true;              // the next reset asks first

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void CloseUI() override;
  void RefreshUI(const Value::List& data) override;  // true: the focus stays on the node
  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;
  void OnClick(Object* obj) override;
  void Backspacing() override;
  void OnXDown() override;
  void OnYDown() override;

  std::string GetSkillName(ERoleState skillState) const;  // in the style that is shown
  void StrengthenSkill();                                 // learns the node, or makes it better
  void ResetSkillPoint();                                 // forgets everything, for all points

 private:
  void Changed();
  void InitInfo();
  void RefreshPoint();
  void InitSkill(Object* item, ERoleState skill, int column);
  Object* NodePlace(const VodEzizTreeTable& row);  // null when it has none
  void InitSkillNode(UIInteractiveSkill& node, bool unlocked);
  int LevelOf(const UIInteractiveSkill& node) const;  // 0: not learned

  std::unordered_map<std::uint32_t, Ref<Grid>> levels_;  // the nodes of each
};

}  // namespace QV
