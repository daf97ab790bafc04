// The journal's missions: main and branch ones under way, then those that are done. A branch can be pinned: the game's
// screen shows that one.
#pragma once

#include "engine/ui/bars.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "ui/menu/ui_tab_child.h"

namespace QV {

class TrackMission;
struct MissionGroupConfig;
struct MissionInfo;

class UIMissionInfo : public UITabChild {
 public:
  Ref<ScrollBar> uiScrollBar_option, uiScrollBar_log;
  Ref<Object> optionLabelTemplate, optionListTemplate;  // patterns of headings and of groups
  Ref<Object> logTemplate;                              // pattern of a paragraph
  Ref<Object> optionParent, logParent;
  Ref<Label> logGroup, client;  // texts for the focused group
  Ref<Object> tagBtn;
  RECORD(UIMissionInfo, uiScrollBar_option, uiScrollBar_log, optionLabelTemplate, optionListTemplate,
         logTemplate, optionParent, logParent, logGroup, client, tagBtn)

  int focusGroupId = 0;
  std::vector<Ref<UIInteractive>> itemUIList;
  int missionNumber = 0;  // groups listed
  float optionPosY = 0;   // position of the last row
  int optionItemHeight = 70;
  Dictionary<int, Ref<Object>> allGroupDic;

  void Init(UIBase& parent) override;
  void InitMobile() override;
  void OpenUI() override;
  void CreateMission();
  void InitMissionLabel(const std::string& groupName);
  void InitMissionOption(const MissionGroupConfig& group);
  void RefreshGroupTag();
  void ShowDetail(Object* row);
  void SetTagBtn();

  void PickOn(Object* obj) override;
  void OnScroll(float vr) override;
  void OnYDown() override;  // pins the group, or unpins it

 private:
  Object* AddRow(const Object& pattern, const std::string& name);
  void ShowLog(int groupId);
  bool CanBePinned(int groupId) const;
  void Pin();
  MissionInfo* Saved() const;  // null without a save

  Ref<ScrollView> optionScrollView, logScrollView;
  TrackMission* trackMission = nullptr;
};

}  // namespace QV
