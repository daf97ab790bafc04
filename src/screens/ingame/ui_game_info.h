// Shows the missions under way on the right, a line for great news in the middle, and a column of short tips, mostly
// for items.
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
  Ref<Label> infoCenter;      // its background is "bg1", which follows the text, or "bg2"
  Ref<Object> missionParent;  // its children "主线" and "支线" hold one mission each
  Ref<Object> missionGo;      // the pattern of a mission
  Ref<Object> ItemTipTemplate, ItemTipParent;
  Ref<Grid> ItemTipGrid;  // its maxPerLine is the most tips shown at a time
  RECORD(UIGameInfo, infoCenter, missionParent, missionGo, ItemTipTemplate, ItemTipParent, ItemTipGrid)

  void InitTouch();  // makes room for the buttons

  // --- Missions
  // The shown missions, each named by its id; may be null.
  Ref<Object> lastMissionMain, lastMissionBranch;
  bool missionFlag = true;  // false: new missions slide in unseen
  OverFight& Missions() const;
  void DisplayMissionNoAnima(bool show);  // for scripts; the game hides missions for named reasons of its own
  void DisplayMissionWithAnima(bool show);
  void RefreshMission();  // shows new missions, and removes finished ones
  void ShowMission(const std::shared_ptr<Mission>& mission,
                   const std::vector<std::shared_ptr<MissionGroupConfig>>& finished);

  // --- The line in the middle
  float leftInfoTime = 0;                    // seconds left
  void SetInfoCenter(const TextInfo& info);  // replaces the line before; an empty text hides that one
  void HideInfoCenter();                     // at once
  bool HasNews() const;                      // true while the line shows

  // --- Tips. They appear one after the other and fade.
  using Items = std::vector<std::shared_ptr<ItemData>>;
  std::deque<std::string> loadingTipTextDatas;  // tips that are still to appear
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
