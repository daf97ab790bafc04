// The map in the pause menu: the world's regions, the floors of the wilds as far as the hero has seen them, and the islands
// that he knows. Each tab is a list, and shows the picture of the row that has the focus.
//
// Everything is made when the screen opens. A floor's picture has a part for each room, hidden until the hero has been there:
// "icon" for the marks, and below the floor's name one named like the room.
#pragma once

#include "data/world/map_data.h"
#include "ui/menu/ui_tab_with_child.h"

namespace QV {

class UIMap;

class UIMapChild : public UITabListChild {
 public:
  Ref<Object> mapParent, mapTemplate;  // of the pictures
  RECORD(UIMapChild, mapParent, mapTemplate)

  Dictionary<std::uint32_t, Ref<Object>> mapDic;  // pictures, by the ids of their rows

  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;

 protected:
  // Both are named like the member. The picture is null when the tab has none.
  template <NamedEnum E>
  Object* AddMap(E map, int index, Vec3 place, float scale);

 private:
  void Display(const Object* row, bool shown);
};

class UIMapGlobal : public UIMapChild {
 public:
  RECORD(UIMapGlobal)
  void Init(UIBase& parent) override;
  // Marks the places of those who say these lines.
  void LoadMissionIcon(const MapGlobalConfig& config, Object* picture, const OrderedSet<std::uint32_t>& lines,
                       const Object* pattern);
  void CreateCityIcon(Vec3 place, const Object* pattern, Object* picture);
};

// How a floor's picture lies on the page. Of one without such a row: in the middle, as it is.
struct FloorPlace : Record {
  EMiniMap floor = {};
  Vec3 place;
  float scale = 1;
  RECORD(FloorPlace, floor, place, scale)
};

class UIMapLevel : public UIMapChild {
 public:
  std::vector<FloorPlace> floorPlaces;
  RECORD(UIMapLevel, floorPlaces)
  void Init(UIBase& parent) override;
  void SetMapResource(const MapMiniConfig& config, EGameMap mapId);  // reveals a room
  void CreateCopyIcon(const MapMiniResource& mark, Object* parent);
};

class UIMapSecond : public UIMapChild {
 public:
  RECORD(UIMapSecond)
  void Init(UIBase& parent) override;
};

class UIMap : public UITabWithChild {
 public:
  UIMapGlobal uiGlobal;
  UIMapLevel uiLevel;
  UIMapSecond uiSecond;
  // Patterns of the marks
  Ref<Object> missionMainTemplate, missionBranchTemplate, doorOpenTemplate, doorLockTemplate, boxTemplate,
      liftTemplate, gearTemplate, bossTemplate, playerTemplate;
  RECORD(UIMap, uiGlobal, uiLevel, uiSecond)

  void Init(const Value::List& data) override;
};

}  // namespace QV
