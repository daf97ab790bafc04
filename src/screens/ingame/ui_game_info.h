// What is going on: the missions under way on the right, a line in the middle for great news, and a column of short
// tips, for items above all.
#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "data/items/items.h"
#include "data/story/mission_data.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "framework/names.h"

namespace QV {

class OverFight;
struct TextInfo;

class UIGameInfo : public Component {
 public:
  Ref<Label> infoCenter;      // with its grounds: "bg1", which follows the text, or "bg2"
  Ref<Object> missionParent;  // its children "主线" and "支线" hold one mission each
  Ref<Object> missionGo;      // the pattern of a mission
  Ref<Object> ItemTipTemplate, ItemTipParent;
  Ref<Grid> ItemTipGrid;  // its maxPerLine is how many tips are seen at a time
  RECORD(UIGameInfo, infoCenter, missionParent, missionGo, ItemTipTemplate, ItemTipParent, ItemTipGrid)

  void InitTouch();  // makes room for the buttons

  // --- Missions
  Ref<Object> lastMissionMain,
      lastMissionBranch;    // those shown, each named by its mission's number; may be none
  bool missionFlag = true;  // missions that slide in are seen
  OverFight& Missions() const;
  void DisplayMissionNoAnima(bool show);  // by scripts; others have reasons of their own to hide them
  void DisplayMissionWithAnima(bool show);
  void RefreshMission();  // shows what is new, and drops what is finished
  void ShowMission(const std::shared_ptr<Mission>& mission,
                   const std::vector<std::shared_ptr<MissionGroupConfig>>& finished);

  // --- The line in the middle
  float leftInfoTime = 0;                    // seconds that it still stays
  void SetInfoCenter(const TextInfo& info);  // in place of the one before; an empty text only puts that away
  void HideInfoCenter();                     // at once
  bool HasNews() const;                      // shown

  // --- Tips. They appear one after the other and fade.
  using Items = std::vector<std::shared_ptr<ItemData>>;
  std::deque<std::string> loadingTipTextDatas;  // that have not appeared yet
  void ShowTextTip(const std::string& text);
  void ShowTextTips(const std::vector<std::string>& texts);
  void AddItemTips(const Items& items);
  void RemoveItemTips(const Items& items);
  std::vector<std::string> GetItemTextList(const Items& items, bool added) const;

  void OnCreate() override;
  void OnDestroy() override;

 private:
  void StackMissions();
  void ChangeLanguage();
  Routine MissionAppear(Ref<Object> current, Ref<Object> last);
  Routine DisplayCenterInfo();
  Routine IEShowTextTips();
  Routine TipItemAlpha(Ref<Object> tip);
  void ShowTip(const std::string& text);

  Token listening_;
  RoutineSlot center_;
  Running tips_;
};

}  // namespace QV
