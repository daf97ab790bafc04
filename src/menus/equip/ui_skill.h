// Shows the partner's skills in her first style as a graph. Skills are learned on the role screen, not here.
#pragma once

#include <map>
#include <set>

#include "data/tables/characters.h"
#include "engine/ui/label.h"
#include "engine/ui/picture.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

struct SkillInfo;

class UISkill : public UITabChild {
 public:
  Ref<Object> changeStyle;
  Ref<Object> skillIcon;     // pattern of a node: "icon", "box", "state" and "time"
  Ref<Object> skillTextObj;  // the tooltip, with a label "text"
  Ref<Object> choosePickOn;  // marks the chosen node
  Ref<SpriteWidget> linkLine;
  Ref<Object> linkParent;
  std::vector<Ref<UIInteractive>> buttonPassiveList;  // slots for passive skills
  RECORD(UISkill, changeStyle, skillIcon, skillTextObj, choosePickOn, linkLine, linkParent, buttonPassiveList)

  std::shared_ptr<SkillInfo> skillInfo;
  Ref<ScrollView> scrollView;  // "panel/ScrollView", around the nodes
  std::vector<Ref<UIInteractive>> skillInteractives;
  std::map<std::uint32_t, Ref<UIInteractiveDiruSkill>> skillInteractiveDic;  // by skill, or else by attribute
  Ref<UIInteractiveDiruSkill> selectedItem;

  void Init(UIBase& parent) override;
  void OpenUI() override;
  void Trigger(Object* obj) override;
  void PickOn(Object* obj) override;
  void OnFocus(Object* obj, bool isFocus, bool pickOn) override;
  void OnHoverOver(Object* obj) override;
  void OnHoverOut(Object* obj) override;
  void OnClick(Object* obj) override;
  void Backspacing() override;  // the first call leaves the chosen node
  void OnYKeep() override;

  bool CheckSkillUnlock(const UIInteractiveDiruSkill& node) const;  // by its required nodes
  void DisplayEquipedButton(bool flag);
  void ResetSkillPoint();  // for scripts; points are reset on the role screen

 private:
  void InitSkillNode(UIInteractiveDiruSkill& node);
  void InitLink();
  void DrawLine(Vec3 start, Vec3 end);
  void RefreshPassiveSkill();
  void RefreshPoint();
  void RefreshSkillNode(UIInteractiveDiruSkill& node);
  bool IsLearned(const UIInteractiveDiruSkill& node) const;
  void OnChooseSkill(UIInteractiveDiruSkill& node);
  void SkillTrigger(Object* obj);
  Routine MoveScroll(float targetX, float targetY);
  void ShowTip(const UIInteractiveDiruSkill& node);

  std::set<std::pair<const Object*, const Object*>> linkedSet;
  RoutineSlot scrolling_;
};

}  // namespace QV
