// The map in the pause menu: the world's regions, the floors of the wilds that the hero has seen, and the islands that
// he knows. Each tab is a list, and shows the picture of the focused row.
//
// Everything is created when the screen opens. A floor's picture has an object "icon" for marks, and one named like the
// floor, with a child for each room. The room's child is hidden until the hero has been there.
#pragma once

#include "data/world/map_data.h"
#include "ui/menu/ui_tab_with_child.h"

namespace QV {

class UIMap;

class UIMapChild : public UITabListChild {
 public:
  Ref<Object> mapParent, mapTemplate;  // parent and pattern of the pictures
  RECORD(UIMapChild, mapParent, mapTemplate)

  Dictionary<std::uint32_t, Ref<Object>> mapDic;  // pictures, by the ids of their rows

  void PickOn(Object* obj) override;
  void EndPickOn(Object* obj) override;

 protected:
  // Adds a row and its picture, both named like the enum member. Returns null when the tab has no pictures.
  template <NamedEnum E>
  Object* AddMap(E map, int index, Vec3 place, float scale);

 private:
  void Display(const Object* row, bool shown);
};

class UIMapGlobal : public UIMapChild {
 public:
  RECORD(UIMapGlobal)
  void Init(UIBase& parent) override;
  // Marks the places of the people who say these lines.
  void LoadMissionIcon(const MapGlobalConfig& config, Object* picture, const OrderedSet<std::uint32_t>& lines,
                       const Object* pattern);
  void CreateCityIcon(Vec3 place, const Object* pattern, Object* picture);
};

// Position and scale of a floor's picture on the page. Without such a row, the picture is centred and keeps its size.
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
  RECORD(UIMap, uiGlobal, uiLevel, uiSecond, missionMainTemplate, missionBranchTemplate, doorOpenTemplate,
         doorLockTemplate, boxTemplate, liftTemplate, gearTemplate, bossTemplate, playerTemplate)

  void Init(const Value::List& data) override;
};

}  // namespace QV
